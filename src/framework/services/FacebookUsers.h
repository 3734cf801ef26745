// The player's friends at Facebook, and which players of the game they are. As it stands he has none.
#pragma once

#include "base/Replaceable.h"
#include "framework/services/Service.h"

class FacebookUsers : public Service, public Replaceable<FacebookUsers> {
public:
    struct Friend {
        std::string id, name;
        std::string picture; // its address; whoever shows the friend loads it
    };
    struct Me : Friend {
        std::string email, gender;
        bool hasLikedPage = false;
    };

    // The player himself, as the log-in found him. setMe() logs him in, as soon as the save is his; goOnline() fetches
    // his friends. After his log-out, setMe() forgets him.
    virtual void setMe() {}
    virtual std::optional<Me> me() const { return std::nullopt; }
    virtual bool isTestUser() const { return false; }

    virtual std::vector<Friend> getInstalledFriends() const { return {}; } // who play the game, by name
    virtual std::vector<Friend> getNonInstalledFriends() const { return {}; }
    bool haveFriends() const { return !getInstalledFriends().empty(); }
    virtual bool isValidFriend(const std::string& /*fbid*/) const { return false; }
    virtual bool areAllFriendsKnown() const { return false; } // before that, a stranger may be a friend

    // None when he isn't known yet, or when the id is empty. A stranger is fetched then, and answered later; a name
    // that nobody knows is empty.
    virtual std::optional<Friend> getFBUser(const std::string& fbid, Callback<const Friend&> onFetched = {})
    {
        onFetched({fbid, {}, {}});
        return std::nullopt;
    }

    // Friends' ids here and in the game. The server tells which belong together; an unknown one is empty.
    virtual std::string getUidFromFbid(const std::string& /*fbid*/) const { return {}; }
    virtual std::string getFbidFromUid(const std::string& /*uid*/) const { return {}; }
    virtual std::vector<std::string> getFriendUids() const { return {}; }  // and the player's own
    virtual bool updateMap(const Value& /*uidsByFbid*/) { return false; }  // whether any was new
    virtual bool updateMapR(const Value& /*fbidsByUid*/) { return false; } // the same
    virtual void addMeToMap(const std::string& /*uid*/) {}

    virtual void markFriendsStringInvited(const std::string& /*fbids*/) {} // with commas between them
    virtual void markAllFriendsInvited(bool) {}
};
