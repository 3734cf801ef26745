// The board as plain data: what stands in its 81 cells, what lies under them, and all that can be asked about it. A
// copy is a board of its own. The orders in which it looks at cells and draws colours decide how a level with a seed
// plays.
//
// Names that mean the same: claw, pollution, crab, spider; blocker, destroyable, destructable; trapped berry, counter
// block; bonus run, blitz.
#pragma once

#include "game/rules/CellList.h"
#include "game/rules/Chance.h"

#include <optional>
#include <span>
#include <string_view>

// What makes a berry a special one, and the sign of each in layouts, by mark.
enum class Mark : std::int8_t { None, ScoreMult, HexBomb };
constexpr std::string_view MARK_CODES = " +!";

// What stands in a cell. Falls move it whole.
struct Cell {
    std::int8_t mColor = -1;      // a code of BoardConstants
    bool mRemove = false;         // nothing stands here: the cell waits for a new block
    Mark mMark = Mark::None;      // only berries have one
    std::int16_t mCounterVal = 0; // above 0 it is trapped: it matches, but doesn't move

    bool isStandardBlock() const;                               // a berry
    bool isBlockMatchable() const { return isStandardBlock(); } // paths go through it, also when it is trapped
    bool isBlockMoveable() const;                               // it falls
    bool isDestroyableBlock() const; // a claw or a blocker: it goes when a match passes next to it
    bool isPolluteableBlock() const; // a claw may spread to it
    bool isCounterBlock() const { return mCounterVal > 0; }
    bool isHole() const { return mColor == BoardConstants::COLOR_HOLE; }
    bool isSeen() const { return !mRemove && !isHole() && mColor != BoardConstants::COLOR_INVIS_OBSTACLE; }
    friend bool operator==(const Cell&, const Cell&) = default;
};
constexpr Cell EMPTY{.mRemove = true};

class BoardLogic {
public:
    static constexpr int NUM_ROWS = HexGeometry::ROWS;
    static constexpr int NUM_COLS = HexGeometry::COLS;
    static constexpr int NUM_BLOCKS = NUM_ROWS * NUM_COLS;
    template <class T>
    using PerCell = std::array<T, NUM_BLOCKS>;

    BoardLogic();

    PerCell<Cell> mCells;                // what stands there
    PerCell<std::int8_t> mOils{};        // layers under the cell
    PerCell<std::int8_t> mTiles;         // the shape of the field: TILE_... of BoardConstants
    PerCell<std::int8_t> mPortalExits;   // where the entry in this cell leads to, or NOWHERE; NO_PORTAL without one
    PerCell<std::int8_t> mPortalEntries; // where the exit in this cell is fed from; NO_PORTAL without one
    static constexpr int NO_PORTAL = -1, NOWHERE = -2;
    std::array<int, BoardConstants::NUM_STANDARD_COLORS> mColorRanges{}; // the sums of the weights up to each colour

    Cell& cell(int position) { return mCells[static_cast<std::size_t>(position)]; }
    const Cell& cell(int position) const { return mCells[static_cast<std::size_t>(position)]; }
    int portalExit(int entry) const { return mPortalExits[static_cast<std::size_t>(entry)]; }
    int portalEntry(int exit) const { return mPortalEntries[static_cast<std::size_t>(exit)]; }
    bool isPortalEntry(int position) const { return portalExit(position) >= 0; }
    bool isPortalExit(int position) const { return portalEntry(position) >= 0; }
    void setPortal(int entry, int exit);   // in place of those there
    void removePortal(int position);       // an entry takes its exit along; one without an exit leads nowhere
    int countPortals() const;              // pairs
    int getNewColor(Chance& chance) const; // by the level's weights

    // Neighbours, always in the same order: the diagonal one on the left, left, the same on the right, up, down.
    static std::span<const std::int8_t> getNeighbours(int position);
    static bool doBlocksTouch(int position1, int position2);
    static int getBlockDir(int from, int to); // an index of BoardConstants; -1 when they don't touch

    // Moves. A group is cells of one colour that hang together.
    CellList floodFillHexCheck(int start, int minimum = CellList::MOST) const; // stops when it has so many
    CellList findMatch(int start, int minimum) const; // the first group, looking at every second cell; or empty
    enum class Moves { Found, Recoloured, Impossible };
    Moves ensureMatch(int minimum, Chance& chance); // a board without a move gets other colours
    bool isRecolourable(int position) const;

    // What goes with a match, and what happens after it.
    bool blockValidForMatchNoColor(int position) const;   // bombs and powers take it
    CellList getMarkBlocks(int position) const;           // what the special berry there takes along
    CellList getBadBlocks(const CellList& matches) const; // claws and blockers next to these cells
    double getScoreMultiplier(const CellList& cells) const;
    CellList checkRemoveEgg() const; // those that have reached the bottom
    struct Spread {
        int claw, target;
    };
    std::optional<Spread> spreadPollution(Chance& chance) const; // the walk of one claw
    int countBlocks(int color) const;

private:
    bool findPossibleGroup(int minimum, CellList& group, int& color) const;
};
