#include "metagame/profile/ProfileMossbud.h"

#include "configs/Config.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/utils/KSUtils.h"
#include "metagame/catalogue/InviteRewards.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "metagame/catalogue/PetConfig.h"
#include "metagame/catalogue/ShopItems.h"
#include "metagame/profile/SaveMigrations.h"

#include <algorithm>

namespace {

template <class T>
Value toObjs(const ProfileMossbud::ById<T>& records)
{
    Value::Record all;
    all.reserve(records.size());
    for (const auto& [id, record] : records)
        all.emplace_back(id, record.toObj());
    return all;
}

// What the save has takes the place of records of the same id; others stay.
template <class T>
void fromObjs(const Value& saved, ProfileMossbud::ById<T>& records)
{
    if (saved.record())
        for (const auto& [id, obj] : *saved.record())
            records[id].fromObj(obj);
}

bool has(const std::vector<std::string>& list, std::string_view text)
{
    return std::ranges::find(list, text) != list.end();
}

void fire(std::string_view action, const Value& data) { ActionsManager::getInstance().handleAction(action, data); }

} // namespace

ProfileMossbud::ProfileMossbud(LocalStorage& storage, const Clock& clock)
    : ProfileBase(std::string(CLIENT_SAVE_PACKAGE_NAME), PROFILE_VERSION, storage, clock)
{
}

ProfileBase::SavedFields ProfileMossbud::savedGameFields()
{
    const Value none = Value::Record();
    return {
        {"HIGHEST_LEVEL_ID_KEY", mHighestLevelId, ObjectivesConfig::SEQUENCE_LEVELS.front()},
        {"CALLOUTS_DATA_KEY", mCalloutSaveData, none},
        {"FOOD_UNITS_KEY", mFoodUnits, Config::FOOD_PLAYER_START_AMOUNT},
        {"GOLD", mGold, Config::GOLD_PLAYER_START_AMOUNT},
        {"PET_FAMILY_SELECTED_ID_KEY", mPetFamilySelectedId, std::string(PetConfig::ID_PET_FAMILY_1)},
        {"GATE_KEY", mCurrentGate, 0},
        {"GATE_PAID_KEY", mGatePaid, ""},
        {"GATE_REWARD_OWED_KEY", mGateRewardOwed, ""},
        {"LIVES_TIMESTAMP_KEY", mLivesTimestamp, -1},
        {"LIVES_REMAINING_KEY", mNumLivesRemaining, STARTING_LIVES},
        {"MAX_LIVES_KEY", mMaxLives, STARTING_LIVES},
        {"PREV_LOGGED_IN_WITH_FB_KEY", mPrevLoggedInWithFB, false},
        {"PURCHASES_KEY", mPurchases, none},
        {"RATE_GAME_STATUS_KEY", mRateGameStatus, 0},
        {"RATE_GAME_SHOWN_NUM_SESSIONS_KEY", mRateGameShownSessionCount, 0},
        {"RATE_GAME_SHOWN_LEVEL_INDEX_KEY", mRateGameShownLevelIndex, 0},
        {"RATE_GAME_SHOWN_TIMESTAMP_KEY", mRateGameShownTimestamp, 0},
        {"RETRO_PET_FAMILY_ID_TO_UNLOCK_KEY", mRetroPetFamilyIdToUnlock, ""},
        {"SWRVE_AB_TESTS_KEY", mSwrveABTestFlags, none},
        {"NUM_MSGS", mNumMessagesSeen, 0},
        {"CUR_GATE_FBIDS", mCurGateFriendReqFbids, {}},
        {"FB_LIKED_IDS", mFBLikedIds, {}},
        {"FB_LIKE_SHOWN_NUM_SESSIONS", mFBLikeShownSessionCount, 0},
        {"FB_LIKE_SHOWN_LEVEL_INDEX", mFBLikeShownLevelIndex, 0},
        {"FB_LIKE_SHOWN_TIMESTAMP", mFBLikeShownTimestamp, 0},
        {"DAILY_REWARD_INDEX", mDailyRewardDayIndex, 0},
        {"DAILY_REWARD_DAY", mDailyRewardDayCount, -1},
        {"HAVE_OFFLINE_HIGHSCORE", mHaveOfflineHighscore, false},
        {"OFFLINE_HIGHSCORES", mOfflineHighscores, {}},
        {"ACHIEVEMENTS_KEY", mAchievementsSaveData, none},
        {"RETRY_LEVEL_COUNT_KEY", mNumRetries, 0},
        {"INVITE_SENT_KEY", mInvitesSent, 0},
        {"INVITE_REWARDS_DATA_KEY", mInviteRewardsSaveData, none},
        {"INVITE_REWARDS_SHOWN_COUNT", mInviteScreenShownCount, 0},
        {"INVITE_REWARDS_SHOWN_TIMESTAMP", mInviteScreenTimeStamp, 0},
        {"INVITED_FRIENDS_DATA_KEY", mInvitedFriendsSaveData, none},
        {"OFFER_SCREEN_SHOWN_COUNT", mOfferScreenShownCount, 0},
        {"OFFER_SCREEN_SHOWN_TIMESTAMP", mOfferScreenTimeStamp, 0},
    };
}

