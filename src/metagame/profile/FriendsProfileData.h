// How far a friend is, as the game's server tells it.
#pragma once

#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/profile/SaveMigrations.h"

class FriendsProfileData {
public:
    FriendsProfileData() = default;
    FriendsProfileData(std::string uid, const std::string& levelId, std::string_view petId, int version)
        : mUid(std::move(uid)), mLevelId(levelId.empty() ? ObjectivesConfig::SEQUENCE_LEVELS.front() : levelId),
          mPetId(SaveMigrations::convertOldPetId(petId)), mVersion(version)
    {
    }

    const std::string& getUid() const { return mUid; }
    const std::string& getLevelId() const { return mLevelId; } // his highest
    const std::string& getPetId() const { return mPetId; }
    int getVersion() const { return mVersion; } // of his save

private:
    std::string mUid, mLevelId, mPetId;
    int mVersion = 0;
};
