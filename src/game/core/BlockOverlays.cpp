// What is laid over and under a block.
#include "framework/assets/Ids.h"
#include "framework/graphics/Animator.h"
#include "game/core/Block.h"
#include "game/core/BoardAnimConstants.h"
#include "game/core/BoardLogic.h"

using Anim = BoardAnimConstants;

namespace {

const std::string COUNTER_FONT = std::to_string(Ids::FONT_MOSSROUNDSTROKE144_ID); // fonts are registered by number
const std::string LABEL_FONT = std::to_string(Ids::FONT_MOSSROUND56_ID);
// The number stands in the middle of the trap's badge, and two digits shrink to its width.
constexpr double BADGE_WIDTH = 23, COUNTER_HEIGHT = 40, COUNTER_SIZE = 23;
constexpr Point BADGE_CENTRE = {9, 15}; // from where a number begins
constexpr double LABEL_BOX = 100;

// The colour must be an index of the table: a negative one would turn into a huge size_t.
Point ofColor(const Anim::Offsets& offsets, int color) { return offsets[static_cast<std::size_t>(color)]; }

} // namespace

// The clip is kept, only stopped and made invisible, so that playOverlay() can use it again. Null
// is fine: that overlay has not been needed yet.
void Block::hide(const Ref<GameSprite>& clip)
{
    if (clip) {
        clip->stop();
        clip->visible = false;
    }
}

// Most overlays are placed from the corner of the picture at rest, whatever state the block shows
// just now. Until the static clip has been made, the offsets count from a default Point.
Point Block::staticPlace() const
{
    const Ref<GameSprite>& clip = mAnimations[STATE_STATIC];
    return clip ? Point{clip->x, clip->y} : Point();
}

// Plays a clip, which is made when it is first needed. One that plays once hides at its end.
void Block::playOverlay(Ref<GameSprite>& clip, Container& layer, const KSFrameClip::Frames& frames, double fps,
                        KSFrameClip::AnimState mode, Point place, Depth depth)
{
    // Without frames the clip stays as it was, which may be null. Callers that touch the clip
    // afterwards therefore test it first.
    if (frames.empty())
        return;
    // PLAY_ONCE_AND_HOLD doesn't count here: the glow stays on its last frame until hideGlow().
    const bool hides = mode == KSFrameClip::ANIM_STATE_PLAY_ONCE;
    if (clip) {
        // A clip that exists keeps the layer and depth it was made with; both arguments matter
        // only the first time.
        clip->swapAnimationWithTextures(frames, fps, {}, mode, false, hides);
        clip->readjustSize();
        clip->play();
    } else {
        // Only a new clip is handed to the screen to run. One that is used again is running there
        // already and just gets new frames.
        clip = create<GameSprite>(frames, fps, Listener(), mode, false, hides);
        layer.addChildAt(clip, depth == Behind ? 0 : layer.numChildren());
        mBoard->mScreen.run(clip);
    }
    clip->visible = true;
    clip->setPosition(place.x, place.y);
}

// The glow follows the clip of the present state, not the one at rest, so it needs that clip to
// exist. The test for a standard block comes before mColor picks an entry of GLOWS.
void Block::showGlow()
{
    const Ref<GameSprite>& shown = mAnimations[static_cast<std::size_t>(mState)];
    if (BoardLogic::isStandardBlock(*this) && shown)
        playOverlay(mGlow, *mBlockLayer, mBoard->mScreen.frames(Anim::GLOWS[static_cast<std::size_t>(mColor)]),
                    Anim::FPS / 2, KSFrameClip::ANIM_STATE_PLAY_ONCE_AND_HOLD,
                    Point{shown->x, shown->y} + ofColor(Anim::GLOW_OFFSETS, mColor), Behind);
}

void Block::showHexBombUnderlay()
{
    playOverlay(mHexBombUnderlay, *mBlockLayer, mBoard->mScreen.frames("hex_bomb_overlay"), Anim::HEX_BOMB_UNDERLAY_FPS,
                KSFrameClip::ANIM_STATE_LOOP, staticPlace() + ofColor(Anim::HEX_BOMB_UNDERLAY_OFFSETS, mColor), Behind);
    // All colours share the same frames and differ by the tint. It is set on each call, because
    // the block may have changed its colour since the clip was made.
    if (mHexBombUnderlay) {
        mHexBombUnderlay->alpha = 0.7;
        mHexBombUnderlay->color = BoardConstants::blockColorVal(mColor);
    }
}

