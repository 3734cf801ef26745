// Shows the turns left. From the last five on the number pulses red, faster with every turn.
#pragma once

#include "game/hud/CaptionedNumber.h"
#include "game/hud/MovesHudController.h"

class MovesHudView : public HudCompView {
public:
    static constexpr int WARNING_ANIM_START_NUM_MOVES = 5;
    static constexpr double WARNING_ANIM_DELAY = 1.2;     // seconds from white to red with that many left,
    static constexpr double WARNING_ANIM_DELAY_DEC = 0.2; // and so many less with every further turn
    static constexpr std::uint32_t WARNING_COLOUR = 0xFF0000;

    explicit MovesHudView(const MovesHudController& controller) : mController(controller) {}
    void init() override { addChild(mPanel); }

    void update(double) override;
    void updateMovesWarning(int movesLeft);
    void removeWarningTween();
    std::uint32_t getColor() const { return mPanel->color(); }
    Rectangle getMovesBounds(const DisplayObject* space) const { return mPanel->numberBounds(space); }

private:
    const MovesHudController& mController;
    const Ref<CaptionedNumber> mPanel = create<CaptionedNumber>();
    Ref<Tween> mWarningTween;
};
