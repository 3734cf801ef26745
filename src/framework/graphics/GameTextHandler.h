// The floating texts of one screen. Texts that have died are taken again before new ones are made.
#pragma once

#include "framework/graphics/GameText.h"
#include "scene/Container.h"

class GameTextHandler : public Container {
public:
    explicit GameTextHandler(Ref<Juggler> screenJuggler) : mJuggler(std::move(screenJuggler)) {}

    void pause() { mPaused = true; }
    void unpause() { mPaused = false; }

    // A text centred on x, y; with another alignment it begins there.
    Ref<GameText> addText(std::string_view text, int x, int y, std::string_view fontName = {}, int pointSize = 12,
                          std::uint32_t rgb = 0xFFFFFF, HAlign hAlign = HAlign::Center, VAlign vAlign = VAlign::Center,
                          bool keepOnScreen = true, bool onTop = false);

    void update(double seconds);

    bool mPaused = false;
    std::vector<Ref<GameText>> mTexts; // all that were ever made, in that order

private:
    Ref<Juggler> mJuggler;
};
