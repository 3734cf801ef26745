/*
 * Speaks for the player to the game's servers: logs him in, fetches and pushes his save, and asks
 * about friends, leaderboards and time. goOnline() queues a registration, whose answer leads to
 * setupOnline(), setupOffline() or a refusal; both set-ups pass through Swrve, if enabled, before
 * they finish. After that, timers repeat getGameInfo(), which logs in anew when mIsRegistered has
 * fallen. Pushing the save is forbidden at login and on coming back, before the server's copy is
 * asked for. Requests to an endpoint go through makeCall() into mQueue, while sendJsonObject() and
 * getConfigType() use mHttp directly.
 */
#include "backend/gameserver/BackendGameService.h"

#include "backend/gameserver/BackendConstants.h"
#include "backend/gameserver/BackendEndpoints.h"
#include "backend/gameserver/ExternMetadataService.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Text.h"
#include "configs/Config.h"
#include "framework/services/FacebookUsers.h"
#include "framework/services/IFBInteraction.h"
#include "framework/services/NotificationService.h"
#include "framework/services/SwrveService.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "framework/utils/KSUtils.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/EndGameData.h"

namespace {

using Constants = BackendConstants;

// SOON is also the delay while a level is played and the shortest wait after a failure; SELDOM is
// the longest such wait, and the one after a good answer.
constexpr double SOON = 5000, SELDOM = 5 * 60 * 1000; // milliseconds between two questions to the server

FacebookUsers& friends() { return FacebookUsers::getInstance(); }
IFBInteraction& facebook() { return IFBInteraction::getInstance(); }

template <class... Parts>
void traceLogin(const Parts&... parts)
{
    if (ConfigFramework::DEBUG_LOGIN)
        trace("LOGIN:", parts...);
}

Value toList(const std::vector<std::string>& texts) { return Value::List(texts.begin(), texts.end()); }

// From its beginning until it is won or given up, also while it pauses or the player could buy more moves: a refusal's
// pop-up would cost him what he has reached there.
bool isInLevel()
{
    bool isIn = false;
    if (AppStateManager::hasInstance())
        for (const Ref<KSScreen>& screen : AppStateManager::getInstance().screens()) {
            const std::string& id = screen->mDefinition->mId;
            const auto end = screen->mDefinition->mData.object<EndGameData>();
            // End data that is neither a success nor END_TYPE_FAIL leaves the level open.
            const bool isOver = end && (end->success() || end->mLevelEndType == EndGameData::END_TYPE_FAIL);
            // Each screen may change the verdict of those before it: a core game turns it on, a
            // pregame or a finished end turns it off, others keep it. Core game and then a pause
            // gives true, core game and then a won end gives false.
            isIn = id == ScreenData::ID_CORE_GAME || (isIn && id != ScreenData::ID_PREGAME && !isOver);
        }
    return isIn;
}

// Settles the data now, for calls whose data doesn't depend on when they go out. The leaderboard
// calls pass functions of their own instead, to read the friends later.
GameServer::Content always(Value data)
{
    return [data = std::move(data)] { return data; };
}

bool isError(const Value& reply) { return !reply["error_message"].text().empty(); }
// Null is no answer, but an empty record is one.
bool isAnswered(const Value& reply) { return !reply.isNull() && !isError(reply); }

// Texts of documents as these; what is none becomes nothing.
Value parseMembers(const Value& texts)
{
    // A reply that is no record gives this empty one, and one unreadable text doesn't keep the
    // other members from being parsed.
    Value parsed = Value::Record();
    if (texts.record())
        for (const auto& [key, text] : *texts.record())
            parsed.set(key, readJson(text.text()).value_or(Value()));
    return parsed;
}

// As "2026-01-31 23:59:00", by the local calendar. None when it is no such text.
Ref<Date> parseDate(const std::string& text)
{
    std::tm parts{};
    // Each "%*1[-/]" takes one dash or slash without storing it, so it doesn't count in the
    // result. Three numbers are enough: "2026/01/31" gives midnight, as the time was zeroed above.
    if (std::sscanf(text.c_str(), "%d%*1[-/]%d%*1[-/]%d %d:%d:%d", &parts.tm_year, &parts.tm_mon, &parts.tm_mday,
                    &parts.tm_hour, &parts.tm_min, &parts.tm_sec)
        < 3)
        return nullptr;
    // A tm counts years from 1900 and months from 0: January 2026 is 126 and 0.
    parts.tm_year -= 1900;
    --parts.tm_mon;
    // Lets mktime() find out whether summer time holds on that day; the zero from above would say
    // that it doesn't.
    parts.tm_isdst = -1;
    // From seconds to milliseconds, widened before the product so that a 32-bit time_t can't
    // overflow.
    return create<Date>(std::int64_t{std::mktime(&parts)} * 1000);
}

} // namespace

