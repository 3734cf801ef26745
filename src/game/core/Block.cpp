/*
 * Holds what one cell of the board contains and shows it with one clip for each animation state.
 * Changes of state and colour go through setAnimState(), which takes frames, offset and play mode
 * from STATES and keeps finished clips for reuse. When a clip ends, the screen is told, and
 * getStateGoto() says what should follow. State and colour are kept even without pictures, so the
 * rules can work on blocks that are never drawn.
 */
#include "game/core/Block.h"

#include "configs/Config.h"
#include "game/core/BoardAnimConstants.h"
#include "game/core/BoardLogic.h"

FIELDS(Block, KSClipSprite)

using Anim = BoardAnimConstants;

namespace {

// Frames and offsets are tables indexed by colour. They are held by reference, so they must
// outlive STATES.
struct StateLook {
    const Anim::FrameTable& frames;
    const Anim::Offsets& offsets;
    KSFrameClip::AnimState mode;
    int next; // when the clip has ended
};

constexpr auto ONCE = KSFrameClip::ANIM_STATE_PLAY_ONCE;
constexpr auto HOLD = KSFrameClip::ANIM_STATE_PLAY_ONCE_AND_HOLD;
constexpr auto LOOP = KSFrameClip::ANIM_STATE_LOOP;
// These two are no states but marks in the same field: whoever reads next must tell them from a
// state number before using it as an index.
constexpr int STAY = Block::GOTO_STATE_NONE;
constexpr int HIDE = Block::GOTO_STATE_INVISIBLE;

// clang-format off
const StateLook STATES[Block::MAX_STATES] = {
    {Anim::STATIC,              Anim::STATIC_OFFSETS,             ONCE, STAY}, // static
    {Anim::IDLES,               Anim::IDLES_OFFSETS,              ONCE, Block::STATE_STATIC},
    {Anim::PRESS,               Anim::PRESS_OFFSETS,              HOLD, STAY},
    {Anim::RELEASE,             Anim::RELEASE_OFFSETS,            ONCE, Block::STATE_STATIC},
    {Anim::DROP,                Anim::DROP_OFFSETS,               HOLD, STAY},
    {Anim::POP,                 Anim::POP_OFFSETS,                ONCE, HIDE},
    {Anim::STATIC,              Anim::STATIC_OFFSETS,             ONCE, HIDE}, // pop by a bomb
    {Anim::POST_POP_BAD_BLOCKS, Anim::POST_POP_BAD_BLOCK_OFFSETS, ONCE, HIDE},
    {Anim::STATIC,              Anim::STATIC_OFFSETS,             ONCE, Block::STATE_STATIC}, // level start
    {Anim::POP_TRAPPED,         Anim::POP_OFFSETS,                ONCE, HIDE},
    {Anim::RELEASE,             Anim::RELEASE_OFFSETS,            ONCE, Block::STATE_STATIC}, // swap of colour
    {Anim::STATIC,              Anim::STATIC_OFFSETS,             ONCE, Block::STATE_STATIC}, // no moves
    {Anim::STATIC,              Anim::STATIC_OFFSETS,             ONCE, HIDE}, // egg crack
    {Anim::STATIC,              Anim::STATIC_OFFSETS,             HOLD, STAY}, // a power strikes
    {Anim::STATIC,              Anim::STATIC_OFFSETS,             HOLD, STAY}, // a power paints
    {Anim::SCORE_MULTS,         Anim::SCORE_MULTS_OFFSETS,        LOOP, STAY},
    {Anim::SCORE_MULTS,         Anim::SCORE_MULTS_OFFSETS,        LOOP, STAY}, // hex bomb
    {Anim::STATIC,              Anim::STATIC_OFFSETS,             ONCE, STAY}, // the bonus run's swap of colour
    {Anim::STATIC,              Anim::STATIC_OFFSETS,             ONCE, STAY}, // its highlight
    {Anim::STATIC,              Anim::STATIC_OFFSETS,             ONCE, HIDE}, // its pops
    {Anim::STATIC,              Anim::STATIC_OFFSETS,             ONCE, HIDE},
};
// clang-format on

} // namespace

