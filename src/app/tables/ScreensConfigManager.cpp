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

// Documents change how a screen looks and what it tells. What it is, its place among the others, what it is opened with
// and how it is left belong to the game: a player would be kept in it, or lose what lies beneath.
constexpr std::string_view MAY_CHANGE[] = {"mAlphaBg",
                                           "mButtonsLayout",
                                           "mTopBarTouchable",
                                           "mCallouts",
                                           "mButtonTextIds",
                                           "mSwrveEvent",
                                           "mDoSwrveBtnEvents",
                                           "mShowCoinWidget",
                                           "mRemoveCoinWidgetOnScreenChange",
                                           "mShowAchievementWidget"};

bool mayChange(std::string_view field, const Value& value)
{
    // Buttons in a row may reach beyond the window; a column always fits.
    const bool isRow = field == "mButtonsLayout" && value.text() != KSScreenDef::BUTTONS_LAYOUT_VERTICAL;
    return std::ranges::count(MAY_CHANGE, field) > 0 && !isRow;
}

} // namespace

void ScreensConfigManager::onConfigLoaded(const Value& config)
{
    mWritten.takeBack();
    if (!config.record())
        return;
    for (const auto& [id, fields] : *config.record()) {
        const Ref<KSScreenDef> definition = ScreenData::getDef(id, true);
        if (!definition || !fields.record())
            continue;
        for (const auto& [name, value] : *fields.record()) {
            const Field* field = definition->classInfo().find(name);
            const bool isSet =
                field && mayChange(name, value) && mWritten.set(definition, *field, value) == Write::Done;
            if (Config::TRACE_CONFIG)
                trace(isSet ? "changed" : "couldn't set", id + "." + name, "to", writeJson(value));
        }
    }
}