// Has to come before the first call, since the queue is made here. Its errors go to showError(),
// the same way that an outdated document takes.
void BackendGameService::init()
{
    mQueue = create<BackendQueue>(mHttp, mWindow);
    mQueue->onError = Callback<const ErrorInfo&>(this, &BackendGameService::showError);
}

// The queue goes first, because its error callback and its calls point back into this object.
void BackendGameService::onDispose()
{
    mQueue->dispose();
    GameServer::onDispose();
}

void BackendGameService::showError(const ErrorInfo& error)
{
    const auto popup = error.mScreenDefOrId.object<KSScreenDef>();
    // Sticks once set: a later error of another kind doesn't clear it. goOffline() and goOnline()
    // read it to keep an outdated client offline.
    mIsOutdated |= popup && popup->mId == ScreenData::ID_ERROR_POPUP_SERVER_OUTOFDATE_CLIENT;
    onError(error);
}

// Calls

std::string BackendGameService::urlPart(const std::string& part)
{
    return part.empty() ? "null" : percentEncoded(part);
}

std::string BackendGameService::makeUrl(const BackendEndpoint& endpoint, const Parts& parts) const
{
    std::string url = endpoint.server;
    auto next = parts.begin();
    for (std::size_t at = 0; at < endpoint.path.size();) {
        // After the last slash find() gives npos, which min() turns into the path's end; at then
        // lies past the size and the loop stops.
        const std::size_t end = std::min(endpoint.path.find('/', at), endpoint.path.size());
        const std::string part(endpoint.path.substr(at, end - at));
        if (part == "$uid" && !mIsRegistered)
            return {}; // nobody's place
        url = Create_URL(url,
                         part == "*"           ? *next++
                             : part == "$game" ? Config::GAME_ID
                             : part == "$uid"  ? profile().mUid
                                               : part);
        at = end + 1;
    }
    return url;
}

BackendQueue::Call BackendGameService::makeCall(const BackendEndpoint& endpoint, const Parts& parts, Content data,
                                                Answer answer)
{
    // Stands before the caller's own answer, so a lost session is noticed whichever call hears of
    // it. The flag falls first: an answer that asks for game info again already finds that it must
    // log in.
    const auto hear = [this, answer](const Value& reply) {
        if (reply["error_message"].text() == "UNAUTHORISED")
            mIsRegistered = false; // the session is over: the next getGameInfo() begins another
        answer(reply);
    };
    // The URL is a function, so uid and registration are read when it is called and not when the
    // call is made. It keeps a copy of parts, but only a reference to endpoint.
    return {.func = std::string(endpoint.func),
            .method = std::string(endpoint.method),
            .url = [this, &endpoint, parts] { return makeUrl(endpoint, parts); },
            .data = std::move(data),
            .answer = Answer(this, hear),
            .args = toList(parts)};
}

void BackendGameService::call(const BackendEndpoint& endpoint, const Parts& parts, Content data, Answer answer)
{
    mQueue->call(makeCall(endpoint, parts, std::move(data), std::move(answer)));
}

// The player

void BackendGameService::goOnline()
{
    GameServer::goOnline();
    // Until a set-up or goOffline() clears this, fetchGameInfo() notes the wish for an answer
    // instead of beginning a second login.
    mIsRegistering = true;
    // A refusal without Facebook still leaves the way open for a Facebook login; an outdated
    // client stays offline either way. The timer lets goOnline() return before setupOffline()
    // runs, as it would with a real request.
    if (mStaysOffline && (mIsOutdated || !facebook().isFacebookLogin()))
        return mWindow->timer().after(1, Callback<>(this, &BackendGameService::setupOffline));
    // Another player begins with an empty save: what this one has won goes out first.
    if (facebook().isFacebookLogin() && !profile().belongsTo(facebook().id()) && profile().haveDirtyClientData())
        profile().writeClientData();
    BackendQueue::Call call = makeCall(
        BackendEndpoints::GO_ONLINE, {}, [this] { return beginRegistration(); },
        Answer(this, &BackendGameService::onRegisterReturn));
    // Replaces the URL from makeCall(), which was given no part for this row's star. The part is
    // chosen when the URL is built, by the kind of login at that moment.
    call.url = [this] {
        return makeUrl(BackendEndpoints::GO_ONLINE, {facebook().isFacebookLogin() ? "facebook" : "user"});
    };
    mQueue->callSingly(std::move(call)); // the answer to an older one may be about another player
}