// The state is used as an index unchecked and must lie from 0 to MAX_STATES - 1. Idles lead back
// to STATE_STATIC, for example, while pops lead to GOTO_STATE_INVISIBLE.
int Block::getStateGoto(int state) { return STATES[state].next; }

Block::Block(BoardCells& board, int position, int color) : mPos(position), mColor(color), mBoard(&board)
{
    // Colours index the frame tables and so are never -1; the mark makes the first use of each
    // state fetch its frames.
    mAnimationColor.fill(-1);
}

void Block::init()
{
    touchable = false;
    mSprite = addChild(create<Container>());
    mBlockLayer = mSprite->addChild(create<Container>());
    mOverlayLayer = mSprite->addChild(create<Container>());
    mCounterLayer = mSprite->addChild(create<Container>());
    // Comes last because it needs the layers: the clip goes into mBlockLayer, and mSprite is shown
    // or hidden.
    reset(mPos, mColor);
}

void Block::reset(int position, int color)
{
    mPos = position;
    mRemove = mScoreMult = mHexBomb = mFinalPosition = false;
    mPortalsTaken.reset();
    doFinishedFalling();
    // Sets mColor as well, so it must come before isBadBlock() examines this block.
    setAnimState(STATE_STATIC, Anim::FPS, 0, color);
    if (BoardLogic::isBadBlock(*this))
        hideOilOverlayImg();
    hide(mHexBombUnderlay);
    // Holes and invisible obstacles remain blocks with a state and colour; only their sprite is
    // hidden.
    mSprite->visible = color != BoardConstants::COLOR_HOLE && color != BoardConstants::COLOR_INVIS_OBSTACLE;
}

// Exchanges what the two cells hold while each block keeps its own mPos. The colours go through
// setAnimState() so that the clips change with them, which is why the colour of a is saved first.
void Block::swapBlocks(Block& a, Block& b)
{
    const int colorOfA = a.mColor;
    a.setAnimState(STATE_STATIC, Anim::FPS, 0, b.mColor);
    b.setAnimState(STATE_STATIC, Anim::FPS, 0, colorOfA);
    std::swap(a.mSprite->visible, b.mSprite->visible);
    std::swap(a.mFallDelay, b.mFallDelay);
    std::swap(a.mRemove, b.mRemove);
    std::swap(a.mResolveViaPortal, b.mResolveViaPortal);
    std::swap(a.mPortalsTaken, b.mPortalsTaken);
    std::swap(a.mScoreMult, b.mScoreMult);
    std::swap(a.mHexBomb, b.mHexBomb);
    for (Block* block : {&a, &b}) {
        block->mSprite->alpha = 1;
        hide(block->mHexBombUnderlay);
        // Both blocks were put into STATE_STATIC above, so the special looks must be set again
        // from the exchanged flags. If both flags are set, the hex bomb comes last and stays.
        if (block->mScoreMult)
            block->setAnimState(STATE_SCORE_MULT, Anim::FPS, 0, block->mColor);
        if (block->mHexBomb)
            block->setAnimState(STATE_HEX_BOMB, Anim::FPS, 0, block->mColor);
    }
}

void Block::remove()
{
    mRemove = true;
    hide();
}

void Block::unhide()
{
    mSprite->visible = true;
    mRemove = false;
}

// The two lists run in parallel, one entry in each for every leg of the fall, and must be changed
// together. Note that the target comes first.
void Block::addResolvePos(int to, int from)
{
    mResolveTo.push_back(to);
    mResolveFrom.push_back(from);
}

// Legs are used up from the front: with 12 to 19 and 19 to 26 waiting, only 19 to 26 is left.
// Empty lists stay as they are.
void Block::dropResolvePos()
{
    for (std::vector<int>* legs : {&mResolveTo, &mResolveFrom})
        if (!legs->empty())
            legs->erase(legs->begin());
}

