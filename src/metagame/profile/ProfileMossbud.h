// The player's progress and possessions, as they are saved. Rules live with those who call: here stands what is kept,
// and which change is written at once. Times are milliseconds since 1970, by the device's clock.
#pragma once

#include "base/Singleton.h"
#include "metagame/profile/LevelProfileData.h"
#include "metagame/profile/OfferProfileData.h"
#include "metagame/profile/OptInVideoProfileData.h"
#include "metagame/profile/ProfileBase.h"
#include "metagame/profile/UpdateRewardProfileData.h"

#include <map>

struct PetFamily;

class ProfileMossbud : public ProfileBase, public Singleton<ProfileMossbud> {
public:
    static constexpr std::string_view CLIENT_SAVE_PACKAGE_NAME = "com.kestrune.mossbud";
    static constexpr int PROFILE_VERSION = 4;

    ProfileMossbud(LocalStorage& storage, const Clock& clock);
    using ProfileBase::init;
    void init(bool clearClientData) override;

    static inline int STARTING_LIVES = 5; // documents know it as one of LivesController

    template <class T>
    using ById = std::map<std::string, T, std::less<>>;

    // Levels. One without a record is locked; the first of the sequence always has one.
    int getLevelStatus(std::string_view levelId) const;
    void setLevelStatus(std::string_view levelId, int status);
    void unlockLevel(std::string_view levelId, bool isHighest = true);
    void incNumAttempts(std::string_view levelId);
    int getNumAttempts(std::string_view levelId) const { return level(levelId).mNumAttempts; }
    void incNumTimeCompleted(std::string_view levelId);
    int getNumTimeCompleted(std::string_view levelId) const { return level(levelId).mNumTimesCompleted; }
    // Keeps the best score with the pet that made it, and the most stars. The caller writes.
    void setScore(std::string_view levelId, int score);
    int getHighscore(std::string_view levelId) const { return level(levelId).mHighScore; }
    const std::string& getHighscorePetId(std::string_view levelId) const { return level(levelId).mPetId; }
    int getNumStarsHighscore(std::string_view levelId) const { return level(levelId).mStars; }
    bool getRewardsAvailable(std::string_view levelId) const; // whether there are stars left to earn
    // Which stars this score earns for the first time, from 0. Ask before the score is set.
    std::vector<int> getStarRewardIndicesEarned(std::string_view levelId, int score) const;
    const ById<LevelProfileData>& getLevelsSaveData() const { return mLevelsSaveData; }
    // Once more when the level table is complete: old saves get their stars by it.
    void readLevelsSaveData(bool tiersAreFinal = false);

    // The road.
    void setHighestLevelId(std::string_view levelId);
    std::string getHighestLevelId() const;       // the last level when the saved one is gone
    int getHighestLevelIndex() const;            // -1 when the saved one is gone
    std::string getHighestLevelOrGateId() const; // the gate, while the player waits in front of it
    const std::string& getHighestMapPlayerPosition() const { return mHighestMapPlayerPosition; }
    void setHighestMapPlayerPosition(std::string id) { mHighestMapPlayerPosition = std::move(id); }
    int getCurrentGateIndex() const { return mCurrentGate; } // how many are open
    std::string getCurrentGateId() const;
    void unlockNextGate();
    void unlockGate(std::string_view gateId); // tells analytics
    // The gate that is paid for but not open yet, and the one that is open but owes its reward; empty for none. They
    // outlive the game's end: whoever finds one on the map goes on with it. LevelController clears them.
    const std::string& getGatePaid() const { return mGatePaid; }
    void setGatePaid(std::string_view gateId);
    const std::string& getGateRewardOwed() const { return mGateRewardOwed; }
    void setGateRewardOwed(std::string_view gateId);
    bool addCurGateFriendReqFbid(const std::string& fbid); // false when it was there
    const std::vector<std::string>& getCurGateFriendReqFbids() const { return mCurGateFriendReqFbids; }
    void clearCurGateFriendReqFbids();

    // Pets.
    const std::string& getSelectedPetFamilyId() const { return mPetFamilySelectedId; }
    void setSelectedPetFamilyId(std::string_view familyId, bool pushPublicData);
    const Value& getPetsSaveData() const { return mPetsSaveData; }
    void setPetSaveData(Value pets);
    const std::string& getRetroPetFamilyIdToUnlock() const { return mRetroPetFamilyIdToUnlock; } // owed to an old save
    void setRetroPetFamilyToUnlock(std::string familyId) { mRetroPetFamilyIdToUnlock = std::move(familyId); }

