/*
 * Holds the rules of one catalogue record: which values documents may write into its fields, how
 * goals turn into stars, and which texts describe it. The checks come first and are bound to the
 * fields by FIELDS. Star tiers are made from the goals on first need and then stored, so
 * setRequirement() and getScoreTiers() depend on the order of calls. Type, icon and default
 * description all follow from typeOf(), which picks one goal among several.
 */
#include "metagame/catalogue/ObjectivesDef.h"

#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/AssetTable.h"
#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "framework/utils/KSString.h"
#include "metagame/catalogue/GoalKind.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

// getDescrptionText() fills the text only from a list, so other kinds of value are turned away
// here.
constexpr Check LIST_OR_NONE{[](const Value& value) { return value.isNull() || value.list(); }};

template <int Most>
bool isLimit(const Value& value)
{
    const int limit = value.integer();
    // The undefined value is let through so that a document can lift a limit; 0 and other negative
    // numbers are refused.
    return limit == ObjectivesConfig::UNDEFINED_INT || (limit >= 1 && limit <= Most);
}

bool isLayout(const Value& value)
{
    // The id alone is not enough: the asset must also be data and its constant must begin with the
    // prefix of level layouts.
    return std::ranges::any_of(assetTable(), [id = value.integer()](const AssetRow& asset) {
        return asset.kind == AssetKind::DATA && asset.id == id
            && std::string_view(asset.constant).starts_with("DATA_LEVEL_");
    });
}

bool isBoardBackground(const Value& value)
{
    constexpr std::array BACKGROUNDS = {Ids::IMG_CORE_BG1_BOARD_BG_ID, Ids::IMG_CORE_BG2_BOARD_BG2_ID,
                                        Ids::IMG_CORE_BG3_BOARD_BG3_ID, Ids::IMG_CORE_BG4_BOARD_BG4_ID};
    return std::ranges::count(BACKGROUNDS, value.integer()) > 0;
}

constexpr Each POINTS{0, 1e8}, REWARD{0, 10'000};
constexpr Within VERSION{0, 1000};

} // namespace

