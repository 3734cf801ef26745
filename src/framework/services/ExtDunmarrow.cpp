/*
 * Passes advertisement orders to the device's extension and turns its status codes into answers
 * for waiting callers. initUnityAds() and showUnityAds() each store a callback, which onStatus()
 * releases. A video usually ends in two reports, first how it ended and then that it is hidden, so
 * mUnityAdsVideoStatus carries the first over to endVideo().
 */
#include "framework/services/ExtDunmarrow.h"

#include "base/Log.h"

void ExtDunmarrow::init()
{
    if (mExtension)
        mExtension->onStatus = {this, &ExtDunmarrow::onStatus};
}

void ExtDunmarrow::initialise(const Accounts& accounts, bool unityAdsDebugMode, bool debuggable)
{
    mDebug = unityAdsDebugMode;
    call("initialise",
         {accounts.dunmarrowUrl, accounts.admobId, accounts.millennialId, accounts.inmobiId, accounts.unityAdsId,
          unityAdsDebugMode, debuggable});
}

void ExtDunmarrow::initUnityAds(const std::string& gameId, Callback<bool> onReady, bool debug)
{
    mUnityAdsInitCallback = std::move(onReady);
    call("initUnityAds", {gameId, debug});
}

void ExtDunmarrow::showUnityAds(Watched onEnd)
{
    if (!canShowUnityAds())
        return;
    mUnityAdsFinishedCallback = std::move(onEnd);
    // Otherwise a UNITY_ADS_HIDE that comes alone would report the end of the video before.
    mUnityAdsVideoStatus.clear();
    call("showUnityAds");
}

void ExtDunmarrow::onStatus(const std::string& code, const std::string& level)
{
    if (mDebug)
        trace("ADS:", code, level);
    if (code == UNITY_ADS_FETCH_COMPLETED || code == UNITY_ADS_FETCH_FAILED)
        std::exchange(mUnityAdsInitCallback, {})(code == UNITY_ADS_FETCH_COMPLETED);
    else if (code == UNITY_ADS_VIDEO_COMPLETED || code == UNITY_ADS_VIDEO_SKIPPED)
        mUnityAdsVideoStatus = code; // it is told when the video has made room for the game
    else if (code == UNITY_ADS_HIDE)
        endVideo();
    else if (code == UNITY_ADS_COULDNT_SHOW) {
        mUnityAdsVideoStatus = code;
        endVideo();
    }
}

// Taken out of the member as it is called, so a second closing report can't answer the same caller
// again.
void ExtDunmarrow::endVideo() { std::exchange(mUnityAdsFinishedCallback, {})(mUnityAdsVideoStatus); }
