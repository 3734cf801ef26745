// Layouts thrown together by chance, with everything that a board can hold.
#pragma once

#include "base/Json.h"
#include "game/autotest/AutoTest.h"
#include "game/rules/BoardLayout.h"
#include "game/rules/GameChance.h"

// Draws a whole board layout by chance from one seed, and checks boards that have come to rest.
// layout() fills the four lists cell by cell and counts the eggs into numEggs, so that number
// belongs to the latest layout. restlessCell() names the first empty cell that something could
// still fill, and an empty string means that the board is at rest.
struct RandomBoards {
    static constexpr int NUM_TURNS = 25;
    static constexpr BoardGame::Level LEVEL{.mNumTurns = NUM_TURNS, .mEggsTotal = 4, .mEggsMaxOnBoard = 2};

    // The same seed gives the same layout and the same game.
    explicit RandomBoards(std::uint64_t seed) : mRandom(seed)
    {
        // Both sources are shared by the whole program, so making a second RandomBoards reseeds
        // them under a game that already runs.
        KSUtils::SEEDED_RAND.resetSeed(static_cast<std::int32_t>(seed));
        KSUtils::RANDOM_SOURCES.rules.seed(seed);
    }

    Value layout()
    {
        static constexpr const char* SPECIAL_BLOCKS[] = {"X", "#", "?_C5", "?_C12", "O", "E", " ", "?+", "?!"};
        Value::List tiles, blocks, oils, portals;
        numEggs = 0;
        for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position) {
            // A hole must be one in both lists, hence the single draw for it. How many draws
            // follow depends on the results, so a change of their order changes every later cell.
            const bool isHole = mRandom.chance(0.03);
            tiles.push_back(isHole ? "H" : mRandom.chance(0.03) ? "R" : "*");
            blocks.push_back(isHole ? "H" : mRandom.chance(0.15) ? SPECIAL_BLOCKS[mRandom.below(9)] : "?");
            numEggs += blocks.back().text() == "E" ? 1 : 0;
            oils.push_back(mRandom.chance(0.1) ? "*" + std::to_string(1 + mRandom.below(3)) : " ");
        }
        // None to three portals. Their ends are drawn freely and may fall on holes or on each
        // other.
        for (int i = mRandom.below(4); i > 0; --i)
            portals.push_back("p_en" + cell() + "_p_ex" + cell());
        return Value::Record{{"tiles", tiles}, {"blocks", blocks}, {"oils", oils}, {"portals", portals}};
    }

    int numEggs = 0; // in the layout

    // Any of the pets' powers, charged by every third match or so.
    void givePet(BoardGame& game)
    {
        game.mPowerController.mCurrentPower = mRandom.below(PowerController::NUM_TYPES);
        game.mPowerController.mBlocksToActivatePet = 12;
    }

private:
    std::string cell()
    {
        const int position = mRandom.below(BoardLogic::NUM_BLOCKS);
        // Two digits at least, so 7 becomes "07".
        return (position < 10 ? "0" : "") + std::to_string(position);
    }

    Random mRandom;
};

// An empty cell that a block could still reach.
inline std::string restlessCell(const BoardLogic& board)
{
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position) {
        if (!board.cell(position).mRemove)
            continue;
        for (const int from : {HexGeometry::neighbour(position, BoardConstants::INDEX_LEFT_TOP),
                               HexGeometry::neighbour(position, BoardConstants::INDEX_RIGHT_TOP)})
            if (from >= 0 && board.cell(from).isBlockMoveable())
                return std::to_string(from) + " could slide to " + std::to_string(position);
        if (const int entry = board.portalEntry(position); entry >= 0) {
            if (board.cell(entry).isBlockMoveable())
                return std::to_string(entry) + " could go through its portal to " + std::to_string(position);
            // What comes out of a portal comes from its entry alone, so the column above doesn't
            // matter.
            continue;
        }
        int above = position - BoardLogic::NUM_COLS;
        // Blocks fall through plain holes, but a hole with a portal end stops the search.
        while (above >= 0 && board.cell(above).isHole() && !board.isPortalExit(above) && !board.isPortalEntry(above))
            above -= BoardLogic::NUM_COLS;
        // Below zero the column is open to the top, from where new blocks would come. A portal
        // entry sends its block elsewhere.
        if (above < 0 || (!board.isPortalEntry(above) && board.cell(above).isBlockMoveable()))
            return std::to_string(above) + " could fall to " + std::to_string(position);
    }
    return "";
}
