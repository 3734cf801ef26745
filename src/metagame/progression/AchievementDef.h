// What an achievement takes, and under which id the store's game service knows it. Documents write its fields by name.
#pragma once

#include "base/Field.h"

class AchievementDef : public Object {
public:
    static constexpr const char* TYPE_AREA_STARS = "TYPE_AREA_STARS"; // three stars in every level from start to end
    static constexpr const char* TYPE_LEVEL_PET = "TYPE_LEVEL_PET";   // a pet of this level

    explicit AchievementDef(std::string id) : mId(std::move(id)) {}

    std::string mId;
    std::string mObjectiveId = "UNDEFINED";
    std::string mType;
    std::string mMinAppVersion = "0";
    std::string mGooglePlayId;
    std::string mLevelStart, mLevelEnd;
    std::string mPetLevelId;

    HAS_FIELDS(AchievementDef)
};
