// What the game keeps of its player, as plain data. A field is a member here and a row of the table in GameSave.cpp.
// Times are milliseconds since 1970, by the device's clock.
#pragma once

#include "metagame/profile/DeliveredPurchases.h"
#include "metagame/profile/LevelProfileData.h"
#include "metagame/profile/OfferProfileData.h"
#include "metagame/profile/OptInVideoProfileData.h"
#include "metagame/profile/PetProfileData.h"
#include "metagame/profile/SavedField.h"
#include "metagame/profile/UpdateRewardProfileData.h"

#include <map>

// A row of the table. When two copies of the save meet, the device's and the server's, one of them goes on. The row
// tells what it takes from the other one.
struct GameField : SavedField {
    enum Rule : unsigned {
        Own = 0,        // nothing
        Joined = 1,     // what only that one has: entries, a larger number, a yes
        Ruled = 2,      // what ServerCopy.cpp says
        ByTheClock = 4, // and besides, it changes without the player: alone that's no reason to send the save
    };

    template <class T, class... Range>
    GameField(std::string_view key, T& field, std::type_identity_t<T> initial, unsigned rule, Range... range)
        : SavedField(key, field, std::move(initial), range...), rule(rule)
    {
    }

    unsigned rule;
};

struct GameSave {
    std::vector<GameField> fields(); // the table, on this object

    // Of a whole save: it differs when the player has done something, and stays when only time has passed.
    static std::string fingerprint(const Value& save);

    static inline int STARTING_LIVES = 5; // documents know it as one of LivesController

    template <class T>
    using ById = std::map<std::string, T, std::less<>>;

    ById<LevelProfileData> mLevelsSaveData;
    bool mStarsToCount = false; // by the complete level table, which an old save's first reading hadn't
    std::string mHighestLevelId;
    int mCurrentGate = 0; // how many are open
    // The gate that is paid for but not open yet, and the one that is open but owes its reward; empty for none. They
    // outlive the game's end: whoever finds one on the map goes on with it. LevelController clears them.
    std::string mGatePaid;
    std::string mGateRewardOwed;
    std::vector<std::string> mCurGateFriendReqFbids;

    ById<PetProfileData> mPetsSaveData;
    std::string mPetSelectedId; // its present stage, for the server
    std::string mPetFamilySelectedId;
    std::string mRetroPetFamilyIdToUnlock;

    int mFoodUnits = 0;
    int mGold = 0;
    double mLivesTimestamp = -1;
    int mNumLivesRemaining = 0;
    int mMaxLives = 0;
    SavedMap<int> mPurchases;
    DeliveredPurchases mDeliveredPurchases; // those with money
    SavedMap<int> mBoughtWithGold;          // by the item, a blank and the device's own name: see mRewards

    SavedMap<bool> mCalloutSaveData;
    SavedMap<std::string> mAchievementsSaveData; // the versions that awarded them
    int mRateGameStatus = 0;
    double mRateGameShownSessionCount = 0;
    int mRateGameShownLevelIndex = 0;
    double mRateGameShownTimestamp = 0;
    std::vector<std::string> mFBLikedIds;
    double mFBLikeShownSessionCount = 0;
    int mFBLikeShownLevelIndex = 0;
    double mFBLikeShownTimestamp = 0;

    // Rewards that nothing else here tells of. Each device counts its own, but for those that a player gets only once:
    // they count for themselves. A count only grows. So two copies of the save can be put together, and none of it is
    // lost or paid twice. The first word of a key is "gold", "food", "lives", a pet's family, "invitations" or "days"
    // of the daily reward; then comes a blank and the device's own name, or the reward's.
    SavedMap<int> mRewards;
    int mDailyRewardDayIndex = 0;
    int mDailyRewardDayCount = -1;
    int mInvitesSent = 0;
    SavedMap<int> mInviteRewardsSaveData;
    int mInviteScreenShownCount = 0;
    double mInviteScreenTimeStamp = 0;
    SavedMap<double> mInvitedFriendsSaveData;
    ById<UpdateRewardProfileData> mUpdateRewardsSaveData;

    ById<OfferProfileData> mOfferSaveData;
    int mOfferScreenShownCount = 0;
    double mOfferScreenTimeStamp = 0;
    ById<OptInVideoProfileData> mOptInVideosSaveData;

    bool mHaveOfflineHighscore = false;
    std::vector<std::string> mOfflineHighscores;
    int mNumMessagesSeen = 0;
    int mNumRetries = 0;
    bool mPrevLoggedInWithFB = false;
    SavedMap<bool> mSwrveABTestFlags;
};