void ProfileMossbud::init(bool clearClientData)
{
    ProfileBase::init(clearClientData);
    mStarsToCount = false;
    mLevelsSaveData.clear();
    mLevelsSaveData[mHighestLevelId].mStatus = LevelProfileData::LEVEL_STATUS_UNLOCKED;
    mPetsSaveData = Value::Record();
    PetConfig::getInstance().init();
    initInviteRewards();
    mUpdateRewardsSaveData.clear();
    mUpdateRewardsSaveData.try_emplace(std::string(ObjectivesConfig::ID_UPDATE_REWARD_1), VERSION, now());
    initOptInVideosData();
    mOfferSaveData.clear();
    initOffers();
    readClientData();
}

// Reading

void ProfileMossbud::readClientGameData()
{
    readLevelsSaveData();
    readPetSaveData();
    checkForRetroPetFamilyToUnlock();
    if (readClientKey("DAILY_REWARD_DAY").isNull())
        mDailyRewardDayCount = getServerDayCount(); // no reward on the first day
    forgetOldInvitations();
    fromObjs(readClientKey("UPDATE_REWARDS_DATA_KEY"), mUpdateRewardsSaveData);
    fromObjs(readClientKey("OPT_IN_VIDEO_ADS_KEY"), mOptInVideosSaveData);
    fromObjs(readClientKey("OFFER_REWARDS_DATA_KEY"), mOfferSaveData);
    checkUpdateRewards();
}

void ProfileMossbud::readLevelsSaveData(bool tiersAreFinal)
{
    Value levels = readClientKey("LEVELS_DATA_KEY2").copy();
    int version = readClientKey("VERSION_KEY").integer(mVersion);
    if (readClientKey("STARS_TO_COUNT_KEY").truth())
        version = std::min(version, 2);
    mStarsToCount = version < 3 && !tiersAreFinal;
    SaveMigrations::convertOldLevelSaveData(version, levels);
    fromObjs(levels, mLevelsSaveData);
}

void ProfileMossbud::readPetSaveData()
{
    if (const Value& pets = readClientKey("PETS_DATA_KEY"); pets.record())
        mPetsSaveData = pets.copy();
    if (mVersion == 0) {
        mPetFamilySelectedId = readClientKey("PET_SELECTED_ID_KEY").text();
        SaveMigrations::convertOldPetSaveData(mPetsSaveData, mPetFamilySelectedId);
    }
    if (!PetConfig::isPetFamily(mPetFamilySelectedId))
        mPetFamilySelectedId = PetConfig::ID_PET_FAMILY_1;
    convertPetSaveDataToGameData();
}

void ProfileMossbud::convertPetSaveDataToGameData()
{
    for (const auto& [id, family] : PetConfig::getInstance().getPetFamiliesData()) {
        if (const Value& saved = mPetsSaveData[id]; saved.record()) {
            const bool active = saved["mStatus"].integer() == PetConfig::PET_FAMILY_STATUS_ACTIVE;
            family->mStatus = active ? PetConfig::PET_FAMILY_STATUS_ACTIVE : PetConfig::PET_FAMILY_STATUS_LOCKED;
            family->mFoodConsumed = SaveMigrations::convertOldFood(*family, std::max(saved["mTotalFood"].integer(), 0),
                                                                   saved["mVersion"].integer());
        }
        family->setCurPetAndLevel();
    }
}

