#include "app/tables/ScreensConfigManager.h"

#include "base/Json.h"
#include "base/Log.h"
#include "configs/Config.h"
#include "framework/stack/ScreenData.h"

#include <algorithm>

ScreensConfigManager::ScreensConfigManager()
    : KSConfigManager(Config::SCREENS_CONFIG_NAME, Config::SCREENS_CONFIG_SAVE_NAME, Config::SCREENS_CONFIG_URL)
{
}

void ScreensConfigManager::setConfigUrl(const std::string& url)
{
    KSConfigManager::setConfigUrl(url);
    Config::SCREENS_CONFIG_URL = url;
}

namespace {

// No document keeps the game from starting, or a player in a screen.
bool mayChange(std::string_view screenId, std::string_view field)
{
    constexpr std::string_view START[] = {ScreenData::ID_PRELOADER, ScreenData::ID_LOADING};
    constexpr std::string_view WAYS_OUT[] = {"mId", "mCloseBtnId", "mBackButtonId"};
    return std::ranges::find(START, screenId) == std::end(START)
        && std::ranges::find(WAYS_OUT, field) == std::end(WAYS_OUT);
}

} // namespace

void ScreensConfigManager::onConfigLoaded(const Value& config)
{
    if (!config.record())
        return;
    for (const auto& [id, fields] : *config.record()) {
        const Ref<KSScreenDef> definition = ScreenData::getDef(id, true);
        if (!definition || !fields.record())
            continue;
        for (const auto& [name, value] : *fields.record()) {
            const Field* field = definition->classInfo().find(name);
            const bool isSet =
                field && mayChange(id, name) && field->set(definition.get(), value, Convert::Lenient) == Write::Done;
            if (Config::TRACE_CONFIG)
                trace(isSet ? "changed" : "couldn't set", id + "." + name, "to", writeJson(value));
        }
    }
}
