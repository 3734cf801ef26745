/*
 * Sets the dialog's box at the window's lower edge and adds the pet's power below the usual body.
 * Padding and position use the same OUTSIDE, so the hidden strip holds no content.
 */
#include "screens/pets/LevelupScreenView.h"

#include "framework/settings/GameSettings.h"
#include "screens/pets/LevelupScreen.h"
#include "screens/pets/PetsPowerupDesc.h"

namespace {

constexpr double BOX_WIDTH = 608;
constexpr double OUTSIDE = 60; // so much of it lies below the window's edge, with its lower frame

} // namespace

LevelupScreenView::LevelupScreenView(KSScreen& screen) : MBScreenView(screen) { mBoxWidth = BOX_WIDTH; }

void LevelupScreenView::addGroup()
{
    MBScreenView::addGroup();
    Layout layout = mMainSpriteScrollContainer->layout();
    // Extends the padding the base class chose, which keeps the content above the window's edge.
    layout.padding.bottom += OUTSIDE;
    mMainSpriteScrollContainer->setLayout(layout);
}

void LevelupScreenView::createBody()
{
    MBScreenView::createBody();
    const auto& screen = static_cast<const LevelupScreen&>(mSceneScreen);
    const auto power = create<PetsPowerupDesc>(contentWidth(), screen.mSkeletonClock);
    power->showPower(screen.getPowerDescAnimTrackId(), screen.getPowerDesc());
    mMainSpriteScrollContainer->addChild(power);
}

void LevelupScreenView::positionMainContainter(double offsetX, double offsetY)
{
    MBScreenView::positionMainContainter(offsetX, offsetY);
    const double windowBottom = GameSettings::sGameHeightScreen - GameSettings::sStageOffsetY;
    // With the edge at 1000 and a height of 700, y is 360 and the box ends at 1060.
    mMainSpriteScrollContainer->y = windowBottom + OUTSIDE - mMainSpriteScrollContainer->height();
    // The box has moved since the base class placed it, so the close button must follow.
    setCloseBtnPos();
}
