#include "metagame/profile/LevelProfileData.h"

Value LevelProfileData::toObj() const
{
    return Value::Record{{"S", mStatus},     {"NA", mNumAttempts}, {"NC", mNumTimesCompleted},
                         {"HS", mHighScore}, {"P", mPetId},        {"ST", mStars}};
}

void LevelProfileData::fromObj(const Value& obj)
{
    mStatus = obj["S"].integer();
    mNumAttempts = obj["NA"].integer();
    mNumTimesCompleted = obj["NC"].integer();
    mHighScore = obj["HS"].integer();
    mPetId = obj["P"].text();
    mStars = obj["ST"].integer();
}
