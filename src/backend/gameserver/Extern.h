// Brings the game's server and the friends at Facebook online and offline together, and tells when both know the
// player.
#pragma once

#include "base/Singleton.h"
#include "base/Value.h"
#include "framework/settings/BuildSettings.h"
#include "platform/HttpClient.h"

class Extern : public Object, public Singleton<Extern> {
public:
    explicit Extern(HttpClient& http) : mHttp(http) {}
    void init() override;

    static void goOnline();
    static void goOffline();

    bool isLoggedIn() const;
    void checkLoggedIn(); // fires EXTERN_INIT when they do

    // The score board of the makers' older games. The callback hears what it answers.
    static inline const std::string SCORE_BOARD = std::string(BUILD.SERVER) + "/game1/lb";
    void doGet(const std::string& url = SCORE_BOARD) { ask({.address = url}); }
    void doPost(const std::string& name, int score, const std::string& url = SCORE_BOARD);
    void doClear() { ask({.address = SCORE_BOARD + "/true"}); }
    void setCallback(Callback<const Value&> callback) { mCallback = std::move(callback); }
    void clearCallback() { mCallback = {}; }

private:
    void ask(HttpRequest request);

    HttpClient& mHttp;
    Callback<const Value&> mCallback;
};
