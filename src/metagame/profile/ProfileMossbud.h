// The player's progress and possessions, as they are saved. Rules live with those who call. What is set in one line
// here is written with the next change that saves, at the latest when the player leaves. Times are milliseconds since
// 1970, by the device's clock.
#pragma once

#include "base/Singleton.h"
#include "metagame/profile/Currency.h"
#include "metagame/profile/FriendsProfileData.h"
#include "metagame/profile/ProfileBase.h"

class ProfileMossbud : public ProfileBase, public Singleton<ProfileMossbud>, private GameSave {
public:
    static constexpr std::string_view CLIENT_SAVE_PACKAGE_NAME = "com.kestrune.mossbud";
    static constexpr int PROFILE_VERSION = 4;

    ProfileMossbud(LocalStorage& storage, const Clock& clock, std::string machineId = {});
    using ProfileBase::init;
    void init(bool clearClientData) override;
    void changePlayer(const std::string& fbid) override;

    // All that is kept. Whoever needs a field takes it from here; most need no operation of their own.
    const GameSave& getSave() const { return *this; }
    // How rules change it: what belongs together is one change, and saved together. The server gets it at once with a
    // push, else at the next suspend.
    template <class Change>
    void change(Change change, bool push = false)
    {
        change(static_cast<GameSave&>(*this));
        writeClientData(push);
    }

    // Levels. One without a record is locked; the first of the sequence always has one.
    int getLevelStatus(std::string_view levelId) const;
    void setLevelStatus(std::string_view levelId, int status);
    void unlockLevel(std::string_view levelId, bool isHighest = true);
    void incNumAttempts(std::string_view levelId);
    int getNumAttempts(std::string_view levelId) const { return level(levelId).mNumAttempts; }
    void incNumTimeCompleted(std::string_view levelId);
    int getNumTimeCompleted(std::string_view levelId) const { return level(levelId).mNumTimesCompleted; }
    int getHighscore(std::string_view levelId) const { return level(levelId).mHighScore; }
    const std::string& getHighscorePetId(std::string_view levelId) const { return level(levelId).mPetId; }
    int getNumStarsHighscore(std::string_view levelId) const { return level(levelId).mStars; }
    const ById<LevelProfileData>& getLevelsSaveData() const { return mLevelsSaveData; }
    void readLevelsSaveData(); // when the level table is complete: old saves get their stars by it

    // The road.
    void setHighestLevelId(std::string_view levelId);
    std::string getHighestLevelId() const; // the last level when the saved one is gone
    int getHighestLevelIndex() const;      // -1 when the saved one is gone
    const std::string& getHighestMapPlayerPosition() const { return mHighestMapPlayerPosition; }
    void setHighestMapPlayerPosition(std::string id) { mHighestMapPlayerPosition = std::move(id); }
    int getCurrentGateIndex() const { return mCurrentGate; } // how many are open
    bool addCurGateFriendReqFbid(const std::string& fbid);   // false when it was there
    const std::vector<std::string>& getCurGateFriendReqFbids() const { return mCurGateFriendReqFbids; }
    void clearCurGateFriendReqFbids();

    // Pets.
    const std::string& getSelectedPetFamilyId() const { return mPetFamilySelectedId; }
    void setSelectedPetFamilyId(std::string_view familyId, bool pushPublicData);
    PetProfileData getPetSaveData(std::string_view familyId) const; // a new player's when there is no record
    void setPetSaveData(ById<PetProfileData> pets);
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
    int getUnits(const Currency& currency) const { return this->*currency.units; }
    void setUnits(const Currency& currency, int amount, bool inc);
    int getFoodUnits() const { return mFoodUnits; }
    void setFoodUnits(int amount, bool inc) { setUnits(Currency::FOOD, amount, inc); }
    int getGold() const { return mGold; }
    void setGold(int amount, bool inc) { setUnits(Currency::GOLD, amount, inc); }
    // Before a payment that nothing else in the save tells of: see GameSave::mRewards. One that a player gets only once
    // has a name.
    void countReward(std::string_view type, int amount, std::string_view name = {});
    void incPurchases(std::string_view itemId, int count, bool push = true);
    void countBoughtWithGold(std::string_view itemId);               // on this device
    const SavedMap<int>& getPurchases() const { return mPurchases; } // how many of each item
    bool hasPurchased() const;
    bool hasPurchasedItem(std::string_view itemId) const { return mPurchases.get(itemId) > 0; }
    bool hasPurchasedGold() const;
    // When one copy of the save takes another's place, in the same frame: what only the other held isn't lost.
    bool takeOverPurchases(const GameSave& other);      // whether there was any
    static inline Callback<const Goods&> sGivePurchase; // the shop sets it
    // What only the other has bought with gold is bought again, as far as the gold lasts. True when anything was.
    bool buyAgain(const GameSave& other);
    static inline std::function<bool(const std::string& itemId)> sBuyAgain; // the shop sets it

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
    bool calloutShown(std::string_view calloutId) const { return mCalloutSaveData.get(calloutId); }
    void setAchievementAwarded(std::string_view achievementId);
    bool getAchievementAwarded(std::string_view achievementId) const
    {
        return mAchievementsSaveData.has(achievementId);
    }
    std::string getAchievementAwardedVersion(std::string_view id) const { return mAchievementsSaveData.get(id); }

