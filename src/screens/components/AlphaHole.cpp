/*
 * Covers the canvas with dark pieces and leaves a framed gap around a target. The constructor only
 * stores its arguments; init builds the children, four quads around the gap and then the frame,
 * which comes last so that it lies over their inner edges. A target without a size gets a single
 * quad over everything.
 */
#include "screens/components/AlphaHole.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/settings/GameSettings.h"

namespace {

constexpr double FRAME_SEEN = 10; // so much of it shows where the hole reaches the edge

}

AlphaHole::AlphaHole(const Rectangle& target, double alpha_, bool blockHoleInput, int padding)
    : mTarget(target), mPieceAlpha(alpha_), mBlockHoleInput(blockHoleInput), mPadding(padding)
{
}

void AlphaHole::init()
{
    // All that a window of any shape shows of the canvas.
    const double left = -GameSettings::BG_OFFSET_X, top = -GameSettings::BG_OFFSET_Y;
    const double right = left + GameSettings::BG_WIDTH, bottom = top + GameSettings::BG_HEIGHT;
    if (mTarget.width <= 0 || mTarget.height <= 0)
        return darken(left, top, right, bottom);

    const Rectangle seen = {FRAME_SEEN - GameSettings::sStageOffsetX, FRAME_SEEN - GameSettings::sStageOffsetY,
                            GameSettings::sGameWidthScreen - 2 * FRAME_SEEN,
                            GameSettings::sGameHeightScreen - 2 * FRAME_SEEN};
    // A target at x 100, 50 wide, with padding 30 gives a hole from 70 to 180, unless the visible
    // area cuts it shorter.
    const Rectangle hole =
        seen.intersection({std::floor(mTarget.x - mPadding), std::floor(mTarget.y - mPadding),
                           std::ceil(mTarget.width + 2 * mPadding), std::ceil(mTarget.height + 2 * mPadding)});
    // The side pieces take the full height, the upper and lower ones just the hole's width. Where
    // two see-through pieces overlapped, the dark would be deeper.
    darken(left, top, hole.x, bottom);
    darken(hole.right(), top, right, bottom);
    darken(hole.x, top, hole.right(), hole.y);
    darken(hole.x, hole.bottom(), hole.right(), bottom);
    addFrame(hole);
}

void AlphaHole::darken(double left, double top, double right, double bottom)
{
    // A hole may reach beyond the edge.
    const auto piece = addChild(create<Quad>(std::max(0.0, right - left), std::max(0.0, bottom - top), 0));
    piece->setPosition(left, top);
    piece->alpha = mPieceAlpha;
}

void AlphaHole::addFrame(const Rectangle& hole)
{
    const std::vector<Ref<Texture>> frames = AssetManager::extrudeTextures("frame", Ids::ATLAS_ALWAYS_LOADED_ID);
    // Without a frame texture the hole stays, just bare.
    if (frames.empty())
        return;
    const auto frame = addChild(create<NineSliceImage>(frames.front()));
    frame->setPosition(hole.x - FRAME_WIDTH, hole.y - FRAME_WIDTH);
    frame->setWidth(hole.width + 2 * FRAME_WIDTH);
    frame->setHeight(hole.height + 2 * FRAME_WIDTH);
    // The frame's box spans the hole too, so this flag decides whether it can take touches there.
    frame->touchable = mBlockHoleInput;
}
