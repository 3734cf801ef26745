#include "metagame/profile/ServerCopy.h"

#include "framework/utils/KSUtils.h"
#include "metagame/catalogue/ObjectivesDef.h"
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
    int& purse = type == ObjectivesConfig::REWARD_TYPE_GOLD ? save.mGold : save.mFoodUnits;
    if (type != ObjectivesConfig::REWARD_TYPE_NONE)
        purse = KSUtils::sum(purse, amount);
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
            int& purse = type == "gold" ? save.mGold : type == "lives" ? save.mNumLivesRemaining : save.mFoodUnits;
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
