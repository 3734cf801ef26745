// The table of levels that the game ships with.
#include "base/Json.h"
#include "game/autotest/AutoTest.h"
#include "game/rules/BoardLayout.h"
#include "game/rules/GameChance.h"
#include "game/view/Board.h"
#include "metagame/catalogue/ObjectivesConfigManager.h"
#include "metagame/catalogue/ObjectivesDef.h"

#include <fstream>
#include <gtest/gtest.h>
#include <set>

namespace {

using Catalogue = ObjectivesConfig;

// Row 4, column 4 of the board of 9 by 9: 4 * 9 + 4 = 40.
constexpr int CENTRE = 40;

// Loads the table afresh for each test and hands it to the catalogue, through which the static
// helpers then look levels up by number, counted from 1.
class LevelTable : public testing::Test {
protected:
    LevelTable()
    {
        // TABLES has to expand to a string literal, since it is joined to the file name just by
        // standing beside it.
        std::ifstream stream(TABLES "levels.json");
        std::string error;
        // A table that can't be read becomes an empty Value, and the check of the error below
        // reports why.
        mTable = readJson(std::string(std::istreambuf_iterator<char>(stream), {}), &error).value_or(Value());
        EXPECT_EQ(error, "");
        ObjectivesConfigManager::getInstance().onConfigLoaded(mTable);
    }
    ~LevelTable() override { Singletons::clear(); }

    static ObjectivesDef& level(int number)
    {
        return *Catalogue::getInstance().getObjectives(Catalogue::levelId(number));
    }

    static Value layout(int number) { return readJson(level(number).mLevelConfigOverwrite).value_or(Value()); }

    // Builds the level's board and lets it come to rest. The seed is reset first, so that calls
    // with the same number give the same board; tests use this to try paths found on one board on
    // a fresh copy. A level without a seed takes its number.
    static BoardGame start(int number)
    {
        const ObjectivesDef& def = level(number);
        KSUtils::SEEDED_RAND.resetSeed(def.mSeed == Catalogue::UNDEFINED_INT ? number : def.mSeed);
        BoardGame game(layout(number), Board::levelOf(def), sChance);
        game.settle(sChance);
        return game;
    }

