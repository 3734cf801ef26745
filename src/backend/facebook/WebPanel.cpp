/*
 * Covers the stage with a coloured sheet, a text and a close button while the player is busy in
 * his browser. init builds the three in the order in which they lie over one another, and onTouch
 * passes a finished touch on the button to mOnClose. Without a stage the size comes from
 * GameSettings.
 */
#include "backend/facebook/WebPanel.h"

#include "configs/FontConstants.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/SceneManager.h"
#include "scene/Quad.h"
#include "scene/TextField.h"

#include <numbers>

namespace {

constexpr double CLOSE_SIZE = 60, CROSS_INSET = 12, CROSS_WIDTH = 12; // big enough for a finger
constexpr std::uint32_t RED = 0xFF4D4D;                               // as 70 per cent of it look on white
constexpr double FONT_SIZE = 38;

Ref<Container> makeCloseButton()
{
    const auto button = create<Container>();
    button->addChild(create<Quad>(CLOSE_SIZE, CLOSE_SIZE));
    // The diagonal of the square inside the insets: 60 - 2 * 12 = 36, times the root of 2, is
    // about 50.9.
    const double length = (CLOSE_SIZE - 2 * CROSS_INSET) * std::numbers::sqrt2;
    for (const double angle : {std::numbers::pi / 4, -std::numbers::pi / 4}) {
        const auto line = button->addChild(create<Quad>(length, CROSS_WIDTH, RED));
        // With the pivot at its middle, each line turns about the button's centre, and the two at
        // 45 degrees either way form a cross.
        line->pivotX = length / 2;
        line->pivotY = CROSS_WIDTH / 2;
        line->setPosition(CLOSE_SIZE / 2, CLOSE_SIZE / 2);
        line->rotation = angle;
    }
    button->handCursor = true;
    return button;
}

} // namespace

void WebPanel::init()
{
    const Ref<Stage>& stage = SceneManager::getInstance().getSceneStage();
    const double width = stage ? stage->stageWidth() : GameSettings::GAME_WIDTH;
    const double height = stage ? stage->stageHeight() : GameSettings::GAME_HEIGHT;
    addChild(create<Quad>(width, height, FontConstants::COLOR_DARK_PURPLE));
    const auto text =
        addChild(create<TextField>(width, height, AssetManager::getTextFromId(TextIds::ALL_FACEBOOK_IN_BROWSER),
                                   AssetManager::getFontName(FontConstants::FONT_BODY_ID), FONT_SIZE));
    text->touchable = false;
    mCloseButton = addChild(makeCloseButton());
    addEventListener(TouchEvent::TOUCH, Listener(this, &WebPanel::onTouch));
}

void WebPanel::onTouch(Event& event)
{
    const auto& touches = static_cast<const TouchEvent&>(event);
    // Touches elsewhere on the panel do nothing, nor does one that was cancelled. mOnClose may
    // take this panel off the stage, so nothing should follow it here.
    if (const Touch* touch = touches.touch(mCloseButton.get(), TouchPhase::Ended); touch && !touch->cancelled)
        mOnClose();
}
