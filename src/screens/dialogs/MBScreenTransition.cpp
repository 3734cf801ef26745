/*
 * Starts the motion of whichever parts the view has, top bar, leaderboard and dialog, and fades
 * the layer behind them along with it. The dialog's slide alone carries onComplete, so it decides
 * when the transition is over. For a view without a dialog the base class takes over that duty.
 */
#include "screens/dialogs/MBScreenTransition.h"

#include "framework/stack/KSTransitionHelper.h"
#include "screens/dialogs/MBScreenView.h"

using namespace KSTransitionHelper;

// The cast throws std::bad_cast for a view that is not an MBScreenView.
MBScreenView& MBScreenTransition::view() const { return dynamic_cast<MBScreenView&>(mScreenLayer); }

void MBScreenTransition::followWithCloseButton(const Ref<Tween>& slide)
{
    // Placed once by hand, since onUpdate is first called when the tween moves on.
    view().setCloseBtnPos();
    slide->onUpdate = Callback<>(&view(), &MBScreenView::setCloseBtnPos);
}

void MBScreenTransition::animateOnScreen(const Callback<>& onComplete)
{
    const MBScreenView& view = this->view();
    // Going off makes the strip invisible, so a view that returns has to show it again.
    if (view.mTopBar)
        view.mTopBar->visible = true;
    if (view.mLeaderboardView)
        slideOnComponantFromBottom(*view.mLeaderboardView, *mJuggler);
    if (view.mMainSpriteScrollContainer)
        followWithCloseButton(slideOnComponantFromLeft(*view.mMainSpriteScrollContainer, *mJuggler, onComplete));
    else
        Transition::animateOnScreen(onComplete);
    fadeAlphaLayerOn();
}

void MBScreenTransition::animateOffScreen(const Callback<>& onComplete)
{
    const MBScreenView& view = this->view();
    if (view.mTopBar)
        view.mTopBar->animateOffScreen(*mJuggler);
    if (view.mLeaderboardView)
        slideOffComponantToBottom(*view.mLeaderboardView, *mJuggler);
    if (view.mMainSpriteScrollContainer)
        followWithCloseButton(slideOffComponantToRight(*view.mMainSpriteScrollContainer, *mJuggler, onComplete));
    else
        Transition::animateOffScreen(onComplete);
    fadeAlphaLayerOff();
}
