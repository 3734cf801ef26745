// What one session of play comes to, from the start or the latest suspend to the next one: for the analytics.
#pragma once

#include "base/Singleton.h"

#include <map>
#include <string>

class SessionData : public Object, public Singleton<SessionData> {
public:
    void init() override; // a new session begins

    std::string mLastLevelId; // started last, in this session or before

    void incNumLevelAttempts(std::string_view levelId) { ++mNumLevelAttempts[std::string(levelId)]; }
    int getNumLevelAttempts(std::string_view levelId) const;
    void incLivesUsed(int count) { mLivesUsed += count; }
    void incLevelsPassed(int count) { mLevelsPassed += count; }
    void incLevelsFailed(int count) { mLevelsFailed += count; }
    void incLevelsRetried(int count) { mLevelsRetried += count; }
    int getLivesUsed() const { return mLivesUsed; }
    int getLevelsPassed() const { return mLevelsPassed; }
    int getLevelsFailed() const { return mLevelsFailed; }
    int getLevelsRetried() const { return mLevelsRetried; }
    bool isVideoAvailable() const { return mVideosAvailable; }
    void setVideosAvailable(bool available) { mVideosAvailable = available; }

    double getSessionTime() const;     // milliseconds
    int getSessionTimeSeconds() const; // the device's clock may leap: never negative, and far from overflow
    std::string getSessionTimeSecondsBucketed() const; // "60-120"

    int getCurrentDayRetention() const; // days since the first launch, 0 to 30
    void setDayRetentionFlag(int day);
    // Whether the player was here on that day already.
    bool isDayRetentionFlagSet(int day, bool setDayRetention = false);

    void onSuspend(); // saves
    void onResume();

private:
    std::map<std::string, int, std::less<>> mNumLevelAttempts;
    double mSessionStartTimestamp = 0;
    int mLivesUsed = 0;
    int mLevelsPassed = 0;
    int mLevelsFailed = 0;
    int mLevelsRetried = 0;
    bool mVideosAvailable = true;
};
