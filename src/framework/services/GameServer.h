// What the floors below the servers' clients need of the game's server. As it stands there is none: it answers every
// request with nothing, as if it had failed.
#pragma once

#include "base/Service.h"
#include "base/Value.h"

#include <functional>

class GameServer : public Object, public Service<GameServer> {
public:
    // What to send, made when the request's turn comes; none when there is nothing to send any more.
    using Content = std::function<Value()>;
    // Nothing when it didn't arrive.
    using Answer = Callback<const Value&>;

    // Additive content is merged into what the server has, else it takes its place.
    virtual void pushUserInfoToServer(Content, bool /*additive*/, Answer answer = {}) { answer({}); }
    virtual void pushPublicInfoToServer(Content, bool /*additive*/, Answer answer = {}) { answer({}); }

    // Fetches a document of the remote configuration; its type is for the log.
    virtual void getConfigType(Answer answer, const std::string& /*address*/, const std::string& /*type*/)
    {
        answer({});
    }

    // After an error: sends the failed request again, or forgets all that waits.
    virtual void retryLastCall() {}
    virtual void goOffline() {}

    // Seconds since 1970, -1 before the server told it; none without a server: the device's clock counts then.
    virtual std::optional<double> getServerTime() const { return std::nullopt; }
};
