// While its bar fills up, everything gets ready that the player is about to use: the pictures of the next screen, the
// documents of the remote configuration, and his record at the game's server. Then he starts the game, by himself or
// with his friends at Facebook.
#pragma once

#include "framework/services/IFBInteraction.h"
#include "framework/stack/KSScreen.h"

class LoadingScreenView;

class LoadingScreen : public KSScreen {
public:
    static constexpr std::string_view BTN_ID_LOADING_PLAY_FB = "BTN_ID_LOADING_PLAY_FB";
    static constexpr std::string_view BTN_ID_LOADING_PLAY_GUEST = "BTN_ID_LOADING_PLAY_GUEST";
    static constexpr std::string_view BTN_ID_LOADING_BACK = "BTN_ID_LOADING_BACK";
    static constexpr double MIN_LOADING_TIME = 1; // seconds: a bar that only flashes looks like a fault

    // The remote configuration. It goes on without this screen.
    static inline std::function<void()> sLoadConfigs = [] {};
    static inline std::function<bool()> sAreConfigsFinished = [] { return true; };

    void init() override;
    void onLoadingComplete() override;
    void update() override;
    void handleViewInput(const std::string& buttonId) override;

    void doFirstAction();
    bool hasCompleted() const { return mHasCompleted; } // he can play

private:
    enum LoginStatus {
        LOGIN_STATUS_NONE,
        LOGIN_STATUS_TEST_FB_ACCESS_TOKEN, // of an earlier run, and the log-in with it
        LOGIN_STATUS_WAIT_FOR_PROFILE,
        LOGIN_STATUS_SUCCESS_FB_PRE_SERVER, // Facebook knows him, the game's server is still to tell
        LOGIN_STATUS_SUCCESS_FB_POST_SERVER,
        LOGIN_STATUS_FB_FAIL_AND_CONTINUE // he isn't logged in to Facebook
    };

    static void initDefaultConfigs();
    void initScreenLoader();
    void tryFBLogin();
    void waitForProfile();
    void testAccessToken();
    void onTokenTested(IFBInteraction::TokenState state);
    void onTokenTimeout();
    void onFBAutoReturnPreServer(const Value& success);
    void onFBAutoReturnPostServer(const Value& success);
    bool isLoginOver() const { return mFBLoginStatus >= LOGIN_STATUS_SUCCESS_FB_POST_SERVER; }
    void loadingComplete();
    void play(const std::string& buttonId);
    LoadingScreenView& view() const;

    LoginStatus mFBLoginStatus = LOGIN_STATUS_NONE;
    Ref<KSTimerObject> mTokenTimeout;
    bool mHasCompleted = false;
    bool mIgnorePlayBtnsInput = false; // he has pressed one of them
};
