// The rules of the board's cells: which of them belong together, what a match takes along, how blocks fall and where
// new ones come from. It reads and changes the cells of its board in place. The orders in which it looks at cells and
// draws colours decide how a level with a seed plays.
//
// Names that mean the same: claw, pollution, crab, spider; blocker, destroyable, destructable; trapped berry, counter
// block; bonus run, blitz.
#pragma once

#include "game/core/BoardCells.h"

#include <optional>
#include <span>

class BoardLogic {
public:
    static constexpr int NUM_ROWS = HexGeometry::ROWS;
    static constexpr int NUM_COLS = HexGeometry::COLS;
    static constexpr int NUM_BLOCKS = NUM_ROWS * NUM_COLS;
    static constexpr int ODD_COL = HexGeometry::ODD_COL;
    using SpawnWeights = std::array<int, BoardConstants::NUM_STANDARD_COLORS>;

    BoardLogic(BoardCells& board, const SpawnWeights& weights);

    static constexpr int getRow(int position) { return HexGeometry::row(position); }
    static constexpr int getCol(int position) { return HexGeometry::col(position); }

    // What a block is.
    static bool isStandardBlock(const Block& block);    // a berry, removed or not
    static bool isBlockMatchable(const Block& block);   // paths go through it, also when it is trapped
    static bool isBlockMoveable(const Block& block);    // it falls
    static bool isBadBlock(const Block& block);         // neither a berry nor a hole
    static bool isDestroyableBlock(const Block& block); // goes when a match passes next to it
    static bool isPollutionBlock(const Block& block);
    static bool isPolluteableBlock(const Block& block); // a claw may spread to it
    static bool isValidForBlitzMatch(const Block& block);
    static bool isCounterBlock(const Block& block) { return block.mCounterVal > 0; }
    static bool isHole(const Block& block) { return block.mColor == BoardConstants::COLOR_HOLE; }
    static bool isMarked(const Block& block); // shows a score multiplier or a hex bomb

    // Neighbours, always in the same order: the diagonal one on the left, left, the same on the right, up, down.
    static std::span<const std::int8_t> getNeighbours(int position);
    static bool doBlocksTouch(int position1, int position2);
    static int getBlockDir(int from, int to); // an index of BoardConstants; -1 when they don't touch
    void getValidSurroundingBlocksDiffColor(int position, CellList& out, const CellList& excluded,
                                            const CellList& excluded2 = {}) const;
    void getAutoMatchValidDirections(int position, CellList& out, const CellList& group, const CellList& visited) const;

    // What bombs and powers may take, and what may be painted.
    bool blockValidForMatchNoColor(int position, const CellList& excluded, const CellList& excluded2 = {}) const;
    bool blockValidForPainter(int position, const CellList& excluded, const CellList& excluded2 = {}) const;
    bool blockValidForHexMatch(int position, const CellList& path) const; // touches the path's end

    // Adds the cells of one colour that hang together with the first one, in the order in which they are found. With
    // a minimum it stops there, unless the whole group is asked for.
    void floodFillHexCheck(int start, CellList& out, int color, int minimum = -1, bool wholeGroup = false) const;

    // Cells for the powers.
    int getColor(int position) const { return block(position).mColor; }
    bool isMarked(int position) const { return isMarked(block(position)); }
    bool isValidForBlitzMatch(int position) const { return isValidForBlitzMatch(block(position)); }
    CellList getColoredBlocks(int color) const;
    // Those nearest first, by rows and columns.
    CellList getClosestColoredNonMatchedBlocks(int position, int color, const CellList& excluded) const;
    CellList getValidHexBlocks(const CellList& excluded) const;

    // What a resolution removes. While the player draws, mMatches is the path.
    CellList mMatches;                  // all of it
    CellList mMatchesStandard;          // by the path, next to it, and collected eggs
    CellList mMatchesPowerRemove;       // by the pet's power
    CellList mMatchesBombRemove;        // by hex bombs
    CellList mMatchesSpecial;           // not removed, but marked by a power
    CellList mColumnsWithRemovedBlocks; // columns; gravity and refill go by their order
    enum class By { Path, Power, Bomb };
    void addToMatchArray(const CellList& cells, By by = By::Path);
    void addBlockToMatchArray(int position, By by = By::Path); // nothing when it is matched already
    void removeBlockFromMatchArray(int position);
    void resetMatches();

