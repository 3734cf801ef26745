// What is laid over and under a block.
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/graphics/Animator.h"
#include "game/view/Block.h"
#include "game/view/BoardAnimConstants.h"
#include "game/view/BoardCells.h"

using Anim = BoardAnimConstants;

namespace {

const std::string COUNTER_FONT = std::to_string(Ids::FONT_MOSSROUNDSTROKE144_ID); // fonts are registered by number
const std::string LABEL_FONT = std::to_string(Ids::FONT_MOSSROUND56_ID);
// The number stands in the middle of the trap's badge, and two digits shrink to its width.
constexpr double BADGE_WIDTH = 23, COUNTER_HEIGHT = 40, COUNTER_SIZE = 23;
constexpr Point BADGE_CENTRE = {9, 15}; // from where a number begins
constexpr double LABEL_BOX = 100;

// Those that a clip has already aren't sought again.
KSFrameClip::Frames framesFor(const Ref<GameSprite>& clip, std::string_view prefix)
{
    // No frames for an existing clip means that it keeps its own; playOverlay counts on this.
    return clip ? KSFrameClip::Frames() : BoardScreen::frames(prefix);
}

// The colour is used as an index unchecked, so it must be one that the table has.
Point ofColor(const Anim::Offsets& offsets, int color) { return offsets[static_cast<std::size_t>(color)]; }

} // namespace

void Block::hide(const Ref<GameSprite>& clip)
{
    // The clip is kept for its next use. Unlike the public hide(), this leaves the rest of the
    // block visible.
    if (clip) {
        clip->stop();
        clip->visible = false;
    }
}

Point Block::staticPlace() const
{
    // Overlays are placed from here when they are shown, so the static state has to be played
    // first, as show() does. Before that the place is the origin.
    const Ref<GameSprite>& clip = mAnimations[STATE_STATIC];
    return clip ? Point{clip->x, clip->y} : Point();
}

// Plays a clip, which is made when it is first needed. One that plays once hides at its end.
void Block::playOverlay(Ref<GameSprite>& clip, Container& layer, const KSFrameClip::Frames& frames, double fps,
                        KSFrameClip::AnimState mode, Point place, Depth depth)
{
    // Empty frames end the call only if there is no clip yet; otherwise they ask for the old
    // pictures again.
    if (frames.empty() && !clip)
        return;
    const bool hides = mode == KSFrameClip::ANIM_STATE_PLAY_ONCE;
    if (clip) {
        clip->stop();
        // Speed goes by the screen's time unit: 30 frames a second become 60 at a unit of 0.5.
        // Whether the clip hides at its end is set anew too, as the mode may differ from the last
        // use.
        clip->swapAnimationWithTextures(frames, fps / mBoard->mScreen.timeUnit, {}, mode, false, hides);
        clip->readjustSize();
        clip->play();
    } else {
        // Depth counts only here, when the clip is made; a reused clip stays where it is in its
        // layer.
        clip = mBoard->mScreen.addClip(layer, frames, fps, mode, depth == Behind ? 0 : -1);
        clip->setHideOnComplete(hides);
    }
    clip->visible = true;
    clip->setPosition(place.x, place.y);
}

void Block::showGlow()
{
    // Placed by the clip now seen, not by the picture at rest, so setAnimState calls this after
    // playState has set mState. The frames are looked up on each call because they differ by
    // colour.
    const Ref<GameSprite>& shown = mAnimations[static_cast<std::size_t>(mState)];
    if (mCell.isStandardBlock() && shown)
        playOverlay(mGlow, *mBlockLayer, BoardScreen::frames(Anim::GLOWS[static_cast<std::size_t>(mCell.mColor)]),
                    Anim::FPS / 2, KSFrameClip::ANIM_STATE_PLAY_ONCE_AND_HOLD,
                    Point{shown->x, shown->y} + ofColor(Anim::GLOW_OFFSETS, mCell.mColor), Behind);
}

