// What a cell of the board contains, and the sprite that shows it. A block never leaves its cell: what falls or slides
// is exchanged between two cells, and the receiving block remembers the way that its sprite has to come.
#pragma once

#include "configs/BoardConstants.h"
#include "framework/graphics/GameSprite.h"
#include "framework/graphics/KSClipSprite.h"
#include "scene/TextField.h"

#include <bitset>

class BoardCells;

class Block : public KSClipSprite {
public:
    Block(BoardCells& board, int position, int color);
    void init() override;

    // The content.
    int mPos = -1;
    int mColor = -1;      // a code of BoardConstants
    bool mRemove = false; // empty: it waits for a new content
    int mCounterVal = 0;  // above 0 it is trapped: it matches, but doesn't move
    bool mScoreMult = false;
    bool mHexBomb = false;
    int mScoreIndex = 0;        // its place in the match that was scored last
    bool mEditorRandom = false; // the layout editor writes it as a random colour

    // Its fall: legs from a start to a target, the first leg first. Right after a plain move only the start is there.
    // A target may lie below the board, under an entry in the bottom row.
    std::vector<int> mResolveTo, mResolveFrom;
    bool mResolveViaPortal = false;
    int mResolveAboveBoard = 0;    // a new content: so many cells above its way in
    int mBlocksToFall = 0;         // rows
    int mFallDelay = 0;            // its place in the order of its column
    bool mFinalPosition = false;   // came through a portal in this pass, and stays
    std::bitset<81> mPortalsTaken; // the exits that its content has come out of since the last new block

    // Another content, without marks and fall. Counter and the editor's mark stay.
    void reset(int position, int color);
    static void swapBlocks(Block& a, Block& b);
    void remove(); // leaves the cell empty
    void hide() { mSprite->visible = false; }
    void unhide(); // and not empty

    void addResolvePos(int to, int from);
    void dropResolvePos(); // the first leg, if there is one
    void clearResolvePositions();
    void doFinishedFalling();

    // What it shows.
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
    static constexpr int GOTO_STATE_NONE = -1; // it stays as it is
    static constexpr int GOTO_STATE_INVISIBLE = -2;
    static int getStateGoto(int state); // what follows when the state's clip has ended
    int mState = STATE_STATIC;

    // What it changes to once the delay is over; the board's animations count it down.
    int mNextState = GOTO_STATE_NONE;
    double mNextStateDelay = 0; // seconds
    double mNextStateFPS = 0;
    int mNextStateColor = -1;

    // Shows a state in a colour, at once or after a delay. The content takes the colour when the state starts. Gives
    // the clip that runs now, if any.
    Ref<GameSprite> setAnimState(int state, double fps, double delay, int color);
    Rectangle getStaticBounds() const; // of the picture at rest, from its own corner

    // Over and under it.
    void showGlow();
    void hideGlow() { hide(mGlow); }
    void showPowerOverlay(bool loop = true, double fps = BoardConstants::POWER_OVERLAY_FPS);
    void hidePowerOverlay() { hide(mPowerOverlay); }
    void showHexBombHighlight(); // a bomb of the path would take it
    void hideHexBombHighlight() { hide(mHexBombHighlight); }
    void addOilOverlayImg(int turns);
    void hideOilOverlayImg();
    void addColorSwapAnim(int color, const KSFrameClip::Frames& frames);
    void addEggCrackAnim(const KSFrameClip::Frames& frames);

    // The trap's number. The potential value is what the present path would leave.
    void setCounterVal(int value);
    void setCounterPotentialVal(int value, bool enlarge);
    void animateCounterTextField(bool enlarge);
    void addCounterPopAnim();
    void hideCounter();                                                 // number and glint
    const Ref<GameSprite>& counterAnim() const { return mCounterAnim; } // the glint; none without a trap

    // Shows only what lies above the top of a cell, or only what lies below it: blocks in portals.
    void setClip(int position, bool upwards);
    void resetClip() { setClipRect(std::nullopt); }

    void editor_toggleRandom();
    void editor_toggleEmpty();

    HAS_FIELDS(Block)

protected:
    void onDispose() override;

private:
    enum Depth { Behind, InFront };

    static void hide(const Ref<GameSprite>& clip);
    void finishedAnimating();
    void finishedRemoveAnimation();
    void showHexBombUnderlay();
    void playOverlay(Ref<GameSprite>& clip, Container& layer, const KSFrameClip::Frames& frames, double fps,
                     KSFrameClip::AnimState mode, Point place, Depth depth = InFront);
    Point staticPlace() const;

    BoardCells* mBoard;
    Ref<Container> mSprite, mBlockLayer, mOverlayLayer, mCounterLayer; // the first holds the others

    std::array<Ref<GameSprite>, MAX_STATES> mAnimations; // made when a state is first shown
    std::array<int, MAX_STATES> mAnimationColor;         // that each was made for
    Ref<GameSprite> mGlow, mHexBombUnderlay, mPowerOverlay, mHexBombHighlight, mColorSwap, mEggCrack;
    Ref<GameSprite> mCounterAnim, mCounterPopAnim;
    Ref<TextField> mCounterTextField, mEditorLabel;
    Ref<Image> mOilOverlayImg;
    int mOilCurrentImgId = -1;
};