// Runs as the content of the registration call and does more than build the request: it ends the
// old registration, announces the unloaded profile and settles the name, which the request then
// carries.
Value BackendGameService::beginRegistration()
{
    traceLogin("BackendGameService::goOnline()");
    // From here until setupOnline() makeUrl() gives no address with "$uid" in it, so none is built
    // with the former player's id.
    mIsRegistered = false;
    AppManager::getInstance().dispatchEventWith(Events::PROFILE_UNLOADED);
    chooseUsername();
    Value request = Value::Record{{"game", Config::GAME_ID},
                                  {"paid", !Config::AD_CAMPAIGN.empty()},
                                  {"username", profile().mUsername},
                                  {"joined", profile().mFirstLaunchTimestamp}};
    if (facebook().isFacebookLogin()) {
        // A new try with Facebook forgets the earlier refusal, for which goOffline() would log the
        // player out.
        mRefusedPlayer.clear();
        const std::string& override = ConfigFramework::ACCESS_TOKEN_OVERRIDE;
        request.set("fbid", facebook().id());
        request.set("access_token", override.empty() ? facebook().getAccessToken() : override);
    } else {
        const auto orNone = [](const std::string& text) { return text.empty() ? Value() : Value(text); };
        request.set("uid", orNone(profile().getServerUid()));
        request.set("email", orNone(profile().mEmail));
    }
    return request;
}

// Keeps a name that is there, else takes the device's id, and makes up a guest only when that is
// empty or ignored. The choice is stored in the profile, so the second call, from setupOffline()
// after a failed login, changes nothing.
void BackendGameService::chooseUsername()
{
    std::string& name = profile().mUsername;
    if (name.empty() && !ConfigFramework::IGNORE_DEVICE_ID)
        name = profile().mDeviceId;
    if (!name.empty())
        return;
    // Many begin in the same second: the last digits keep them apart.
    const Date now(mWindow->clock().deviceTime());
    name = "guest_" + now.text("%m%w%H%M%S");
    std::random_device chance;
    for (int i = 0; i < 12; ++i)
        name += static_cast<char>('0' + chance() % 10);
}

void BackendGameService::onRegisterReturn(const Value& reply)
{
    // updateUser() compares with this to find what is new to the server.
    mUserData = reply;
    // Somebody wanted game info while this login was under way. exchange() uses the mark up, so
    // one wish buys one more try; after a login that worked, the info is fetched anyway.
    if (std::exchange(mIsAskedAgain, false) && reply.isNull())
        return goOnline();
    if (reply.isNull() || Config::OFFLINE_MODE)
        return setupOffline();
    mServerUnavailable = false;
    const bool isRefused = this->isRefused(reply);
    // goOffline() makes a refusal without Facebook last. With Facebook only the player's id is
    // remembered, and goOffline() logs him out.
    mIsRefused = isRefused && !facebook().isFacebookLogin(); // else another player may be there next time
    if (isRefused && !mIsRefused)
        mRefusedPlayer = facebook().id();
    // mIsRegistering stays set after a refusal, so a getGameInfo() behind the pop-up doesn't begin
    // another login.
    if (isRefused)
        mQueue->dispatchError(ScreenData::ID_ERROR_POPUP_SERVER_ACCESS_TOKEN_INVALID,
                              "Error with access token, or uid");
    else
        setupOnline(reply);
}

// A reply without a uid is a refusal. With Facebook it must also be about the player that the
// friends' list knows as me: "12" there and "34" in the reply is refused. While me is unknown,
// that comparison is left out.
bool BackendGameService::isRefused(const Value& reply) const
{
    const auto me = friends().me();
    return reply["uid"].text().empty() || (facebook().isFacebookLogin() && me && me->id != reply["fbid"].text());
}

