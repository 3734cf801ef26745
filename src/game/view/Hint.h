// Helps a player who waits: a possible match pulses after a while, and in tutorials a hand draws one. It also knows
// what tutorials point at.
#pragma once

#include "game/rules/BoardGame.h"
#include "game/view/BoardCells.h"
#include "scene/motion/Timeline.h"

class Hint : public Object {
public:
    Hint(const BoardGame& game, BoardCells& cells) : mLogic(game.mBoardLogic), mCells(cells) {}

    // The board waits when its level has hints, nothing moves, and no path has begun.
    void update(double seconds, bool boardWaits, bool isCalloutOnScreen);
    void setNewHintBlocksStandard(int start, int size); // lets a match pulse
    void resetHintCountdown() { mHintCountdown = BoardConstants::HINT_COUNTDOWN_SECS; }
    void resetHintBlocks(); // stops it
    const CellList& hintBlocks() const { return mHintBlocks; }

    // The hand draws a match again and again; meanwhile a path counts only if it takes all of its cells.
    std::optional<Rectangle> showCursorMatch(int start = 0);
    void finishCursor();
    bool checkMatchedCursorBlocks(const CellList& path) const;

    // Rectangles on the board's view; none when there is nothing to point at.
    std::optional<Rectangle> getCalloutHintRect();              // a match, which pulses from now on
    std::optional<Rectangle> getClawRect(int index = -1) const; // -1: the first
    std::optional<Rectangle> getEggRect(int index = -1) const;
    std::optional<Rectangle> getDestroyableRect() const;
    std::optional<Rectangle> getOilRect() const;
    Rectangle getSinlgeBlockRect(int position) const;

protected:
    void onDispose() override;

private:
    std::optional<Rectangle> groupBounds(const CellList& cells) const;
    std::optional<Rectangle> blockRect(int color, int index) const;
    void animateCursor();
    void placeHand(Point start);

    const BoardLogic& mLogic;
    BoardCells& mCells;
    double mHintCountdown = BoardConstants::HINT_COUNTDOWN_SECS;
    CellList mHintBlocks;
    CellList mCursorBlocksPositions;
    Ref<Image> mCursorImg;
    Ref<Timeline> mTimeline;
};