void Block::clearResolvePositions()
{
    mResolveTo.clear();
    mResolveFrom.clear();
}

// Ends the fall but leaves mPortalsTaken alone; reset() clears that by itself.
void Block::doFinishedFalling()
{
    clearResolvePositions();
    mBlocksToFall = mFallDelay = mResolveAboveBoard = 0;
    mResolveViaPortal = false;
}

Ref<GameSprite> Block::setAnimState(int state, double fps, double delay, int color)
{
    const BoardScreen& screen = mBoard->mScreen;
    if (screen.autoTesting)
        fps /= BoardConstants::AUTO_TEST_TIME_MOD;
    // A delayed change is only noted: mState, mColor and the visible clip stay as they are. There
    // is room for one, so a second delayed call replaces the first.
    if (delay > 0) {
        mNextState = state;
        mNextStateDelay = delay;
        mNextStateFPS = fps;
        mNextStateColor = color;
        return nullptr;
    }

    // State and colour are set before the test for pictures, because the rules read them on a
    // board without any.
    const auto before = static_cast<std::size_t>(std::exchange(mState, state)), now = static_cast<std::size_t>(state);
    mColor = color;
    if (!screen.pictures)
        return nullptr;
    if (before != now)
        hide(mAnimations[before]);

    // A clip is kept for the next time; in another colour it takes on other frames.
    const StateLook& look = STATES[now];
    Ref<GameSprite>& clip = mAnimations[now];
    if (mAnimationColor[now] != color) {
        const auto frames = screen.frames(look.frames[static_cast<std::size_t>(color)]);
        // The clip's recorded colour is left unchanged here, so the next call with the missing
        // colour looks for frames again, and one with the old colour can show the clip at once.
        if (frames.empty()) {
            hide(clip);
            return nullptr;
        }
        if (clip) {
            clip->swapAnimationWithTextures(frames, fps, {}, look.mode);
            clip->readjustSize();
        } else {
            clip = mBlockLayer->addChild(
                create<GameSprite>(frames, fps, Listener(this, &Block::finishedAnimating), look.mode));
            screen.run(clip);
        }
        mAnimationColor[now] = color;
    } else {
        // The clip exists here, since its colour is recorded only after it was made. Stopping it
        // first lets a repeated state play again.
        clip->stop();
        clip->setFps(fps);
    }
    clip->play();
    clip->visible = true;
    // Offsets differ by colour as well as state, so the place is set on every call, for a reused
    // clip too.
    const Point place = look.offsets[static_cast<std::size_t>(color)];
    clip->setPosition(place.x, place.y);
    if (state == STATE_HEX_BOMB)
        showHexBombUnderlay();
    return clip;
}

void Block::finishedAnimating() { mBoard->mScreen.blockFinishedAnimating(this); }

// Measures the static clip whatever the present state, so the size does not change with the
// animation. It is empty as long as no static clip has been made.
Rectangle Block::getStaticBounds() const
{
    const Ref<GameSprite>& clip = mAnimations[STATE_STATIC];
    return clip ? Rectangle{0, 0, clip->width(), clip->height()} : Rectangle();
}

// Both directions share one edge at top + sStageOffsetY. With top 300 and an offset of 20, upwards
// runs from -20 over a height of 340 and ends at 320, which is where the other rectangle begins.
void Block::setClip(int position, bool upwards)
{
    const double top = mBoard->getBlockInitPosition(position).y;
    const double left = -Config::sStageOffsetX, width = Config::sGameWidthScreen;
    if (upwards)
        setClipRect(Rectangle{left, -Config::sStageOffsetY, width, top + 2 * Config::sStageOffsetY});
    else
        setClipRect(Rectangle{left, top + Config::sStageOffsetY, width, Config::sGameHeightScreen - top});
}

void Block::onDispose()
{
    // The board is not owned, only forgotten. After this, setAnimState(), setClip() and
    // finishedAnimating() must not be called, as they go through mBoard without a test.
    mBoard = nullptr;
    KSClipSprite::onDispose();
}
