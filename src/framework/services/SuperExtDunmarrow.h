// The publisher's advertisements, and videos that the player watches for a reward. As it stands there are none.
#pragma once

#include "base/EventDispatcher.h"

class SuperExtDunmarrow : public EventDispatcher {
public:
    struct Accounts {
        std::string dunmarrowUrl, admobId, millennialId, inmobiId, unityAdsId;
    };
    virtual void initialise(const Accounts&, bool /*unityAdsDebugMode*/, bool /*debuggable*/) {}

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

    virtual void initUnityAds(const std::string& /*gameId*/, Callback<bool> /*onReady*/, bool /*debug*/) {}
    virtual bool hasUnityAds() const { return false; }
    virtual bool canShowUnityAds() const { return false; }
    virtual void showUnityAds(Watched) {} // only when it can

    // A number that the device's side keeps.
    virtual int getVideoStatus() const { return -1; }
    virtual void setVideoStatus(int) {}
};
