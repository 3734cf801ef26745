/*
 * Holds the logged-in player, a list of the Facebook users around him, and two maps that link
 * their Facebook ids with the game's player ids. setMe takes over the player, and getFriends then
 * reads the friends who play, followed by those who can be invited. Users outside these lists are
 * fetched one by one and added as strangers. mList holds the records and mUsers their places in
 * it, so whatever reorders the list has to rewrite the places. Answers arrive through callbacks,
 * and mReading tells whether a list answer still belongs to the current read.
 */
#include "metagame/friends/FacebookUsersService.h"

#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "metagame/profile/ProfileMossbud.h"

#include <algorithm>
#include <sstream>

namespace {

// Marks an id that is known but has no record in mList. Check for it before using a place from
// mUsers as an index.
constexpr std::size_t NOT_LISTED = std::string::npos;

void announce(std::string_view event) { AppManager::getInstance().dispatchEventWith(event); }

// Empty text gives no parts, and "7,9" gives two. "7,,9" has an empty part in the middle, which
// finds no user because add refuses empty ids.
std::vector<std::string> split(const std::string& text)
{
    std::vector<std::string> parts;
    std::istringstream stream(text);
    for (std::string part; std::getline(stream, part, ',');)
        parts.push_back(part);
    return parts;
}

} // namespace

// The player

void FacebookUsersService::setMe()
{
    const Value record = FacebookProxy::getInteraction().me();
    // Another player's friends must not stay in the lists, so they are dropped while mMe still
    // holds the old id to compare with. When the same player is reported again, the lists are
    // kept.
    if (mMe && mMe->id != record["id"].text())
        goOffline();
    if (record.isNull())
        return mMe.reset();
    mMe.emplace(Me{FacebookUser::fromObjAppUser(record), record["email"].text(), record["gender"].text(),
                   record["liked"].truth()});
    // This comes after mMe is filled, because isLoggedIn reads mMe->id as soon as the base class
    // reports a log-in.
    setLoggedIn();
}

// Not while the save is another player's: his friends, messages and scores would count as that one's.
bool FacebookUsersService::isLoggedIn() const { return FacebookUsers::isLoggedIn() && profile().belongsTo(mMe->id); }

bool FacebookUsersService::isTestUser() const
{
    const std::string email = mMe ? mMe->email : "";
    const std::size_t at = email.find('@');
    // Compares what stands between the first '@' and a second one. With a single '@' the inner
    // find gives npos and the length becomes huge, which substr cuts off at the end of the text.
    return at != email.npos && email.substr(at + 1, email.find('@', at + 1) - at - 1) == TEST_USERS;
}

// His friends

void FacebookUsersService::initialise()
{
    mMapToUid.clear();
    mMapToFbid.clear();
}

void FacebookUsersService::goOnline()
{
    announce(Events::FRIENDS_UNLOADED);
    if (mMe)
        getFriends();
}

void FacebookUsersService::goOffline()
{
    FacebookUsers::goOffline();
    // Pages still on their way carry the old number and are ignored, so they can't refill the
    // lists cleared below.
    ++mReading;
    mAllKnown = false;
    mList.clear();
    mUsers.clear();
}

void FacebookUsersService::getFriends()
{
    mList.clear();
    // The player and the dummy are entered without a place. isValidFriend then accepts them, add
    // doesn't list them, and neither is fetched as a stranger.
    mUsers = {{mMe->id, NOT_LISTED}, {DUMMY_ID, NOT_LISTED}};
    mAllKnown = false;
    // Has to come before readList, which remembers the number. If it goes from 4 to 5 here, pages
    // and the end of read 4 are dropped.
    ++mReading;
    readList("v2.0/me/friends/", &FacebookUser::fromObjAppUser, Callback<bool>(this, &FacebookUsersService::onFriends));
}

void FacebookUsersService::readList(const char* path, FacebookUser (*make)(const Value&), Callback<bool> onEnd)
{
    // The number is copied when the read starts, while mReading is looked up when an answer
    // arrives. The second list is read under the same number as the first, so a new getFriends
    // cancels both.
    const auto isLatest = [this, reading = mReading] { return reading == mReading; };
    const auto onPage = [this, isLatest, make](const Value::List& records) {
        if (isLatest())
            for (const Value& record : records)
                add(make(record));
    };
    const auto end = [isLatest, onEnd](bool complete) {
        if (isLatest())
            onEnd(complete);
    };
    FacebookProxy::readAll({.path = path}, Callback<const Value::List&>(this, onPage), Callback<bool>(this, end));
}