    // Lives, food, gold and purchases. Amounts replace what is there, or are added when inc is set.
    int getLivesRemaining() const { return mNumLivesRemaining; }
    void setLivesRemaining(int lives);
    double getLivesTimestamp() const { return mLivesTimestamp; }
    void setLivesTimestamp(double time);
    int getMaxLives() const { return mMaxLives; }
    void setMaxLives(int lives) { mMaxLives = lives; }
    void incMaxLives(int count) { mMaxLives += count; }
    int getFoodUnits() const { return mFoodUnits; }
    void setFoodUnits(int amount, bool inc);
    int getGold() const { return mGold; }
    void setGold(int amount, bool inc);
    void incPurchases(std::string_view itemId, int count);
    const Value& getPurchases() const { return mPurchases; }
    bool hasPurchased() const;
    bool hasPurchasedItem(std::string_view itemId) const { return mPurchases[itemId].integer() > 0; }
    bool hasPurchasedGold() const;

    // What the player was asked or shown.
    int getRateGameStatus() const { return mRateGameStatus; } // 0 not answered, 1 rated, 2 dismissed
    void setRateGameStatus(int status) { mRateGameStatus = status; }
    double getRateGameShownTimestamp() const { return mRateGameShownTimestamp; }
    void setRateGameShownTimestamp(double time) { mRateGameShownTimestamp = time; }
    int getRateGameShownLevelIndex() const { return mRateGameShownLevelIndex; }
    void setRateGameShownLevelIndex(int index) { mRateGameShownLevelIndex = index; }
    double getRateGameShownSessionCount() const { return mRateGameShownSessionCount; }
    void setRateGameShownSessionCount(double count) { mRateGameShownSessionCount = count; }
    bool haveLikedFBPage(std::string_view pageId) const;
    void addLikedFBPage(const std::string& pageId);
    double getFBLikeShownTimestamp() const { return mFBLikeShownTimestamp; }
    void setFBLikeShownTimestamp(double time) { mFBLikeShownTimestamp = time; }
    int getFBLikeShownLevelIndex() const { return mFBLikeShownLevelIndex; }
    void setFBLikeShownLevelIndex(int index) { mFBLikeShownLevelIndex = index; }
    double getFBLikeShownSessionCount() const { return mFBLikeShownSessionCount; }
    void setFBLikeShownSessionCount(double count) { mFBLikeShownSessionCount = count; }
    void setCalloutShown(std::string_view calloutId);
    bool calloutShown(std::string_view calloutId) const { return mCalloutSaveData[calloutId].truth(); }
    void setAchievementAwarded(std::string_view achievementId);
    bool getAchievementAwarded(std::string_view achievementId) const
    {
        return mAchievementsSaveData.has(achievementId);
    }
    std::string getAchievementAwardedVersion(std::string_view id) const { return mAchievementsSaveData[id].text(); }

    // Daily, invite and update rewards.
    int getDailyRewardDayCount(); // the server's day of the last one
    void setDailyRewardDayCount(int day);
    int getDailyRewardDayIndex() const { return mDailyRewardDayIndex; }
    void setDailyRewardDayIndex(int index);
    int getNumInvitesSent() const { return mInvitesSent; }
    void incNumInvitesSent(int count) { mInvitesSent += count; }
    static constexpr int INVITE_REWARD_ACTIVE = 0;
    static constexpr int INVITE_REWARD_UPCOMING = 1;
    static constexpr int INVITE_REWARD_COLLECTED = 2;
    void initInviteRewards();
    const Value& getInvitesRewardData() const { return mInviteRewardsSaveData; } // states by the rewards' ids
    void setInviteRewardsData(std::string_view rewardId, int state);
    void incInviteScreenShownCount(double time);
    int getInviteScreenShownCount() const { return mInviteScreenShownCount; }
    double getInviteScreenLastShownTimestamp() const { return mInviteScreenTimeStamp; }
    void initInvitedFriends() { mInvitedFriendsSaveData = Value::Record(); }
    const Value& getInvitedFriendsData() const { return mInvitedFriendsSaveData; } // times by the friends' names
    void setInvitedFriendsData(const std::vector<std::string>& names);
    void setUpdateReward(std::string_view rewardId, int status);
    int getUpdateRewardStatus(std::string_view rewardId) const;

