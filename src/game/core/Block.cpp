#include "game/core/Block.h"

#include "game/core/BoardAnimConstants.h"
#include "game/core/BoardCells.h"

FIELDS(Block, Container)

Block::Block(BoardCells& board, int position, int color) : mPos(position), mColor(color), mBoard(&board) {}

void Block::init()
{
    mSprite = addChild(create<Container>());
    touchable = false;
    reset(mPos, mColor);
}

void Block::reset(int position, int color)
{
    mPos = position;
    mRemove = mScoreMult = mHexBomb = mFinalPosition = false;
    mPortalsTaken.reset();
    doFinishedFalling();
    setAnimState(STATE_STATIC, BoardAnimConstants::FPS, 0, color);
    mSprite->visible = color != BoardConstants::COLOR_HOLE && color != BoardConstants::COLOR_INVIS_OBSTACLE;
}

void Block::swapBlocks(Block& a, Block& b)
{
    const int colorOfA = a.mColor;
    const bool aIsSeen = a.mSprite->visible, bIsSeen = b.mSprite->visible;
    a.setAnimState(STATE_STATIC, BoardAnimConstants::FPS, 0, b.mColor);
    b.setAnimState(STATE_STATIC, BoardAnimConstants::FPS, 0, colorOfA);
    a.mSprite->visible = bIsSeen;
    b.mSprite->visible = aIsSeen;
    a.mSprite->alpha = b.mSprite->alpha = 1;

    std::swap(a.mFallDelay, b.mFallDelay);
    std::swap(a.mRemove, b.mRemove);
    std::swap(a.mResolveViaPortal, b.mResolveViaPortal);
    std::swap(a.mPortalsTaken, b.mPortalsTaken);
    std::swap(a.mScoreMult, b.mScoreMult);
    std::swap(a.mHexBomb, b.mHexBomb);
    for (Block* block : {&a, &b}) {
        if (block->mScoreMult)
            block->setAnimState(STATE_SCORE_MULT, BoardAnimConstants::FPS, 0, block->mColor);
        if (block->mHexBomb)
            block->setAnimState(STATE_HEX_BOMB, BoardAnimConstants::FPS, 0, block->mColor);
    }
}

void Block::remove()
{
    mRemove = true;
    hide();
}

void Block::hide() { mSprite->visible = false; }

void Block::unhide()
{
    mSprite->visible = true;
    mRemove = false;
}

void Block::addResolvePos(int to, int from)
{
    mResolveTo.push_back(to);
    mResolveFrom.push_back(from);
}

void Block::clearResolvePositions()
{
    mResolveTo.clear();
    mResolveFrom.clear();
}

void Block::doFinishedFalling()
{
    clearResolvePositions();
    mBlocksToFall = mFallDelay = mResolveAboveBoard = 0;
    mResolveViaPortal = false;
}

void Block::setAnimState(int state, double fps, double delay, int color)
{
    if (delay > 0) {
        mNextState = state;
        mNextStateDelay = delay;
        mNextStateFPS = fps;
        mNextStateColor = color;
        return;
    }
    mColor = color;
    mState = state;
}

void Block::setCounterVal(int value) { mCounterVal = std::max(value, 0); }