void FacebookUsersService::onFriends(bool complete)
{
    // Only what is in the list by now gets sorted; those who can be invited are appended later in
    // the order of their arrival. Sorting moves the records, so the places in mUsers are rewritten
    // right after it.
    std::ranges::stable_sort(mList, &FacebookUser::Sort);
    for (std::size_t i = 0; i < mList.size(); ++i)
        mUsers[mList[i].id] = i;
    // After a broken-off read an id that isn't listed may still be a friend's, so nobody is
    // fetched as a stranger then.
    mAllKnown = complete;
    // Players whom the server has named meanwhile, and who are no friends.
    for (const auto& [fbid, uid] : mMapToUid)
        if (complete && !isValidFriend(fbid))
            fetch(fbid);
    // The flag is ignored: the friends are announced even when the second list couldn't be read to
    // its end.
    const auto tell = [](bool) {
        announce(Events::FRIENDS_LIST_LOADED);
        sendAction(Actions::LOGIN_REFRESH_MENUS, {}, true); // scores have names now, and messages count
    };
    readList("v2.0/me/invitable_friends/", &FacebookUser::fromObjInvitable, Callback<bool>(this, tell));
}

void FacebookUsersService::add(FacebookUser user)
{
    if (user.id.empty())
        return;
    // The place is the index which the record gets from the push_back below: with three records in
    // the list it is 3. For a known id emplace changes nothing and returns the present entry.
    const auto [known, isNew] = mUsers.emplace(user.id, mList.size());
    if (isNew)
        mList.push_back(std::move(user));
    else if (known->second != NOT_LISTED && mList[known->second].mRandom) // he has turned out to be a friend
        mList[known->second] = std::move(user);
}

std::vector<FacebookUsers::Friend> FacebookUsersService::getInstalledFriends() const
{
    std::vector<Friend> friends;
    // Strangers are built by fromObjAppUser and so count as installed; only mRandom keeps them out
    // of here.
    std::ranges::copy_if(mList, std::back_inserter(friends),
                         [](const FacebookUser& each) { return each.mInstalled && !each.mRandom; });
    return friends;
}

std::vector<FacebookUsers::Friend> FacebookUsersService::getNonInstalledFriends() const
{
    std::vector<Friend> friends;
    std::ranges::copy_if(mList, std::back_inserter(friends),
                         [](const FacebookUser& each) { return !each.mInstalled && !each.mInvited; });
    return friends;
}

// Whoever the game meets

const FacebookUser* FacebookUsersService::user(const std::string& fbid) const
{
    // The pointer leads into mList, so it is good only until the list next grows, is sorted or is
    // cleared.
    const auto found = mUsers.find(fbid);
    return found == mUsers.end() || found->second == NOT_LISTED ? nullptr : &mList[found->second];
}

FacebookUser* FacebookUsersService::user(const std::string& fbid)
{
    return const_cast<FacebookUser*>(std::as_const(*this).user(fbid));
}

// The callback is used only when a request has to be made. A user who is known is returned at once
// without calling it, and for an empty id neither happens.
std::optional<FacebookUsers::Friend> FacebookUsersService::getFBUser(const std::string& fbid,
                                                                     Callback<const Friend&> onFetched)
{
    if (const FacebookUser* known = user(fbid))
        return *known;
    if (mMe && mMe->id == fbid)
        return *mMe;
    if (fbid == DUMMY_ID)
        return Friend{DUMMY_ID, "A friend", {}};
    if (!fbid.empty())
        fetch(fbid, std::move(onFetched));
    return std::nullopt;
}

void FacebookUsersService::fetch(const std::string& fbid, Callback<const Friend&> onFetched)
{
    auto& waiting = mFetching[fbid];
    // Even an empty callback is queued, so a length above 1 means that a request for this id is
    // already under way. Three calls in a row make one request, and its answer serves all three.
    waiting.push_back(std::move(onFetched));
    if (waiting.size() > 1)
        return;
    const auto hear = [this, fbid](const Value& record, const Value&) { this->onFetched(fbid, record); };
    FacebookProxy::api({.path = fbid, .withAccessToken = false}, FacebookProxy::Answer(this, hear));
}

void FacebookUsersService::onFetched(const std::string& fbid, const Value& record)
{
    // The id is the one that was asked for; only the name comes from the answer.
    FacebookUser stranger = FacebookUser::fromObjAppUser(Value::Record{{"id", fbid}, {"name", record["name"]}});
    stranger.mRandom = true;
    add(stranger); // unless he has turned out to be a friend
    // There is no record when the id belongs to the player or the dummy, as add doesn't list them.
    // The result is copied because a callback may add users and so move the records.
    const FacebookUser* known = user(fbid);
    const Friend found = known ? *known : stranger;
    // The queue is taken out before anyone is called, so a callback that fetches the same id
    // starts a new queue and doesn't change the one being walked.
    const auto waiting = std::exchange(mFetching[fbid], {});
    mFetching.erase(fbid);
    for (const auto& callback : waiting)
        callback(found);
}