    // Offers and videos.
    void initOffers(); // adds those that the shop's table has and the save lacks
    void incOfferScreenShownCount(double time, std::string_view offerId);
    int getOfferScreenShownCount() const { return mOfferScreenShownCount; }
    double getOfferScreenLastShownTimestamp() const { return mOfferScreenTimeStamp; }
    ById<OfferProfileData>& getOfferData() { return mOfferSaveData; }
    OfferProfileData* getOfferDatabyId(std::string_view offerId); // none without a record
    void setOfferFinished(std::string_view offerId);
    void checkOffersFinished();
    void initOptInVideosData();
    void incOptInVideosKey(std::string_view type, std::string_view key);
    int getOptInVideosKeyVal(std::string_view type, std::string_view key) const;
    int getOptInVideosNumCompletes(std::string_view type);

    // Best scores that friends haven't got yet, and other counters.
    void addOfflineHighscore(const std::string& levelId);
    const std::vector<std::string>& getOfflineHighscores() const { return mOfflineHighscores; }
    void resetOfflineHighscores();
    bool haveOfflineHighscore() const { return mHaveOfflineHighscore; } // all of them are to be sent again
    void setHaveOfflineHighscore(bool have) { mHaveOfflineHighscore = have; }
    int getNumMessagesSeen() const { return mNumMessagesSeen; }
    void setNumMessagesSeen(int count);
    int getNumRetries() const { return mNumRetries; }
    void incNumRetries() { ++mNumRetries; }
    bool havePrevLoggedInWithFB() const { return mPrevLoggedInWithFB; }
    void setPrevLoggedInWithFB(bool have) { mPrevLoggedInWithFB = have; }
    bool getSwrveABTestFlag(std::string_view name) const { return mSwrveABTestFlags[name].truth(); }
    void setSwrveABTestFlag(std::string_view name, bool flag) { mSwrveABTestFlags.set(name, flag); }

protected:
    SavedFields savedGameFields() override;
    void readClientGameData() override;
    void writeClientGameData() override;
    void setupFirstLaunch() override;
    Value publicData() const override;

private:
    const LevelProfileData& level(std::string_view levelId) const; // one that is locked when there is no record
    void readPetSaveData();
    void convertPetSaveDataToGameData();
    void checkForRetroPetFamilyToUnlock();
    void checkUpdateRewards();
    void forgetOldInvitations();
    Ref<PetFamily> selectedFamily() const;

    ById<LevelProfileData> mLevelsSaveData;
    bool mStarsToCount = false; // by the complete level table, which an old save's first reading hadn't
    std::string mHighestLevelId;
    std::string mHighestMapPlayerPosition;
    int mCurrentGate = 0;
    std::string mGatePaid;
    std::string mGateRewardOwed;
    std::vector<std::string> mCurGateFriendReqFbids;

    Value mPetsSaveData;
    std::string mPetFamilySelectedId;
    std::string mRetroPetFamilyIdToUnlock;

    int mFoodUnits = 0;
    int mGold = 0;
    double mLivesTimestamp = -1;
    int mNumLivesRemaining = 0;
    int mMaxLives = 0;
    Value mPurchases;

    Value mCalloutSaveData;
    Value mAchievementsSaveData;
    int mRateGameStatus = 0;
    double mRateGameShownSessionCount = 0;
    int mRateGameShownLevelIndex = 0;
    double mRateGameShownTimestamp = 0;
    std::vector<std::string> mFBLikedIds;
    double mFBLikeShownSessionCount = 0;
    int mFBLikeShownLevelIndex = 0;
    double mFBLikeShownTimestamp = 0;

    int mDailyRewardDayIndex = 0;
    int mDailyRewardDayCount = -1;
    int mInvitesSent = 0;
    Value mInviteRewardsSaveData;
    int mInviteScreenShownCount = 0;
    double mInviteScreenTimeStamp = 0;
    Value mInvitedFriendsSaveData;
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
    Value mSwrveABTestFlags;
};
