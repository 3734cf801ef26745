/*
 * Runs the log-in, the requests between friends and the questions for permissions on top of a
 * GraphClient, and leaves what needs a window to virtual steps. A log-in opens a session with a
 * kept token or asks for a new one, then looks up whether the player likes the page, and ends in
 * finishLogin, which also starts reading his waiting requests. Those are gathered page by page in
 * mRequestsData and deleted a few at a time, never during the reading. Requests that he sends wait
 * in mToSend, and the first entry is the one whose dialog is open.
 */
#include "backend/facebook/FacebookInteraction.h"

#include "base/Log.h"
#include "base/Text.h"
#include "framework/services/FacebookProxy.h"
#include "framework/settings/BuildSettings.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/Settings.h"
#include "framework/shell/AppManager.h"

#include <algorithm>

FIELDS(FacebookInteraction, Object, FIELD(APP_ID), FIELD(GRAPH_URL, Settings::ADDRESS),
       FIELD(SITE_URL, Settings::ADDRESS))

std::string FacebookInteraction::APP_ID{BUILD.FACEBOOK_APP_ID};
std::string FacebookInteraction::GRAPH_URL{BUILD.FACEBOOK_GRAPH_URL};
std::string FacebookInteraction::SITE_URL{BUILD.FACEBOOK_SITE_URL};

namespace {

KSTimer& timer() { return AppManager::getInstance().getTimer(); }

} // namespace

FacebookInteraction::FacebookInteraction(HttpClient& http) : mGraph(create<GraphClient>(http)) {}

void FacebookInteraction::init() { IFacebook::use(mGraph); }

void FacebookInteraction::log(const std::string& line) const { trace("Facebook:", line); }

// The log-in

void FacebookInteraction::login(LoggedIn onReturn)
{
    // The earlier log-in ends before its callback is overwritten below.
    if (isLoginPending())
        onLoginCancelled();
    // Stored before the cases that follow, since some of them end the log-in at once.
    mReturnInitCall = std::move(onReturn);
    if (APP_ID.empty())
        onLoginFailed();
    else if (isLoggedIn() && (mAccessToken.empty() || mAccessToken == getAccessToken()))
        completeLogin();
    else if (!mAccessToken.empty())
        openSession(mAccessToken);
    else
        askForLogin();
}

void FacebookInteraction::openSession(const std::string& token)
{
    mGraph->open(token, whileLoggingIn([this](const Value&, const Value& failure) {
                     // Success is judged by the session itself, not by the absence of a failure.
                     if (isLoggedIn())
                         completeLogin();
                     else if (failure == IFacebook::TOKEN_REFUSED) { // a new one may do
                         // The order matters: forgetting may log out in the phone's own log-in
                         // too, and that mustn't hit the one which is about to start.
                         forgetToken();
                         askForLogin();
                     } else
                         onLoginFailed();
                 }));
}

void FacebookInteraction::completeLogin()
{
    const auto finish = [this](const Value& likes, const Value&) {
        // A copy, so that "liked" doesn't get into the session's user.
        Value me = mGraph->mSession->user.copy();
        // An empty list means no. A failed request has no list and gives no as well, but the
        // log-in still succeeds.
        me.set("liked", likes["data"].list() && !likes["data"].list()->empty());
        finishLogin(me, "");
    };
    if (ConfigFramework::FACEBOOK_PAGE_ID.empty())
        return finish({}, {});
    mGraph->api({.path = "me/likes/" + ConfigFramework::FACEBOOK_PAGE_ID}, whileLoggingIn(finish));
}

// Gets the player and his like in one request. Here the player has to be put into the session by
// hand, and an answer without his id is a failed log-in.
void FacebookInteraction::completeLoginByBatch()
{
    const auto finish = [this](const Value& items, const Value&) {
        if (items[0]["id"].text().empty())
            return onLoginFailed();
        mGraph->mSession->user = items[0];
        Value me = items[0].copy();
        me.set("liked", items[1]["data"].list() && !items[1]["data"].list()->empty());
        finishLogin(me, "");
    };
    mGraph->batchRequest({{.path = "me"}, {.path = "me/likes/" + ConfigFramework::FACEBOOK_PAGE_ID}},
                         whileLoggingIn(finish));
}

void FacebookInteraction::finishLogin(const Value& me, const std::string& reason)
{
    ++mAttempt;
    // Taken out before it is called, so that whoever hears may start another log-in.
    const LoggedIn answer = std::exchange(mReturnInitCall, {});
    // No player means that the log-in failed; the reason goes along, and the state of the last
    // player stays.
    if (me.isNull())
        return answer({}, reason);
    if (mMe["id"] != me["id"]) { // what waits for another player stays with him
        mRequestsData = {};
        mIsCollected = false;
    }
    mMe = me;
    // Set before the answer, so that whoever hears finds the player logged in.
    mFacebookLogin = true;
    answer(me, "");
    processAllOutstandingRequests({});
}

