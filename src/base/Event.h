// Something that happened to an object, told to whoever listens.
#pragma once

#include "base/Value.h"

class EventDispatcher;

class Event {
public:
    explicit Event(std::string_view type, bool bubbles = false, Value data = {})
        : mType(type), mBubbles(bubbles), mData(std::move(data))
    {
    }

    virtual ~Event() = default;

    const std::string& type() const { return mType; }
    const Value& data() const { return mData; }
    EventDispatcher* target() const { return mTarget; } // where it happened

    void stopPropagation() { mStopped = true; }                           // no parent hears it
    void stopImmediatePropagation() { mStopped = mStoppedAtOnce = true; } // nobody else hears it

private:
    friend class EventDispatcher;

    std::string mType;
    bool mBubbles;
    Value mData;
    EventDispatcher* mTarget = nullptr;
    bool mStopped = false;
    bool mStoppedAtOnce = false;
};
