// Writes the remote document "screens" onto the table of screens: for each id fields of its definition by name.
#pragma once

#include "base/Singleton.h"
#include "configs/Config.h"
#include "framework/settings/KSConfigManager.h"
#include "framework/settings/Overrides.h"

class ScreensConfigManager : public KSConfigManager, public Singleton<ScreensConfigManager> {
public:
    ScreensConfigManager();
    void setConfigUrl(const std::string& url) override;
    UrlSetting getUrlSetting() const override { return {Config::CONFIG_CLASSNAME, "SCREENS_CONFIG_URL"}; }

    void onConfigLoaded(const Value& config);

protected:
    void onGetConfigComplete(const Value& data, bool) override { onConfigLoaded(data); }

private:
    Overrides mWritten;
};
