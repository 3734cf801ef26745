#include "metagame/profile/ServerCopy.h"

#include "framework/utils/KSUtils.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "metagame/profile/Currency.h"
#include "metagame/profile/ProfileBase.h"
#include "metagame/profile/SaveMigrations.h"

#include <algorithm>

namespace {

bool isOpen(const GameSave& save, const std::string& levelId)
{
    const auto level = save.mLevelsSaveData.find(levelId);
    return level != save.mLevelsSaveData.end() && level->second.mStatus != LevelProfileData::LEVEL_STATUS_LOCKED;
}

void pay(GameSave& save, std::string_view type, int amount)
{
    if (const Currency* currency = Currency::find(type))
        save.*currency->units = KSUtils::sum(save.*currency->units, amount);
}

void payStars(GameSave& save, const std::string& levelId, int from, int to)
{
    const Ref<ObjectivesDef> def = ObjectivesConfig::getInstance().getObjectives(levelId);
    if (!def)
        return;
    const std::size_t paid = std::min(def->mStarRewardTypes.size(), def->mStarRewardAmounts.size());
    for (auto star = static_cast<std::size_t>(from); star < std::min<std::size_t>(static_cast<std::size_t>(to), paid);
         ++star)
        pay(save, def->mStarRewardTypes[star], def->mStarRewardAmounts[star]);
}

void openGate(GameSave& save, const GameSave& other)
{
    const Ref<ObjectivesDef> gate = ObjectivesConfig::getInstance().getGate(save.mCurrentGate++);
    save.mCurGateFriendReqFbids.clear(); // they were for this one
    if (!gate)
        return;
    if (const auto pet = other.mPetsSaveData.find(gate->mGateReward); pet != other.mPetsSaveData.end()) {
        save.mPetsSaveData[gate->mGateReward] = pet->second;
        save.mPetsSaveData[gate->mGateReward].mTotalFood = 0; // it comes with the stars
    } else
        pay(save, gate->mGateReward, gate->mGateRewardAmount);
}

bool openLevels(GameSave& save, const GameSave& other)
{
    bool opened = false;
    for (const auto& [id, level] : other.mLevelsSaveData)
        if (isOpen(other, id) && !isOpen(save, id)) {
            save.mLevelsSaveData[id].mStatus = LevelProfileData::LEVEL_STATUS_UNLOCKED;
            opened = true;
        }
    if (ObjectivesConfig::getLevelIndex(other.mHighestLevelId) > ObjectivesConfig::getLevelIndex(save.mHighestLevelId))
        save.mHighestLevelId = other.mHighestLevelId;
    return opened;
}

bool takeRewards(GameSave& save, const GameSave& other)
{
    bool took = false;
    for (const auto& [typeAndDevice, amount] : other.mRewards)
        if (int& known = save.mRewards[typeAndDevice]; amount > known) {
            const std::string type = typeAndDevice.substr(0, typeAndDevice.find(' '));
            const Currency* currency = Currency::find(type);
            int& purse = currency ? save.*currency->units : save.mNumLivesRemaining;
            purse = KSUtils::sum(purse, amount - std::exchange(known, amount));
            took = true;
        }
    save.mNumLivesRemaining = std::min(save.mNumLivesRemaining, save.mMaxLives);
    if (took && other.mDailyRewardDayCount > save.mDailyRewardDayCount) { // else that day would be paid again
        save.mDailyRewardDayCount = other.mDailyRewardDayCount;
        save.mDailyRewardDayIndex = other.mDailyRewardDayIndex;
    }
    return took;
}

// What friends have sent for the gate that comes next.
bool takeKeys(GameSave& save, const GameSave& other)
{
    const std::size_t before = save.mCurGateFriendReqFbids.size();
    if (save.mCurrentGate == other.mCurrentGate)
        for (const std::string& friendId : other.mCurGateFriendReqFbids)
            if (std::ranges::count(save.mCurGateFriendReqFbids, friendId) == 0)
                save.mCurGateFriendReqFbids.push_back(friendId);
    return save.mCurGateFriendReqFbids.size() > before;
}

bool takeAchievements(GameSave& save, const GameSave& other)
{
    const std::size_t before = save.mAchievementsSaveData.size();
    for (const auto& [id, version] : other.mAchievementsSaveData)
        if (!save.mAchievementsSaveData.has(id))
            save.mAchievementsSaveData.emplace_back(id, version);
    return save.mAchievementsSaveData.size() > before;
}

} // namespace

GameSave ServerCopy::read(const Value& copy)
{
    int version = ProfileBase::VERSION;
    if (copy.has("VERSION_KEY"))
        Saved::read(copy["VERSION_KEY"], version);
    Value data = copy.copy();
    SaveMigrations::convertOldSave(version, data);
    GameSave save;
    for (const SavedField& field : save.fields()) {
        field.reset();
        if (data.has(field.key))
            field.read(data[field.key]);
    }
    return save;
}

int ServerCopy::compareLevels(const GameSave& a, const GameSave& b)
{
    for (const std::string& level : ObjectivesConfig::SEQUENCE_LEVELS)
        if (isOpen(a, level) != isOpen(b, level))
            return isOpen(a, level) ? 1 : -1;
    return 0;
}

bool ServerCopy::takeBetterResults(GameSave& save, const GameSave& other)
{
    bool took = save.mCurrentGate < other.mCurrentGate;
    while (save.mCurrentGate < other.mCurrentGate)
        openGate(save, other);
    took |= openLevels(save, other);
    took |= takeKeys(save, other);
    took |= takeAchievements(save, other);
    took |= takeRewards(save, other);
    for (auto& [id, level] : save.mLevelsSaveData) {
        const auto found = other.mLevelsSaveData.find(id);
        if (found == other.mLevelsSaveData.end() || !isOpen(save, id))
            continue;
        const LevelProfileData& result = found->second;
        if (result.mHighScore > level.mHighScore) {
            level.mHighScore = result.mHighScore;
            level.mPetId = result.mPetId;
            took = true;
        }
        if (result.mNumTimesCompleted > 0 && level.mNumTimesCompleted == 0) {
            level.mNumTimesCompleted = result.mNumTimesCompleted;
            took = true;
        }
        const int stars = std::min(result.mStars, ObjectivesConfig::NUM_SCORE_TIERS);
        if (stars > level.mStars) {
            payStars(save, id, level.mStars, stars);
            level.mStars = stars;
            took = true;
        }
    }
    return took;
}

bool ServerCopy::feedPets(GameSave& save, const GameSave& other)
{
    bool fed = false;
    for (auto& [family, pet] : save.mPetsSaveData) {
        const auto found = other.mPetsSaveData.find(family);
        if (pet.isLocked() || found == other.mPetsSaveData.end())
            continue;
        const int food = std::min(found->second.mTotalFood - pet.mTotalFood, save.mFoodUnits);
        if (food <= 0)
            continue;
        save.mFoodUnits -= food;
        pet.mTotalFood += food;
        fed = true;
    }
    return fed;
}
