// The publisher's advertisements, where the device has them.
#pragma once

#include "base/Replaceable.h"
#include "framework/services/NativeBinding.h"
#include "framework/services/SuperExtDunmarrow.h"

// Puts the device's extension behind SuperExtDunmarrow. Banners and interstitials are orders that
// report nothing back to their caller, while the network of videos answers through onStatus(),
// once init() has connected it. One callback is kept for the fetch and one for the video, so a
// newly stored one takes the place of the one before.
class ExtDunmarrow : public SuperExtDunmarrow, public Replaceable<ExtDunmarrow>, private NativeBinding {
public:
    explicit ExtDunmarrow(Ref<NativeExtension> extension = {}) : NativeBinding(std::move(extension)) {}
    void init() override;

    void initialise(const Accounts& accounts, bool unityAdsDebugMode, bool debuggable) override;

    // Says only that the extension exists, not that an advertisement is loaded; turnAdsOff()
    // doesn't change it.
    bool adsAvailable() const override { return isThere(); }
    void turnAdsOff() override { call("turnAdsOff"); }
    void showBannerAds() override { call("showBannerAds"); }
    bool interstitialAdsAvailable() const override { return isThere(); }
    void loadNextInterstitialAd() override { call("loadNextInterstitialAd"); }
    void showInterstitialAds() override { call("showInterstitialAds"); }

    // What the network of videos reports, besides the three ends of a video.
    static constexpr std::string_view UNITY_ADS_FETCH_COMPLETED = "UNITY_ADS_FETCH_COMPLETED";
    static constexpr std::string_view UNITY_ADS_FETCH_FAILED = "UNITY_ADS_FETCH_FAILED";
    // onStatus() does nothing with this code or the next but log them when mDebug is on.
    static constexpr std::string_view UNITY_ADS_SHOW = "UNITY_ADS_SHOW";
    static constexpr std::string_view UNITY_ADS_VIDEO_STARTED = "UNITY_ADS_VIDEO_STARTED";
    static constexpr std::string_view UNITY_ADS_HIDE = "UNITY_ADS_HIDE";

    void initUnityAds(const std::string& gameId, Callback<bool> onReady, bool debug) override;
    bool hasUnityAds() const override { return flag("hasUnityAds"); }
    bool canShowUnityAds() const override { return flag("canShowUnityAds"); }
    void showUnityAds(Watched onEnd) override;

    // Gives -1 when there is no number to return, as without an extension.
    int getVideoStatus() const override { return call("getVideoStatus").integer(-1); }
    void setVideoStatus(int status) override { call("setVideoStatus", {status}); }

private:
    void onStatus(const std::string& code, const std::string& level);
    void endVideo();

    // Follows unityAdsDebugMode of initialise(); the debuggable argument is only passed on.
    bool mDebug = false;
    Callback<bool> mUnityAdsInitCallback;
    Watched mUnityAdsFinishedCallback;
    std::string mUnityAdsVideoStatus; // how the present video ends, as far as it is known
};
