// Shows advertisements: those between levels now and then, and videos that the player watches for a reward.
#pragma once

#include "framework/shell/ActionTable.h"
#include "framework/shell/IActionHandler.h"
#include "framework/shell/KSTimer.h"

class ActionHandlerAds : public Object, public IActionHandler {
public:
    void init() override;
    bool handleAction(std::string_view action, const Value& data) override;

private:
    void showBannerAds();
    void loadNextInterstitialAd();
    void showInterstitialAds();
    void turnAdsOff();

    void initAdColony();
    void showVideo(const Value& data);

    ActionTable mActions;
    int mCurrentLevelsCompleted = 0; // since the last advertisement
};