// The reward lists must keep exactly three entries, one per star. Score tiers may be fewer: none
// means they are made from the goals, a single one gives all stars. The id is fixed, as the
// catalogue's maps are keyed by it.
FIELDS(ObjectivesDef, Object, FIELD(mId, Fixed{}), FIELD(mTextFormats, LIST_OR_NONE),
       FIELD(mNumTurns, Check{isLimit<999>}), FIELD(mTime, Check{isLimit<3600>}),
       FIELD(mScoreTiers, Within{0, 3}, POINTS), FIELD(mScoreTiersOld, Within{0, 3}, POINTS),
       FIELD(mSeed, Within{-2e9, 2e9}), FIELD(mLevelDataId, Check{isLayout}), FIELD(mImgBg, Check{isBoardBackground}),
       FIELD(mEggsTotal, Within{0, 81}), FIELD(mEggsMaxOnBoard, Within{1, 9}), FIELD(mStarRewardTypes, Within{3, 3}),
       FIELD(mStarRewardAmounts, Within{3, 3}, REWARD), FIELD(mGateRewardAmount, Within{0, 10'000}),
       FIELD(mRewardMinProfileVersion, VERSION), FIELD(mExtraLevelsConfig, VERSION),
       FIELD_EACH(mRequirementsGoal, mFailWithOutOfTime, mEndGameOnSuccess, mNextObjectiveId, mResetScore,
                  mLevelConfigOverwrite, mHighlightOils, mDescriptionTextFromConfig, mCallouts, mHintEnabled,
                  mTutorialCongrats, mForceChargePetPower, mCanDeactivatePetPowerOnFirstAttempt, mShowObjectivesBanner,
                  mShowInGamePetSelect, mShowMapButtonInPrePostScreens, mShowRetryButtonInPostGameScreen,
                  mForceGotoMapForTutorial, mRewardTutorialPopup, mGateReward, mGateLevel, mGateLevelStart))

namespace {

using Catalogue = ObjectivesConfig;

const GoalKind& typeOf(const ObjectivesDef& def)
{
    // With several goals the order of GoalKind::all() decides, not the order in the record.
    for (const GoalKind& kind : GoalKind::all())
        if (def.hasRequirement(kind.requirement))
            return kind;
    return GoalKind::of("");
}

} // namespace

double Goals::sum() const
{
    double sum = 0;
    for (const auto& [key, goal] : *this)
        sum += goal;
    return sum;
}

Value toValue(const Goals& goals)
{
    Value::Record record;
    for (const auto& [key, goal] : goals)
        record.emplace_back(key, goal);
    return record;
}

bool fromValue(const Value& value, Goals& out, Convert convert)
{
    constexpr double MOST = 1e8;
    if (!value.record())
        return false;
    // Collected aside, so that out keeps its old goals when the value is refused.
    Goals goals;
    // {"REQ_SCORE": 800, "REQ_MATCHES": -5} leaves just the score. Null, negative numbers and
    // those above MOST are dropped one by one without refusing the rest.
    for (const auto& [key, goal] : *value.record())
        if (double number = 0; !goal.isNull() && fromValue(goal, number, convert) && number >= 0 && number <= MOST)
            goals[key] = number;
    if (goals.empty()) // there would be nothing to reach
        return false;
    // Replaces the whole set: goals that the value doesn't name are gone.
    out = std::move(goals);
    return true;
}

// The parentheses matter for the lists: they make three entries of the food amount, where braces
// would make a list of the two numbers. The amount is read now, so later changes to it don't reach
// this record.
ObjectivesDef::ObjectivesDef(std::string id, int titleId, int descriptionId)
    : mId(std::move(id)), mLevelDataId(Ids::DATA_LEVEL_DEFAULT_JSON_ID), mImgBg(Ids::IMG_CORE_BG1_BOARD_BG_ID),
      mStarRewardTypes(Catalogue::NUM_SCORE_TIERS, std::string(Catalogue::REWARD_TYPE_FOOD)),
      mStarRewardAmounts(Catalogue::NUM_SCORE_TIERS, Catalogue::REWARD_AMOUNT_FOOD_1), mTitleId(titleId),
      mDescriptionId(descriptionId)
{
}

const std::vector<double>& ObjectivesDef::getScoreTiers()
{
    // Three zeros, which any score from 0 up reaches.
    static const std::vector<double> NOTHING_TO_REACH(Catalogue::NUM_SCORE_TIERS);
    if (!mScoreTiers.empty())
        return mScoreTiers;
    // Returned without being stored; stored zeros would keep later goals from making tiers.
    if (mRequirementsGoal.empty())
        return NOTHING_TO_REACH; // until a document brings the goals
    // A sum of 800.7 counts as 800 and gives 800, 1600 and 2400. Adding up several goals mixes
    // their units, such as points and matches.
    const double sum = std::trunc(mRequirementsGoal.sum());
    return mScoreTiers = {sum, 2 * sum, 3 * sum};
}

int ObjectivesDef::numStars(double score, std::span<const double> tiers)
{
    // Counts the tiers reached whatever their order: 500 points against 300, 500 and 800 give two
    // stars. Without tiers the result is 0.
    const auto reached = std::ranges::count_if(tiers, [&](double tier) { return score >= tier; });
    if (tiers.size() == 1)
        return reached ? Catalogue::NUM_SCORE_TIERS : 0;
    return std::min(static_cast<int>(reached), Catalogue::NUM_SCORE_TIERS);
}

// Stars are counted outside of games, and misses are judged when something has run out.
bool ObjectivesDef::isPlayable() const
{
    const auto isReachable = [&](const auto& requirement) {
        const auto& [key, goal] = requirement;
        return GoalKind::of(key).goal || key == Catalogue::REQ_MATCHES
            || (key == Catalogue::REQ_NO_MISSES && hasLimit());
    };
    // The test for empty is needed because all_of is true for an empty set.
    return !mRequirementsGoal.empty() && std::ranges::all_of(mRequirementsGoal, isReachable);
}

bool ObjectivesDef::hasLimit() const
{
    // A time counts as a limit only while Config::TIMER_HUD is on. Without it, a record that has
    // just a time ends on success and can't be played for REQ_NO_MISSES.
    return mNumTurns != Catalogue::UNDEFINED_INT || (Config::TIMER_HUD && mTime != Catalogue::UNDEFINED_INT);
}

void ObjectivesDef::setRequirement(std::string_view key, double goal)
{
    mRequirementsGoal[std::string(key)] = goal;
    // Called for its side effect of storing tiers. The first goal settles them: 500 and then
    // another 300 still leaves 500, 1000 and 1500.
    getScoreTiers();
}

double ObjectivesDef::getGoal(std::string_view key) const
{
    const auto found = mRequirementsGoal.find(key);
    // A goal of 0 looks the same as a missing one; hasRequirement() tells them apart.
    return found == mRequirementsGoal.end() ? 0 : found->second;
}

std::string ObjectivesDef::getRequirementValue(std::string_view key) const
{
    return hasRequirement(key) ? KSString::format("%n", getGoal(key)) : "";
}

std::string ObjectivesDef::getReqKeysString() const
{
    std::string text;
    // The map sorts by key, so REQ_MATCHES 20 and REQ_SCORE 800 give "REQ_MATCHES_REQ_SCORE" here
    // and "20_800" below. Keys contain "_" themselves, so the text can't be split at it.
    for (const auto& [key, goal] : mRequirementsGoal)
        text += (text.empty() ? "" : "_") + key;
    return text;
}

std::string ObjectivesDef::getReqValuesString() const
{
    std::string text;
    for (const auto& [key, goal] : mRequirementsGoal)
        text += (text.empty() ? "" : "_") + getRequirementValue(key);
    return text;
}

std::string_view ObjectivesDef::getObjectiveType() const { return typeOf(*this).requirement; }

Goal ObjectivesDef::getBoardGoal() const
{
    // Unlike typeOf(), this passes over goals that clear nothing, so a level with just such goals
    // is played for score.
    for (const GoalKind& kind : GoalKind::all())
        if (kind.clears() && hasRequirement(kind.requirement))
            return *kind.goal;
    return Goal::Score;
}

int ObjectivesDef::getGoalIconId() const { return typeOf(*this).icon; }

std::string ObjectivesDef::getNameText() const
{
    // ID_LEVEL_7 has index 6 and is called "7". An untitled record that is no level gets "0".
    return mTitleId == Catalogue::UNDEFINED_STRING_ID ? std::to_string(Catalogue::getLevelIndex(mId) + 1)
                                                      : AssetManager::getTextFromId(mTitleId);
}

std::string ObjectivesDef::getDescrptionText(bool useDefault) const
{
    // Returned as it stands, without filling in mTextFormats.
    if (!mDescriptionTextFromConfig.empty())
        return mDescriptionTextFromConfig;
    const std::string text = useDefault || mDescriptionId == Catalogue::UNDEFINED_STRING_ID
        ? getDefaultDescText()
        : AssetManager::getTextFromId(mDescriptionId);
    // The formats apply to the default text as well, after getDefaultDescText() has put in the
    // score.
    return mTextFormats.list() ? KSString::formatArray(text, *mTextFormats.list()) : text;
}

std::string ObjectivesDef::getDefaultDescText() const
{
    const int textId = typeOf(*this).description;
    const std::string text = AssetManager::getTextFromId(textId);
    // Only the score description gets a number filled in; the other texts are returned unchanged.
    return textId == TextIds::MB_LEVEL_DESC_SCORE ? KSString::format(text, getRequirementValue(Catalogue::REQ_SCORE))
                                                  : text;
}