void BackendGameService::setupOnline(const Value& reply)
{
    traceLogin("BackendGameService::onRegisterReturn()");
    mIsRegistering = false;
    // exchange() lets this happen at the first login of a run only, though setupOnline() follows
    // each one.
    if (std::exchange(ConfigFramework::WIPE_DATA_EVERY_START, false))
        wipeData();
    const std::string fbid = reply["fbid"].text();
    // Comes before name and ids are written, so that they go to the new player's profile and not
    // to the former one's.
    if (!fbid.empty() && !profile().belongsTo(fbid))
        profile().changePlayer(fbid);
    if (const std::string username = reply["username"].text(); !username.empty())
        profile().mUsername = username;
    updateUserIds(reply["uid"].text(), fbid, reply["fbaccess_token"].text(), reply["fbexpires_at"].text());
    // Only after the ids are in place, because makeUrl() uses the profile's uid from now on, as
    // for the device token below.
    mIsRegistered = true;
    takeAccount(reply);
    ExternMetadataService::getInstance(true);
    if (!profile().mCurrentDeviceToken.empty())
        pushDeviceToken();
    friends().addMeToMap(profile().mUid);
    // startTimer() reads this too, to ask with alt for a new user; the next answer to a question
    // for game info clears it.
    mIsNewUser = reply["new_user"].truth() || Config::NEW_USER_OVERRIDE;
    profile().mPaidUser = reply["paid"].truth();
    if (mIsNewUser)
        welcomeNewUser();

    // The action is forced: it must not get lost behind a pop-up.
    const Callback<> finish(this, &BackendGameService::onApplyDiffsCompleteOnline);
    // With or without Swrve the login ends in finish(). With it, game info is asked for only after
    // the diffs have come and the action has applied them.
    if (!ConfigFramework::SWRVE_ENABLED)
        return finish();
    SwrveService::getInstance().applyDiffs(Callback<>(this, [finish] {
        sendAction(Actions::APPLY_SWRVE_DIFFS, Value::Function([finish](const Value&) { finish(); }), true);
    }));
}

// Carries the name over the reset. Both pushes are not additive, since merging an empty record
// would take nothing away from the server's documents.
void BackendGameService::wipeData()
{
    const std::string username = profile().mUsername;
    profile().init(true);
    profile().mUsername = username;
    pushUserInfoToServer(always(Value::Record()), false);
    pushPublicInfoToServer(always(Value::Record()), false);
}

void BackendGameService::updateUserIds(const std::string& uid, const std::string& fbid,
                                       const std::string& fbAccessToken, const std::string& fbExpiresAt)
{
    profile().setCanPushDataToServer(false); // until the server's copy has been read
    profile().setServerUid(uid);
    // Empty texts and an unreadable date leave the profile's values alone: a login without
    // Facebook may bring none. The uid needs no such test, as isRefused() has turned away a reply
    // without one.
    if (!fbid.empty())
        profile().mFBid = fbid;
    if (!fbAccessToken.empty())
        profile().mFBAccessToken = fbAccessToken;
    if (const Ref<Date> date = parseDate(fbExpiresAt))
        profile().mFBExpiresAt = date;
}

// Copies gender and country to the profile and to Swrve, which gets the country as the location.
// What is missing stays as it was, and with both missing no event is sent.
void BackendGameService::takeAccount(const Value& reply)
{
    const std::string gender = reply[Constants::GENDER_KEY].text(), country = reply[Constants::COUNTRY_KEY].text();
    Value properties = Value::Record();
    if (!gender.empty()) {
        profile().setGender(gender);
        properties.set(Constants::GENDER_KEY, gender);
    }
    if (!country.empty()) {
        profile().setLocation(country);
        properties.set(Constants::LOCATION_KEY, country);
    }
    if (!properties.record()->empty())
        SwrveService::getInstance().userEvent(false, {}, properties);
}

void BackendGameService::welcomeNewUser()
{
    if (!Config::AD_CAMPAIGN.empty())
        SwrveService::getInstance().userEvent(
            false, {}, Value::Record{{"swrve.referrer_id", Config::AD_REFERRER + "." + Config::AD_CAMPAIGN}});
    sendAction(Actions::NEW_USER_LOGON);
    sendAction(Actions::SWRVE_NEW_USER_LOGON);
}

// Last step of a login. With the session just begun, getGameInfo() asks at once, even in a level.
void BackendGameService::onApplyDiffsCompleteOnline()
{
    setLoggedIn();
    sendAction(Actions::GOOGLE_PLAY_SAVE_ACCOUNT_NAME);
    getGameInfo();
}