    // Falls. One pass lets blocks fall and go through portals, the other lets them slide down sideways; both plan
    // the legs, exchange the cells' contents, refill, and leave in mFallingBlocks what has to be shown.
    void resolveVerticals();
    void resolveHorizontals();
    void setAllRemovedBlocksToMatched(); // before a vertical pass that follows slides
    void setBlockFallDelays();
    void removeBlockFromFalling(int position); // it has landed
    CellList mFallingBlocks;
    void setState(int state); // STATE_... of BoardConstants
    int getState() const { return mState; }
    // Blocks go round through portals without end, or the passes do for another reason: count them as landed.
    bool isGoingRound() const { return mGoingRound || mPasses >= MAX_PASSES; }
    bool isPortalEntry(int position) const; // one that leads somewhere
    bool isPortalExit(int position) const;

    // Special cells.
    void resolveHexBombBlocks(CellList& matches);
    void getHexBombBlocks(const CellList& matches, CellList& bombs) const;
    void getHexBombSurroundingBlocks(CellList& bombs, CellList& out, const CellList& excluded) const;
    // The claws and blockers next to matched cells; cells that only the power took don't count with notNextToPower.
    CellList getBadBlocks(const CellList& matches, bool notNextToPower = false) const;
    CellList checkToRemoveBadBlocks(const CellList& matches, bool notNextToPower); // and removes them with the match
    // Lowers the counters of matched cells; those that are left stay on the board.
    void resolveCounterBlocks(CellList& matches, int numBadBlocks, CellList& remaining, CellList& toRemove);
    void removeOils(const CellList& matches); // flags those that lose a layer
    void setOilState(int position, Oil::State state, int turns);
    double getScoreMultiplier(const CellList& cells) const;
    CellList checkRemoveEgg() const; // those that have reached the bottom
    struct Spread {
        int claw, target;
    };
    std::optional<Spread> spreadPollution() const; // the walk of one claw
    bool mPollutionSpreadAllowed = true;

    // Moves. Without one there is a new colouring that has one, unless none is possible.
    enum class Moves { Found, Recolour, Impossible };
    Moves ensureMatch(int minimum);
    std::array<int, NUM_BLOCKS> mNoMovesColors{}; // the new colour of each cell that changes, -1 for the others
    // The first group of that size, looking at every second cell; it is mMatches. None when there is none.
    const CellList* findMatch(int start, int minimum);

    // New blocks.
    int getNewColor(); // by the level's weights
    CellList mEggExcludedCols;
    int mEggsToGenerate = 0; // so many more may come now
    int mEggsGenerated = 0;

private:
    static constexpr int MAX_PASSES = 200; // falls that end by themselves need a quarter of it
    static constexpr int MAX_RECOLOURINGS = 1000;

    Block& block(int position) const { return mBoard.block(position); }

    void planFalls(int col);
    bool planCell(int position, int& holes, int& gaps, CellList& occupied);
    void planFall(int position, int& holes, int& gaps, CellList& occupied);
    void resolvePortal(Portal& exit);
    int getResolveNewPos(int position, int holes, int gaps, const CellList& occupied) const;
    int checkSlideInFromAbove(int position) const;
    void moveAllBlocksAboveDown(int position);
    void clearLegs();
    void forgetPortalsTaken();
    void moveBlocksIntoPosition();
    void moveBlocksAbovePortalIntoPosition(int position);

    void generateNewBlocks(bool slides);
    Block& generateNewBlock(int position, CellList& eggCandidates);
    void generateNewBlocksThroughPortalExit(const Portal& exit, CellList& eggCandidates);
    bool canGenerateFallingBlocksAbovePortalEntry(int entry) const;
    void generateEggs(const CellList& candidates);

    bool canPollute(int position) const;
    CellList getPollutionBlockValidDirections(int position) const;

    bool findPossibleGroup(const CellList& recolourable, int minimum, CellList& group, int& color) const;

    BoardCells& mBoard;
    std::array<int, NUM_BLOCKS> mNoMovesOrigColors{};
    SpawnWeights mColorRanges{}; // the sum of the weights up to each colour
    std::vector<Portal*> mPortalExitsResolving;
    std::vector<int> mPortalStarts; // the lowest block of each column that goes through a portal
    int mState = BoardConstants::STATE_IDLE;
    int mPasses = 0; // since the match
    bool mGoingRound = false;
};
