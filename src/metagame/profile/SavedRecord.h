// A saved record that may get further keys in time: all of them travel with it.
#pragma once

#include "metagame/profile/ISaveable.h"

class SavedRecord : public ISaveable {
public:
    explicit SavedRecord(Value::Record data) : mData(std::move(data)) {}
    SavedRecord(const SavedRecord& other) : mData(other.mData.copy()) {}
    SavedRecord& operator=(const SavedRecord& other)
    {
        mData = other.mData.copy();
        return *this;
    }

    Value toObj() const override { return mData.copy(); }
    void fromObj(const Value& obj) override { mData = obj.record() ? obj.copy() : Value(Value::Record()); }

protected:
    Value mData;
};