void BackendGameService::setupOffline()
{
    mIsRegistering = mIsRegistered = false; // the next getGameInfo() tries again, even if documents never come
    // getServerTime() gives none from here on, until a registration is answered again.
    mServerUnavailable = true;
    chooseUsername();
    profile().playUnderName();
    const Callback<> finish(this, &BackendGameService::onApplyDiffsCompleteOffline);
    if (!ConfigFramework::SWRVE_ENABLED)
        return finish();
    SwrveService::getInstance().applyDiffsOffline();
    sendAction(Actions::APPLY_SWRVE_DIFFS, Value::Function([finish](const Value&) { finish(); }), true);
}

// Takes the profile through the same two steps as onGameInfoReturn(), with an empty Value in the
// place of the server's copy.
void BackendGameService::onApplyDiffsCompleteOffline()
{
    profile().readPrivateServerData({});
    profile().setCanPushDataToServer(false); // the server may know better: it is asked before it is told
    profile().postReadPrivateServerData();
    // Plans the next try, 5 seconds away after a first failure. As mIsRegistered is false, that
    // question begins a login, unless a level is being played.
    askAgain(false);
    traceLogin("BackendGameService::SetupOffline() complete");
    AppManager::getInstance().dispatchEventWith(Events::GAME_INFO_RETURN_OFFLINE);
}

void BackendGameService::goOffline()
{
    // Makes a refusal without Facebook, or an outdated client, last beyond this call. The
    // exchange() stands first, so the refusal is used up even when the client is outdated as well.
    mStaysOffline |= std::exchange(mIsRefused, false) || mIsOutdated;
    if (!mRefusedPlayer.empty()) {
        facebook().logout();
        friends().setMe();
    }
    mIsRegistering = mIsRegistered = false;
    mQueue->clear();
    GameServer::goOffline();
    // Both timers have to end here: each leads to fetchGameInfo(), which would log in again now
    // that mIsRegistered is false.
    stopTimer();
    AppManager::getInstance().getTimer().clearTimerObject(mNextQuestion);
}

// His record

void BackendGameService::getGameInfo() { mIsRegistered || !isInLevel() ? fetchGameInfo(false) : askIn(SOON); }

// Without a session it logs in instead, and that login ends in a question of its own. With one, a
// waiting promo code goes first, then the alternative user, then the plain question.
void BackendGameService::fetchGameInfo(bool alt)
{
    if (!mIsRegistered) {
        // A login already under way is left alone; onRegisterReturn() tries once more if it fails.
        mIsAskedAgain = mIsRegistering;
        if (!mIsRegistering)
            goOnline();
        return;
    }
    const Answer answer(this, &BackendGameService::onGameInfoReturn);
    if (!mPromoCodes.empty()) {
        call(BackendEndpoints::GET_PROMO, {mPromoCodes.front()}, {}, answer);
        // One code a question: with two waiting, this question takes the first and the next one
        // the second.
        mPromoCodes.erase(mPromoCodes.begin());
    } else if (alt && facebook().isFacebookLogin())
        call(BackendEndpoints::GET_GAME_INFO_ALT, {facebook().id()}, {}, answer);
    else // the answer to an older question may be out of date
        mQueue->callSingly(makeCall(BackendEndpoints::GET_GAME_INFO, {}, {}, answer));
    // Renews the server's time along with each question.
    getServerTimestamp({});
}

void BackendGameService::comeBack()
{
    // Until the server's copy is read again, the local save must not replace what another device
    // may have stored.
    profile().setCanPushDataToServer(false);
    mQueue->renewCurrent();
    mPatience = 0;
    fetchGameInfo(false); // also over a level: another device may have gone on
}

void BackendGameService::onGameInfoReturn(const Value& gameInfo)
{
    traceLogin("BackendGameService::onGameInfoReturn()");
    // An error, or a reply that is no record, leaves friends and profile untouched. The event goes
    // out all the same, so it doesn't prove that new data came.
    const bool hasAnswered = gameInfo.record() && !isError(gameInfo);
    if (hasAnswered) {
        friends().updateMap(gameInfo[Constants::FACEBOOKMAP_KEY]);
        profile().readPrivateServerData(gameInfo["PROFILE"]);
        profile().postReadPrivateServerData();
    }
    askAgain(hasAnswered);
    mIsNewUser = false;
    AppManager::getInstance().dispatchEventWith(Events::GAME_INFO_RETURN);
}