void ProfileMossbud::checkForRetroPetFamilyToUnlock()
{
    // The second gate gave no pet then.
    if (mRetroPetFamilyIdToUnlock.empty() && mVersion == 0 && mCurrentGate >= 2)
        mRetroPetFamilyIdToUnlock = PetConfig::ID_PET_FAMILY_3;
}

void ProfileMossbud::forgetOldInvitations()
{
    std::erase_if(*mInvitedFriendsSaveData.record(), [now = now()](const auto& friendAndTime) {
        return KSUtils::hasPassed(Config::INVITE_FRIEND_TIMEOUT, friendAndTime.second.number(), now);
    });
}

void ProfileMossbud::checkUpdateRewards()
{
    const auto def = ObjectivesConfig::getInstance().getObjectives(ObjectivesConfig::ID_UPDATE_REWARD_1);
    if (mVersion < def->mRewardMinProfileVersion
        && getUpdateRewardStatus(def->mId) == UpdateRewardProfileData::STATUS_NOT_AWARDED)
        setUpdateReward(def->mId, UpdateRewardProfileData::STATUS_FLAGGED_TO_AWARD);
}

// Writing

void ProfileMossbud::writeClientGameData()
{
    writeClientKey("LEVELS_DATA_KEY2", toObjs(mLevelsSaveData));
    writeClientKey("STARS_TO_COUNT_KEY", mStarsToCount);
    writeClientKey("PETS_DATA_KEY", mPetsSaveData.copy());
    writeClientKey("PET_SELECTED_ID_KEY", selectedFamily()->mCurPet->mId);
    writeClientKey("UPDATE_REWARDS_DATA_KEY", toObjs(mUpdateRewardsSaveData));
    writeClientKey("OPT_IN_VIDEO_ADS_KEY", toObjs(mOptInVideosSaveData));
    checkOffersFinished();
    writeClientKey("OFFER_REWARDS_DATA_KEY", toObjs(mOfferSaveData));
}

void ProfileMossbud::setupFirstLaunch()
{
    fire(Actions::SWRVE_LIVES_GIVEN, STARTING_LIVES);
    fire(Actions::SWRVE_GOLD_GIVEN, Config::GOLD_PLAYER_START_AMOUNT);
    fire(Actions::SWRVE_FOOD_GIVEN, Config::FOOD_PLAYER_START_AMOUNT);
}

Value ProfileMossbud::publicData() const
{
    return Value::Record{{"HIGHEST_LEVEL_ID_KEY", getHighestLevelId()},
                         {"PET_SELECTED_ID_KEY", selectedFamily()->mCurPet->mId},
                         {"VERSION_KEY", mVersion}};
}

// Levels

const LevelProfileData& ProfileMossbud::level(std::string_view levelId) const
{
    static const LevelProfileData LOCKED;
    const auto found = mLevelsSaveData.find(levelId);
    return found == mLevelsSaveData.end() ? LOCKED : found->second;
}

int ProfileMossbud::getLevelStatus(std::string_view levelId) const { return level(levelId).mStatus; }

void ProfileMossbud::setLevelStatus(std::string_view levelId, int status)
{
    mLevelsSaveData[std::string(levelId)].mStatus = status;
    writeClientData();
}

void ProfileMossbud::unlockLevel(std::string_view levelId, bool isHighest)
{
    if (isHighest)
        setHighestLevelId(levelId);
    setLevelStatus(levelId, LevelProfileData::LEVEL_STATUS_UNLOCKED);
}

void ProfileMossbud::incNumAttempts(std::string_view levelId)
{
    const auto found = mLevelsSaveData.find(levelId);
    if (found == mLevelsSaveData.end())
        return;
    ++found->second.mNumAttempts;
    writeClientData(false);
}

