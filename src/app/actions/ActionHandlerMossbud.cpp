#include "app/actions/ActionHandlerMossbud.h"

#include "framework/shell/Actions.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/SessionData.h"
#include "screens/components/LoadingAnim.h"

bool ActionHandlerMossbud::handleAction(std::string_view action, const Value& data)
{
    if (action == Actions::ON_SUSPEND)
        SessionData::getInstance().onSuspend();
    else if (action == Actions::ON_RESUME) {
        LivesController::getInstance().init();
        SessionData::getInstance().onResume();
    } else if (action == Actions::ADD_LOADING_ANIM)
        LoadingAnim::add(data.integer());
    else if (action == Actions::REMOVE_LOADING_ANIM)
        LoadingAnim::remove(data.number());
    else
        return false;
    return true;
}