// A save only goes to a server that was asked lately, also when the system gives no time for a question any more. Who
// doesn't answer is asked soon, but ever more rarely.
void BackendGameService::askAgain(bool hasAnswered)
{
    // Failures in a row wait 5, 10, 20, 40, 80, 160 and then 300 seconds: twice 0 is raised to
    // SOON, twice 160 is cut to SELDOM.
    mPatience = hasAnswered ? 0 : std::clamp(2 * mPatience, SOON, SELDOM);
    askIn(hasAnswered ? SELDOM : mPatience);
}

// Clears the planned question before it plans another, so there is one at a time however often
// this is called.
void BackendGameService::askIn(double milliseconds)
{
    KSTimer& timer = AppManager::getInstance().getTimer();
    timer.clearTimerObject(mNextQuestion);
    mNextQuestion = timer.setTimeout(Callback<>(this, &BackendGameService::askByItself), milliseconds);
}

// Stricter than getGameInfo(), which asks in a level too when there is a session.
void BackendGameService::askByItself() { isInLevel() ? askIn(SOON) : getGameInfo(); }

void BackendGameService::pushUserInfoToServer(Content data, bool additive, Answer answer)
{
    call(additive ? BackendEndpoints::MERGE_USER_INFO : BackendEndpoints::REPLACE_USER_INFO, {}, std::move(data),
         std::move(answer));
}

void BackendGameService::pushDeviceToken()
{
    Value data = Value::Record();
    NotificationService::getInstance().setDeviceInfo(data);
    // Additive, or the device's info would take the place of the player's whole record.
    pushUserInfoToServer(always(data), true);
}

// Doesn't read the messages, only has them removed: a merge puts DELETE_KEY in their place.
// Without any, nothing is sent.
void BackendGameService::handleMessages(const Value& messageGroups)
{
    if (messageGroups.record() && !messageGroups.record()->empty())
        pushUserInfoToServer(always(Value::Record{{std::string(Constants::MESSAGES_KEY), Constants::DELETE_KEY}}),
                             true);
}

void BackendGameService::startTimer(bool force, bool skipGetGameInfo)
{
    if (force)
        stopTimer();
    // A running timer also skips the question below; force gets past this by stopping it first.
    if (mTimer)
        return;
    if (!skipGetGameInfo)
        fetchGameInfo(mIsNewUser);
    // With a ping of 0 or less mTimer stays empty, so the return above doesn't hold back later
    // calls.
    if (Config::SERVER_PING_SECONDS > 0)
        mTimer = AppManager::getInstance().getTimer().setTimeout(Callback<>(this, &BackendGameService::getGameInfo),
                                                                 Config::SERVER_PING_SECONDS * 1000, 0);
}

void BackendGameService::stopTimer()
{
    // Has to empty mTimer as well, which startTimer() takes as the sign of a running one.
    if (mTimer)
        AppManager::getInstance().getTimer().clearTimerObject(std::exchange(mTimer, nullptr));
}

void BackendGameService::getForceNextGameInfo()
{
    stopTimer();
    startTimer();
}

// What friends may see

void BackendGameService::getPublicInfo()
{
    // An error or a missing reply leaves the public data as it was.
    call(BackendEndpoints::GET_PUBLIC_INFO, {}, {}, Answer(this, [](const Value& reply) {
             if (isAnswered(reply))
                 profile().readPublicServerData(reply);
         }));
}

void BackendGameService::pushPublicInfoToServer(Content data, bool additive, Answer answer)
{
    call(additive ? BackendEndpoints::MERGE_PUBLIC_INFO : BackendEndpoints::REPLACE_PUBLIC_INFO, {}, std::move(data),
         std::move(answer));
}

void BackendGameService::getFriendsData(const std::string& key, const std::vector<std::string>& uids, Answer answer)
{
    // The members of the reply are texts with JSON of their own, so they are parsed here. Null and
    // errors pass as they are, for the caller to tell.
    call(BackendEndpoints::GET_FRIENDS_DATA, {key}, always(Value::Record{{"uids", toList(uids)}}),
         Answer(this, [answer](const Value& reply) { answer(isAnswered(reply) ? parseMembers(reply) : reply); }));
}

