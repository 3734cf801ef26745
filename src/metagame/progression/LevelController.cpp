/*
 * Turns a won play into lasting progress: stars are paid, the score is kept, and the next level or
 * gate opens. What lasts goes into the profile, while EndGameData remembers what this play has
 * brought so far, so a win can be recorded early and topped up later. The steps of saveWin() build
 * on each other: rewards look at the old stars, then completion and score are written, and then
 * the gates are asked with the new totals. Gates open one after another along the profile's gate
 * index, and a reward that is no pet is noted as owed and paid separately.
 */
#include "metagame/progression/LevelController.h"

#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/Connection.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/ErrorHandler.h"
#include "framework/stack/ScreenData.h"
#include "framework/utils/KSString.h"
#include "framework/utils/KSUtils.h"
#include "metagame/catalogue/GoalKind.h"
#include "metagame/catalogue/ObjectivesConfigManager.h"
#include "metagame/currencies/CurrencyController.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/profile/SessionData.h"
#include "metagame/progression/Highscores.h"
#include "metagame/progression/PetController.h"

#include <algorithm>

namespace {

using Catalogue = ObjectivesConfig;

Ref<ObjectivesDef> getDef(std::string_view id) { return Catalogue::getInstance().getObjectives(id); }

// The index is not checked here; getNextLevelId() tests for the end of the sequence and
// getPrevLevelId() for its start.
std::string levelAt(int index) { return Catalogue::SEQUENCE_LEVELS[static_cast<std::size_t>(index)]; }

// All gates, in their order.
std::vector<Ref<ObjectivesDef>> gates()
{
    std::vector<Ref<ObjectivesDef>> gates;
    // Positions without a gate are left out, so a place in this list need not be the gate index of
    // the profile.
    for (int i = 0; i < static_cast<int>(Catalogue::SEQ_GATES.size()); ++i)
        if (const auto gate = Catalogue::getInstance().getGate(i))
            gates.push_back(gate);
    return gates;
}

std::string remainingText(std::string_view type, int remaining)
{
    // Just 1 takes the singular text; 0 takes the other one, like 2 and more.
    const GoalKind& kind = GoalKind::of(type);
    return KSString::format(AssetManager::getTextFromId(remaining == 1 ? kind.oneLeft : kind.severalLeft), remaining);
}

} // namespace

// A level

void LevelController::startLevel(std::string_view levelId) { profile().incNumAttempts(levelId); }

void LevelController::levelComplete(std::string_view levelId, const Ref<EndGameData>& endGameData)
{
    // Comes first because it fills in mHighscoreBefore and mStarsEarned, which the tests below
    // read. When the win was saved earlier, this adds what the bonus run brought: with 5000 as the
    // old best, 6000 at the first save and 7500 now, 7500 is posted, as it is compared with 5000.
    saveWin(levelId, endGameData);
    if (const int score = static_cast<int>(endGameData->mScore); endGameData->mHighscoreBefore < score)
        postHighscore(levelId, score);
    if (endGameData->mStarsEarned > 0)
        sendAction(Actions::SWRVE_REWARD_GIVEN, endGameData);
}

void LevelController::saveWin(std::string_view levelId, const Ref<EndGameData>& endGameData)
{
    // The flag travels with the play's record, so a second call for the same play repeats neither
    // the counters nor the life.
    const bool isNew = !std::exchange(endGameData->mIsWinSaved, true);
    if (isNew) {
        SessionData::getInstance().incLevelsPassed(1);
        // Must be read before setScore(), and by the first call alone: a later one would find this
        // play's own score here.
        endGameData->mHighscoreBefore = profile().getHighscore(levelId);
    }
    doLevelReward(endGameData); // compares with the stars of earlier plays
    // Has to come before the gate is asked for below: a gate opens only behind a completed level.
    // The score goes in before that too, since its stars may be the ones the gate still lacks.
    if (isNew)
        profile().incNumTimeCompleted(levelId);
    setScore(levelId, static_cast<int>(endGameData->mScore));
    if (isNew && profile().getHighscore(levelId) > endGameData->mHighscoreBefore)
        profile().addOfflineHighscore(std::string(levelId)); // the game may be closed before it is posted
    if (checkNextGateUnlocked().empty())                     // else the map opens the gate, and with it the level
        unlockNextLevel(levelId);
    if (isNew && LivesController::getInstance().livesActive())
        LivesController::getInstance().buyLives(1, false); // the one that its first match took
}

