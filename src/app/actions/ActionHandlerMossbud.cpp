#include "app/actions/ActionHandlerMossbud.h"

#include "framework/game/Actions.h"
#include "metagame/lives/LivesController.h"
#include "metagame/profile/SessionData.h"

bool ActionHandlerMossbud::handleAction(std::string_view action, const Value&)
{
    if (action == Actions::ON_SUSPEND)
        SessionData::getInstance().onSuspend();
    else if (action == Actions::ON_RESUME) {
        LivesController::getInstance().init();
        SessionData::getInstance().onResume();
    } else
        return false;
    return true;
}
