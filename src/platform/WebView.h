// A page of the web that the player goes through: a log-in, a question to his friends. Load its address, hear what it
// sends back; dispose() ends it.
#pragma once

#include "base/Value.h"

class WebView : public Object {
public:
    // Hears the variables that the page ends with, on the frame and once.
    Callback<const Value&> onReturn;

    // Where the page has to send the player in the end, and what has to come back with him as "state".
    virtual std::string redirectAddress() const = 0;
    virtual std::string state() const = 0;

    virtual bool load(const std::string& address) = 0; // false when nobody can show it
};