void Block::showMarkUnderlay()
{
    const std::string_view pictures = Anim::MARK_UNDERLAYS[static_cast<std::size_t>(mCell.mMark)];
    if (pictures.empty())
        return;
    // mUnderlayMark names the mark whose pictures the clip holds. The same mark again passes no
    // frames, another one swaps them. A mark without pictures has returned above and leaves the
    // note as it was.
    const bool isNew = std::exchange(mUnderlayMark, mCell.mMark) != mCell.mMark;
    playOverlay(mMarkUnderlay, *mBlockLayer, isNew ? BoardScreen::frames(pictures) : KSFrameClip::Frames(),
                Anim::MARK_UNDERLAY_FPS, KSFrameClip::ANIM_STATE_LOOP,
                staticPlace() + ofColor(Anim::MARK_UNDERLAY_OFFSETS, mCell.mColor), Behind);
    // There is still no clip if the pictures couldn't be found. The tint is set every time, since
    // the cell may have changed colour under the same mark.
    if (mMarkUnderlay) {
        mMarkUnderlay->alpha = 0.7;
        mMarkUnderlay->color = BoardConstants::blockColorVal(mCell.mColor);
    }
}

void Block::showPowerOverlay()
{
    // An overlay already in sight is left alone, or repeated calls would keep starting its loop
    // from the beginning.
    if (!mPowerOverlay || !mPowerOverlay->visible)
        playOverlay(mPowerOverlay, *mOverlayLayer, framesFor(mPowerOverlay, "power_hilight"),
                    BoardConstants::POWER_OVERLAY_FPS, KSFrameClip::ANIM_STATE_LOOP,
                    staticPlace() + ofColor(Anim::POWER_OVERLAY_OFFSETS, mCell.mColor));
}

void Block::showHexBombHighlight()
{
    // It has the same pictures and place as the power overlay but a clip of its own, so that
    // hiding one doesn't take away the other.
    if (!mHexBombHighlight || !mHexBombHighlight->visible)
        playOverlay(mHexBombHighlight, *mOverlayLayer, framesFor(mHexBombHighlight, "power_hilight"),
                    BoardConstants::POWER_OVERLAY_FPS, KSFrameClip::ANIM_STATE_LOOP,
                    staticPlace() + ofColor(Anim::POWER_OVERLAY_OFFSETS, mCell.mColor));
}

void Block::showOil(int layers)
{
    // Oil is seen at exactly the full number of layers; any other count, 0 included, hides it.
    const bool isCovered = mCell.isStandardBlock() && layers == Anim::MAX_OIL_TURNS;
    if (isCovered && !mOilOverlayImg)
        if (const Ref<Texture> texture = AssetManager::getTextureByID(Ids::IMG_CORE_OIL_OVERLAY_1_ID))
            mOilOverlayImg = mOverlayLayer->addChildAt(create<Image>(texture), 0);
    // Blocks that were never covered have no image, which makes showOil(0) cheap to call on every
    // drop or pop.
    if (!mOilOverlayImg)
        return;
    const Point place =
        staticPlace() + (mCell.isCounterBlock() ? Anim::OIL_OVERLAY_TRAPPED_OFFSET : Anim::OIL_OVERLAY_OFFSET);
    mOilOverlayImg->setPosition(place.x, place.y);
    mOilOverlayImg->visible = isCovered;
}

void Block::addColorSwapAnim()
{
    playOverlay(mColorSwap, *mOverlayLayer, framesFor(mColorSwap, "pet4_power"), Anim::COLOR_SWAP_FPS,
                KSFrameClip::ANIM_STATE_PLAY_ONCE, staticPlace() + Anim::COLOR_SWAP_OFFSET);
    // The tint comes from the cell as it is now, so the new colour has to be in mCell before the
    // call.
    if (mColorSwap)
        mColorSwap->color = BoardConstants::blockColorVal(mCell.mColor);
}

void Block::addEggCrackAnim()
{
    // The cell isn't looked at, so the caller decides when this fits. The clip hides at its end
    // and is kept for another time.
    playOverlay(mEggCrack, *mOverlayLayer, mEggCrack ? KSFrameClip::Frames() : BoardScreen::frames(Anim::EGG_CRACK_IDS),
                Anim::EGG_CRACK_FPS, KSFrameClip::ANIM_STATE_PLAY_ONCE, staticPlace() + Anim::EGG_CRACK_OFFSET);
}

