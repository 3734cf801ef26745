// Whatever the player works with in a dialog: a button, a check box, a line to write on, a row of the shop or of a
// list. Screens, and analytics, hear of a press under its name.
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
    virtual void setLabel(std::string_view /*text*/) {} // what has no label of its own keeps its texts

    std::string mId; // may be empty: then nothing is reported
    bool mDoSwvreEvent = false;

protected:
    void reportPress() const
    {
        if (mDoSwvreEvent && !mId.empty())
            sReport(std::string(mId)); // the button may end meanwhile
    }
};