void BackendGameService::getFriendData(const std::string& key, const std::string& uid, Answer answer)
{
    getFriendsData(key, {uid}, Answer(this, [uid, answer](const Value& reply) { answer(reply[uid]); }));
}

// Who is who

void BackendGameService::getUids(const std::string& friendsType, const std::vector<std::string>& ids, Answer answer)
{
    // Nothing to ask, but the caller still gets an answer, and before this method returns.
    if (ids.empty())
        return answer(Value::Record());
    call(BackendEndpoints::GET_UIDS, {friendsType},
         always(Value::Record{{std::string(Constants::IDS_KEY), toList(ids)}}),
         Answer(this, [this, friendsType, answer](const Value& reply) {
             // When updateMap() says so, the map is merged into the player's record as well. The
             // type "facebook" gives the key "facebookmap", which onGameInfoReturn() reads back.
             if (isAnswered(reply) && friends().updateMap(reply))
                 pushUserInfoToServer(always(Value::Record{{friendsType + "map", reply}}), true);
             answer(reply);
         }));
}

void BackendGameService::getFbids(const std::vector<std::string>& uids, Answer answer)
{
    call(BackendEndpoints::GET_FBIDS, {}, always(Value::Record{{std::string(Constants::IDS_KEY), toList(uids)}}),
         Answer(this, [this, answer](const Value& reply) {
             if (isAnswered(reply) && friends().updateMapR(reply)) {
                 // The reply leads from uid to fbid, the stored map the other way: {"7": "12"}
                 // becomes {"12": "7"}.
                 Value uidsByFbid = Value::Record();
                 for (const auto& [uid, fbid] : *reply.record())
                     uidsByFbid.set(fbid.text(), uid);
                 pushUserInfoToServer(always(Value::Record{{std::string(Constants::FACEBOOKMAP_KEY), uidsByFbid}}),
                                      true);
             }
             answer(reply);
         }));
}

void BackendGameService::getUid(const std::string& friendType, const std::string& friendId, Answer answer)
{
    call(BackendEndpoints::GET_UID, {friendType, friendId}, {},
         Answer(this, [friendId, answer](const Value& reply) { answer(reply[friendId]); }));
}

void BackendGameService::getUser(const std::string& uid, Answer answer, bool ignoresErrors)
{
    BackendQueue::Call call = makeCall(BackendEndpoints::GET_USER, {uid}, {}, std::move(answer));
    call.ignoresErrors = ignoresErrors;
    mQueue->call(std::move(call));
}

void BackendGameService::getUsersBy(const std::vector<std::string>& ids, const std::string& by, Answer answer)
{
    call(BackendEndpoints::GET_USERS_BY, {by}, always(Value::Record{{std::string(Constants::IDS_KEY), toList(ids)}}),
         std::move(answer));
}

// Tells the server only when something is new to it.
void BackendGameService::updateUser(const Value& data)
{
    bool isNew = false;
    // data has to be a record. What differs is noted in mUserData at once, so the same data given
    // twice goes out once.
    for (const auto& [key, value] : *data.record())
        if (!mUserData.has(key) || mUserData[key] != value) {
            mUserData.set(key, value);
            isNew = true;
        }
    // Sends all of data and not only what changed: with a known "a" and a new "b", both go.
    if (isNew)
        call(BackendEndpoints::UPDATE_USER, {}, always(Value::Record{{"inner_data", data}}), {});
}

void BackendGameService::sendRequest(const std::string& oppId, const std::string& message, const Value& data,
                                     Answer onReturn)
{
    call(BackendEndpoints::SEND_REQUEST, {oppId}, always(Value::Record{{"message", message}, {"data", data}}),
         std::move(onReturn));
}

void BackendGameService::sendNotification(const std::string& oppId, const std::string& message, const Value& data,
                                          Answer onReturn)
{
    call(BackendEndpoints::SEND_NOTIFICATION, {oppId},
         always(Value::Record{{"template", message}, {"href", "?" + BackendQueue::variables(data)}}),
         std::move(onReturn));
}

// Leaderboards. Friends are those known when the request goes out.

void BackendGameService::getLeaderboard(const std::string& leaderboard, Answer answer)
{
    const auto data = [] {
        return Value(Value::Record{{std::string(Constants::IDS_KEY), toList(friends().getFriendUids())}});
    };
    mQueue->callSingly(makeCall(BackendEndpoints::GET_LEADERBOARD, {leaderboard}, data, std::move(answer)));
}