void ProfileMossbud::incNumTimeCompleted(std::string_view levelId)
{
    const auto found = mLevelsSaveData.find(levelId);
    if (found == mLevelsSaveData.end())
        return;
    ++found->second.mNumTimesCompleted;
    writeClientData(false);
}

void ProfileMossbud::setScore(std::string_view levelId, int score)
{
    const auto found = mLevelsSaveData.find(levelId);
    if (found == mLevelsSaveData.end())
        return;
    LevelProfileData& data = found->second;
    if (score > data.mHighScore) {
        data.mHighScore = score;
        data.mPetId = selectedFamily()->mCurPet->mId;
    }
    if (const auto def = ObjectivesConfig::getInstance().getObjectives(levelId))
        data.mStars = std::max(data.mStars, def->getNumStars(score));
}

bool ProfileMossbud::getRewardsAvailable(std::string_view levelId) const
{
    const auto def = ObjectivesConfig::getInstance().getObjectives(levelId);
    return def && getNumStarsHighscore(levelId) < static_cast<int>(def->getScoreTiers().size());
}

std::vector<int> ProfileMossbud::getStarRewardIndicesEarned(std::string_view levelId, int score) const
{
    std::vector<int> indices;
    if (const auto def = ObjectivesConfig::getInstance().getObjectives(levelId))
        for (int star = getNumStarsHighscore(levelId); star < def->getNumStars(score); ++star)
            indices.push_back(star);
    return indices;
}

// The road

void ProfileMossbud::setHighestLevelId(std::string_view levelId)
{
    mHighestLevelId = levelId;
    writeClientData(false);
    pushPublicDataToServer();
}

std::string ProfileMossbud::getHighestLevelId() const
{
    return getHighestLevelIndex() < 0 ? ObjectivesConfig::SEQUENCE_LEVELS.back() : mHighestLevelId;
}

int ProfileMossbud::getHighestLevelIndex() const { return ObjectivesConfig::getLevelIndex(mHighestLevelId); }

std::string ProfileMossbud::getHighestLevelOrGateId() const
{
    if (getHighestLevelIndex() >= 0 && getNumTimeCompleted(mHighestLevelId) > 0)
        for (int i = 0; i < static_cast<int>(ObjectivesConfig::SEQ_GATES.size()); ++i)
            if (const auto gate = ObjectivesConfig::getInstance().getGate(i);
                gate && gate->mGateLevel == mHighestLevelId)
                return gate->mId;
    return getHighestLevelId();
}

std::string ProfileMossbud::getCurrentGateId() const
{
    const auto gate = ObjectivesConfig::getInstance().getGate(mCurrentGate);
    return gate && gate->mExtraLevelsConfig <= Config::EXTRA_LEVELS_VERSION
        ? gate->mId
        : std::string(ObjectivesConfig::ID_GATE_NO_MORE_AVAILABLE);
}

void ProfileMossbud::unlockNextGate()
{
    if (mCurrentGate >= static_cast<int>(ObjectivesConfig::SEQ_GATES.size()))
        return;
    if (const auto gate = ObjectivesConfig::getInstance().getGate(mCurrentGate)) {
        if (!PetConfig::isPetFamily(gate->mGateReward))
            mGateRewardOwed = gate->mId;
        unlockGate(gate->mId);
    }
    mGatePaid.clear();
    ++mCurrentGate;
    writeClientData();
}

void ProfileMossbud::unlockGate(std::string_view gateId)
{
    fire(Actions::SWRVE_GATE_UNLOCK, ObjectivesConfig::getInstance().getObjectives(gateId));
}

void ProfileMossbud::setGatePaid(std::string_view gateId)
{
    mGatePaid = gateId;
    writeClientData(false);
}

void ProfileMossbud::setGateRewardOwed(std::string_view gateId)
{
    mGateRewardOwed = gateId;
    writeClientData(false);
}

bool ProfileMossbud::addCurGateFriendReqFbid(const std::string& fbid)
{
    if (has(mCurGateFriendReqFbids, fbid))
        return false;
    mCurGateFriendReqFbids.push_back(fbid);
    writeClientData();
    return true;
}

