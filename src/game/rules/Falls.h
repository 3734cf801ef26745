// How gaps close: blocks fall, go through portals and slide, and new ones come in from above. Passes of falls and of
// slides take turns until one of each moves nothing.
#pragma once

#include "game/rules/Step.h"

class Falls {
public:
    // The cells that a match empties, or collected eggs. Behind eggs falls come twice before slides do. A trapped berry
    // that holds is no gap, but its column still counts: the order of columns is that of the colours drawn.
    void open(const CellList& cells, bool areEggs = false);
    void hold(int position) { mGaps.remove(position); }
    void resetMatches(); // for a new path: what nothing could fill before is an old gap
    // Blocks that go round through portals without end are cut short.
    bool hasGoneRound() const { return mHasGoneRound; }
    // One pass. False when nothing has moved: the board is at rest.
    bool next(BoardLogic& board, std::vector<Fall>& falls, Chance& chance);

    // Eggs among the new blocks.
    CellList mEggExcludedCols;
    int mEggsToGenerate = 0; // so many more may come now
    int mEggsGenerated = 0;

private:
    friend class Pass;
    void setAllRemovedBlocksToMatched(const BoardLogic& board);

    CellList mGaps;    // those that this pass counts as new
    CellList mColumns; // where something moves
    bool mIsFirst = false;
    bool mSlidesNext = false;
    BoardLogic::PerCell<std::int8_t> mPortalsTaken{}; // by the block in each cell since the last new one
    bool mHasGoneRound = false;
    bool mIsBlocked = false; // somebody in this pass
};
