// One row of a leaderboard: a player, his best score and the pet that he had.
#pragma once

#include "base/Value.h"

class LeaderboardData : public Object {
public:
    LeaderboardData(std::string leaderboardId, std::string uid, int score, std::string petId, int version)
        : mLeaderboardId(std::move(leaderboardId)), mUid(std::move(uid)), mScore(score), mPetId(std::move(petId)),
          mVersion(version)
    {
    }
    // As the server tells it.
    static Ref<LeaderboardData> fromObj(const std::string& leaderboardId, const Value& row);
    // As the server takes it.
    Value getUserData() const;
    Value toObj() const;

    std::string mLeaderboardId; // a level's id
    std::string mUid;
    int mScore;
    std::string mPetId;   // of a pet, or of a family in older rows
    std::string mLevelId; // set for a score just posted
    int mVersion;         // of the player's save
};
