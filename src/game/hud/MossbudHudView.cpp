/*
 * Lays the enabled components out from left to right on a panel that is stretched to fit them,
 * with the pet apart at the right edge. Positions subtract the stage offset, so they count from
 * the screen's corner and not from the canvas's. init() must have run before anything else here,
 * since it makes the panel and the button.
 */
#include "game/hud/MossbudHudView.h"

#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "game/hud/HudController.h"
#include "game/hud/MossbudHudDefinition.h"

namespace {

constexpr double PAD_X = 10, PAD_Y = 5;                            // of the panel and the pet from the screen's edges
constexpr double BG_INNER_PAD_X = 10;                              // around and between the components on the panel
constexpr double PAUSE_BTN_OFFSET_X = 5, PAUSE_BTN_OFFSET_Y = 102; // it hangs from the panel

} // namespace

void MossbudHudView::init()
{
    mBgImg = addChild(AssetManager::getScale9Images(Ids::IMG_CORE_BASE_ID));
    mPauseBtn = create<KSButton>(std::string(MossbudHudDefinition::BTN_ID_PAUSE),
                                 AssetManager::getTextureByID(Ids::IMG_CORE_PAUSE_BTN_UP_ID), "",
                                 AssetManager::getTextureByID(Ids::IMG_CORE_PAUSE_BTN_DOWN_ID));
    mPauseBtn->mTouchPadding = static_cast<int>(mPauseBtn->width());
    HudView::init();
    // Added after HudView::init(), so the button lies above whatever that has put on the HUD.
    addChild(mPauseBtn);
}

void MossbudHudView::setPauseCallback(const Callback<>& onPause)
{
    // Drops the earlier listener first; otherwise a second call would leave both callbacks firing
    // on one press.
    mPauseBtn->removeEventListeners(KSButton::TRIGGERED);
    mPauseBtn->addEventListener(KSButton::TRIGGERED, Listener(this, [onPause](Event&) { onPause(); }));
}

void MossbudHudView::positionHudComponents()
{
    mPauseBtn->setPosition(-Config::sStageOffsetX + PAUSE_BTN_OFFSET_X, -Config::sStageOffsetY + PAUSE_BTN_OFFSET_Y);
    mBgImg->setPosition(-Config::sStageOffsetX + PAD_X, -Config::sStageOffsetY + PAD_Y);
    double right = mBgImg->x;
    // Stands for the screen's right edge until the loop meets the pet, so only a timer that comes
    // after the pet is measured against it.
    double petX = Config::sGameWidthScreen - Config::sStageOffsetX;
    for (const auto& [id, controller] : mHudController.getCompControllers()) {
        HudCompView& view = *controller->getView();
        if (!controller->isEnabled())
            continue;
        if (id == MossbudHudDefinition::COMP_ID_PET) {
            view.x = -Config::sStageOffsetX + Config::sGameWidthScreen - PAD_X - view.getStartingPositionW();
            view.y = -Config::sStageOffsetY + PAD_Y;
            petX = view.x;
            continue;
        }
        // One padding goes before the timer and one after it: with right at 400 and a width of 80
        // it needs 500, and moves below the panel if petX is less.
        if (id == MossbudHudDefinition::COMP_ID_TIMER && right + 2 * BG_INNER_PAD_X + view.width() > petX) {
            view.x = mPauseBtn->x + mPauseBtn->width() + BG_INNER_PAD_X; // it hangs from the panel as well
            view.y = mBgImg->y + mBgImg->height();
            continue;
        }
        view.x = right + BG_INNER_PAD_X;
        view.y = mBgImg->y + (mBgImg->height() - view.height()) / 2;
        right = std::trunc(view.bounds(this).right());
    }
    mBgImg->setWidth(right + BG_INNER_PAD_X - mBgImg->x);
}

void MossbudHudView::showCounters(bool shown)
{
    mBgImg->visible = mPauseBtn->visible = shown;
    // A component that is disabled stays hidden even when the counters come back.
    for (const auto& [id, controller] : mHudController.getCompControllers())
        if (id != MossbudHudDefinition::COMP_ID_PET)
            controller->getView()->visible = shown && controller->isEnabled();
}
