/*
 * Shows one cell as a set of clips, one per state, of which playState lets one be seen at a time.
 * show() puts the block at rest with new content; setAnimState starts a state and keeps a callback
 * for its end. When a clip completes, finishedAnimating looks up in STATES what follows, then
 * calls that callback. Clips are kept and reused, with mAnimationColor telling which colour's
 * frames they hold.
 */
#include "game/view/Block.h"

#include "configs/Config.h"
#include "game/view/BoardAnimConstants.h"
#include "game/view/BoardCells.h"

FIELDS(Block, KSClipSprite)

using Anim = BoardAnimConstants;

namespace {

// STAYS leaves the clip as it ended, RESTS goes back to the static picture or the mark's loop, and
// GOES hides the whole block.
enum Next { STAYS, RESTS, GOES }; // when the clip has ended
// STATES holds one row per Block::State in the enum's order, because it is indexed by state. Both
// tables in a row are then indexed by the cell's colour.
struct StateLook {
    const Anim::FrameTable& frames;
    const Anim::Offsets& offsets;
    KSFrameClip::AnimState mode;
    Next next;
};

constexpr auto ONCE = KSFrameClip::ANIM_STATE_PLAY_ONCE;
constexpr auto HOLD = KSFrameClip::ANIM_STATE_PLAY_ONCE_AND_HOLD;
constexpr auto LOOP = KSFrameClip::ANIM_STATE_LOOP;

// clang-format off
const StateLook STATES[Block::MAX_STATES] = {
    {Anim::STATIC,              Anim::STATIC_OFFSETS,             ONCE, STAYS}, // static
    {Anim::IDLES,               Anim::IDLES_OFFSETS,              ONCE, RESTS},
    {Anim::PRESS,               Anim::PRESS_OFFSETS,              HOLD, STAYS},
    {Anim::RELEASE,             Anim::RELEASE_OFFSETS,            ONCE, RESTS},
    {Anim::DROP,                Anim::DROP_OFFSETS,               HOLD, STAYS},
    {Anim::POP,                 Anim::POP_OFFSETS,                ONCE, GOES},
    {Anim::STATIC,              Anim::STATIC_OFFSETS,             ONCE, GOES},  // pop by a bomb, a power or lightning
    {Anim::POST_POP_BAD_BLOCKS, Anim::POST_POP_BAD_BLOCK_OFFSETS, ONCE, GOES},
    {Anim::POP_TRAPPED,         Anim::POP_OFFSETS,                ONCE, GOES},
    {Anim::RELEASE,             Anim::RELEASE_OFFSETS,            ONCE, RESTS}, // swap of colour
    {Anim::SCORE_MULTS,         Anim::SCORE_MULTS_OFFSETS,        LOOP, STAYS},
};
// clang-format on

} // namespace

void Block::init()
{
    // Later children lie on top, so the trap's number stays above the overlays, and these above
    // the berry.
    touchable = false;
    mSprite = addChild(create<Container>());
    mBlockLayer = mSprite->addChild(create<Container>());
    mOverlayLayer = mSprite->addChild(create<Container>());
    mCounterLayer = mSprite->addChild(create<Container>());
}

void Block::show(const Cell& cell)
{
    // Read before mCell is replaced; afterwards nothing would tell that an old number has to be
    // hidden.
    const bool wasTrapped = mCell.isCounterBlock();
    mCell = cell;
    // A callback still waiting is dropped without being called.
    mOnEnd = {};
    for (const Ref<GameSprite>& over : {mGlow, mMarkUnderlay, mPowerOverlay, mHexBombHighlight})
        hide(over);
    setScale(1);
    alpha = 1;
    resetClip();
    mSprite->visible = cell.isSeen();
    if (cell.mRemove)
        return hide(mAnimations[std::exchange(mState, STATE_STATIC)]);
    playState(STATE_STATIC); // the place of all others goes by it
    if (cell.mMark != Mark::None)
        playState(STATE_SCORE_MULT);
    mBoard->setBlockPosition(*this);
    if (cell.isCounterBlock())
        setCounterVal(cell.mCounterVal);
    else if (wasTrapped)
        hideCounter();
    if (!cell.isStandardBlock())
        showOil(0);
}