void Block::showPowerOverlay(bool loop, double fps)
{
    // An overlay that is already visible plays on without a restart, so repeated calls do no harm.
    // A new loop or fps thus takes effect only after the overlay has been hidden.
    if (!mPowerOverlay || !mPowerOverlay->visible)
        playOverlay(mPowerOverlay, *mOverlayLayer, mBoard->mScreen.frames("power_hilight"), fps,
                    loop ? KSFrameClip::ANIM_STATE_LOOP : KSFrameClip::ANIM_STATE_PLAY_ONCE,
                    staticPlace() + ofColor(Anim::POWER_OVERLAY_OFFSETS, mColor));
}

// Same frames and offsets as the power overlay, but a clip of its own, so that either can be
// hidden without the other.
void Block::showHexBombHighlight()
{
    if (!mHexBombHighlight || !mHexBombHighlight->visible)
        playOverlay(mHexBombHighlight, *mOverlayLayer, mBoard->mScreen.frames("power_hilight"),
                    BoardConstants::POWER_OVERLAY_FPS, KSFrameClip::ANIM_STATE_LOOP,
                    staticPlace() + ofColor(Anim::POWER_OVERLAY_OFFSETS, mColor));
}

void Block::addOilOverlayImg(int turns)
{
    // Turns count from 1 and the tables from 0: with 1 turn left, entry 0 is used. The check keeps
    // the index within MAX_OIL_TURNS entries.
    if (BoardLogic::isBadBlock(*this) || turns < 1 || turns > Anim::MAX_OIL_TURNS)
        return;
    const auto index = static_cast<std::size_t>(turns - 1);
    // The picture is exchanged only when the image differs or there is none. After a missing
    // texture the pointer stays null, so the next call tries again.
    if (const int image = Anim::OIL_IMG_OVERLAY_IDS[index]; image != mOilCurrentImgId || !mOilOverlayImg) {
        if (mOilOverlayImg)
            mOilOverlayImg->removeFromParent(true);
        mOilOverlayImg = nullptr;
        mOilCurrentImgId = image;
        const BoardPictures* pictures = mBoard->mScreen.pictures;
        const Ref<Texture> texture = pictures && image >= 0 ? pictures->getTextureByID(image) : nullptr;
        if (!texture)
            return;
        // The oil goes in at the index of the power overlay and pushes it up: if that was child 2,
        // the oil becomes 2 and the overlay 3. A power overlay made later is added at the end, so
        // it lies above as well.
        const int behindPower =
            mPowerOverlay ? mOverlayLayer->childIndex(mPowerOverlay.get()) : mOverlayLayer->numChildren();
        mOilOverlayImg = mOverlayLayer->addChildAt(create<Image>(texture), behindPower);
    }
    // Also done for a picture that stays, since each number of turns has its own offset and alpha,
    // even where two share an image.
    const Point place = staticPlace() + Anim::OIL_OVERLAY_OFFSETS[index];
    mOilOverlayImg->setPosition(place.x, place.y);
    mOilOverlayImg->alpha = Anim::OIL_ALPHA[index];
    mOilOverlayImg->visible = true;
}

void Block::hideOilOverlayImg()
{
    if (mOilOverlayImg)
        mOilOverlayImg->visible = false;
}

void Block::addColorSwapAnim(int color, const KSFrameClip::Frames& frames)
{
    playOverlay(mColorSwap, *mOverlayLayer, frames, Anim::COLOR_SWAP_FPS, KSFrameClip::ANIM_STATE_PLAY_ONCE,
                staticPlace() + Anim::COLOR_SWAP_OFFSET);
    // Tinted with the colour that was passed in, which need not be the block's mColor.
    if (mColorSwap)
        mColorSwap->color = BoardConstants::blockColorVal(color);
}

void Block::addEggCrackAnim(const KSFrameClip::Frames& frames)
{
    playOverlay(mEggCrack, *mOverlayLayer, frames, Anim::EGG_CRACK_FPS, KSFrameClip::ANIM_STATE_PLAY_ONCE,
                staticPlace() + Anim::EGG_CRACK_OFFSET);
}

