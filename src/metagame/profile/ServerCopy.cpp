/*
 * Unpacks a stored save into a GameSave and merges one copy of a player's progress into another.
 * The raw data is upgraded first and then read field by field, and two results can be ranked by
 * their open levels. Merging changes only save and leaves other as it was. Rewards for gates,
 * stars and mRewards are paid through give, and the counter behind each is raised with the
 * payment, so merging the same copies again doesn't pay them twice. Feeding after the merge also
 * reaches pets that the merge has just handed over.
 */
#include "metagame/profile/ServerCopy.h"

#include "configs/Config.h"
#include "framework/utils/KSUtils.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "metagame/profile/Currency.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/profile/SaveMigrations.h"

#include <algorithm>

namespace {

// A level without an entry counts as locked.
bool isOpen(const GameSave& save, const std::string& levelId)
{
    const auto level = save.mLevelsSaveData.find(levelId);
    return level != save.mLevelsSaveData.end() && level->second.mStatus != LevelProfileData::LEVEL_STATUS_LOCKED;
}

bool add(std::vector<std::string>& list, const std::string& text) // false when it was there
{
    const bool isNew = std::ranges::count(list, text) == 0;
    if (isNew)
        list.push_back(text);
    return isNew;
}

// What the other one has got: by the first word of a key of mRewards, or a reward's type.
void give(GameSave& save, const GameSave& other, std::string_view type, int amount)
{
    // Types are tried in this order, and one that matches nothing gives nothing. Lives stop at
    // mMaxLives, so a surplus is dropped.
    if (const Currency* currency = Currency::find(type))
        save.*currency->units = KSUtils::sum(save.*currency->units, amount);
    else if (type == "lives")
        save.mNumLivesRemaining = std::min(KSUtils::sum(save.mNumLivesRemaining, amount), save.mMaxLives);
    else if (type == "invitations")
        save.mInvitesSent = KSUtils::sum(save.mInvitesSent, amount);
    else if (type == "days" && other.mDailyRewardDayCount > save.mDailyRewardDayCount) {
        save.mDailyRewardDayCount = other.mDailyRewardDayCount; // else that day would be paid again
        save.mDailyRewardDayIndex = other.mDailyRewardDayIndex;
    } else if (const auto pet = other.mPetsSaveData.find(type); pet != other.mPetsSaveData.end())
        if (PetProfileData& mine = save.mPetsSaveData[pet->first]; mine.isLocked()) {
            // The pet arrives as the other copy has it, but unfed, so feedPets sees its whole food
            // as a difference and takes that from mFoodUnits.
            mine = pet->second;
            mine.mTotalFood = 0; // it comes with the stars
        }
}

void payStars(GameSave& save, const GameSave& other, const std::string& levelId, int from, int to)
{
    const Ref<ObjectivesDef> def = ObjectivesConfig::getInstance().getObjectives(levelId);
    if (!def)
        return;
    // The two lists are parallel, so only stars that have both a type and an amount are paid.
    // Going from 1 star to 3 pays indexes 1 and 2, the second and third star.
    const std::size_t paid = std::min(def->mStarRewardTypes.size(), def->mStarRewardAmounts.size());
    for (auto star = static_cast<std::size_t>(from); star < std::min<std::size_t>(static_cast<std::size_t>(to), paid);
         ++star)
        give(save, other, def->mStarRewardTypes[star], def->mStarRewardAmounts[star]);
}

void openGate(GameSave& save, const GameSave& other)
{
    // The old index picks the gate while the counter moves on. It moves even when there is no such
    // gate, which is what lets the caller's loop end.
    const Ref<ObjectivesDef> gate = ObjectivesConfig::getInstance().getGate(save.mCurrentGate++);
    save.mCurGateFriendReqFbids.clear(); // they were for this one
    if (gate)
        give(save, other, gate->mGateReward, gate->mGateRewardAmount);
}

bool openLevels(GameSave& save, const GameSave& other)
{
    bool opened = false;
    for (const auto& [id, level] : other.mLevelsSaveData)
        if (isOpen(other, id) && !isOpen(save, id)) {
            save.mLevelsSaveData[id].mStatus = LevelProfileData::LEVEL_STATUS_UNLOCKED;
            opened = true;
        }
    // The highest level follows the order of the road, not the ids' text. A change here alone
    // doesn't count as opened.
    if (ObjectivesConfig::getLevelIndex(other.mHighestLevelId) > ObjectivesConfig::getLevelIndex(save.mHighestLevelId))
        save.mHighestLevelId = other.mHighestLevelId;
    return opened;
}

bool takeRewards(GameSave& save, const GameSave& other)
{
    bool took = false;
    for (const auto& [typeAndWho, amount] : other.mRewards)
        if (int& known = save.mRewards[typeAndWho]; amount > known) {
            give(save, other, typeAndWho.substr(0, typeAndWho.find(' ')), amount - std::exchange(known, amount));
            took = true;
        }
    // Older versions didn't count what they paid for these: it is lost here, but he can earn it again.
    const auto isCounted = [&](const std::string& name) {
        // Keys of mRewards end with a space and the name of what was rewarded, so the space keeps
        // a name from matching the tail of a longer one.
        return std::ranges::any_of(other.mRewards, [&](const auto& each) { return each.first.ends_with(" " + name); });
    };
    for (const auto& [id, state] : other.mInviteRewardsSaveData)
        if (state == ProfileMossbud::INVITE_REWARD_COLLECTED && isCounted(id))
            save.mInviteRewardsSaveData[id] = state;
    for (const std::string& page : other.mFBLikedIds)
        if (isCounted(page))
            took |= add(save.mFBLikedIds, page);
    return took;
}

// What friends have sent for the gate that comes next.
bool takeKeys(GameSave& save, const GameSave& other)
{
    bool took = false;
    // Friends' keys belong to one gate. When save is further on, the other's were for a gate that
    // is already open.
    if (save.mCurrentGate == other.mCurrentGate)
        for (const std::string& friendId : other.mCurGateFriendReqFbids)
            took |= add(save.mCurGateFriendReqFbids, friendId);
    return took;
}

// With what only the other one has: see GameField::Joined.
Value join(Value mine, const Value& other)
{
    // For a key that both records have, mine stays, without a look inside the value. Lists gain
    // the entries they lack, and of two numbers the greater wins. Both values must be of the same
    // kind, as mine.list() is used unchecked.
    if (other.record()) {
        for (const auto& [key, value] : *other.record())
            if (!mine.has(key))
                mine.set(key, value);
    } else if (other.list()) {
        for (const Value& each : *other.list())
            if (std::ranges::count(*mine.list(), each) == 0)
                mine.list()->push_back(each);
    } else if (other.number() > mine.number())
        return other;
    return mine;
}

// The other save is taken by value because its fields are bound to the members of the object they
// come from. Both tables come from fields(), so the same index means the same key.
bool joinFields(GameSave& save, GameSave other)
{
    bool took = false;
    const std::vector<GameField> fields = save.fields(), theirs = other.fields();
    for (std::size_t i = 0; i < fields.size(); ++i)
        if (fields[i].rule & GameField::Joined) {
            const Value all = join(fields[i].write(), theirs[i].write());
            // Fields ruled by the clock are joined too, but they don't count as something the
            // player has done.
            took |= all != fields[i].write() && !(fields[i].rule & GameField::ByTheClock);
            fields[i].read(all);
        }
    return took;
}

} // namespace

