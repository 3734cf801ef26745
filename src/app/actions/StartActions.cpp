// From the end of loading to the first screen; leaving the game and coming back; the overlay over a busy game.
#include "app/actions/ActionHandlerMossbud.h"
#include "framework/shell/Actions.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/SessionData.h"
#include "screens/components/LoadingAnim.h"

namespace {

void onSuspend() { SessionData::getInstance().onSuspend(); }

void onResume()
{
    LivesController::getInstance().init();
    SessionData::getInstance().onResume();
}

void addLoadingAnim(const Value& type) { LoadingAnim::add(type.integer()); }
void removeLoadingAnim(const Value& delay) { LoadingAnim::remove(delay.number()); }

} // namespace

const ActionTable ActionHandlerMossbud::START = {
    // Leaving and coming back.
    {Actions::ON_SUSPEND, onSuspend},
    {Actions::ON_RESUME, onResume},

    // The busy overlay.
    {Actions::ADD_LOADING_ANIM, addLoadingAnim},
    {Actions::REMOVE_LOADING_ANIM, removeLoadingAnim},
};
