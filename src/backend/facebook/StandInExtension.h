// A phone's own log-in at Facebook, for makers who play as a phone on their desk: it asks nobody, and sends what it is
// told to. Facebook's stand-in answers it.
#pragma once

#include "platform/HttpClient.h"
#include "platform/NativeExtension.h"

class StandInExtension : public NativeExtension {
public:
    explicit StandInExtension(HttpClient& http) : mHttp(http) {}
    Value call(std::string_view function, const Value::List& arguments = {}) override;

private:
    void ask(const std::string& path, Callback<const HttpAnswer&> answered);
    void onLogin(const HttpAnswer& answer);
    void onRequest(const HttpAnswer& answer);

    HttpClient& mHttp;
    std::string mToken;
};
