// What the game keeps of its player, as plain data. A field is a member here and a row of the table in GameSave.cpp; it
// needs nothing else. Times are milliseconds since 1970, by the device's clock.
#pragma once

#include "metagame/profile/DeliveredPurchases.h"
#include "metagame/profile/LevelProfileData.h"
#include "metagame/profile/OfferProfileData.h"
#include "metagame/profile/OptInVideoProfileData.h"
#include "metagame/profile/PetProfileData.h"
#include "metagame/profile/SavedField.h"
#include "metagame/profile/UpdateRewardProfileData.h"

#include <map>

struct GameSave {
    std::vector<SavedField> fields(); // the table, on this object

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

    // Rewards that nothing else here tells of: those of each day, and of videos. Each device counts its own, and a
    // count only grows. So two copies of the save can be put together, and none of it is lost or paid twice.
    SavedMap<int> mRewards; // by "gold", "food" or "lives", a blank and the device's own name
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
