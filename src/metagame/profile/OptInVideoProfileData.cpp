#include "metagame/profile/OptInVideoProfileData.h"

#include "configs/Config.h"
#include "framework/utils/KSUtils.h"

OptInVideoProfileData::OptInVideoProfileData()
    : SavedRecord(
        {{"STARTS", 0}, {"COMPLETES", 0}, {"SKIPS", 0}, {"COULDNT_SHOW", 0}, {"COMPLETES_TIMESTAMPS", Value::List()}})
{
}

void OptInVideoProfileData::incKey(std::string_view key, double now)
{
    mData.set(key, getKeyVal(key) + 1);
    if (key != COMPLETES_KEY)
        return;
    if (!mData[COMPLETES_TIMESTAMPS_KEY].list())
        mData.set(COMPLETES_TIMESTAMPS_KEY, Value::List());
    mData[COMPLETES_TIMESTAMPS_KEY].list()->push_back(now);
}

int OptInVideoProfileData::readCompleteTimestamps(double now)
{
    Value::List* times = mData[COMPLETES_TIMESTAMPS_KEY].list();
    if (!times)
        return 0;
    std::erase_if(*times, [&](const Value& time) {
        return KSUtils::hasPassed(Config::UNITY_ADS_VID_COMPLETE_TIMEOUT, time.number(), now);
    });
    return static_cast<int>(times->size());
}