GameSave ServerCopy::read(const Value& copy)
{
    // Without a version the copy counts as current and isn't converted as an old one; a version
    // that is no number reads as 0, the oldest.
    int version = ProfileBase::VERSION;
    if (copy.has("VERSION_KEY"))
        Saved::read(copy["VERSION_KEY"], version);
    // The conversion works in place, so it gets a copy of its own and the caller's data stays as
    // it was.
    Value data = copy.copy();
    SaveMigrations::convertOldSave(version, data);
    GameSave save;
    for (const SavedField& field : save.fields()) {
        // Keys that the data lacks keep the new player's value set here.
        field.reset();
        if (data.has(field.key))
            field.read(data[field.key]);
    }
    return save;
}

int ServerCopy::compareLevels(const GameSave& a, const GameSave& b)
{
    // With levels 1, 2 and 4 open in a, and 1, 2 and 3 in b, level 3 is the first difference and b
    // is ahead, whatever follows.
    for (const std::string& level : ObjectivesConfig::SEQUENCE_LEVELS)
        if (isOpen(a, level) != isOpen(b, level))
            return isOpen(a, level) ? 1 : -1;
    return 0;
}

bool ServerCopy::takeBetterResults(GameSave& save, const GameSave& other)
{
    bool took = save.mCurrentGate < other.mCurrentGate;
    // Gates come first: openGate clears the friends' keys, and takeKeys adds them only once both
    // copies are at the same gate. Levels must be opened before the loop below, which skips locked
    // ones.
    while (save.mCurrentGate < other.mCurrentGate)
        openGate(save, other);
    took |= openLevels(save, other);
    took |= takeKeys(save, other);
    took |= takeRewards(save, other);
    if (other.mPrevLoggedInWithFB && !save.mPrevLoggedInWithFB)
        give(save, other, "gold", Config::FB_LOGIN_GOLD_AMOUNT);
    took |= joinFields(save, other);
    for (auto& [id, level] : save.mLevelsSaveData) {
        const auto found = other.mLevelsSaveData.find(id);
        if (found == other.mLevelsSaveData.end() || !isOpen(save, id))
            continue;
        const LevelProfileData& result = found->second;
        if (result.mHighScore > level.mHighScore) {
            level.mHighScore = result.mHighScore;
            level.mPetId = result.mPetId;
            add(save.mOfflineHighscores, id); // friends may not know it yet
            took = true;
        }
        // The counts aren't added up, since both copies may include the same games; only a level
        // never completed here takes the other's.
        if (result.mNumTimesCompleted > 0 && level.mNumTimesCompleted == 0) {
            level.mNumTimesCompleted = result.mNumTimesCompleted;
            took = true;
        }
        // The cap keeps a spoilt star count from being stored. The stars are raised only after
        // payStars, which needs the old number as its start.
        const int stars = std::min(result.mStars, ObjectivesConfig::NUM_SCORE_TIERS);
        if (stars > level.mStars) {
            payStars(save, other, id, level.mStars, stars);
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
        // With 70 eaten there, 40 here and 20 units in stock, the pet eats 20 and stands at 60.
        // The rest can follow in a later call, when there is food again.
        const int food = std::min(found->second.mTotalFood - pet.mTotalFood, save.mFoodUnits);
        if (food <= 0)
            continue;
        save.mFoodUnits -= food;
        pet.mTotalFood += food;
        fed = true;
    }
    return fed;
}
