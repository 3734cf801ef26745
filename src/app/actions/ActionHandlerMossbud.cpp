#include "app/actions/ActionHandlerMossbud.h"

bool ActionHandlerMossbud::handleAction(std::string_view action, const Value& data)
{
    for (const ActionTable* theme : {&START, &LOGIN, &LEVEL, &SHOP, &FRIENDS})
        if (theme->handleAction(action, data))
            return true;
    return false;
}
