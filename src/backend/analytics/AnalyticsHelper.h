// What analytics keep on this device: under which id they know the player, and the events that wait for the service.
#pragma once

#include "platform/Clock.h"
#include "platform/LocalStorage.h"

class AnalyticsHelper {
public:
    static constexpr std::string_view SO_NAME = "com.kestrune.mossbud.shared.swrveservice";
    static constexpr std::string_view ANALYTICS_UID_KEY = "anal_uid";
    static constexpr std::string_view JOIN_TIME_KEY = "anal_join_time"; // milliseconds since 1970

    AnalyticsHelper(LocalStorage& storage, const Clock& clock) : mSO(storage.open(SO_NAME)), mClock(clock) {}

    // The first id that the player ever had here stays. A player without one gets a new one: it is his first launch.
    const std::string& getUid();
    bool isFirstLaunch() { return getUid(), mFirstLaunch; }
    bool isFirstSession() const { return mFirstSession; } // of this run
    void endSession() { mFirstSession = false; }
    double getJoinedTime();

    const Value& getFromSO(std::string_view key) const { return mSO.get(key); }
    void writeToSO(std::string_view key, Value value);

private:
    LocalStore& mSO;
    const Clock& mClock;
    std::string mUid;
    bool mFirstLaunch = false, mFirstSession = true;
};
