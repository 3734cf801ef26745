// One log-in to Facebook, from the player's wish until his record, his friends and his inbox are there, or until it
// takes too long.
#pragma once

#include "framework/shell/KSTimer.h"

class LoginToFacebook : public Object {
public:
    // Data of the action: "preServerCallback" hears whether Facebook accepted, "callback" whether all went well. Both
    // may be missing. "showErrorPopup" is true without it.
    explicit LoginToFacebook(const Value& data);
    void start();

protected:
    void onDispose() override;

private:
    void onFacebookReturn(const Value& me, const std::string& reason);
    void onLoggedIn();
    void onFailed(const std::string& reason);
    static void showFailure(bool wasCancelled);

    void onFriendsDataLoaded();
    void finishIfComplete();
    void onServerTimeout();
    void finish();
    void goBack();
    static void giveFirstLoginReward();

    Value::Function mPreServerCallback, mCallback;
    bool mShowErrorPopup;
    std::weak_ptr<KSTimerObject> mServerTimeout; // keeps this alive meanwhile
};
