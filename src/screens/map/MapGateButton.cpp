/*
 * Builds a gate from two facts: whether it is locked, and whether the screen counts it as active.
 * A locked gate stands still on one frame of a filling animation, chosen by the share of stars; an
 * open one plays its idol and shows its star label. The unlock button and the player's icon are
 * placed in map coordinates, next to the gate and not inside it. unlockGate later turns a gate
 * built as locked into an open one.
 */
#include "screens/map/MapGateButton.h"

#include "configs/AudioConstants.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/audio/AudioManager.h"
#include "framework/shell/AppManager.h"
#include "framework/utils/KSString.h"
#include "screens/components/ControlButtonFactory.h"
#include "screens/components/ControlLabelFactory.h"
#include "screens/map/MapScreen.h"
#include "screens/map/MapScreenConfig.h"
#include "screens/map/MapScreenView.h"

namespace {

constexpr std::string_view ANIM_LOCKED_UNREACHED = "filling", ANIM_LOCKED_REACHED = "filling_glow";
constexpr std::string_view ANIM_BREAK = "break", ANIM_UNLOCKED = "idol_unlocked";

constexpr double STAR_LABEL_OFFSET_Y = 52, STAR_LABEL_SCALE = 0.7; // on the star
constexpr Point UNLOCK_BTN_OFFSET = {-74, 90};
constexpr Point PLAYER_ICON_OFFSET = {-15, -75};
constexpr double PLAYER_ICON_SCALE = 0.8;

} // namespace

void MapGateButton::init()
{
    const std::string& id = getButtonId();
    setPosition(MapScreenConfig::getMapPosX(id), MapScreenConfig::getMapPosY(id));
    mAnim = addChild(create<SkeletonAnim>(AnimAtlasConfig::GATE_ID));
    mAnim->setSkeletonClock(&AppManager::getInstance().getSkeletonClock());
    addStarLabel();

    const bool isLocked = MapScreen::isGateLocked(id);
    // Must be set before setUnlockPercent, which picks the glowing or the plain animation by it.
    mIsReached = mView.screen().isButtonActive(id);
    touchable = isLocked && mIsReached;
    mStarLabel->visible = !isLocked;
    if (isLocked)
        setUnlockPercent(MapScreen::getGateUnlockPercent(id));
    else
        mAnim->playAnim(ANIM_UNLOCKED);
    // The gate named by getGateToUnlock gets no button, though it is touchable like other reached
    // gates; unlockGate itself takes no button away.
    if (touchable && mView.screen().getGateToUnlock() != id)
        addUnlockButton();

    addProfileImages();
    if (mPlayerIcon) {
        // With the pivot in its middle, the icon is scaled about its centre and the offset tells
        // where that centre goes.
        mPlayerIcon->pivotX = mPlayerIcon->width() / 2;
        mPlayerIcon->pivotY = mPlayerIcon->height() / 2;
        mPlayerIcon->setScale(PLAYER_ICON_SCALE);
        mPlayerIcon->setPosition(x + PLAYER_ICON_OFFSET.x, y + PLAYER_ICON_OFFSET.y);
    }
}

void MapGateButton::addStarLabel()
{
    const int stars = MapScreen::getGateStarsNeededToUnlock(getButtonId());
    mStarLabel = addChild(ControlLabelFactory::createOutlinedHeaderLabel(KSString::format("%n", stars)));
    // The label has to be laid out before its width and height can be halved for the pivot.
    mStarLabel->validate();
    mStarLabel->pivotX = mStarLabel->width() / 2;
    mStarLabel->pivotY = mStarLabel->height() / 2;
    mStarLabel->setScale(STAR_LABEL_SCALE);
    mStarLabel->setPosition(0, STAR_LABEL_OFFSET_Y);
}

void MapGateButton::addUnlockButton()
{
    const auto button = mView.mLayers.unlock->addChild(ControlButtonFactory::createDefaultButton(
        std::string(BTN_ID_MAP_GATE_UNLOCK), AssetManager::getTextFromId(TextIds::MB_GATE_UNLOCK)));
    // The button lives in a layer of the view, so the gate's own place is added: a gate at (300,
    // -500) has it at (226, -410).
    button->setPosition(x + UNLOCK_BTN_OFFSET.x, y + UNLOCK_BTN_OFFSET.y);
    button->addEventListener(PushButton::TRIGGERED, Listener(this, &MapGateButton::onUnlockPressed));
}

// The view gets the gate and not the button, since the unlock buttons of all gates share one id.
void MapGateButton::onUnlockPressed() { mView.handleInput(this); }

// A few stars are to be seen, and so is that the last ones are missing.
void MapGateButton::setUnlockPercent(double percent)
{
    constexpr double LOCKED_ANIM_PERCENT_OFFSET = 0.1;
    // 0.03 becomes 0.1 and 0.97 becomes 0.9, while exactly 0 and 1 stay as they are.
    if (percent > 0 && percent < 1)
        percent = std::clamp(percent, LOCKED_ANIM_PERCENT_OFFSET, 1 - LOCKED_ANIM_PERCENT_OFFSET);
    mAnim->gotoFrameAtPercent(mIsReached ? ANIM_LOCKED_REACHED : ANIM_LOCKED_UNREACHED, percent, true);
}

void MapGateButton::unlockGate(const Callback<>& onComplete)
{
    constexpr double SECONDS = 0.4, DELAY = 3.2; // the dust has settled by then
    touchable = false;
    // init has hidden the label of a locked gate, so it is made visible at alpha 0 and fades in
    // from 3.2 to 3.6 seconds. onComplete hangs on the breaking animation, not on this fade.
    mStarLabel->visible = true;
    mStarLabel->alpha = 0;
    AppManager::getInstance().getJuggler().tween(mStarLabel, SECONDS, {{"alpha", 1}})->delay = DELAY;
    AudioManager::getInstance().playSound(AudioConstants::MAP_AREA_UNLOCKED);
    mAnim->playAnim(ANIM_BREAK, onComplete);
}
