#pragma once

#include "framework/utils/KSUtils.h"
#include "game/hud/CaptionedNumber.h"
#include "game/hud/TimerHudController.h"

class TimerHudView : public HudCompView {
public:
    explicit TimerHudView(const TimerHudController& controller) : mController(controller) {}
    void init() override
    {
        touchable = false;
        addChild(mPanel);
    }
    void update(double) override
    {
        constexpr double MILLISECONDS = 1000;
        const double seconds = std::ceil(mController.getValue());
        mPanel->setText(KSUtils::formatTimeString(static_cast<std::int64_t>(seconds * MILLISECONDS)));
    }

private:
    const TimerHudController& mController;
    const Ref<CaptionedNumber> mPanel = create<CaptionedNumber>();
};