std::string FacebookUsersService::getName(const std::string& fbid) const
{
    const FacebookUser* known = user(fbid);
    return known ? known->name : mMe && mMe->id == fbid ? mMe->name : "";
}

std::string FacebookUsersService::getPicURLFromUid(const std::string& uid) const
{
    return FacebookProxy::getImageUrl(getFbidFromUid(uid), FacebookUser::PIC_SIZE_SQUARE);
}

// Which players they are

std::string FacebookUsersService::find(const Ids& ids, const std::string& id)
{
    const auto found = ids.find(id);
    return found == ids.end() ? "" : found->second;
}

std::vector<std::string> FacebookUsersService::getFriendUids() const
{
    std::vector<std::string> uids;
    // These are all mapped players: strangers too, and the player himself after addMeToMap.
    for (const auto& [uid, fbid] : mMapToFbid)
        uids.push_back(uid);
    return uids;
}

bool FacebookUsersService::updateMap(const Value& uidsByFbid)
{
    bool anyNew = false;
    if (const Value::Record* record = uidsByFbid.record())
        for (const auto& [fbid, uid] : *record)
            if (fbid != "null" && !uid.text().empty())
                anyNew |= updateUser(fbid, uid.text());
    return anyNew;
}

bool FacebookUsersService::updateMapR(const Value& fbidsByUid)
{
    bool anyNew = false;
    if (const Value::Record* record = fbidsByUid.record())
        for (const auto& [uid, fbid] : *record)
            if (!fbid.text().empty())
                anyNew |= updateUser(fbid.text(), uid);
    return anyNew;
}

bool FacebookUsersService::updateUser(const std::string& fbid, const std::string& uid)
{
    // Before the friends are known the id is only stored, and onFriends fetches it later if it
    // proves to be no friend's.
    if (mAllKnown && !isValidFriend(fbid))
        fetch(fbid);
    // Has to be worked out before the maps are written, or nothing would ever be new.
    const bool isNew = getUidFromFbid(fbid) != uid || getFbidFromUid(uid) != fbid;
    mMapToUid[fbid] = uid;
    mMapToFbid[uid] = fbid;
    return isNew;
}

void FacebookUsersService::addMeToMap(const std::string& uid)
{
    if (!mMe)
        return;
    mMapToUid[mMe->id] = uid;
    mMapToFbid[uid] = mMe->id;
}

// Invitations

void FacebookUsersService::mark(const std::vector<std::string>& fbids)
{
    for (const std::string& fbid : fbids)
        if (FacebookUser* known = user(fbid))
            known->mInvited = true;
    announce(Events::FACEBOOK_FRIENDS_UPDATED);
}

void FacebookUsersService::markFriendsStringInvited(const std::string& fbids)
{
    if (fbids.empty())
        return;
    std::vector<std::string> names;
    // Ids without a record give no name, and mark skips them as well.
    for (const std::string& fbid : split(fbids))
        if (const FacebookUser* known = user(fbid))
            names.push_back(known->name);
    profile().setInvitedFriendsData(names);
    mark(split(fbids));
}

void FacebookUsersService::markAllFriendsInvited(bool invited)
{
    for (FacebookUser& each : mList)
        each.mInvited = invited;
    if (!invited)
        profile().initInvitedFriends();
    announce(Events::FACEBOOK_FRIENDS_UPDATED);
}

// With closed access onSent is not called at all, so a caller must not wait for it.
void FacebookUsersService::inviteFriendsNative(const std::vector<std::string>& fbids, Callback<bool, int> onSent)
{
    if (Config::CLOSED_ACCESS)
        return;
    std::string to;
    for (const std::string& fbid : fbids)
        to += (to.empty() ? "" : ",") + fbid;
    // The count is how many were asked, not how many were reached. If three are asked and the
    // answer names two, those two are marked and onSent hears true and 3.
    const auto hear = [this, onSent, count = static_cast<int>(fbids.size())](const Value& answer) {
        const std::string receivers = answer["to"].text();
        if (!receivers.empty())
            mark(split(receivers));
        onSent(!receivers.empty(), count);
    };
    FacebookProxy::getInteraction().sendRequest(
        {.to = to,
         .title = AssetManager::getTextFromId(TextIds::ALL_FACEBOOK_INVITE_TITLE),
         .message = AssetManager::getTextFromId(TextIds::ALL_FACEBOOK_INVITE_MESSAGE),
         .data = Value::Record{{"filters", Value::List{"app_non_users"}}}},
        IFBInteraction::Answer(this, hear));
}
