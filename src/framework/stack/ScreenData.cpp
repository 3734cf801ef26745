#include "framework/stack/ScreenData.h"

Ref<KSScreenDef> ScreenData::getDef(std::string_view id, bool own)
{
    const auto found = sDefinitions.find(id);
    if (found == sDefinitions.end())
        return nullptr;
    return own ? found->second : copyOf(*found->second);
}

void ScreenData::setDef(std::string_view id, Ref<KSScreenDef> definition)
{
    sDefinitions.insert_or_assign(std::string(id), std::move(definition));
}