void FacebookInteraction::cancelLogin()
{
    stopLogin();
    // Without the token the next log-in asks the player instead of opening a session with the old
    // one.
    mAccessToken.clear();
    if (isLoginPending())
        onLoginCancelled();
}

void FacebookInteraction::logout(Callback<> onReturn)
{
    endSession();
    mAccessToken.clear();
    // All state is reset before onReturn, which may log in again.
    mFacebookLogin = mIsCollected = false;
    mMe = mRequestsData = {};
    onReturn();
}

// Asks with the given token who the player is and which app it belongs to, and answers once, after
// both have come.
void FacebookInteraction::testAccessToken(const std::string& token, Callback<TokenState> onTested)
{
    struct Test {
        int left = 2;
        TokenState state = TokenState::Good;
    };
    // Shared by the two answers, which come after this function has returned.
    const auto test = std::make_shared<Test>();
    const auto ask = [&](const char* path, std::string_view id) {
        const auto hear = [test, onTested, id = std::string(id)](const Value& result, const Value& failure) {
            const std::string found = result["id"].text();
            // A missing id alone is no refusal, since the network may have failed; it gives
            // Unknown. An id of another app is one.
            const bool isRefused =
                failure == IFacebook::TOKEN_REFUSED || (!id.empty() && !found.empty() && id != found);
            // The higher of the two states wins, so the order of TokenState counts: if "me" is
            // Good and "app" is Refused, the token is Refused.
            test->state = std::max(test->state,
                                   isRefused           ? TokenState::Refused
                                       : found.empty() ? TokenState::Unknown
                                                       : TokenState::Good);
            if (--test->left == 0)
                onTested(test->state);
        };
        // The session's own token is left out, or the wrong one might be tested.
        mGraph->api({.path = path, .params = Value::Record{{"access_token", token}}, .withAccessToken = false}, hear);
    };
    // Any player will do, so there is no id to compare with.
    ask("me", "");
    ask("app", APP_ID);
}

// Requests

void FacebookInteraction::processAllOutstandingRequests(Answer answer)
{
    // Added before the checks, so that whoever asks during a reading simply joins it.
    mOnCollected.push_back({std::move(answer)});
    if (mIsCollecting)
        return;
    if (mIsCollected && !mRequestsData.isNull()) // nobody has taken them since the log-in
        return onCollected(true);
    mIsCollecting = true;
    FacebookProxy::readAll({.path = "/me/apprequests"},
                           Callback<const Value::List&>(this, &FacebookInteraction::collect),
                           Callback<bool>(this, &FacebookInteraction::onCollected));
}

void FacebookInteraction::collect(const Value::List& requests)
{
    // A request that is being deleted may still be on a page and mustn't come back. One that is
    // found twice takes up one entry, as the id is its name.
    for (const Value& request : requests)
        if (const std::string id = request["id"].text(); !id.empty() && !mBeingDeleted.contains(id))
            mRequestsData.set(id, request.copy());
    // Everybody hears after every page, each time with all that has been found so far.
    tellCollected(false);
}

void FacebookInteraction::onCollected(bool complete)
{
    mIsCollecting = false;
    // After a reading that broke off this stays false, so the next one who asks starts a new
    // reading.
    mIsCollected = complete;
    tellCollected(complete); // who has heard of the last page knows all
    mOnCollected.clear();
    deleteNext();
}

void FacebookInteraction::tellCollected(bool onlyNewcomers)
{
    std::vector<Answer> answers; // whoever hears may ask again
    // The exchange stands first so that the mark is set in either case. With three pages, an early
    // asker hears three times, and a fourth time only if the reading broke off.
    for (Waiting& each : mOnCollected)
        if (!std::exchange(each.hasHeard, true) || !onlyNewcomers)
            answers.push_back(each.answer);
    for (const Answer& answer : answers)
        answer(mRequestsData);
}

void FacebookInteraction::deleteLocalRequestsData(const std::vector<std::string>& ids,
                                                  Callback<const std::string&> onDeleted)
{
    // What is held is dropped as a whole, so the next one who asks gets a fresh reading without
    // these ids.
    mIsCollected = false;
    mRequestsData = {};
    for (const std::string& id : ids)
        if (mBeingDeleted.insert(id).second)
            mToDelete.emplace_back(id, onDeleted);
    deleteNext();
}

// Not between two pages: what moves up to an earlier one would be missed.
void FacebookInteraction::deleteNext()
{
    constexpr int AT_ONCE = 8; // hundreds would hold up a frame
    // Of 20 ids, 8 go out at once, and each answer lets the next one go. During a reading nothing
    // starts; onCollected calls this again.
    while (!mIsCollecting && !mToDelete.empty() && mDeletions < AT_ONCE) {
        // A copy, since the entry is removed before the answer comes.
        const auto [id, onDeleted] = mToDelete.front();
        mToDelete.pop_front();
        ++mDeletions;
        const auto hear = [this, id = id, onDeleted = onDeleted](const Value& result, const Value&) {
            // Count and id are released after a failure too, or the queue would stop after eight
            // of them. onDeleted hears only of successes.
            --mDeletions;
            mBeingDeleted.erase(id);
            if (!result.isNull())
                onDeleted(id);
            deleteNext();
        };
        mGraph->deleteObject(id, IFacebook::Answer(this, hear));
    }
}

