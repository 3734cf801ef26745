/*
 * Hands the addresses and versions in the index on to the managers of the documents it names.
 * Apply it before those managers are asked, or they go by what they knew until then. Entries with
 * a leading underscore belong to no manager and are kept for getCustomUrl.
 */
#include "framework/settings/ConfigIndexManager.h"

#include "base/Text.h"
#include "framework/settings/ConfigFramework.h"

ConfigIndexManager::ConfigIndexManager()
    : KSConfigManager(ConfigFramework::CONFIG_INDEX_CONFIG_NAME, ConfigFramework::CONFIG_INDEX_SAVE_NAME,
                      ConfigFramework::CONFIG_INDEX_URL)
{
}

void ConfigIndexManager::setConfigUrl(const std::string& url)
{
    // The base fetches from a member of its own, so the member and the setting must change
    // together.
    KSConfigManager::setConfigUrl(url);
    ConfigFramework::CONFIG_INDEX_URL = url;
}

std::string ConfigIndexManager::getCustomUrl(std::string_view key) const
{
    const auto found = mCustomUrls.find(key);
    return found == mCustomUrls.end() ? "" : found->second;
}

void ConfigIndexManager::onGetConfigComplete(const Value& index, bool)
{
    if (!index.record())
        return;
    for (const auto& [key, entry] : *index.record()) {
        const std::string address = entry["DATA"].text();
        // The underscore is dropped: _debug_info is found under debug_info.
        if (key.starts_with("_")) {
            mCustomUrls[key.substr(1)] = address;
            continue;
        }
        // Upper and lower case don't matter here, and an entry that fits no manager is passed
        // over.
        for (const auto& [name, manager] : CONFIG_MGRS)
            if (lowerCase(name) == lowerCase(key)) {
                manager().setConfigUrl(address);
                manager().setConfigVersion(entry["CONFIG_VERSION"].number());
                manager().setConfigAppVersion(entry["APP_VERSION"].text());
            }
    }
}