    // Daily, invite and update rewards.
    int getDailyRewardDayCount(); // the server's day of the last one
    void setDailyRewardDayCount(int day);
    int getDailyRewardDayIndex() const { return mDailyRewardDayIndex; }
    void setDailyRewardDayIndex(int index);
    int getNumInvitesSent() const { return mInvitesSent; }
    void incNumInvitesSent(int count);
    static constexpr int INVITE_REWARD_ACTIVE = 0;
    static constexpr int INVITE_REWARD_UPCOMING = 1;
    static constexpr int INVITE_REWARD_COLLECTED = 2;
    void initInviteRewards();
    const SavedMap<int>& getInvitesRewardData() const { return mInviteRewardsSaveData; } // states by the rewards' ids
    void setInviteRewardsData(std::string_view rewardId, int state);
    void incInviteScreenShownCount(double time);
    int getInviteScreenShownCount() const { return mInviteScreenShownCount; }
    double getInviteScreenLastShownTimestamp() const { return mInviteScreenTimeStamp; }
    void initInvitedFriends() { mInvitedFriendsSaveData.clear(); }
    const SavedMap<double>& getInvitedFriendsData() const { return mInvitedFriendsSaveData; } // times by their names
    void setInvitedFriendsData(const std::vector<std::string>& names);
    void setUpdateReward(std::string_view rewardId, int status);
    int getUpdateRewardStatus(std::string_view rewardId) const;

    // Offers and videos.
    void initOffers(); // adds those that the shop's table has and the save lacks
    void incOfferScreenShownCount(double time, std::string_view offerId);
    int getOfferScreenShownCount() const { return mOfferScreenShownCount; }
    double getOfferScreenLastShownTimestamp() const { return mOfferScreenTimeStamp; }
    const ById<OfferProfileData>& getOfferData() const { return mOfferSaveData; }
    const OfferProfileData* getOfferDatabyId(std::string_view offerId) const; // none without a record
    void setOfferFinished(std::string_view offerId);
    void checkOffersFinished();
    void initOptInVideosData();
    void incOptInVideosKey(std::string_view type, std::string_view key);
    int getOptInVideosKeyVal(std::string_view type, std::string_view key) const;
    int getOptInVideosNumCompletes(std::string_view type);

    // Best scores that friends haven't got yet, and other counters.
    void addOfflineHighscore(const std::string& levelId);
    const std::vector<std::string>& getOfflineHighscores() const { return mOfflineHighscores; }
    void removeOfflineHighscores(const std::vector<std::string>& levelIds);
    bool haveOfflineHighscore() const { return mHaveOfflineHighscore; } // all of them are to be sent again
    void setHaveOfflineHighscore(bool have) { mHaveOfflineHighscore = have; }
    int getNumMessagesSeen() const { return mNumMessagesSeen; }
    void setNumMessagesSeen(int count);
    int getNumRetries() const { return mNumRetries; }
    void incNumRetries() { ++mNumRetries; }
    bool havePrevLoggedInWithFB() const { return mPrevLoggedInWithFB; }
    void setPrevLoggedInWithFB(bool have) { mPrevLoggedInWithFB = have; }
    bool getSwrveABTestFlag(std::string_view name) const { return mSwrveABTestFlags.get(name); }
    void setSwrveABTestFlag(std::string_view name, bool flag) { mSwrveABTestFlags[name] = flag; }

    // Friends who play, by their ids in the game. They are asked for after every answer with the player's record.
    const ById<FriendsProfileData>& getFriendsData() const { return mFriendsData; }
    std::vector<std::string> getFriendsUids() const;
    bool isFriendsDataLoaded() const { return mFriendsDataLoaded; } // FRIENDS_DATA_LOADED tells when
    std::optional<FriendsProfileData> getRandFriendDataOnLevel(std::string_view levelId) const;

    void cheatWipeData(); // here and at the server

protected:
    SavedFields savedGameFields() override;
    void convertOldSave(Value& save) const override;
    void readClientGameData() override;
    void writeClientGameData() override;
    void setupFirstLaunch() override;
    Value publicData() const override;
    std::string fingerprint(const Value& save) const override { return GameSave::fingerprint(save); }
    bool resolvePrivateServerData(const Value& copy) override;

private:
    bool isServerAhead(const Value& copy, const GameSave& server) const;
    bool takeOver(const GameSave& other);
    void updateFriendsMap();
    void requestFriendsDataFromServer();
    void updateFriendsData(const std::string& uid, const Value& publicData);
    void wipeHere();

    const LevelProfileData& level(std::string_view levelId) const; // one that is locked when there is no record
    void checkUpdateRewards();
    void forgetOldInvitations();
    std::string selectedPetId() const;

    std::string mHighestMapPlayerPosition; // not saved
    ById<FriendsProfileData> mFriendsData;
    bool mFriendsDataLoaded = false;
};

inline ProfileMossbud& profile() { return ProfileMossbud::getInstance(); }