void LevelController::setScore(std::string_view levelId, int score)
{
    // Score and stars are raised independently and neither ever falls. An equal score keeps the
    // earlier pet, and a level without an entry in the save is left alone.
    profile().change([&](GameSave& save) {
        const auto found = save.mLevelsSaveData.find(levelId);
        if (found == save.mLevelsSaveData.end())
            return;
        LevelProfileData& level = found->second;
        if (score > level.mHighScore) {
            level.mHighScore = score;
            level.mPetId = PetController::getInstance().getCurPetId();
        }
        level.mStars = std::max(level.mStars, getNumLevelStars(levelId, score));
    });
}

void LevelController::postHighscore(std::string_view levelId, int score)
{
    // Noted before the connection is tested, so that a score made offline is not lost.
    profile().addOfflineHighscore(std::string(levelId)); // until the server has it
    if (KSUtils::hasConnection())
        Highscores::getInstance().postToServer(levelId, score, PetController::getInstance().getCurPetId());
}

void LevelController::doLevelReward(const Ref<EndGameData>& endGameData)
{
    const Ref<ObjectivesDef> def = getDef(endGameData->mLevelId);
    // Compares with the stars in the save, so setScore() must not have run for this score yet, or
    // the list would be empty and nothing paid.
    const auto stars = getStarRewardIndicesEarned(endGameData->mLevelId, static_cast<int>(endGameData->mScore));
    if (!def || stars.empty())
        return;
    // The first stars of a play replace the three placeholders; later ones are appended. If the
    // first call earns stars 0 and 1, the lists hold two entries; when the bonus run then brings
    // star 2, it becomes the third and mStarsEarned goes from 2 to 3.
    if (endGameData->mStarsEarned == 0) {
        endGameData->mStarsRewardType.clear();
        endGameData->mStarsRewardAmount.clear();
    }
    for (const int star : stars) {
        const auto index = static_cast<std::size_t>(star);
        // A star for which the level lists no type or no amount still gets an entry, with no
        // reward and 0, so both lists stay as long as the number of stars earned.
        const bool pays = index < def->mStarRewardTypes.size() && index < def->mStarRewardAmounts.size();
        endGameData->mStarsRewardType.push_back(pays ? def->mStarRewardTypes[index]
                                                     : std::string(Catalogue::REWARD_TYPE_NONE));
        endGameData->mStarsRewardAmount.push_back(pays ? def->mStarRewardAmounts[index] : 0);
        CurrencyController::pay(endGameData->mStarsRewardType.back(), endGameData->mStarsRewardAmount.back(), true);
    }
    endGameData->mStarsEarned += static_cast<int>(stars.size());
}

// Stars and status

int LevelController::getNumLevelStars(std::string_view levelId, double score)
{
    const Ref<ObjectivesDef> def = getDef(levelId);
    return def ? def->getNumStars(score) : 0;
}

int LevelController::getNumLevelStarsHighscore(std::string_view levelId) const
{
    return profile().getNumStarsHighscore(levelId);
}

int LevelController::getTotalStars() const
{
    int stars = 0;
    // The save may hold entries that are not in the level sequence; their stars don't count
    // towards a gate.
    for (const auto& [levelId, data] : profile().getLevelsSaveData())
        if (Catalogue::getLevelIndex(levelId) >= 0)
            stars += data.mStars;
    return stars;
}

bool LevelController::getRewardsAvailable(std::string_view levelId) const
{
    const Ref<ObjectivesDef> def = getDef(levelId);
    // Each score tier is worth one star: with three tiers, a level with two stars in the save
    // still has one to give.
    return def && getNumLevelStarsHighscore(levelId) < static_cast<int>(def->getScoreTiers().size());
}

std::vector<int> LevelController::getStarRewardIndicesEarned(std::string_view levelId, int score) const
{
    std::vector<int> indices;
    // The stars in the save are also the index of the first new one. With 1 star kept and a score
    // worth 3, the result is 1 and 2; a score worth no more than the save gives an empty list.
    for (int star = getNumLevelStarsHighscore(levelId); star < getNumLevelStars(levelId, score); ++star)
        indices.push_back(star);
    return indices;
}

bool LevelController::isLevelCompleted(std::string_view levelId) const
{
    return profile().getNumTimeCompleted(levelId) > 0;
}

bool LevelController::isLevelLocked(std::string_view levelId) const
{
    return profile().getLevelStatus(levelId) == LevelProfileData::LEVEL_STATUS_LOCKED;
}

bool LevelController::checkIfNextLevelIsBlocked(std::string_view levelId) const
{
    const Ref<ObjectivesDef> gate = getDef(getCurrentGateId());
    // Blocked means that the current gate stands right behind this level and cannot be opened yet.
    // As soon as it can, this is false, although the next level may still be locked.
    return checkIfNextLevelLocked(levelId) && gate && gate->mGateLevel == levelId && checkNextGateUnlocked().empty();
}

// Gates

