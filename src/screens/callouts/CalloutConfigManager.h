// The remote document of callouts. It changes fields of those that the table has, by their ids, and adds none.
#pragma once

#include "base/Singleton.h"
#include "configs/Config.h"
#include "framework/settings/KSConfigManager.h"
#include "framework/settings/Overrides.h"

class CalloutConfigManager : public KSConfigManager, public Singleton<CalloutConfigManager> {
public:
    CalloutConfigManager();
    void setConfigUrl(const std::string& url) override;
    UrlSetting getUrlSetting() const override { return {Config::CONFIG_CLASSNAME, "CALLOUTS_CONFIG_URL"}; }
    void onConfigLoaded(const Value& data);

protected:
    void onGetConfigComplete(const Value& data, bool) override { onConfigLoaded(data); }

private:
    Overrides mWritten;
};
