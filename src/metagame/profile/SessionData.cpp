/*
 * Counts what happens in one session and reports it when the game is suspended. The counters and
 * the start time live here, while the launch date, the number of sessions and the day flags are
 * kept by the profile. Each suspend closes the session and starts the next through init, so time
 * spent in the background counts towards the new one.
 */
#include "metagame/profile/SessionData.h"

#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/utils/KSString.h"
#include "metagame/profile/ProfileMossbud.h"

#include <algorithm>

void SessionData::init()
{
    mNumLevelAttempts.clear();
    mSessionStartTimestamp = profile().now();
    mLivesUsed = mLevelsPassed = mLevelsFailed = mLevelsRetried = 0;
    mVideosAvailable = true;
}

int SessionData::getNumLevelAttempts(std::string_view levelId) const
{
    const auto found = mNumLevelAttempts.find(levelId);
    return found == mNumLevelAttempts.end() ? 0 : found->second;
}

double SessionData::getSessionTime() const { return profile().now() - mSessionStartTimestamp; }

int SessionData::getSessionTimeSeconds() const
{
    // The limit is applied before the cast, because a double outside the range of int has no
    // defined conversion.
    constexpr double LONGEST = 1e9;
    return static_cast<int>(std::clamp(getSessionTime() / 1000, 0.0, LONGEST));
}

std::string SessionData::getSessionTimeSecondsBucketed() const
{
    const int seconds = getSessionTimeSeconds();
    const auto bucket = [](int from, int to) { return KSString::format("%d-%d", from, to); };
    if (seconds <= 10)
        return bucket(0, 10);
    if (seconds <= 30)
        return bucket(10, 30);
    if (seconds <= 60)
        return bucket(30, 60);
    // Whole minutes up to twenty, then steps of five: 75 seconds give "60-120", and 1500 give
    // "1500-1800".
    const int width = seconds <= 20 * 60 ? 60 : 5 * 60;
    const int from = seconds / width * width;
    return bucket(from, from + width);
}

int SessionData::getCurrentDayRetention() const
{
    constexpr double MILLISECS_PER_DAY = 86400000;
    constexpr double LAST_DAY = 30;
    // Full spans of 24 hours, not calendar days: 36 hours after the first launch is day 1.
    // Everything from day 30 on shares the last day.
    const double days = (profile().now() - profile().mFirstLaunchTimestamp) / MILLISECS_PER_DAY;
    return static_cast<int>(std::clamp(days, 0.0, LAST_DAY));
}

void SessionData::setDayRetentionFlag(int day) { profile().setDayRetentionFlags(day); }

bool SessionData::isDayRetentionFlagSet(int day, bool setDayRetention)
{
    // Read before it is set, so the first caller on a day gets false and can act on it once.
    const bool wasSet = profile().isDayRetentionFlagSet(day);
    if (!wasSet && setDayRetention)
        setDayRetentionFlag(day);
    return wasSet;
}

void SessionData::onSuspend()
{
    const bool alsoBehindErrors = true;
    if (!isDayRetentionFlagSet(getCurrentDayRetention(), true))
        sendAction(Actions::SWRVE_SESSION_DAY_RETENTION, {}, alsoBehindErrors);
    profile().incNumSessions(1);
    sendAction(Actions::ANALYTICS_SESSION_END, {}, alsoBehindErrors);
    // Last, because it clears the counters and the start time that the session's getters report.
    init();
}

void SessionData::onResume() { sendAction(Actions::ANALYTICS_SESSION_START, {}, true); }
