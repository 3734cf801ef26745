// The state of one timed offer. Times are milliseconds since 1970, by the device's clock.
#pragma once

#include "metagame/profile/SavedRecord.h"

class OfferProfileData : public SavedRecord {
public:
    static constexpr std::string_view ID_KEY = "ID";
    static constexpr std::string_view SHOWN_COUNT_KEY = "SHOWN";
    static constexpr std::string_view TIME_STAMP_START_KEY = "TIME_START"; // 0 while it doesn't run
    static constexpr std::string_view TIME_STAMP_FINISH_KEY = "TIME_FIN";  // 0 since its latest start

    explicit OfferProfileData(std::string_view id = {}) : SavedRecord({{"ID", id}, {"SHOWN", 0}}) {}

    std::string getId() const { return mData[ID_KEY].text(); }
    double getKeyVal(std::string_view key) const { return mData[key].number(); }
    void incKey(std::string_view key) { mData.set(key, getKeyVal(key) + 1); }

    void setStarted(double now) { setTimes(now, 0); }
    void setFinished(double now) { setTimes(0, now); }
    bool isStarted() const { return getKeyVal(TIME_STAMP_START_KEY) != 0; }
    bool isFinished() const { return getKeyVal(TIME_STAMP_FINISH_KEY) != 0; }

private:
    void setTimes(double start, double finish)
    {
        mData.set(TIME_STAMP_START_KEY, start);
        mData.set(TIME_STAMP_FINISH_KEY, finish);
    }
};
