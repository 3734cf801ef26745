// A short text that floats over the game: points, warnings, words of praise.
#pragma once

#include "framework/graphics/Animator.h"
#include "scene/TextField.h"

class GameText : public TextField {
public:
    enum State { STATE_DEAD = -1, STATE_ALIVE }; // a dead one is hidden and taken again
    static constexpr double LIFE_SECS_LIVE_FOREVER = -1;
    static constexpr auto SCORE_FONT = "3"; // the big decorative font, as the assets register it

    GameText(Ref<Juggler> juggler, int x, int y, std::string_view text, HAlign hAlign = HAlign::Center,
             VAlign vAlign = VAlign::Center, std::string_view fontName = {}, int fontSize = 12,
             std::uint32_t rgb = 0xFFFFFF);

    // As new. Without a font name it is the score font.
    void reset(Ref<Juggler> juggler, int x, int y, std::string_view text, HAlign hAlign, VAlign vAlign,
               std::string_view fontName, int fontSize, std::uint32_t rgb);

    // Several may run side by side. The text lives at least until they end.
    Ref<Tween> animateBasic(Animator::Kind kind, double seconds, double x, double y, double value, double delay = 0,
                            std::string_view easing = "linear", Callback<> onComplete = {});

    void update(double seconds); // ages it
    void Kill() { mState = STATE_DEAD; }

    // Moves it so that all of it lies on the canvas, now or once it has grown.
    void ensureOnScreen();
    void ensureOnScreenWithScale(double byX, double byY, bool rotatingAndScaling = false);

    State mState = STATE_ALIVE;
    Animator::Kind mAnimState = Animator::ANIMATE_NONE; // the latest
    double mLifeSecs = 2;
    Ref<Juggler> mJuggler;
};