std::string LevelController::getCurrentGateId() const
{
    // A gate that belongs to a newer set of extra levels than this build has counts as not there,
    // and ID_GATE_NO_MORE_AVAILABLE is returned.
    const Ref<ObjectivesDef> gate = Catalogue::getInstance().getGate(profile().getCurrentGateIndex());
    return gate && gate->mExtraLevelsConfig <= Config::EXTRA_LEVELS_VERSION
        ? gate->mId
        : std::string(Catalogue::ID_GATE_NO_MORE_AVAILABLE);
}

std::string LevelController::getHighestLevelOrGateId() const
{
    const std::string highest = profile().getHighestLevelId();
    // The gate stands in for its level once that level is won; until then the level itself is the
    // furthest point.
    for (const Ref<ObjectivesDef>& gate : gates())
        if (gate->mGateLevel == highest && gateObjectivesViewable(gate->mId))
            return gate->mId;
    return highest;
}

std::string LevelController::checkNextGateUnlocked() const
{
    const Ref<ObjectivesDef> gate = Catalogue::getInstance().getGate(profile().getCurrentGateIndex());
    if (!gate || !gateObjectivesViewable(gate->mId)
        || profile().getLevelStatus(gate->mGateLevel) != LevelProfileData::LEVEL_STATUS_UNLOCKED)
        return "";
    const double stars = gate->getGoal(Catalogue::REQ_STARS);
    // Payment opens the gate whatever the stars. Otherwise a goal of 40 opens at 40 stars and not
    // at 39, and a goal of 0 never opens by stars.
    const bool opens = profile().getSave().mGatePaid == gate->mId || (stars != 0 && getTotalStars() >= stars);
    return opens ? gate->mId : "";
}

void LevelController::unlockNextGate(std::string_view gateId)
{
    // Opening moves the gate index on, so this gate no longer blocks the level that is unlocked
    // next.
    openGate(gateId);
    if (const Ref<ObjectivesDef> gate = getDef(gateId))
        unlockNextLevel(gate->mGateLevel);
}

void LevelController::openGate(std::string_view gateId)
{
    const Ref<ObjectivesDef> gate = getDef(gateId);
    // Also stops a second call for the same gate: the index has moved on by then, and the ids
    // differ.
    if (gate && getCurrentGateId() == gateId) {
        // The save has a single field for the owed gate, so the earlier debt is paid before the
        // new id overwrites it.
        payGateReward(); // there is room for one that owes
        const bool givesPet = PetConfig::isPetFamily(gate->mGateReward);
        if (givesPet)
            PetController::getInstance().unlockPetFamily(gate->mGateReward);
        sendAction(Actions::SWRVE_GATE_UNLOCK, gate);
        // The debt and the new index go into one change, so the gate is never passed without its
        // reward being noted. A pet was unlocked above and leaves no debt.
        const auto open = [&](GameSave& save) {
            if (!givesPet)
                save.mGateRewardOwed = gateId;
            ++save.mCurrentGate;
        };
        profile().change(open, true);
    }
    profile().change([](GameSave& save) { save.mGatePaid.clear(); }); // also when another one is the next by now
}

PaidReward LevelController::payGateReward()
{
    const std::string owed = profile().getSave().mGateRewardOwed;
    if (owed.empty())
        return {};
    // Cleared before paying, so a further call finds nothing owed. The id was copied out above.
    profile().change([](GameSave& save) { save.mGateRewardOwed.clear(); });
    return payReward(getDef(owed));
}

PaidReward LevelController::payUpdateReward(std::string_view rewardId)
{
    if (profile().getUpdateRewardStatus(rewardId) != UpdateRewardProfileData::STATUS_FLAGGED_TO_AWARD)
        return {};
    // The status changes before the payment, so that the test above turns away a repeated call.
    profile().setUpdateReward(rewardId, UpdateRewardProfileData::STATUS_AWARDED);
    const PaidReward paid = payReward(getDef(rewardId));
    profile().writeClientData();
    return paid;
}

PaidReward LevelController::payReward(const Ref<ObjectivesDef>& gateOrUpdate)
{
    if (!gateOrUpdate || gateOrUpdate->mGateRewardAmount <= 0)
        return {};
    const PaidReward paid = {gateOrUpdate->mGateReward, gateOrUpdate->mGateRewardAmount};
    // The result names the reward even if pay() returns no currency; then just the action is left
    // out.
    if (const Currency* currency = CurrencyController::pay(paid.type, paid.amount, true))
        sendAction(currency->given, paid.amount);
    return paid;
}

bool LevelController::gateObjectivesViewable(std::string_view gateId) const
{
    const Ref<ObjectivesDef> gate = getDef(gateId);
    return gate && Catalogue::getLevelIndex(gate->mGateLevel) >= 0 && isLevelCompleted(gate->mGateLevel)
        && Config::EXTRA_LEVELS_VERSION >= gate->mExtraLevelsConfig;
}

