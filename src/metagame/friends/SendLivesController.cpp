/*
 * Limits the offer to once a session and by a delay between offers. showPopup notes both,
 * canShowPopup checks them, and onSuspend lifts only the first.
 */
#include "metagame/friends/SendLivesController.h"

#include "framework/services/FacebookUsers.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/ScreenData.h"
#include "framework/utils/KSUtils.h"
#include "metagame/friends/MessageRequest.h"
#include "metagame/profile/ProfileMossbud.h"

FIELDS(SendLivesController, Object, FIELD(MIN_LEVEL_INDEX, Within{-1, 1'000'000}),
       FIELD(MIN_TIME_DELAY, Within{0, 1e12}), FIELD(MAX_FB_REQUESTS, Within{1, 50}))

bool SendLivesController::canShowPopup() const
{
    const FacebookUsers& friends = FacebookUsers::getInstance();
    // The level must be passed, not just reached: with 6 the offer starts at index 7. Before the
    // first offer there is no delay to wait for.
    return MessageRequest::canSend() && friends.isLoggedIn() && friends.haveFriends() && !mShownThisSession
        && profile().getHighestLevelIndex() > MIN_LEVEL_INDEX
        && (!mLastShown || KSUtils::hasPassed(MIN_TIME_DELAY, *mLastShown, profile().now()));
}

void SendLivesController::showPopup()
{
    mShownThisSession = true;
    mLastShown = profile().now();
    sendAction(ScreenData::ID_SEND_LIVES);
}