void Block::setCounterVal(int value)
{
    // Stored even when no badge is shown. Negative values become 0, and the value has to fit into
    // 16 bits.
    mCell.mCounterVal = static_cast<std::int16_t>(std::max(value, 0));
    if (!mCell.isCounterBlock())
        return;
    // Glint and number are made together or not at all, so a test of mCounterAnim answers for
    // both.
    if (!mCounterAnim) {
        const auto frames = BoardScreen::frames(Anim::COUNTER_GLINT_IDS);
        if (frames.empty())
            return;
        mCounterAnim =
            mBoard->mScreen.addClip(*mCounterLayer, frames, Anim::FPS * 2, KSFrameClip::ANIM_STATE_PLAY_ONCE);
        // The glint stands still until someone plays it through counterAnim().
        mCounterAnim->pause();
        mCounterTextField =
            mCounterLayer->addChild(create<TextField>(BADGE_WIDTH, COUNTER_HEIGHT, "", COUNTER_FONT, COUNTER_SIZE));
        mCounterTextField->setAutoScale(true);
    }
    const Point glint = staticPlace() + Anim::COUNTER_ANIM_OFFSET;
    mCounterAnim->setPosition(glint.x, glint.y);
    mCounterAnim->visible = mCounterTextField->visible = true;
    // Forces the next call through. Had a path already shown a potential 3, setting the value 3
    // would otherwise count as no change, and the number would keep its old place and size.
    mPotentialVal = -1;
    setCounterPotentialVal(value, false);
}

void Block::setCounterPotentialVal(int value, bool enlarge)
{
    // Asking for the number already shown does nothing, so an enlargement under way isn't started
    // again. Without a text field mPotentialVal stays untouched.
    if (!mCounterTextField || std::exchange(mPotentialVal, value) == value)
        return;
    mCounterTextField->setText(std::to_string(std::max(value, 0)));
    animateCounterTextField(enlarge);
}

void Block::animateCounterTextField(bool enlarge)
{
    const Ref<Juggler>& juggler = mBoard->mScreen.juggler;
    // A running tween would go on changing the field, so it is removed before place and size are
    // reset.
    juggler->removeTweens(mCounterTextField.get());
    // The field is placed by its corner: (9, 15) less half the box, (11.5, 20), gives (-2.5, -5)
    // from where the number begins, which puts the middle of the box on the badge's centre.
    const Point place =
        staticPlace() + Anim::COUNTER_TEXT_OFFSET + BADGE_CENTRE - Point{BADGE_WIDTH / 2, COUNTER_HEIGHT / 2};
    mCounterTextField->setPosition(place.x, place.y);
    mCounterTextField->setScale(1);
    if (enlarge)
        Animator::animate(Animator::ANIMATE_SCALE_CENTERED, mCounterTextField, -1, -1, 1.5, {}, {}, "easeOutBack", 0.5,
                          0, juggler);
}

void Block::addCounterPopAnim(Callback<> onEnd)
{
    playOverlay(mCounterPopAnim, *mCounterLayer,
                mCounterPopAnim ? KSFrameClip::Frames() : BoardScreen::frames(Anim::COUNTER_POP_IDS), Anim::FPS,
                KSFrameClip::ANIM_STATE_PLAY_ONCE, staticPlace() + Anim::COUNTER_ANIM_POP_OFFSET);
    // Without pictures there is no clip to wait for, so the callback runs at once and whatever
    // waits for it goes on.
    if (mCounterPopAnim)
        mCounterPopAnim->addCallback(1, std::move(onEnd));
    else
        onEnd();
    hideCounter();
}

void Block::hideCounter()
{
    if (mCounterAnim)
        mCounterAnim->visible = mCounterTextField->visible = false;
}

void Block::editor_showRandom(bool random)
{
    mBlockLayer->visible = !random;
    if (!mEditorLabel) {
        // Put in just below the counter layer, so that a trap's number stays on top of the label.
        mEditorLabel = mSprite->addChildAt(create<TextField>(LABEL_BOX, LABEL_BOX, "", LABEL_FONT, 60, 0xFF0000),
                                           mSprite->childIndex(mCounterLayer.get()));
        mEditorLabel->setAutoSize(AutoSize::Both);
    }
    const auto mark = static_cast<std::size_t>(mCell.mMark);
    // The mark's value is its index in MARK_CODES. Value 0 takes no character and leaves a plain
    // "?", while 2 adds the character at index 2.
    mEditorLabel->setText("?" + std::string(MARK_CODES.substr(mark, mark > 0 ? 1 : 0)));
    const Rectangle still = getStaticBounds();
    // Centred after the text is set, as the label's size follows its text: a picture 80 wide and a
    // label 30 wide give x = 25.
    mEditorLabel->setPosition((still.width - mEditorLabel->width()) / 2, (still.height - mEditorLabel->height()) / 2);
    mEditorLabel->visible = random;
}
