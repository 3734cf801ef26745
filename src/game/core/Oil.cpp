#include "game/core/Oil.h"

#include "game/core/BoardAnimConstants.h"

FIELDS(Oil, Container, FIELD(mBrightness))

namespace {

constexpr double HIGHLIGHT_SECONDS = 0.5; // up, and the same down again
constexpr double HIGHLIGHT_BRIGHTNESS = 0.2;

std::size_t indexOf(int turns) { return static_cast<std::size_t>(turns - 1); }

} // namespace

void Oil::init()
{
    touchable = false;
    reset(mPos);
}

void Oil::reset(int position)
{
    mPos = position;
    visible = true;
    setState(STATE_ACTIVE, 1);
    setState(STATE_REMOVED, 0);
    mBrightness = 0;
    mHighlightDelay = -1;
}

void Oil::setState(State state, int turns)
{
    mState = state;
    mTurns = turns;
    if (state == STATE_ACTIVE)
        setNewImage(turns);
    if (mImg)
        mImg->visible = state != STATE_REMOVED; // flagged oil is seen until its block has popped
}

void Oil::setNewImage(int turns)
{
    if (!mScreen.pictures)
        return;
    if (const int image = BoardAnimConstants::OIL_IMG_IDS[indexOf(turns)]; image != mImgId) {
        if (mImg)
            mImg->removeFromParent(true);
        const Ref<Texture> texture = mScreen.pictures->getTextureByID(image);
        mImg = texture ? addChildAt(create<Image>(texture), 0) : nullptr;
        mImgId = image;
    }
    if (mImg)
        mImg->alpha = BoardAnimConstants::OIL_ALPHA[indexOf(turns)];
}

void Oil::highlight()
{
    if (!mScreen.pictures || !mScreen.juggler || mTurns < 1)
        return;
    if (!mImgFilter) {
        const auto texture = mScreen.pictures->getTextureByID(BoardAnimConstants::OIL_GLOW_IDS[indexOf(mTurns)]);
        if (!texture)
            return;
        mImgFilter = addChild(create<Image>(texture));
    }
    mBrightness = 0;
    mImgFilter->alpha = 0;
    const auto tween = mScreen.juggler->tween(this, HIGHLIGHT_SECONDS, {{"mBrightness", HIGHLIGHT_BRIGHTNESS}});
    tween->repeatCount = 2;
    tween->reverse = true;
    tween->onUpdate = Callback<>(this, &Oil::updateHighlight);
}

void Oil::updateHighlight()
{
    mImgFilter->alpha = mBrightness * 10;
    mImgFilter->brightness = mBrightness + (mTurns == 1 ? 0.25 : 0); // thin oil needs more of it
}