void ProfileMossbud::clearCurGateFriendReqFbids()
{
    mCurGateFriendReqFbids.clear();
    writeClientData();
}

// Pets

Ref<PetFamily> ProfileMossbud::selectedFamily() const
{
    return PetConfig::getInstance().getPetFamily(mPetFamilySelectedId);
}

void ProfileMossbud::setSelectedPetFamilyId(std::string_view familyId, bool pushPublicData)
{
    if (familyId == mPetFamilySelectedId || !PetConfig::isPetFamily(familyId))
        return;
    mPetFamilySelectedId = familyId;
    writeClientData(false);
    if (pushPublicData)
        pushPublicDataToServer();
}

void ProfileMossbud::setPetSaveData(Value pets)
{
    mPetsSaveData = std::move(pets);
    writeClientData(false);
}

// Lives, food, gold and purchases

void ProfileMossbud::setLivesRemaining(int lives)
{
    if (std::exchange(mNumLivesRemaining, lives) != lives)
        writeClientData(false);
}

void ProfileMossbud::setLivesTimestamp(double time)
{
    if (std::exchange(mLivesTimestamp, time) != time)
        writeClientData(false);
}

void ProfileMossbud::setFoodUnits(int amount, bool inc)
{
    mFoodUnits = inc ? KSUtils::sum(mFoodUnits, amount) : amount;
    writeClientData(false);
}

void ProfileMossbud::setGold(int amount, bool inc)
{
    mGold = inc ? KSUtils::sum(mGold, amount) : amount;
    writeClientData(false);
}

void ProfileMossbud::incPurchases(std::string_view itemId, int count)
{
    mPurchases.set(itemId, KSUtils::sum(mPurchases[itemId].integer(), count));
    writeClientData();
}

bool ProfileMossbud::hasPurchased() const
{
    return std::ranges::any_of(*mPurchases.record(), [](const auto& item) { return item.second.integer() > 0; });
}

bool ProfileMossbud::hasPurchasedGold() const
{
    return std::ranges::any_of(*mPurchases.record(), [](const auto& item) {
        const std::string type = ShopItems::getInstance().getType(item.first);
        return item.second.integer() > 0 && (type == "gold" || type == "offer");
    });
}

// What the player was asked or shown

bool ProfileMossbud::haveLikedFBPage(std::string_view pageId) const { return has(mFBLikedIds, pageId); }

void ProfileMossbud::addLikedFBPage(const std::string& pageId)
{
    mFBLikedIds.push_back(pageId);
    writeClientData(false);
}

void ProfileMossbud::setCalloutShown(std::string_view calloutId)
{
    if (!Config::SAVE_CALLOUTS_AS_SHOWN)
        return;
    mCalloutSaveData.set(calloutId, true);
    writeClientData(false);
}

void ProfileMossbud::setAchievementAwarded(std::string_view achievementId)
{
    mAchievementsSaveData.set(achievementId, ConfigFramework::APP_VERSION);
    writeClientData(false);
}

// Daily, invite and update rewards

int ProfileMossbud::getDailyRewardDayCount()
{
    if (mDailyRewardDayCount <= 0)
        mDailyRewardDayCount = getServerDayCount();
    return mDailyRewardDayCount;
}

void ProfileMossbud::setDailyRewardDayCount(int day)
{
    mDailyRewardDayCount = day;
    writeClientData(false);
}

void ProfileMossbud::setDailyRewardDayIndex(int index)
{
    mDailyRewardDayIndex = index;
    writeClientData(false);
}

void ProfileMossbud::initInviteRewards()
{
    mInviteScreenShownCount = 0;
    mInviteScreenTimeStamp = 0;
    mInvitesSent = 0;
    mInviteRewardsSaveData = Value::Record();
    for (const std::string& id : InviteRewards::getInstance().getItemIds())
        mInviteRewardsSaveData.set(
            id, mInviteRewardsSaveData.record()->empty() ? INVITE_REWARD_ACTIVE : INVITE_REWARD_UPCOMING);
    initInvitedFriends();
}

void ProfileMossbud::setInviteRewardsData(std::string_view rewardId, int state)
{
    mInviteRewardsSaveData.set(rewardId, state);
    writeClientData(false);
}

