// Whatever the player presses: a button, a check box, a row of the shop. Screens, and analytics, hear of the press
// under its name.
#pragma once

#include "base/Callback.h"

#include <string>

class ButtonId {
public:
    // Told of every press that is to be reported. Whoever keeps the analytics sets it.
    static inline Callback<const std::string&> sReport;

    explicit ButtonId(std::string id) : mId(std::move(id)) {}
    virtual ~ButtonId() = default;

    const std::string& getId() const { return mId; }
    void setDoSwrveEvent(bool value) { mDoSwvreEvent = value; }
    virtual void setEnabled(bool enabled) = 0;
    virtual void setLabel(std::string_view text) = 0;

    std::string mId; // may be empty: then nothing is reported
    bool mDoSwvreEvent = false;

protected:
    void reportPress() const
    {
        if (mDoSwvreEvent && !mId.empty())
            sReport(std::string(mId)); // the button may end meanwhile
    }
};
