// The game's own server: who the player is, a copy of his save, his friends' progress, documents. As it stands there is
// none: every question gets nothing for an answer, as if it had failed.
#pragma once

#include "base/Replaceable.h"
#include "framework/services/Service.h"

#include <functional>

class GameServer : public Service, public Replaceable<GameServer> {
public:
    // What to send, made when the request's turn comes; none when there is nothing to send any more.
    using Content = std::function<Value()>;
    // Nothing when it didn't arrive.
    using Answer = Callback<const Value&>;

    // goOnline() registers the player and fetches his record, getGameInfo() fetches it again. The application then
    // tells GAME_INFO_RETURN or GAME_INFO_RETURN_OFFLINE. A server may stay silent, so whoever waits needs a time-out.
    virtual void getGameInfo() {}
    // The device has slept, and the player may have gone on with another one: nothing of his is sent before the server
    // has told what it has.
    virtual void comeBack() {}
    // Whether it has refused this player's log-in at Facebook: until the next start nobody logs him in but himself.
    virtual bool hasRefused(const std::string& /*fbid*/) const { return false; }

    // The player's save, and what his friends may see of it. Additive content is merged into what the server has, else
    // it takes its place.
    virtual void pushUserInfoToServer(Content, bool /*additive*/, Answer answer = {}) { answer({}); }
    virtual void pushPublicInfoToServer(Content, bool /*additive*/, Answer answer = {}) { answer({}); }

    // Friends. The first gives players' ids by friends' ids of that kind ("facebook"), the second what these players
    // have published under the key, by their ids.
    virtual void getUids(const std::string& /*kind*/, const std::vector<std::string>& /*ids*/, Answer answer)
    {
        answer({});
    }
    virtual void getFriendsData(const std::string& /*key*/, const std::vector<std::string>& /*uids*/, Answer answer)
    {
        answer({});
    }

    // Leaderboards, one for each level. Of several that are asked for in a row only the last one is answered. A row to
    // post is a record: leaderboard, score, userData.
    virtual void getLeaderboard(const std::string& /*leaderboard*/, Answer answer) { answer({}); }
    virtual void postToLeaderboard(const Value& /*row*/, Answer answer = {}) { answer({}); }
    virtual void postBatchToLeaderboard(const Value::List& /*rows*/, Answer answer = {}) { answer({}); }

    // Fetches a document of the remote configuration; its type is for the log.
    virtual void getConfigType(Answer answer, const std::string& /*address*/, const std::string& /*type*/)
    {
        answer({});
    }

    // After an error: sends the failed request again. goOffline() forgets all that waits.
    virtual void retryLastCall() {}

    // Seconds since 1970, -1 before the server told it; none without a server: the device's clock counts then.
    virtual std::optional<double> getServerTime() const { return std::nullopt; }

    // Addresses for others who send there themselves; empty without a server.
    virtual std::string getVerifyTransactionURL(const std::string& /*store*/) const { return {}; }
    virtual std::string getKSAnalyticsURL() const { return {}; }
};
