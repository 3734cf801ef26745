// Shows what stands in a cell of the board. A block never leaves its cell: what falls into it comes with a sprite that
// starts elsewhere.
#pragma once

#include "framework/graphics/KSClipSprite.h"
#include "game/rules/BoardLogic.h"
#include "game/view/BoardScreen.h"
#include "scene/TextField.h"

class BoardCells;

class Block : public KSClipSprite {
public:
    Block(BoardCells& board, int position) : mPos(position), mBoard(&board) { mAnimationColor.fill(-1); }
    void init() override;

    const int mPos;
    Cell mCell = EMPTY; // what it shows

    void show(const Cell& cell); // at rest in its place, and nothing of what was before
    void hide() { mSprite->visible = false; }
    void unhide() { mSprite->visible = true; }

    enum State {
        STATE_STATIC,
        STATE_IDLE,
        STATE_PRESS,
        STATE_RELEASE,
        STATE_DROP,
        STATE_POP,
        STATE_POP_BOMB,
        STATE_POST_POP_BAD_BLOCK,
        STATE_POP_TRAPPED,
        STATE_SWAP_COLOR,
        STATE_SCORE_MULT, // all special berries
        MAX_STATES
    };
    State getState() const { return mState; }
    // Tells when its clip has ended, at once if there is none for this content. Marks go on shining while the block is
    // pressed or falls. Gives the clip.
    Ref<GameSprite> setAnimState(State state, Callback<> onEnd = {});
    Rectangle getStaticBounds() const; // of the picture at rest, from its own corner

    // Over and under it.
    void showPowerOverlay();
    void hidePowerOverlay() { hide(mPowerOverlay); }
    void showHexBombHighlight(); // a bomb of the path would take it
    void hideHexBombHighlight() { hide(mHexBombHighlight); }
    void showOil(int layers); // what is seen of it over a berry that stands; it goes when the berry pops or falls
    void addColorSwapAnim();
    void addEggCrackAnim();

    // The trap's number. The potential value is what the present path would leave.
    void setCounterVal(int value);
    void setCounterPotentialVal(int value, bool enlarge);
    void addCounterPopAnim(Callback<> onEnd);
    void hideCounter();                                                 // number and glint
    const Ref<GameSprite>& counterAnim() const { return mCounterAnim; } // the glint; none without a trap

    // Shows only what lies above the top of a cell, or only what lies below it: blocks in portals.
    void setClip(int position, bool upwards);
    void resetClip() { setClipRect(std::nullopt); }

    void editor_showRandom(bool random); // as any berry

    HAS_FIELDS(Block)

protected:
    void onDispose() override;

private:
    enum Depth { Behind, InFront };

    static void hide(const Ref<GameSprite>& clip);
    Ref<GameSprite> playState(State state);
    void finishedAnimating();
    void showGlow();
    void showMarkUnderlay();
    void animateCounterTextField(bool enlarge);
    void playOverlay(Ref<GameSprite>& clip, Container& layer, const KSFrameClip::Frames& frames, double fps,
                     KSFrameClip::AnimState mode, Point place, Depth depth = InFront);
    Point staticPlace() const;

    BoardCells* mBoard;
    Ref<Container> mSprite, mBlockLayer, mOverlayLayer, mCounterLayer; // the first holds the others

    State mState = STATE_STATIC;
    Callback<> mOnEnd;                                   // of the state
    std::array<Ref<GameSprite>, MAX_STATES> mAnimations; // made when a state is first shown
    std::array<int, MAX_STATES> mAnimationColor;         // that each was made for
    Ref<GameSprite> mGlow, mMarkUnderlay, mPowerOverlay, mHexBombHighlight, mColorSwap, mEggCrack;
    Ref<GameSprite> mCounterAnim, mCounterPopAnim;
    Ref<TextField> mCounterTextField, mEditorLabel;
    Mark mUnderlayMark = Mark::None; // that it was made for
    int mPotentialVal = 0;
    Ref<Image> mOilOverlayImg;
};
