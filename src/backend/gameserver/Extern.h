// Brings the game's server and the friends at Facebook online and offline together, and tells when both know the
// player.
#pragma once

#include "base/EventDispatcher.h"
#include "base/Singleton.h"

class Extern : public Object, public Singleton<Extern> {
public:
    void init() override;

    static void goOnline();
    static void goOffline();

    bool isLoggedIn() const;
    void checkLoggedIn(); // fires EXTERN_INIT when they do
};
