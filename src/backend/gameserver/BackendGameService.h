// The game's own server. So far it is only asked for documents of the remote configuration.
#pragma once

#include "framework/services/GameServer.h"
#include "framework/stack/ErrorInfo.h"
#include "platform/Clock.h"
#include "platform/HttpClient.h"

class BackendGameService : public GameServer {
public:
    BackendGameService(HttpClient& http, const Clock& clock) : mHttp(http), mClock(clock) {}

    Callback<const ErrorInfo&> onError; // that the player must hear of

    void getConfigType(Answer answer, const std::string& address, const std::string& type) override;

private:
    void onConfigType(const HttpAnswer& answer, const Answer& callback, const std::string& type);
    std::string withVariables(const std::string& address) const;

    HttpClient& mHttp;
    const Clock& mClock;
};
