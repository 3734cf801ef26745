// The index of the remote configuration: where each document lies, and in which version.
#pragma once

#include "base/Singleton.h"
#include "framework/settings/KSConfigManager.h"

#include <map>

class ConfigIndexManager : public KSConfigManager, public Singleton<ConfigIndexManager> {
public:
    static constexpr std::string_view DEBUG_INFO_KEY = "debug_info";

    ConfigIndexManager();
    void setConfigUrl(const std::string& url) override;

    std::string getCustomUrl(std::string_view key) const; // other addresses in the index; empty when it has none

protected:
    void onGetConfigComplete(const Value& index, bool fromServer) override;
    bool changesSettings() const override { return false; } // only where documents lie

private:
    std::map<std::string, std::string, std::less<>> mCustomUrls;
};