Ref<GameSprite> Block::setAnimState(State state, Callback<> onEnd)
{
    // These ranges rest on the order of State: drop and the pops up to POP_TRAPPED take the oil
    // away, while everything up to drop lets a mark go on shining.
    if (state >= STATE_DROP && state <= STATE_POP_TRAPPED)
        showOil(0);
    const bool shines = mCell.mMark != Mark::None && state <= STATE_DROP;
    if (shines && mState == STATE_SCORE_MULT)
        return nullptr;
    mOnEnd = std::move(onEnd);
    const auto clip = playState(shines ? STATE_SCORE_MULT : state);
    if (state == STATE_PRESS)
        showGlow();
    else
        hide(mGlow);
    // Without a clip no COMPLETE event would come, so the end is played through here: the block
    // rests or hides as its state says, and the caller is told.
    if (!clip)
        finishedAnimating();
    return clip;
}

// A clip is kept for the next time; in another colour it takes on other frames.
Ref<GameSprite> Block::playState(State state)
{
    const auto before = static_cast<std::size_t>(std::exchange(mState, state)), now = static_cast<std::size_t>(state);
    if (before != now)
        hide(mAnimations[before]);
    const BoardScreen& screen = mBoard->mScreen;
    const StateLook& look = STATES[now];
    const double fps = Anim::FPS / screen.timeUnit;
    Ref<GameSprite>& clip = mAnimations[now];
    // The colour is noted only once the clip holds its frames. A match therefore means that the
    // clip exists, which the other branch relies on.
    if (mAnimationColor[now] != mCell.mColor) {
        const auto frames = BoardScreen::frames(look.frames[static_cast<std::size_t>(mCell.mColor)]);
        if (frames.empty()) {
            hide(clip);
            return nullptr;
        }
        if (clip) {
            clip->swapAnimationWithTextures(frames, fps, {}, look.mode);
            clip->readjustSize();
        } else {
            clip = screen.addClip(*mBlockLayer, frames, Anim::FPS, look.mode);
            clip->addEventListener(KSFrameClip::COMPLETE, Listener(this, &Block::finishedAnimating));
        }
        mAnimationColor[now] = mCell.mColor;
    } else {
        clip->stop();
        clip->setFps(fps);
    }
    clip->play();
    clip->visible = true;
    const Point place = look.offsets[static_cast<std::size_t>(mCell.mColor)];
    clip->setPosition(place.x, place.y);
    if (state == STATE_SCORE_MULT)
        showMarkUnderlay();
    return clip;
}

void Block::finishedAnimating()
{
    const Next next = STATES[mState].next;
    if (next == RESTS)
        playState(mCell.mMark == Mark::None ? STATE_STATIC : STATE_SCORE_MULT);
    else if (next == GOES)
        hide();
    // The callback is taken out before it runs, so it can start a new state with a callback of its
    // own, which isn't wiped afterwards.
    std::exchange(mOnEnd, {})();
}

Rectangle Block::getStaticBounds() const
{
    const Ref<GameSprite>& clip = mAnimations[STATE_STATIC];
    return clip ? Rectangle{0, 0, clip->width(), clip->height()} : Rectangle();
}

void Block::setClip(int position, bool upwards)
{
    // Both cuts meet at top + sStageOffsetY. With top 300 and an offset of 20, the upper part runs
    // from -20 over a height of 340 to 320, and the lower part begins at 320.
    const double top = mBoard->getBlockInitPosition(position).y;
    const double left = -Config::sStageOffsetX, width = Config::sGameWidthScreen;
    if (upwards)
        setClipRect(Rectangle{left, -Config::sStageOffsetY, width, top + 2 * Config::sStageOffsetY});
    else
        setClipRect(Rectangle{left, top + Config::sStageOffsetY, width, Config::sGameHeightScreen - top});
}

void Block::onDispose()
{
    // The board is not owned. Whatever reaches through mBoard, such as playState, must not be
    // called after this.
    mBoard = nullptr;
    KSClipSprite::onDispose();
}