void Block::setCounterVal(int value)
{
    // The value is stored before anything is drawn, so the count is right on a board without
    // pictures too. At 0 the old number stays on show until hideCounter() or addCounterPopAnim()
    // takes it away.
    mCounterVal = std::max(value, 0);
    if (mCounterVal == 0 || !mBoard->mScreen.pictures)
        return;
    // Glint and number are made together, so whoever finds mCounterAnim may use mCounterTextField
    // without a test.
    if (!mCounterAnim) {
        const auto frames = mBoard->mScreen.frames(Anim::COUNTER_GLINT_IDS);
        if (frames.empty())
            return;
        mCounterAnim = mCounterLayer->addChild(create<GameSprite>(frames, Anim::FPS * 2));
        mCounterAnim->pause();
        mBoard->mScreen.run(mCounterAnim);
        mCounterTextField =
            mCounterLayer->addChild(create<TextField>(BADGE_WIDTH, COUNTER_HEIGHT, "", COUNTER_FONT, COUNTER_SIZE));
        mCounterTextField->setAutoScale(true);
    }
    const Point glint = staticPlace() + Anim::COUNTER_ANIM_OFFSET;
    mCounterAnim->setPosition(glint.x, glint.y);
    mCounterAnim->visible = mCounterTextField->visible = true;
    mCounterTextField->setText(std::to_string(mCounterVal));
    animateCounterTextField(false);
}

// Changes only the text. mCounterVal keeps the real number.
void Block::setCounterPotentialVal(int value, bool enlarge)
{
    if (!mCounterTextField)
        return;
    mCounterTextField->setText(std::to_string(std::max(value, 0)));
    animateCounterTextField(enlarge);
}

void Block::animateCounterTextField(bool enlarge)
{
    if (!mCounterTextField)
        return;
    // A running tween would go on changing the scale that is set below, so it is removed first.
    const Ref<Juggler>& juggler = mBoard->mScreen.juggler;
    if (juggler)
        juggler->removeTweens(mCounterTextField.get());
    // Puts the middle of the field on the middle of the badge: (9, 15) less half of 23 x 40 is
    // (-2.5, -5) from the text offset.
    const Point place =
        staticPlace() + Anim::COUNTER_TEXT_OFFSET + BADGE_CENTRE - Point{BADGE_WIDTH / 2, COUNTER_HEIGHT / 2};
    mCounterTextField->setPosition(place.x, place.y);
    mCounterTextField->setScale(1);
    if (enlarge && juggler)
        Animator::animate(Animator::ANIMATE_SCALE_CENTERED, mCounterTextField, -1, -1, 1.5, {}, {}, "easeOutBack", 0.5,
                          0, juggler);
}

void Block::addCounterPopAnim()
{
    const double fps = mBoard->mScreen.autoTesting ? Anim::FPS / BoardConstants::AUTO_TEST_TIME_MOD : Anim::FPS;
    playOverlay(mCounterPopAnim, *mCounterLayer, mBoard->mScreen.frames(Anim::COUNTER_POP_IDS), fps,
                KSFrameClip::ANIM_STATE_PLAY_ONCE, staticPlace() + Anim::COUNTER_ANIM_POP_OFFSET);
    // mPos is read when the callback runs, not when the pop begins.
    if (mCounterPopAnim)
        mCounterPopAnim->addCallback(1, Callback<>(this, &Block::finishedRemoveAnimation));
    // The number goes at once, while the pop, a separate clip on the same layer, plays on.
    hideCounter();
}

void Block::hideCounter()
{
    if (mCounterAnim)
        mCounterAnim->visible = mCounterTextField->visible = false;
}

void Block::finishedRemoveAnimation() { mBoard->mScreen.doBlockFinishedRemoveAnimation(mPos); }

void Block::editor_toggleRandom()
{
    mEditorRandom = !mEditorRandom;
    // Only the picture is hidden; colour and content stay and show again on the next toggle. The
    // label hangs on mSprite, not on mBlockLayer, or it would vanish with the picture.
    mBlockLayer->visible = !mEditorRandom;
    if (!mEditorLabel) {
        mEditorLabel = mSprite->addChild(create<TextField>(LABEL_BOX, LABEL_BOX, "?", LABEL_FONT, 60, 0xFF0000));
        mEditorLabel->setAutoSize(AutoSize::Both);
        mEditorLabel->setPosition(30, 30);
    }
    mEditorLabel->visible = mEditorRandom;
}

void Block::editor_toggleEmpty()
{
    if (mRemove)
        unhide();
    else
        remove();
}
