/*
 * A text counts down its remaining seconds in update and marks itself dead when none are left.
 * Starting an animation stretches that time. The constructor and a later reuse both go through
 * reset, so a used text comes back in the same state as a new one. The juggler kept here is handed
 * to the animations.
 */
#include "framework/graphics/GameText.h"

#include "framework/settings/GameSettings.h"
#include "framework/utils/KSUtils.h"

GameText::GameText(Ref<Juggler> juggler, int left, int top, std::string_view text, HAlign hAlign, VAlign vAlign,
                   std::string_view fontName, int fontSize, std::uint32_t rgb)
    : TextField(GameSettings::GAME_WIDTH, GameSettings::GAME_HEIGHT)
{
    reset(std::move(juggler), left, top, text, hAlign, vAlign, fontName, fontSize, rgb);
}

void GameText::reset(Ref<Juggler> juggler, int left, int top, std::string_view text, HAlign hAlign, VAlign vAlign,
                     std::string_view fontName, int fontSize, std::uint32_t rgb)
{
    setText(text);
    setFontName(fontName.empty() ? SCORE_FONT : fontName);
    setFontSize(fontSize);
    color = rgb;
    setHAlign(hAlign);
    setVAlign(vAlign);
    setAutoScale(false);

    setPosition(left, top);
    pivotX = pivotY = rotation = 0;
    setScale(1);
    // The box is as large as the canvas again, so fitting it to its contents starts from full room
    // and not from the last text's size.
    setWidth(GameSettings::GAME_WIDTH);
    setHeight(GameSettings::GAME_HEIGHT);
    alpha = 1;
    visible = true;
    touchable = false;

    mState = STATE_ALIVE;
    mAnimState = Animator::ANIMATE_NONE;
    mLifeSecs = 2;
    mJuggler = std::move(juggler);
}

Ref<Tween> GameText::animateBasic(Animator::Kind kind, double seconds, double toX, double toY, double value,
                                  double delay, std::string_view easing, Callback<> onComplete)
{
    mAnimState = kind;
    // A fresh text has 2 seconds: a tween of 1.5 after a delay of 1 raises that to 2.5, and a
    // further one of 0.5 leaves it there.
    mLifeSecs = std::max(mLifeSecs, delay + seconds);
    return Animator::animate(kind, std::static_pointer_cast<GameText>(shared_from_this()), toX, toY, value,
                             std::move(onComplete), {}, easing, seconds, delay, mJuggler);
}

void GameText::update(double seconds)
{
    if (mLifeSecs == LIFE_SECS_LIVE_FOREVER)
        return;
    // With 0.5 left, a step of 1.5 would give exactly -1 without the lower bound.
    mLifeSecs = std::max(0.0, mLifeSecs - seconds); // never by chance the life without end
    if (mLifeSecs == 0)
        Kill();
}

void GameText::ensureOnScreen()
{
    x = KSUtils::clamp(x, 0, GameSettings::GAME_WIDTH - width());
    y = KSUtils::clamp(y, 0, GameSettings::GAME_HEIGHT - height());
}

void GameText::ensureOnScreenWithScale(double byX, double byY, bool rotatingAndScaling)
{
    const double wide = width() * byX, high = height() * byY;
    const double share = rotatingAndScaling ? 0.5 : 1; // a turning text stands on its centre
    x = KSUtils::clamp(x, wide / 2, GameSettings::GAME_WIDTH - wide * share);
    y = KSUtils::clamp(y, high / 2, GameSettings::GAME_HEIGHT - high * share);
}
