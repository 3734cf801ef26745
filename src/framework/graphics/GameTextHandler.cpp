/*
 * Texts stay in one growing list and are reused from it: the first dead one gets the new words,
 * and another is made when none is dead. A pause stops both the ageing and the hiding.
 */
#include "framework/graphics/GameTextHandler.h"

#include "framework/graphics/KSUtilsDisplay.h"

#include <algorithm>
#include <cmath>

Ref<GameText> GameTextHandler::addText(std::string_view text, int left, int top, std::string_view fontName,
                                       int pointSize, std::uint32_t rgb, HAlign hAlign, VAlign vAlign,
                                       bool keepOnScreen, bool onTop)
{
    const auto dead = std::ranges::find(mTexts, GameText::STATE_DEAD, &GameText::mState);
    const Ref<GameText> shown =
        dead != mTexts.end() ? *dead : mTexts.emplace_back(create<GameText>(mJuggler, 0, 0, ""));
    shown->reset(mJuggler, left, top, text, hAlign, vAlign, fontName, pointSize, rgb);
    addChildAt(shown, onTop ? numChildren() : 0);

    // The size must be settled before centring, and centring must come before the clamp: a text 75
    // wide at x 100 moves to 100 - 37 = 63.
    KSUtils::textFieldAutoSizeToContents(shown.get());
    if (vAlign == VAlign::Center)
        shown->y -= std::trunc(shown->height() / 2);
    if (hAlign == HAlign::Center)
        shown->x -= std::trunc(shown->width() / 2);
    if (keepOnScreen)
        shown->ensureOnScreen();
    return shown;
}

void GameTextHandler::update(double seconds)
{
    if (mPaused)
        return;
    for (const Ref<GameText>& text : mTexts) {
        // A text that dies below is hidden in the next pass.
        text->visible = text->mState == GameText::STATE_ALIVE;
        if (text->visible)
            text->update(seconds);
    }
}
