// Somebody outside with whom the player is logged in or not: the game's server, Facebook's friends.
#pragma once

#include "base/EventDispatcher.h"

class Service : public EventDispatcher {
public:
    static constexpr std::string_view LOGGED_IN = "LOGGED_IN"; // told by the service itself

    virtual void goOnline() {}
    virtual void goOffline() { mLoggedIn = false; }

    virtual bool isLoggedIn() const { return mLoggedIn; }
    void setLoggedIn()
    {
        mLoggedIn = true;
        dispatchEventWith(LOGGED_IN);
    }

private:
    bool mLoggedIn = false;
};