void ProfileMossbud::incInviteScreenShownCount(double time)
{
    ++mInviteScreenShownCount;
    mInviteScreenTimeStamp = time;
    writeClientData(false);
}

void ProfileMossbud::setInvitedFriendsData(const std::vector<std::string>& names)
{
    for (const std::string& name : names)
        mInvitedFriendsSaveData.set(name, now());
    writeClientData(false);
}

void ProfileMossbud::setUpdateReward(std::string_view rewardId, int status)
{
    if (const auto found = mUpdateRewardsSaveData.find(rewardId); found != mUpdateRewardsSaveData.end())
        found->second.setStatus(status, VERSION, now());
}

int ProfileMossbud::getUpdateRewardStatus(std::string_view rewardId) const
{
    const auto found = mUpdateRewardsSaveData.find(rewardId);
    return found == mUpdateRewardsSaveData.end() ? 0 : found->second.mStatus;
}

// Offers and videos

void ProfileMossbud::initOffers()
{
    mOfferScreenShownCount = 0;
    mOfferScreenTimeStamp = 0;
    for (const ShopItems::Offer& offer : ShopItems::getInstance().getOffers())
        mOfferSaveData.try_emplace(offer.id, offer.id);
}

void ProfileMossbud::incOfferScreenShownCount(double time, std::string_view offerId)
{
    ++mOfferScreenShownCount;
    mOfferScreenTimeStamp = time;
    if (OfferProfileData* offer = getOfferDatabyId(offerId))
        offer->incKey(OfferProfileData::SHOWN_COUNT_KEY);
    writeClientData(false);
}

OfferProfileData* ProfileMossbud::getOfferDatabyId(std::string_view offerId)
{
    const auto found = mOfferSaveData.find(offerId);
    return found == mOfferSaveData.end() ? nullptr : &found->second;
}

void ProfileMossbud::setOfferFinished(std::string_view offerId)
{
    if (OfferProfileData* offer = getOfferDatabyId(offerId))
        offer->setFinished(now());
}

void ProfileMossbud::checkOffersFinished()
{
    constexpr double HOUR = 3600 * 1000;
    for (const ShopItems::Offer& terms : ShopItems::getInstance().getOffers()) {
        OfferProfileData* offer = getOfferDatabyId(terms.id);
        if (offer && offer->isStarted() && !offer->isFinished()
            && KSUtils::hasPassed(terms.timeHrs * HOUR, offer->getKeyVal(OfferProfileData::TIME_STAMP_START_KEY),
                                  now()))
            offer->setFinished(now());
    }
}

void ProfileMossbud::initOptInVideosData()
{
    mOptInVideosSaveData.clear();
    for (const std::string& type : ShopItems::OPT_IN_VIDEO_TYPES)
        mOptInVideosSaveData.try_emplace(type);
}

void ProfileMossbud::incOptInVideosKey(std::string_view type, std::string_view key)
{
    if (const auto found = mOptInVideosSaveData.find(type); found != mOptInVideosSaveData.end())
        found->second.incKey(key, now());
}

int ProfileMossbud::getOptInVideosKeyVal(std::string_view type, std::string_view key) const
{
    const auto found = mOptInVideosSaveData.find(type);
    return found == mOptInVideosSaveData.end() ? 0 : found->second.getKeyVal(key);
}

int ProfileMossbud::getOptInVideosNumCompletes(std::string_view type)
{
    const auto found = mOptInVideosSaveData.find(type);
    return found == mOptInVideosSaveData.end() ? 0 : found->second.readCompleteTimestamps(now());
}

// Best scores that friends haven't got yet, and other counters

void ProfileMossbud::addOfflineHighscore(const std::string& levelId)
{
    if (has(mOfflineHighscores, levelId))
        return;
    mOfflineHighscores.push_back(levelId);
    writeClientData(false);
}

void ProfileMossbud::resetOfflineHighscores()
{
    mOfflineHighscores.clear();
    writeClientData(false);
}

void ProfileMossbud::setNumMessagesSeen(int count)
{
    mNumMessagesSeen = count;
    writeClientData(false);
}
