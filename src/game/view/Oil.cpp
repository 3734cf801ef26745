/*
 * Shows the layers on a cell with one picture chosen by their number, and lays a second one over
 * it for the highlight. highlight moves mBrightness with a tween, and updateHighlight carries each
 * value over to that second picture.
 */
#include "game/view/Oil.h"

#include "framework/assets/AssetManager.h"
#include "game/view/BoardAnimConstants.h"

// mBrightness must be listed, since the tween in highlight finds it by this name.
FIELDS(Oil, Container, FIELD(mBrightness))

namespace {

constexpr double HIGHLIGHT_SECONDS = 0.5; // up, and the same down again
constexpr double HIGHLIGHT_BRIGHTNESS = 0.2;

// Needs at least 1; 0 would wrap round to a huge index.
std::size_t indexOf(int turns) { return static_cast<std::size_t>(turns - 1); }

} // namespace

void Oil::init()
{
    touchable = false;
    // Creates the picture, which the next call only hides.
    setTurns(1); // as large as it will be
    setTurns(0);
}

void Oil::setTurns(int turns)
{
    mTurns = turns;
    if (turns > 0) {
        // The picture is replaced only when the image changes; the alpha is set each time.
        if (const int image = BoardAnimConstants::OIL_IMG_IDS[indexOf(turns)]; std::exchange(mImgId, image) != image) {
            if (mImg)
                mImg->removeFromParent(true);
            const Ref<Texture> texture = AssetManager::getTextureByID(image);
            mImg = texture ? addChildAt(create<Image>(texture), 0) : nullptr;
        }
        if (mImg)
            mImg->alpha = BoardAnimConstants::OIL_ALPHA[indexOf(turns)];
    }
    if (mImg)
        mImg->visible = turns > 0;
}

void Oil::highlight(double delay)
{
    if (mTurns < 1)
        return;
    if (!mImgFilter) {
        const auto texture = AssetManager::getTextureByID(BoardAnimConstants::OIL_GLOW_IDS[indexOf(mTurns)]);
        if (!texture)
            return;
        mImgFilter = addChild(create<Image>(texture));
    }
    // A new highlight replaces a running one and starts again from dark.
    mScreen.juggler->removeTweens(this);
    mBrightness = 0;
    mImgFilter->alpha = 0;
    const auto tween = mScreen.juggler->tween(this, HIGHLIGHT_SECONDS, {{"mBrightness", HIGHLIGHT_BRIGHTNESS}});
    tween->delay = delay;
    tween->repeatCount = 2;
    tween->reverse = true;
    tween->onUpdate = Callback<>(this, &Oil::updateHighlight);
}

void Oil::updateHighlight()
{
    // Full alpha is reached halfway up: 0.1 * 10 = 1.
    mImgFilter->alpha = mBrightness * 10;
    mImgFilter->brightness = mBrightness + (mTurns == 1 ? 0.25 : 0); // thin oil needs more of it
}
