/*
 * Handles the input of a callout and works out where it stands. A tap counts only once the input
 * delay is over and no transition runs; it may then ask the manager to remove the callout. The end
 * of each transition is passed on to the manager, which frees the screen or takes the view away.
 */
#include "framework/stack/KSCallout.h"

#include "framework/assets/AssetManager.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/AppManager.h"
#include "framework/stack/CalloutManager.h"
#include "scene/TouchEvent.h"

namespace {

// What has no size can't be pointed at.
KSCallout::Target withSize(const KSCallout::Target& target)
{
    return target && target->width > 0 && target->height > 0 ? target : std::nullopt;
}

} // namespace

KSCallout::KSCallout(CalloutManager& manager, const Ref<CalloutDefinition>& definition, const Target& target)
    : mCalloutManager(manager), mCalloutDef(definition), mTargetRect(withSize(target)),
      mText(AssetManager::getTextFromId(definition->mTextID)), mClickToContinue(definition->mClickToContinue)
{
}

void KSCallout::init()
{
    addEventListener(TouchEvent::TOUCH, Listener(this, &KSCallout::onTouch));
    if (mCalloutDef->mInputDelay <= 0)
        return;
    mInputDelayComplete = false; // counts from its appearance on
    // The timer starts now, while the manager still holds the callout back, so that wait is added
    // in milliseconds: 500 and a start delay of 2 seconds make 2500.
    mInputDelay = AppManager::getInstance().getTimer().setTimeout(
        Callback<>(this, &KSCallout::endInputDelay), mCalloutDef->mInputDelay + mCalloutDef->mDelayStartSecs * 1000);
}

void KSCallout::endInputDelay()
{
    mInputDelayComplete = true;
    // During a transition the screen stays blocked; at the end of the way in the manager finds the
    // delay complete and lifts the block.
    if (!mTransitioning)
        mCalloutManager.setIgnoreScreenInput(false);
}

void KSCallout::onTouch(Event& event)
{
    constexpr int PATIENCE = 6;
    const bool began = static_cast<const TouchEvent&>(event).touch(this, TouchPhase::Began) != nullptr;
    if (!began || !mInputDelayComplete || mTransitioning)
        return;
    // Taps turned away above don't count. The sixth that does closes even a callout that doesn't
    // close on a tap.
    mGivesWay = ++mTouches >= PATIENCE;
    if (mClickToContinue || mGivesWay)
        mCalloutManager.removeCallout();
}

void KSCallout::onTransitionOnComplete()
{
    mTransitioning = false;
    mCalloutManager.onTransitionOnComplete();
}

void KSCallout::onTransitionOffComplete()
{
    mTransitioning = false;
    // Must stay last, since the manager disposes of this view during the call.
    mCalloutManager.onTransitionOffComplete();
}

KSCallout::Side KSCallout::horizontalSide() const
{
    if (mCalloutDef->mAlign != CalloutDefinition::ALIGN_AUTO)
        return mCalloutDef->mAlign == CalloutDefinition::ALIGN_LEFT ? Side::Left : Side::Right;
    // The middle of the target decides: on a screen 1000 wide, x 600 and width 100 give 650, so
    // Right. Without a target it is Right too.
    const bool targetOnRight =
        !mTargetRect || mTargetRect->x + mTargetRect->width / 2 > GameSettings::sGameWidthScreen / 2;
    return targetOnRight ? Side::Right : Side::Left;
}

bool KSCallout::standsAboveTarget() const
{
    if (mCalloutDef->mVAlign != CalloutDefinition::VALIGN_AUTO)
        return mCalloutDef->mVAlign == CalloutDefinition::VALIGN_TOP;
    // Here the lower edge decides, not the middle: on a screen 800 high, a bottom of 500 gives
    // true. Without a target it is false.
    return mTargetRect && mTargetRect->bottom() > GameSettings::sGameHeightScreen / 2;
}

void KSCallout::onDispose()
{
    // A timer still running would call back into a view that is gone.
    AppManager::getInstance().getTimer().clearTimerObject(mInputDelay);
    Container::onDispose();
}
