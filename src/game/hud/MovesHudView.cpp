/*
 * Polls the controller's text and touches the panel only when it has changed. Each change may also
 * replace the pulsing tween with a quicker one.
 */
#include "game/hud/MovesHudView.h"

#include "framework/graphics/KSUtilsDisplay.h"

namespace {

constexpr std::uint32_t WHITE = 0xFFFFFF;

}

void MovesHudView::update(double)
{
    std::string text = mController.getMovesText();
    // Without this the warning would start over on each update and never get far from white.
    if (text == mPanel->text())
        return;
    mPanel->setText(std::move(text));
    updateMovesWarning(static_cast<int>(mController.getValue()));
}

void MovesHudView::updateMovesWarning(int movesLeft)
{
    if (mController.inBlitz() || movesLeft > WARNING_ANIM_START_NUM_MOVES)
        return;
    // From 5 turns to 4 the time drops from 1.2 to 1.0 seconds; a warning that first starts at 3
    // still takes 1.2.
    const int fewer = mWarningTween ? WARNING_ANIM_START_NUM_MOVES - std::max(movesLeft, 0) : 0; // it starts gently
    removeWarningTween();
    mWarningTween =
        KSUtils::getColourTween(WHITE, WARNING_COLOUR, WARNING_ANIM_DELAY - fewer * WARNING_ANIM_DELAY_DEC, "easeInOut",
                                Callback<std::uint32_t>(mPanel.get(), &CaptionedNumber::setColor));
    mWarningTween->repeatCount = 0;
    mWarningTween->reverse = true;
    mController.getJuggler()->add(mWarningTween);
}

void MovesHudView::removeWarningTween()
{
    mPanel->setColor(WHITE);
    if (mWarningTween)
        mController.getJuggler()->remove(mWarningTween);
    mWarningTween = nullptr;
}
