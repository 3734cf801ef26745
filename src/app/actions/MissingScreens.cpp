// What happens in place of screens that don't exist yet: the game goes on as if the player had closed them. The table
// of screens comes first, so a row here counts until the screen has its own there; then it goes.
#include "app/actions/ActionHandlerMossbud.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"

namespace {

void fire(std::string_view action, const Value& data = {}) { ActionsManager::getInstance().handleAction(action, data); }

} // namespace

const ActionTable ActionHandlerMossbud::MISSING = {
    {ScreenData::ID_FB_BONUS_SCREEN, [] { fire(Actions::DO_FIRST_ACTION); }},
};