void BackendGameService::postToLeaderboard(const Value& row, Answer answer)
{
    // Score and user data are those of the row given now; the copy is needed because the function
    // outlives this call.
    const auto data = [row] {
        return Value(Value::Record{{"score", row["score"]},
                                   {"userData", row["userData"]},
                                   {std::string(Constants::IDS_KEY), toList(friends().getFriendUids())}});
    };
    call(BackendEndpoints::POST_TO_LEADERBOARD, {row["leaderboard"].text()}, data, std::move(answer));
}

void BackendGameService::postBatchToLeaderboard(const Value::List& rows, Answer answer)
{
    call(BackendEndpoints::POST_BATCH, {}, always(Value::Record{{std::string(Constants::BATCH_KEY), rows}}),
         std::move(answer));
}

// Time

std::optional<double> BackendGameService::getServerTime() const
{
    // Otherwise it is the last time heard, which only another answer moves on.
    if (mServerUnavailable || ConfigFramework::USE_CLIENT_TIME_INSTEAD_OF_SERVER_TIME)
        return std::nullopt;
    return mServerTimestamp;
}

void BackendGameService::getServerStatus(Answer answer)
{
    call(BackendEndpoints::GET_SERVER_STATUS, {}, {}, std::move(answer));
}

void BackendGameService::getServerTimestamp(Callback<double> answer)
{
    constexpr double LATEST = 1e11; // seconds: some 3,000 years from now, and no overflow for whoever counts days
    getServerStatus(Answer(this, [this, answer](const Value& status) {
        // A time out of range keeps the one heard before, and the caller gets that. NaN is turned
        // away too, as it fails every comparison.
        if (const double time = status["ts"].number(); time > 0 && time < LATEST)
            mServerTimestamp = time;
        answer(mServerTimestamp);
    }));
}

// Others

void BackendGameService::sendJsonObject(const std::string& url, const Value& data, const std::string& method)
{
    // Goes past the queue and makeCall(): the address is the caller's, the reply isn't checked for
    // a lost session, and its status is only traced.
    mHttp.send({.address = url,
                .method = method,
                .headers = {{"Content-Type", std::string(Constants::CONTENT_TYPE_JSON)}},
                .body = writeJson(data)},
               [url](const HttpAnswer& answer) { trace("[BackendGameService]", url, "got", answer.status); });
}

// Neither this path nor that of the analytics has a "$uid", so both addresses can be had before
// registration.
std::string BackendGameService::getVerifyTransactionURL(const std::string& store) const
{
    return makeUrl(BackendEndpoints::VERIFY_TRANSACTION, {store});
}

std::string BackendGameService::getKSAnalyticsURL() const { return makeUrl(BackendEndpoints::KS_ANALYTICS, {}); }

// Documents

void BackendGameService::getConfigType(Answer answer, const std::string& address, const std::string& type)
{
    // The time keeps proxies from answering with an old copy.
    Value data = Value::Record{{"ts", mWindow->clock().deviceTime()}};
    BackendQueue::addVersion(data);
    // An address with a query of its own is continued: after "list?a=1" comes "&", after "list"
    // comes "?".
    const char* separator = address.find('?') == std::string::npos ? "?" : "&";
    mHttp.send({.address = address + separator + BackendQueue::variables(data)},
               HttpClient::Answered(this, &BackendGameService::onConfigType, answer, type));
}

void BackendGameService::onConfigType(const HttpAnswer& answer, const Answer& callback, const std::string& type)
{
    // A failed request and an unreadable document look the same to the caller: an empty Value.
    if (answer.result != HttpResult::Complete || !answer.document) {
        trace("[BackendGameService] *" + type + "*", answer.error, answer.whyNoDocument);
        return callback({});
    }
    const Value& whole = *answer.document;
    // A wrapped document, as {"version": 3, "data": {}}, hands on its data only. Both keys are
    // needed, so one that merely has a member "data" stays whole.
    const Value& document = whole.has("version") && whole.has("data") ? whole["data"] : whole;
    // The pop-up takes the place of the callback, which then isn't called. Once the game stays
    // offline, the same reply goes to the callback instead.
    if (document["error_message"].text() == "OUTOFDATE_CLIENT" && !mStaysOffline)
        showError({StackTrace::GenerateNew(), "", BackendQueue::popupFor("OUTOFDATE_CLIENT")});
    else
        callback(document);
}
