#include "app/actions/ActionHandlerMossbud.h"

#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"

bool ActionHandlerMossbud::handleAction(std::string_view action, const Value& data)
{
    for (const ActionTable* theme : {&START, &LOGIN, &LEVEL, &SHOP, &FRIENDS})
        if (theme->handleAction(action, data))
            return true;
    return false;
}

void ActionHandlerMossbud::open(std::string_view screenId, const Value::Record& changes)
{
    const Ref<KSScreenDef> definition = ScreenData::getDef(screenId);
    if (!definition)
        throw std::logic_error("there is no screen " + std::string(screenId));
    for (const auto& [name, value] : changes) {
        const Field* field = definition->classInfo().find(name);
        if (!field || field->set(definition.get(), value, Convert::Strict) != Write::Done)
            throw std::logic_error(std::string(screenId) + " can't have this " + name);
    }
    AppStateManager::getInstance().gotoNewScreen(definition);
}
