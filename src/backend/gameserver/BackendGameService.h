// The client of the game's own server. It registers the player, keeps his save and his friends' progress in touch with
// it, and knows every place there: see BackendEndpoints.h. While the player isn't registered nothing of his is sent.
#pragma once

#include "backend/gameserver/BackendQueue.h"
#include "framework/shell/KSTimer.h"

struct BackendEndpoint;

class BackendGameService : public GameServer {
public:
    BackendGameService(HttpClient& http, Ref<Window> window) : mHttp(http), mWindow(std::move(window)) {}
    void init() override;

    Callback<const ErrorInfo&> onError; // that the player must hear of

    // The player. When the server can't be reached he plays as if there were none, until getGameInfo() finds it again.
    void goOnline() override;
    void goOffline() override;
    bool hasRefused(const std::string& fbid) const override { return !fbid.empty() && fbid == mRefusedPlayer; }
    bool serverUnavailable() const { return mServerUnavailable; }
    bool isRegistered() const { return mIsRegistered; }
    bool isIdle() const { return mQueue->isIdle(); }
    void retryLastCall() override { mQueue->retryLastCall(); }

    // His record.
    void getGameInfo() override; // a new session waits for the end of a level
    void comeBack() override;
    void pushUserInfoToServer(Content data, bool additive, Answer answer = {}) override;
    void pushDeviceToken();
    void handleMessages(const Value& messageGroups);                   // deletes them when there are any
    void startTimer(bool force = false, bool skipGetGameInfo = false); // fetches the record again and again
    void stopTimer();
    void getForceNextGameInfo();
    bool hasAndShouldGetPromo() const { return !mPromoCodes.empty(); }

    // What friends may see.
    void getPublicInfo();
    void pushPublicInfoToServer(Content data, bool additive, Answer answer = {}) override;
    void getFriendsData(const std::string& key, const std::vector<std::string>& uids, Answer answer) override;
    void getFriendData(const std::string& key, const std::string& uid, Answer answer);

    // Who is who.
    void getUids(const std::string& friendsType, const std::vector<std::string>& ids, Answer answer) override;
    void getFbids(const std::vector<std::string>& uids, Answer answer = {});
    void getUid(const std::string& friendType, const std::string& friendId, Answer answer);
    void getUser(const std::string& uid, Answer answer, bool ignoresErrors = false);
    void getUsersBy(const std::vector<std::string>& ids, const std::string& by, Answer answer);
    void updateUser(const Value& data);
    void sendRequest(const std::string& oppId, const std::string& message, const Value& data, Answer onReturn = {});
    void sendNotification(const std::string& oppId, const std::string& message, const Value& data,
                          Answer onReturn = {});

    // Leaderboards.
    void getLeaderboard(const std::string& leaderboard, Answer answer) override;
    void postToLeaderboard(const Value& row, Answer answer = {}) override;
    void postBatchToLeaderboard(const Value::List& rows, Answer answer = {}) override;

    // The server's time, as the latest answer told it.
    std::optional<double> getServerTime() const override;
    void getServerStatus(Answer answer);
    void getServerTimestamp(Callback<double> answer);

    // Documents don't wait for the others, and get no cookie: they may lie anywhere.
    void getConfigType(Answer answer, const std::string& address, const std::string& type) override;

    // One message to anybody: without a turn, a cookie or an answer.
    void sendJsonObject(const std::string& url, const Value& data, const std::string& method = "POST");

    std::string getVerifyTransactionURL(const std::string& store) const override;
    std::string getKSAnalyticsURL() const override;

    // An address of the server's. The base comes first and stays as it is; what is empty becomes "null".
    template <class... Parts>
    static std::string Create_URL(std::string base, const Parts&... parts)
    {
        (base.append("/").append(urlPart(parts)), ...);
        return base;
    }

protected:
    void onDispose() override;

private:
    using Parts = std::vector<std::string>; // what fills the gaps of a path

    static std::string urlPart(const std::string& part);
    std::string makeUrl(const BackendEndpoint& endpoint, const Parts& parts) const;
    BackendQueue::Call makeCall(const BackendEndpoint& endpoint, const Parts& parts, Content data, Answer answer);
    void call(const BackendEndpoint& endpoint, const Parts& parts, Content data, Answer answer);

    Value beginRegistration();
    void chooseUsername();
    void onRegisterReturn(const Value& reply);
    bool isRefused(const Value& reply) const;
    void setupOnline(const Value& reply);
    void takeAccount(const Value& reply);
    void updateUserIds(const std::string& uid, const std::string& fbid, const std::string& fbAccessToken,
                       const std::string& fbExpiresAt);
    void wipeData();
    void welcomeNewUser();
    void onApplyDiffsCompleteOnline();
    void setupOffline();
    void onApplyDiffsCompleteOffline();

    void fetchGameInfo(bool alt);
    void onGameInfoReturn(const Value& gameInfo);
    void askAgain(bool hasAnswered);
    void askIn(double milliseconds);
    void askByItself();
    void onConfigType(const HttpAnswer& answer, const Answer& callback, const std::string& type);
    void showError(const ErrorInfo& error);

    HttpClient& mHttp;
    Ref<Window> mWindow;
    Ref<BackendQueue> mQueue;

    Value mUserData; // what the latest registration told
    bool mIsRegistering = false;
    bool mIsAskedAgain = false; // meanwhile: the connection may be back, when the first try ends with nothing
    bool mIsRegistered = false;
    bool mIsNewUser = false;
    bool mServerUnavailable = false;
    bool mIsRefused = false;    // the server won't have this guest,
    bool mIsOutdated = false;   // or this version of the game, whoever plays:
    bool mStaysOffline = false; // after a reload he plays without it
    std::string mRefusedPlayer; // whose log-in at Facebook it won't have: after a reload he plays without that
    double mServerTimestamp = -1;
    std::vector<std::string> mPromoCodes; // to redeem with the next fetch; no menu takes one yet
    Ref<KSTimerObject> mTimer, mNextQuestion;
    double mPatience = 0; // how long the latest failure was to wait for the next question, in milliseconds
};
