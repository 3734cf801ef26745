// What a cell of the board contains, and the sprite that shows it. A block never leaves its cell: what falls or slides
// is exchanged between two cells, and the receiving block remembers the way that its sprite has to come.
#pragma once

#include "configs/BoardConstants.h"
#include "scene/Container.h"

#include <bitset>

class BoardCells;

class Block : public Container {
public:
    // What it shows. Its clips come from the tables of BoardAnimConstants.
    enum State {
        STATE_STATIC,
        STATE_IDLE,
        STATE_PRESS,
        STATE_RELEASE,
        STATE_DROP,
        STATE_POP,
        STATE_POP_BOMB,
        STATE_POST_POP_BAD_BLOCK,
        STATE_LEVEL_START_BAD_BLOCK,
        STATE_POP_TRAPPED,
        STATE_SWAP_COLOR,
        STATE_NO_MOVES,
        STATE_EGG_CRACK,
        STATE_POWER_ACTIVATE,
        STATE_POWER_ACTIVATE_SWAP,
        STATE_SCORE_MULT,
        STATE_HEX_BOMB,
        STATE_BLITZ_COLOR_SWAP,
        STATE_BLITZ_HIGHLIGHT,
        STATE_POP_BLITZ,
        STATE_POP_BLITZ_LIGHTNING,
        MAX_STATES
    };
    static constexpr int NO_STATE = -1;

    Block(BoardCells& board, int position, int color);
    void init() override;

    // The content.
    int mPos = -1;
    int mColor = -1; // a code of BoardConstants
    bool mRemove = false; // empty: it waits for a new content
    int mCounterVal = 0; // above 0 it is trapped: it matches, but doesn't move
    bool mScoreMult = false;
    bool mHexBomb = false;
    int mScoreIndex = 0; // its place in the match that was scored last
    bool mEditorRandom = false; // the layout editor writes it as a random colour

    // Its fall: legs from a start to a target, the first leg first. Right after a plain move only the start is there.
    std::vector<int> mResolveTo, mResolveFrom;
    bool mResolveViaPortal = false;
    int mResolveAboveBoard = 0; // a new content: so many cells above its way in
    int mBlocksToFall = 0; // rows
    int mFallDelay = 0; // its place in the order of its column
    bool mFinalPosition = false; // came through a portal in this pass, and stays
    std::bitset<81> mPortalsTaken; // the exits that its content has come out of since the last new block

    // Another content, without marks and fall. Counter and the editor's mark stay.
    void reset(int position, int color);
    static void swapBlocks(Block& a, Block& b);
    void remove(); // leaves the cell empty
    void hide();
    void unhide();

    void addResolvePos(int to, int from);
    void clearResolvePositions();
    void doFinishedFalling();

    int mState = STATE_STATIC;
    // What it changes to once the delay is over; the board's animations count it down.
    int mNextState = NO_STATE;
    double mNextStateDelay = 0; // seconds
    double mNextStateFPS = 0;
    int mNextStateColor = -1;

    // Shows a state in a colour, at once or after a delay. The content takes the colour when the state starts.
    void setAnimState(int state, double fps, double delay, int color);

    void setCounterVal(int value);
    Rectangle getStaticBounds() const { return {}; }

    HAS_FIELDS(Block)

private:
    BoardCells* mBoard;
    Ref<Container> mSprite; // all that is drawn
};