    static inline GameChance sChance;
    Value mTable;
};

// All paths of at least so many cells in a group.
void findPaths(const CellList& group, int least, const CellList& begun, std::vector<CellList>& paths)
{
    // A path that is long enough is kept and still extended, so longer ones are found too. When
    // least is the size of the group, only paths through all its cells remain.
    if (begun.size() >= least)
        paths.push_back(begun);
    // An empty path may begin at any cell; later only unused cells that touch the last one follow.
    // Of three cells in a row, a-b-c, with least 3, this yields a-b-c and c-b-a, while a start at
    // b ends after two cells.
    for (const int next : group)
        if (!begun.contains(next) && (begun.empty() || BoardLogic::doBlocksTouch(begun.back(), next))) {
            // Each branch extends its own copy, so the next candidate starts again from the same
            // path.
            CellList longer = begun;
            longer.add(next);
            findPaths(group, least, longer, paths);
        }
}

// Those that take every cell of it.
std::vector<CellList> strokesFrom(const BoardGame& game, int start)
{
    std::vector<CellList> strokes;
    // The start only picks the group; a stroke may begin at another of its cells. The result is
    // empty if there is no group, or if the group branches so that no single path covers it.
    if (const CellList group = game.mBoardLogic.findMatch(start, BoardConstants::MIN_MATCH_SIZE); !group.empty())
        findPaths(group, group.size(), {}, strokes);
    return strokes;
}

TEST_F(LevelTable, NamesFieldsThatEveryRecordTakes)
{
    ASSERT_TRUE(mTable.record());
    // Ids in a record are unique, so equal sizes together with the check of each id below mean
    // that no level is left out.
    EXPECT_EQ(mTable.record()->size(), Catalogue::SEQUENCE_LEVELS.size());
    for (const auto& [id, entry] : *mTable.record()) {
        ASSERT_GE(Catalogue::getLevelIndex(id), 0) << id;
        ObjectivesDef def(id);
        for (const auto& [name, value] : *entry.record()) {
            // A misspelt name finds no field and fails here before set is called; a value of the
            // wrong kind fails in set.
            const Field* field = def.classInfo().find(name);
            EXPECT_TRUE(field && field->set(&def, value, Convert::Lenient) == Write::Done) << id << " " << name;
        }
    }
}

TEST_F(LevelTable, HoldsBoardsThatCanBePlayedAndAreNotWonYetAndNoneTwice)
{
    std::set<std::string> boards;
    for (int number = 1; number <= std::ssize(Catalogue::SEQUENCE_LEVELS); ++number) {
        SCOPED_TRACE(number);
        const Value board = layout(number);
        // insert reports false for a board already seen. Portals aren't part of the text, so
        // boards that differ only in them count as the same.
        EXPECT_TRUE(
            boards.insert(writeJson(board["tiles"]) + writeJson(board["blocks"]) + writeJson(board["oils"])).second);
        // These have to be asserted, as the loops below dereference the lists. 81 is 9 rows of 9
        // cells.
        for (const char* key : {"tiles", "blocks", "oils"}) {
            ASSERT_TRUE(board[key].list()) << key;
            EXPECT_EQ(board[key].list()->size(), 81U) << key;
        }
        for (const Value& tile : *board["tiles"].list())
            EXPECT_NE(BoardLayout::TILE_CODES.find(tile.text()), std::string_view::npos) << tile.text();
        // Only the first character is checked, so what follows it, such as a counter, is left to
        // the parser. "?" is allowed besides the block codes.
        for (const Value& block : *board["blocks"].list())
            EXPECT_NE(("?" + std::string(BoardLayout::BLOCK_CODES)).find(block.text().at(0)), std::string::npos);

        const BoardGame game = start(number);
        // Compares the portals found on the finished board with the codes in the layout, so that a
        // code without effect shows up.
        EXPECT_EQ(game.mBoardLogic.countPortals(), std::ssize(*board["portals"].list())) << "a portal leads nowhere";
        EXPECT_FALSE(AutoTest(game).findBestMatch().empty());
        EXPECT_GT(game.getTargetRemaining(), 0);

        const std::vector<double>& tiers = level(number).mScoreTiers;
        ASSERT_EQ(tiers.size(), 3U);
        EXPECT_TRUE(0 < tiers[0] && tiers[0] < tiers[1] && tiers[1] < tiers[2]);
        // Level 1 is left out because it has no limit of turns.
        EXPECT_TRUE(number == 1 || (level(number).mNumTurns >= 5 && level(number).mNumTurns <= 45));
    }
}

// The finger of the tutorial points at a group, and only a path that takes all of it counts.
TEST_F(LevelTable, LetsTheFingerOfLevel1TraceTwoGroupsHoweverTheFirstIsDrawn)
{
    const std::vector<CellList> first = strokesFrom(start(1), 0);
    ASSERT_FALSE(first.empty());
    for (const CellList& stroke : first) {
        // Each stroke gets an untouched board. Whatever falls after it, the group at cell 13 must
        // still have a path through all its cells.
        BoardGame game = start(1);
        game.playTurn(stroke, sChance);
        EXPECT_FALSE(strokesFrom(game, 13).empty());
    }
}

TEST_F(LevelTable, LetsTheFingerTraceGroupsOverOil)
{
    for (const auto& [number, cell] : {std::pair(4, 49), std::pair(5, 39)}) {
        SCOPED_TRACE(number);
        const BoardGame game = start(number);
        const auto strokes = strokesFrom(game, cell);
        ASSERT_FALSE(strokes.empty());
        EXPECT_TRUE(strokes[0].contains(cell)) << "it begins elsewhere";
        // All strokes from a cell cover the same group, so the first can speak for the rest.
        for (const int position : strokes[0])
            EXPECT_GT(game.mBoardLogic.mOils[static_cast<std::size_t>(position)], 0);
        EXPECT_GT(game.getObjectiveCount(Goal::Oil), strokes[0].size()) << "the first match wins the level";
    }
}

// The pet has just been introduced, and its power waits for the first match.
TEST_F(LevelTable, LetsTheFirstPowersHitSomethingHoweverTheMatchIsDrawn)
{
    // Takes the game by value, so that switching the power on leaves the caller's board as it was.
    // The match is only worked out, not played.
    const auto hits = [](BoardGame game, const CellList& path) {
        game.mPowerController.mCurrentPower = PowerController::TYPE_BOMB_0;
        game.mPowerController.activatePower();
        CellList cells;
        for (const Match match = game.getMatch(path); const int position : match.cells)
            if (match.cause(position) == Cause::Power)
                cells.add(position);
        return cells;
    };
    const BoardGame powered = start(3);
    std::vector<CellList> paths;
    // A group is searched again from each of its cells, so the same path may be listed several
    // times.
    for (int cell = 0; cell < BoardLogic::NUM_BLOCKS; ++cell)
        findPaths(powered.mBoardLogic.findMatch(cell, BoardConstants::MIN_MATCH_SIZE), BoardConstants::MIN_MATCH_SIZE,
                  {}, paths);
    ASSERT_FALSE(paths.empty());
    for (const CellList& path : paths)
        ASSERT_EQ(hits(powered, path).size(), 3) << path[0] << " to " << path.back();

    const BoardGame oily = start(5);
    // The strokes here exist, as the test of groups over oil asserts them for the same level and
    // cell.
    for (const CellList& stroke : strokesFrom(oily, 39)) {
        EXPECT_EQ(hits(oily, stroke).size(), 3);
        for (const int position : hits(oily, stroke))
            EXPECT_GT(oily.mBoardLogic.mOils[static_cast<std::size_t>(position)], 0) << position;
    }
}

TEST_F(LevelTable, HoldsWhatTheTextsOfLevelsSay)
{
    const struct {
        int level;
        std::string_view goal;
        double value;
        int turns; // 0: any
    } ROWS[] = {
        {1, Catalogue::REQ_SCORE, 800, Catalogue::UNDEFINED_INT},
        {2, Catalogue::REQ_SCORE, 1000, 15},
        {3, Catalogue::REQ_SCORE, 1500, 15},
        {4, "REQ_OIL", 1, 17},
        {5, "REQ_OIL", 1, 0},
        {6, Catalogue::REQ_SCORE, 3750, 15},
        {8, "REQ_CRABS", 1, 20},
        {13, "REQ_OIL", 1, 0},
        {26, "REQ_CRABS", 1, 0},
        {40, "REQ_TRAPPED_BERRYS", 1, 15},
        {75, "REQ_EGGS", 1, 0},
    };
    for (const auto& row : ROWS) {
        SCOPED_TRACE(row.level);
        EXPECT_EQ(level(row.level).getObjectiveType(), row.goal);
        // Fails also when the level has the right kind of goal but another amount.
        EXPECT_EQ(level(row.level).getGoal(row.goal), row.value);
        EXPECT_TRUE(row.turns == 0 || level(row.level).mNumTurns == row.turns);
    }

    // The finger of the tutorial frees a trapped berry.
    const BoardGame trapped = start(40);
    // Asserted because the next line takes the first stroke.
    ASSERT_FALSE(strokesFrom(trapped, 56).empty());
    EXPECT_TRUE(strokesFrom(trapped, 56)[0].contains(56));
    EXPECT_GT(trapped.mBoardLogic.cell(56).mCounterVal, 0);

    // No path comes near the middle of these: it takes the new pet's power.
    const BoardLogic buried = start(13).mBoardLogic, caged = start(26).mBoardLogic;
    EXPECT_GT(buried.mOils[CENTRE], 0);
    EXPECT_EQ(caged.cell(CENTRE).mColor, BoardConstants::COLOR_POLLUTION);
    // With obstacles on all sides, no path can be led up to the middle cell.
    for (const int neighbour : BoardLogic::getNeighbours(CENTRE)) {
        EXPECT_EQ(buried.cell(neighbour).mColor, BoardConstants::COLOR_OBSTACLE);
        EXPECT_EQ(caged.cell(neighbour).mColor, BoardConstants::COLOR_OBSTACLE);
    }
}

} // namespace
