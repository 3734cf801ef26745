// The player's circle at Facebook: himself, friends who play, friends to invite, and strangers whom the game has met.
// The game's server tells which players they are.
#pragma once

#include "metagame/friends/FacebookUser.h"

#include <map>

class FacebookUsersService : public FacebookUsers {
public:
    static constexpr const char* DUMMY_ID = "-1";               // a friend for when there is none
    static constexpr std::string_view TEST_USERS = "tfbnw.net"; // where Facebook's test users have their mail

    // Forgets which players the users are.
    void initialise();
    void goOnline() override;
    void goOffline() override; // players' ids stay known
    void getFriends();

    void setMe() override;
    bool isLoggedIn() const override;
    std::optional<Me> me() const override { return mMe; }
    bool isTestUser() const override;

    std::vector<Friend> getInstalledFriends() const override;
    std::vector<Friend> getNonInstalledFriends() const override;
    bool isValidFriend(const std::string& fbid) const override { return mUsers.contains(fbid); }
    bool areAllFriendsKnown() const override { return mAllKnown; }

    std::optional<Friend> getFBUser(const std::string& fbid, Callback<const Friend&> onFetched = {}) override;
    // Empty for whom nobody knows yet. Without a blank the surname is the whole name.
    std::string getName(const std::string& fbid) const;
    std::string getFirstName(const std::string& fbid) const { return getName(fbid).substr(0, getName(fbid).find(' ')); }
    std::string getSurname(const std::string& fbid) const { return getName(fbid).substr(getName(fbid).find(' ') + 1); }
    std::string getNameFromUid(const std::string& uid) const { return getName(getFbidFromUid(uid)); }
    std::string getPicURLFromUid(const std::string& uid) const;

    std::string getUidFromFbid(const std::string& fbid) const override { return find(mMapToUid, fbid); }
    std::string getFbidFromUid(const std::string& uid) const override { return find(mMapToFbid, uid); }
    std::vector<std::string> getFriendUids() const override;
    bool updateMap(const Value& uidsByFbid) override;
    bool updateMapR(const Value& fbidsByUid) override;
    bool updateUser(const std::string& fbid, const std::string& uid); // whether that was new
    void addMeToMap(const std::string& uid) override;

    void markFriendsStringInvited(const std::string& fbids) override;
    void markAllFriendsInvited(bool invited) override;
    // Hears whether it went out, and how many were asked.
    void inviteFriendsNative(const std::vector<std::string>& fbids, Callback<bool, int> onSent);

private:
    using Ids = std::map<std::string, std::string>;
    static std::string find(const Ids& ids, const std::string& id);
    const FacebookUser* user(const std::string& fbid) const;
    FacebookUser* user(const std::string& fbid);

    void add(FacebookUser user);
    void readList(const char* path, FacebookUser (*make)(const Value&), Callback<bool> onEnd);
    void onFriends(bool complete);
    void fetch(const std::string& fbid, Callback<const Friend&> onFetched = {});
    void onFetched(const std::string& fbid, const Value& record);
    void mark(const std::vector<std::string>& fbids);

    std::optional<Me> mMe;
    std::vector<FacebookUser> mList;           // friends who play by name, those to invite, strangers
    std::map<std::string, std::size_t> mUsers; // their places there; the player himself and the dummy have none
    Ids mMapToUid, mMapToFbid;
    bool mAllKnown = false; // the friends who play, of this log-in; before that a stranger may be one
    int mReading = 0;       // an older answer doesn't count
    std::map<std::string, std::vector<Callback<const Friend&>>> mFetching;
};
