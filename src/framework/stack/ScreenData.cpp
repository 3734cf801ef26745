/*
 * Looks up, copies, changes and replaces the definitions in the table of screens.
 */
#include "framework/stack/ScreenData.h"

Ref<KSScreenDef> ScreenData::getDef(std::string_view id, bool own)
{
    const auto found = sDefinitions.find(id);
    if (found == sDefinitions.end())
        return nullptr;
    return own ? found->second : copyOf(*found->second);
}

Ref<KSScreenDef> ScreenData::getChangedDef(std::string_view id, const Value::Record& changes)
{
    const Ref<KSScreenDef> definition = getDef(id);
    if (!definition)
        throw std::logic_error("there is no screen " + std::string(id));
    // The changes go into a copy, so a throw halfway through leaves the table as it was.
    for (const auto& [name, value] : changes) {
        const Field* field = definition->classInfo().find(name);
        if (!field || field->set(definition.get(), value, Convert::Strict) != Write::Done)
            throw std::logic_error(std::string(id) + " can't have this " + name);
    }
    return definition;
}

void ScreenData::setDef(std::string_view id, Ref<KSScreenDef> definition)
{
    // Replaces an existing row; whoever got the earlier definition with own keeps one that the
    // table no longer uses.
    sDefinitions.insert_or_assign(std::string(id), std::move(definition));
}
