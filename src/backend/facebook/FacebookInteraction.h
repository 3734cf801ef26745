// The player's log-in at Facebook, and what friends and he send one another there. How he gets in, and where dialogs
// show, is up to the layers above this one: a browser, or the phone's own log-in.
#pragma once

#include "backend/facebook/GraphClient.h"
#include "base/Field.h"
#include "framework/services/IFBInteraction.h"
#include "framework/shell/KSTimer.h"

#include <deque>
#include <set>

class FacebookInteraction : public IFBInteraction {
public:
    static std::string APP_ID; // without one nobody can log in
    static std::string GRAPH_URL, SITE_URL;

    explicit FacebookInteraction(HttpClient& http);
    void init() override; // its Graph client becomes the game's

    bool isDummyConnection() const override { return false; }
    bool isFacebookLogin() const override { return mFacebookLogin; }
    bool isLoggedIn() const { return mGraph->mSession.has_value(); }

    void login(LoggedIn onReturn) override;
    void cancelLogin() override;
    void logout(Callback<> onReturn) override;

    Value me() const override { return mMe; }
    std::string id() const override { return mMe["id"].text(); }
    std::string name() const { return mMe["name"].text(); }
    std::string firstName() const { return name().substr(0, name().find(' ')); }
    std::string getAccessToken() const override { return isLoggedIn() ? mGraph->mSession->token : ""; }
    void setAccessToken(const std::string& token) override { mAccessToken = token; }
    void testAccessToken(const std::string& token, Callback<TokenState> onTested) override;

    void processAllOutstandingRequests(Answer answer) override;
    Value getLocalRequestsData() const override { return mRequestsData; }
    void deleteLocalRequestsData(const std::vector<std::string>& ids,
                                 Callback<const std::string&> onDeleted) override;

    void sendRequest(const Request& request, Answer answer) override;
    void checkPermissions(const std::vector<std::string>& permissions, Callback<bool> onAnswer) override;
    // A message that Facebook shows to a user, with an address in the game.
    void sendNotification(const std::string& to, const std::string& message, const std::string& href, Answer answer);
    virtual void log(const std::string& line) const;
    // A post of the player: name, caption, description, link, picture. The answer has its "post_id".
    void feedDialog(const Value& data, Answer answer);

    HAS_FIELDS(FacebookInteraction)

protected:
    // What a layer does for the player. Each is answered by the operation below it, whenever that is.
    virtual void askForLogin() = 0; // opens the session
    virtual void stopLogin() { mGraph->mSession.reset(); }
    virtual void endSession() { mGraph->mSession.reset(); }
    virtual void forgetToken() { mAccessToken.clear(); }
    virtual void showRequest(const Request& request) = 0;
    void onRequestReturn(Value result); // no result: it has failed
    virtual void showFeed(const Value& data) = 0;
    void onFeedReturn(const Value& result) { std::exchange(mReturnFeedDialogCall, {})(result); }
    virtual void askForPermissions(const std::vector<std::string>& permissions) = 0;
    bool arePermissionsPending() const { return static_cast<bool>(mReturnPermissionsCall); }
    void onPermissionsReturn(bool granted) { std::exchange(mReturnPermissionsCall, {})(granted); }

    // With a session: reads what is still missing of the player, and answers.
    void completeLogin();
    // The same for a session without the player's record, by one request.
    void completeLoginByBatch();
    void onLoginFailed() { finishLogin({}, CLOSED_LOGIN_FAILED); }
    void onLoginCancelled() { finishLogin({}, CLOSED_LOGIN_CANCELLED); }
    bool isLoginPending() const { return static_cast<bool>(mReturnInitCall); }
    // For answers of the present log-in: they do nothing once it has ended, or another one has begun.
    template <class Function>
    auto whileLoggingIn(Function function)
    {
        return IFacebook::Answer(this, [this, attempt = mAttempt, function](const Value& result, const Value& failure) {
            if (attempt == mAttempt)
                function(result, failure);
        });
    }
    // Then completes the log-in. A token that Facebook refuses is forgotten, and the player asked.
    virtual void openSession(const std::string& token);

    const Ref<GraphClient> mGraph;
    std::string mAccessToken; // of an earlier run, or as the phone's log-in has given it

private:
    void finishLogin(const Value& me, const std::string& reason);
    void showFirstRequest();
    void giveUpRequests();
    void collect(const Value::List& requests);
    void onCollected(bool complete);
    void tellCollected(bool onlyNewcomers);
    void deleteNext();

    LoggedIn mReturnInitCall; // the latest caller of each kind is answered
    Answer mReturnFeedDialogCall;
    Callback<bool> mReturnPermissionsCall;
    int mAttempt = 0;

    Value mMe;
    bool mFacebookLogin = false; // from his log-in to his log-out

    std::deque<std::pair<Request, Answer>> mToSend;
    Ref<KSTimerObject> mRequestTimeout; // while the first of them is at Facebook

    // Requests of friends, from the first page to the last deletion.
    struct Waiting {
        Answer answer;
        bool hasHeard = false;
    };
    std::vector<Waiting> mOnCollected;
    Value mRequestsData; // records by their ids
    bool mIsCollecting = false, mIsCollected = false;
    std::deque<std::pair<std::string, Callback<const std::string&>>> mToDelete;
    std::set<std::string> mBeingDeleted; // these may still come again, and don't count
    int mDeletions = 0;                  // on their way
};
