/*
 * Finds the player's analytics id once per run, in the device's store, else from the server, else
 * newly made, and writes it back. The join time is set when first asked for and then stays.
 */
#include "backend/analytics/AnalyticsHelper.h"

#include "framework/utils/KSUtils.h"
#include "metagame/profile/ProfileMossbud.h"

#include <algorithm>

const std::string& AnalyticsHelper::getUid()
{
    if (!mUid.empty())
        return mUid;
    mUid = getFromSO(ANALYTICS_UID_KEY).text();
    if (mUid.empty())
        mUid = profile().getServerUid();
    // Has to be noted before an id is made, since afterwards mUid is no longer empty.
    mFirstLaunch = mUid.empty();
    if (mFirstLaunch)
        mUid = KSUtils::generateRandomUid(profile().mDeviceId, mClock.deviceTime());
    std::erase_if(mUid,
                  [](char c) { return !((c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z')); });
    writeToSO(ANALYTICS_UID_KEY, mUid);
    return mUid;
}

double AnalyticsHelper::getJoinedTime()
{
    if (getFromSO(JOIN_TIME_KEY).number() <= 0)
        writeToSO(JOIN_TIME_KEY, mClock.deviceTime());
    return getFromSO(JOIN_TIME_KEY).number();
}

void AnalyticsHelper::writeToSO(std::string_view key, Value value)
{
    mSO.put(key, std::move(value));
    mSO.flushSoon();
}
