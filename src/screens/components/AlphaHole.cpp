#include "screens/components/AlphaHole.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/settings/GameSettings.h"

namespace {

constexpr double OFFSCREEN_PAD = 10; // so far it reaches beyond what is seen
constexpr double FRAME_SEEN = 10;    // so much of it shows where the hole reaches the edge

}

AlphaHole::AlphaHole(const Rectangle& target, double alpha_, bool blockHoleInput, int padding)
    : mTarget(target), mPieceAlpha(alpha_), mBlockHoleInput(blockHoleInput), mPadding(padding)
{
}

void AlphaHole::init()
{
    const double left = -std::trunc(GameSettings::sStageOffsetX + OFFSCREEN_PAD);
    const double top = -std::trunc(GameSettings::sStageOffsetY + OFFSCREEN_PAD);
    const double right = GameSettings::sGameWidthScreen + 2 * OFFSCREEN_PAD;
    const double bottom = GameSettings::sGameHeightScreen + 2 * OFFSCREEN_PAD;
    if (mTarget.width <= 0 || mTarget.height <= 0)
        return darken(left, top, right, bottom);

    const Rectangle seen = {FRAME_SEEN - GameSettings::sStageOffsetX, FRAME_SEEN - GameSettings::sStageOffsetY,
                            GameSettings::sGameWidthScreen - 2 * FRAME_SEEN,
                            GameSettings::sGameHeightScreen - 2 * FRAME_SEEN};
    const Rectangle hole =
        seen.intersection({std::floor(mTarget.x - mPadding), std::floor(mTarget.y - mPadding),
                           std::ceil(mTarget.width + 2 * mPadding), std::ceil(mTarget.height + 2 * mPadding)});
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
    if (frames.empty())
        return;
    const auto frame = addChild(create<NineSliceImage>(frames.front()));
    frame->setPosition(hole.x - FRAME_WIDTH, hole.y - FRAME_WIDTH);
    frame->setWidth(hole.width + 2 * FRAME_WIDTH);
    frame->setHeight(hole.height + 2 * FRAME_WIDTH);
    frame->touchable = mBlockHoleInput;
}
