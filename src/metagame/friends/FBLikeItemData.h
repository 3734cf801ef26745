// A page of the game's makers that pays the player once for a like.
#pragma once

#include "framework/services/DeviceController.h"
#include "framework/settings/ConfigFramework.h"

class FBLikeItemData : public Object {
public:
    std::string mId;
    std::string mUrl, mIosUrl, mAndroidUrl; // on the web, and in the apps of phones
    std::string mType;                      // of the reward
    int mRewardAmount = 0;

    const std::string& getId() const { return mId; }
    const std::string& getType() const { return mType; }
    int getRewardAmount() const { return mRewardAmount; }
    // In the app where there is one.
    const std::string& getPageUrl() const
    {
        const std::string& inApp = ConfigFramework::isIos() ? mIosUrl : mAndroidUrl;
        return !ConfigFramework::isDesktop() && DeviceController::getInstance().canOpenURL(inApp) ? inApp : mUrl;
    }
};
