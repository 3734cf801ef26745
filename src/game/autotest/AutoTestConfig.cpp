/*
 * Holds the automatic tests and sums up their plays. init builds one test for each level from 6 to
 * 40 out of a table and links them into two chains; addRemote reads further tests from a document
 * into a map of their own, which lookups prefer. Once a test has its plays in mLevels, getSummary
 * works out the averages and onComplete writes them to the log, first to be read, then as JSON.
 */
#include "game/autotest/AutoTestConfig.h"

#include "base/Json.h"
#include "base/Log.h"
#include "base/Text.h"
#include "framework/utils/KSString.h"

#include <algorithm>
#include <charconv>
#include <cmath>

// Documents can set only what is listed here, and onComplete reads its fields by the same names.
// mLevels isn't listed, so onComplete writes the plays itself.
FIELDS(AutoTestDef, Object, FIELD(mNumIterations, Within{0, 100'000}),
       FIELD_EACH(mId, mNextAutoTestId, mLevelId, mPetFamilyId, mPetId, mPetLevelId))

namespace {

struct Row {
    int firstLevel, lastLevel, plays;
    const char *family, *pet, *petLevel;
};
constexpr Row ROWS[] = {
    {6, 6, 20, "ID_PET_FAMILY_1", "ID_PET_1_1", "ID_PET_1_LEVEL_3"},
    {7, 10, 20, "ID_PET_FAMILY_1", "ID_PET_1_1", "ID_PET_1_LEVEL_2"},
    {11, 14, 20, "ID_PET_FAMILY_2", "ID_PET_2_1", "ID_PET_2_LEVEL_1"},
    {15, 20, 20, "ID_PET_FAMILY_2", "ID_PET_2_2", "ID_PET_2_LEVEL_4"},
    {21, 40, 50, "ID_PET_FAMILY_2", "ID_PET_2_3", "ID_PET_2_LEVEL_9"},
};
// These levels get no next test. The last level of the table must be among them, or its test would
// name a follower that init doesn't create.
constexpr int ENDS[] = {20, 40}; // of a chain of tests

// "3.1", "120": more would only look exact.
std::string twoDigits(double value)
{
    char text[32];
    // One digit after the point in scientific form makes two in all: 123.4 becomes "1.2e+02".
    // Reading that back as a number gets rid of the exponent and gives "120".
    const char* end = std::to_chars(text, std::end(text), value, std::chars_format::scientific, 1).ptr;
    return numberText(textNumber({text, end}));
}

std::string testId(int level) { return "ID_TEST_" + KSString::zeroPad(level); }

} // namespace

void AutoTestConfig::init()
{
    for (const Row& row : ROWS)
        for (int level = row.firstLevel; level <= row.lastLevel; ++level) {
            const auto test = create<AutoTestDef>(testId(level));
            test->mNumIterations = row.plays;
            test->mLevelId = "ID_LEVEL_" + std::to_string(level);
            test->mPetFamilyId = row.family;
            test->mPetId = row.pet;
            test->mPetLevelId = row.petLevel;
            // The link goes across rows: level 10 leads to 11, which has another pet. testId makes
            // both the key and the link, so they always match.
            if (std::ranges::find(ENDS, level) == std::end(ENDS))
                test->mNextAutoTestId = testId(level + 1);
            mData[test->mId] = test;
        }
}

Ref<AutoTestDef> AutoTestConfig::getAutoTestDef(std::string_view id) const
{
    // The remote tests come first, so one of them hides the built-in test with the same id. An
    // unknown id gives null.
    for (const auto* tests : {&mRemote, &mData})
        if (const auto found = tests->find(id); found != tests->end())
            return found->second;
    return nullptr;
}

std::vector<std::string> AutoTestConfig::getIds() const
{
    auto all = mRemote;
    // insert passes over ids that are already there, so a test that is both remote and built in is
    // listed once.
    all.insert(mData.begin(), mData.end());
    std::vector<std::string> ids;
    for (const auto& [id, test] : all)
        ids.push_back(id);
    return ids;
}

void AutoTestConfig::addRemote(const Value& document)
{
    // A document that is no record counts as an empty one and changes nothing.
    for (const auto& [id, fields] : document.record() ? *document.record() : Value::Record()) {
        if (!fields.record()) // the document's version, for instance
            continue;
        // Starts from a new test, not from the built-in one: fields that the document leaves out
        // keep their defaults.
        const auto test = create<AutoTestDef>(id);
        for (const auto& [name, value] : *fields.record()) {
            const Field* field = test->classInfo().find(name);
            // The value is written here, whether it is traced or not. An unknown name or a refused
            // value costs only that field; the test is still added.
            const bool isSet = field && field->set(test.get(), value, Convert::Lenient) == Write::Done;
            if (Config::TRACE_CONFIG)
                trace(isSet ? "changed" : "couldn't set", id + "." + name, "to", writeJson(value));
        }
        mRemote[id] = test;
    }
}

AutoTestDef::Summary AutoTestDef::getSummary() const
{
    Summary sum;
    // The averages hold plain sums until the loop is over; wins and losses feed separate ones.
    for (const AutoTestLevel& play : mLevels)
        if (play.isWon) {
            ++sum.wins;
            sum.avgScoreWin += play.score;
            sum.avgStars += play.stars;
            sum.avgTurnsRemainOnWin += play.turnsRemaining;
        } else {
            ++sum.losses;
            sum.avgScoreLoss += play.score;
            sum.avgTargetRemaining += play.targetRemaining;
        }
    // At least 1, so that a side without plays divides 0 by 1 and its averages stay 0.
    const double wins = std::max(sum.wins, 1), losses = std::max(sum.losses, 1);
    // Wins for each loss, not the share of wins: 15 wins and 5 losses give 3. Without a loss there
    // is no ratio and it stays unset.
    if (sum.losses > 0)
        sum.winRatio = sum.wins / losses;
    // Scores lose their fraction, 150.5 becoming 150; stars and turns keep theirs.
    sum.avgScoreWin = std::trunc(sum.avgScoreWin / wins);
    sum.avgStars /= wins;
    sum.avgTurnsRemainOnWin /= wins;
    sum.avgScoreLoss = std::trunc(sum.avgScoreLoss / losses);
    sum.avgTargetRemaining /= losses;
    return sum;
}

void AutoTestDef::onComplete() const
{
    const Summary sum = getSummary();
    const std::string ratio = sum.winRatio ? KSString::format("%.2f", *sum.winRatio) : "all won";
    trace("--- AutoTest ", mId, "results. Pet: ", mPetLevelId, " ---");
    trace("iterations: ", mLevels.size(), ",wins: ", sum.wins, ",losses: ", sum.losses, ",winRatio: ", ratio);
    trace("avgScoreWin: ", sum.avgScoreWin, ", avgStars: ", sum.avgStars,
          ", avgTurnsRemain: ", sum.avgTurnsRemainOnWin);
    trace("avgScoreLoss: ", sum.avgScoreLoss, ", avgTargetRemain: ", twoDigits(sum.avgTargetRemaining));
    trace("---------------------------------");

    Value::List plays;
    for (const AutoTestLevel& play : mLevels)
        plays.emplace_back(Value::Record{{"won", play.isWon},
                                         {"score", play.score},
                                         {"targetRemaining", play.targetRemaining},
                                         {"stars", play.stars},
                                         {"turnsRemaining", play.turnsRemaining}});
    // A ratio that is unset goes out as an empty value, where the lines above say "all won".
    Value whole = Value::Record{{"mWinRatio", sum.winRatio ? Value(*sum.winRatio) : Value()},
                                {"mAvgScoreWin", sum.avgScoreWin},
                                {"mAvgStars", sum.avgStars},
                                {"mAvgTurnsRemainOnWin", sum.avgTurnsRemainOnWin},
                                {"mAvgScoreLoss", sum.avgScoreLoss},
                                {"mLevels", plays}};
    // Each name must be among the FIELDS above, because the result of find is used without a
    // check.
    for (const char* name :
         {"mId", "mNumIterations", "mNextAutoTestId", "mLevelId", "mPetFamilyId", "mPetId", "mPetLevelId"})
        whole.set(name, classInfo().find(name)->get(this));
    trace(writeJson(whole));
}
