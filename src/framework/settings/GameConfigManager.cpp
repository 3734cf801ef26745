/*
 * Applies the game's document, first the set for all players and then the one under the player's
 * custom id, and puts the fitting scheme before the servers' addresses. The sets are read from the
 * device's copy, not from the value handed in.
 */
#include "framework/settings/GameConfigManager.h"

#include "base/Log.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/Settings.h"

GameConfigManager::GameConfigManager()
    : KSConfigManager("config", ConfigFramework::GAME_CONFIG_SAVE_NAME, ConfigFramework::CONFIG_URL)
{
}

void GameConfigManager::setConfigUrl(const std::string& url)
{
    KSConfigManager::setConfigUrl(url);
    ConfigFramework::CONFIG_URL = url;
}

// With settings held this runs only at their release, so the id is asked for now and not when the
// document came.
void GameConfigManager::onGetConfigComplete(const Value&, bool) { onConfigLoaded(sCustomUid ? sCustomUid() : ""); }

void GameConfigManager::onConfigLoaded(const std::string& customUid)
{
    std::vector<Value> sets;
    // An empty name means that there is no such set, so it is never looked up.
    for (const std::string& name : {ConfigFramework::CONFIG_DEFAULT_KEY, customUid})
        if (!name.empty())
            sets.push_back(getConfigData()[name]);
    Settings::apply(Settings::Author::Document, std::move(sets));
}

void GameConfigManager::protectServers()
{
    for (std::string* server :
         {&ConfigFramework::USER_SERVER, &ConfigFramework::GAME_SERVER, &ConfigFramework::SOCIAL_SERVER})
        *server = withScheme(*server);
}

std::string GameConfigManager::withScheme(const std::string& address)
{
    const std::size_t colon = address.find(':');
    // After a leading slash a colon belongs to a port: //host:8080 has no scheme yet.
    const bool hasScheme = colon != std::string::npos && !address.starts_with("/");
    if (!hasScheme && !address.starts_with("/")) {
        trace("GameConfigManager: no address of a server:", address);
        return address;
    }
    const std::string rest = hasScheme ? address.substr(colon + 1) : address;
    const bool isProtected = address.starts_with("https:");
    // So //host/a gets https: and //host:8080/a gets http:, while an address that came with https:
    // keeps it, port or not.
    const bool isOpen = rest.find(':') != std::string::npos || rest.starts_with("//127.0.0.1");
    return (isOpen && !isProtected ? "http:" : "https:") + rest;
}