std::string LevelController::getGateIdWithRewardType(std::string_view reward) const
{
    for (const Ref<ObjectivesDef>& gate : gates())
        if (gate->mGateReward == reward)
            return gate->mId;
    return "";
}

bool LevelController::isFirstGameEver() const
{
    const bool isNew = profile().mClientSaveDataEmptyOnStart && !isLevelCompleted(Catalogue::SEQUENCE_LEVELS.front());
    // Wiping the data at every start wins over skipping the tutorials.
    return ConfigFramework::WIPE_DATA_EVERY_START || (isNew && !ConfigFramework::SKIP_TUTORIALS);
}

std::string LevelController::checkForNewHighestLevelAvailable()
{
    const std::string before = profile().getHighestLevelId();
    if (Catalogue::getLevelIndex(before) + 1 < static_cast<int>(Catalogue::SEQUENCE_LEVELS.size())
        && isLevelCompleted(before))
        unlockNextLevel(before);
    // Asked again instead of assumed, because a gate or the version of the extra levels may have
    // kept the next level shut.
    const std::string after = profile().getHighestLevelId();
    return after == before ? "" : after;
}

void LevelController::unlockNextLevel(std::string_view levelId)
{
    // At the end of the road this is the level itself, which is not locked once played, so nothing
    // is unlocked.
    const std::string next = getNextLevelId(levelId);
    if (isLevelLocked(next) && !checkIfNextLevelIsBlocked(levelId))
        profile().unlockLevel(next);
}

// The order of play

std::string LevelController::getNextLevelId(std::string_view levelId) const
{
    const int next = Catalogue::getLevelIndex(levelId) + 1; // the first one after what is no level
    // With 10 levels, index 9 gives 10, which is past the end, so the last level returns itself.
    // So does one whose successor needs newer extra levels.
    if (next == static_cast<int>(Catalogue::SEQUENCE_LEVELS.size())
        || getDef(levelAt(next))->mExtraLevelsConfig > Config::EXTRA_LEVELS_VERSION)
        return std::string(levelId);
    return levelAt(next);
}

std::string LevelController::getPrevLevelId(std::string_view levelId) const
{
    const int index = Catalogue::getLevelIndex(levelId);
    return index > 0 ? levelAt(index - 1) : "";
}

std::string LevelController::getPrevLevelOrGateId(std::string_view levelOrGateId) const
{
    const std::string previous = getPrevLevelId(levelOrGateId);
    // With a gate behind level 10, asking for the gate gives level 10, and asking for level 11
    // gives the gate.
    for (const Ref<ObjectivesDef>& gate : gates()) {
        if (gate->mId == levelOrGateId)
            return gate->mGateLevel;
        if (gate->mGateLevel == previous)
            return gate->mId;
    }
    return previous;
}

// Texts

std::string LevelController::getFailProgresText(const ObjectivesDef& def, const EndGameData& endGameData)
{
    const std::string_view type = def.getObjectiveType();
    if (!GoalKind::of(type).goal) // matches
        return AssetManager::getTextFromId(endGameData.mLevelEndType == EndGameData::END_TYPE_OUT_OF_TIME
                                               ? TextIds::MB_POSTGAME_BODY_FAIL_TIME
                                               : TextIds::MB_POSTGAME_BODY_FAIL_MOVES);
    const int remaining = static_cast<int>(endGameData.mTargetRemaining);
    if (type != Catalogue::REQ_SCORE)
        return remainingText(type, remaining);
    // A goal of 10000 with a score of 8500 leaves 1500 to name. With 12000 it would be -2000, so
    // the text turns to the board goal instead and names at least 1 there.
    const int points = static_cast<int>(def.getGoal(type)) - static_cast<int>(endGameData.mScore);
    if (points <= 0) // it was lost by another goal
        if (const Goal other = def.getBoardGoal(); other != Goal::Score)
            return remainingText(GoalKind::of(other).requirement, std::max(remaining, 1));
    return remainingText(type, points);
}

// The level file

void LevelController::initLevelsFromJsonFile()
{
    const Value levels = AssetManager::getDataFromID(Ids::DATA_LEVELS_JSON_ID);
    if (levels.record()) {
        ObjectivesConfigManager::getInstance().setOwnLevels(levels);
        profile().readLevelsSaveData();
    } else if (!AssetManager::standsInForAll()) { // the player may try again
        const std::runtime_error error("the level file is missing or damaged");
        return ErrorHandler::getInstance().handleError(
            {StackTrace::FromError(error), "", ScreenData::ID_ERROR_POPUP_CATCHALL});
    }
    mDefaultJsonLoaded = true;
}