// One after another, since no answer tells which request it belongs to. While Facebook's dialog is open nobody can
// press anything in the game: when somebody does later than it comes up, the answer to the first won't come any more.
void FacebookInteraction::sendRequest(const Request& request, Answer answer)
{
    constexpr double LATEST_DIALOG = 15'000; // milliseconds; a request that needs none has gone out by then
    // An entry without a callback is just being answered and doesn't count as the same.
    const auto isSame = [&](const auto& each) {
        return each.second && each.first.to == request.to && each.first.data == request.data
            && each.first.answeredId == request.answeredId;
    };
    if (mRequestTimeout && timer().elapsedTime() - mRequestTimeout->mStartTime > LATEST_DIALOG) {
        // Removed first, so that his earlier try isn't answered as given up just when the new one
        // starts.
        std::erase_if(mToSend, isSame); // he tries again
        giveUpRequests();
    } else if (const auto twin = std::ranges::find_if(mToSend, isSame); twin != mToSend.end()) {
        // Pressing twice sends one request, and the latest callback gets the answer.
        twin->second = std::move(answer);
        return;
    }
    mToSend.emplace_back(request, std::move(answer));
    // With others before it, it waits until onRequestReturn has removed them.
    if (mToSend.size() == 1)
        showFirstRequest();
}

void FacebookInteraction::showFirstRequest()
{
    constexpr double LONGEST = 5 * 60 * 1000; // milliseconds: he may still be choosing friends
    // Must be set before the dialog is shown, since onRequestReturn ignores an answer when no
    // timeout is running.
    mRequestTimeout = timer().setTimeout(Callback<>(this, &FacebookInteraction::giveUpRequests), LONGEST);
    // A copy is passed because an answer during the call removes the entry.
    showRequest(Request(mToSend.front().first)); // which may be over before this returns
}

// Also those that are only sent because of it: no dialog comes up by itself when the player has gone on.
void FacebookInteraction::giveUpRequests()
{
    // From here on a late answer from the dialog is ignored.
    timer().clearTimerObject(std::exchange(mRequestTimeout, nullptr));
    for (; !mToSend.empty(); mToSend.pop_front())
        std::exchange(mToSend.front().second, {})({});
}

// Receivers come as a text with commas, as a list, or one by one.
void FacebookInteraction::onRequestReturn(Value result)
{
    if (!mRequestTimeout)
        return;
    timer().clearTimerObject(std::exchange(mRequestTimeout, nullptr));
    // {"to[0]": "5", "to[1]": "7"} and the list ["5", "7"] both become "5,7". A failure has no
    // receivers and gets no "to".
    std::string to;
    const auto add = [&to](const Value& id) { to += (to.empty() ? "" : ",") + id.text(); };
    if (const Value::List* list = result["to"].list())
        std::ranges::for_each(*list, add);
    else if (const Value::Record* record = result.record())
        for (const auto& [name, value] : *record)
            if (name == "to" || name.starts_with("to["))
                add(value);
    if (!to.empty())
        result.set("to", to);
    // The entry stays in the queue during the call, so a request sent from there is only added and
    // comes up after the removal below, not twice.
    std::exchange(mToSend.front().second, {})(result); // whoever hears may send the next one
    mToSend.pop_front();
    if (!mToSend.empty())
        showFirstRequest();
}

void FacebookInteraction::sendNotification(const std::string& to, const std::string& message, const std::string& href,
                                           Answer answer)
{
    FacebookProxy::postData(
        percentEncoded(to) + "/notifications", [answer](const Value& result, const Value&) { answer(result); },
        Value::Record{{"template", message}, {"href", href}});
}

void FacebookInteraction::feedDialog(const Value& data, Answer answer)
{
    // There is one place for the callback: a second dialog replaces that of the first.
    mReturnFeedDialogCall = std::move(answer);
    showFeed(data);
}

void FacebookInteraction::checkPermissions(const std::vector<std::string>& permissions, Callback<bool> onAnswer)
{
    mReturnPermissionsCall = std::move(onAnswer);
    const auto compare = [this, permissions](const Value& result, const Value&) {
        const Value granted = result["data"][std::size_t(0)];
        std::vector<std::string> missing;
        // If "a" and "b" are wanted and only "a" is granted, the player is asked for "b" alone.
        std::ranges::copy_if(permissions, std::back_inserter(missing),
                             [&](const std::string& name) { return !granted.has(name); });
        // The list is checked too, since an answer that failed proves nothing, even when no
        // permission is missing.
        if (result["data"].list() && missing.empty())
            onPermissionsReturn(true);
        else
            askForPermissions(missing);
    };
    mGraph->api({.path = "me/permissions"}, IFacebook::Answer(this, compare));
}
