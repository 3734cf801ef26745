#include "metagame/profile/LevelProfileData.h"

#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/profile/SavedField.h"

Value LevelProfileData::toObj() const
{
    return Value::Record{{"S", mStatus},     {"NA", mNumAttempts}, {"NC", mNumTimesCompleted},
                         {"HS", mHighScore}, {"P", mPetId},        {"ST", mStars}};
}

void LevelProfileData::fromObj(const Value& obj)
{
    const auto count = [&](std::string_view key, int most) { return std::clamp(obj[key].integer(), 0, most); };
    mStatus = count("S", LEVEL_STATUS_UNLOCKED);
    mNumAttempts = count("NA", Saved::MOST);
    mNumTimesCompleted = count("NC", Saved::MOST);
    mHighScore = count("HS", Saved::MOST);
    mPetId = obj["P"].text();
    mStars = count("ST", ObjectivesConfig::NUM_SCORE_TIERS);
}
