// The publisher's advertisements, and videos that the player watches for a reward. As it stands there are none.
#pragma once

#include "base/Replaceable.h"
#include "base/Value.h"

class ExtDunmarrow : public Object, public Replaceable<ExtDunmarrow> {
public:
    virtual void initialise() {}

    virtual bool adsAvailable() const { return false; }
    virtual void turnAdsOff() {}
    virtual bool bannerAdsAvailable() const { return false; }
    virtual void showBannerAds() {}
    virtual bool interstitialAdsAvailable() const { return false; }
    virtual void loadNextInterstitialAd() {}
    virtual void showInterstitialAds() {}

    // How a video ended. An empty result: it was closed.
    static constexpr const char* UNITY_ADS_VIDEO_COMPLETED = "UNITY_ADS_VIDEO_COMPLETED";
    static constexpr const char* UNITY_ADS_VIDEO_SKIPPED = "UNITY_ADS_VIDEO_SKIPPED";
    static constexpr const char* UNITY_ADS_COULDNT_SHOW = "UNITY_ADS_COULDNT_SHOW";
    using Watched = Callback<const std::string&>;

    virtual void initUnityAds(Callback<bool> onReady) { onReady(false); }
    virtual bool hasUnityAds() const { return false; }
    virtual bool canShowUnityAds() const { return false; }
    virtual void showUnityAds(Watched onEnd) { onEnd(UNITY_ADS_COULDNT_SHOW); }

    // Those of another network, which has a zone for each reward.
    virtual void initAdColony() {}
    virtual bool isAdColonyAdsAvailable(const std::string& /*zoneId*/) const { return false; }
    virtual void showAdColonyAds(const std::string& /*zoneId*/, Watched onEnd) { onEnd(UNITY_ADS_COULDNT_SHOW); }
};
