/*
 * Shows the goal by passing the controller's text to a panel in every update; the panel ignores a
 * text it already has.
 */
#pragma once

#include "game/hud/CaptionedNumber.h"
#include "game/hud/GoalHudController.h"

class GoalHudView : public HudCompView {
public:
    explicit GoalHudView(const GoalHudController& controller) : mController(controller) {}
    void init() override { addChild(mPanel); }

    void update(double) override { mPanel->setText(mController.getValueGoalText()); }
    void addIconImg(int imageId); // beside the text; -1: none

private:
    // A plain reference, so the controller must outlive the updates of this view.
    const GoalHudController& mController;
    const Ref<CaptionedNumber> mPanel = create<CaptionedNumber>();
};
