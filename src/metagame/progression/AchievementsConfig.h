// All achievements: those that the game ships with, and what documents of the server make of them.
#pragma once

#include "base/Singleton.h"
#include "configs/Config.h"
#include "framework/settings/KSConfigManager.h"
#include "framework/settings/Overrides.h"
#include "metagame/progression/AchievementDef.h"

#include <map>

class AchievementsConfig : public Object, public Singleton<AchievementsConfig> {
public:
    void init() override;

    // In the order in which they are checked.
    std::vector<Ref<AchievementDef>> getDefs(std::string_view type) const;
    Ref<AchievementDef> getAchievementDef(std::string_view id) const; // none for an unknown one
    // A record of records, by the achievements' ids. What it doesn't name is as the game ships with it; unknown ids are
    // never checked.
    void change(const Value& document);

private:
    std::vector<Ref<AchievementDef>> mDefs;
    std::map<std::string, Ref<AchievementDef>, std::less<>> mUnknown;
    Overrides mWritten;
};

class AchievementsConfigManager : public KSConfigManager, public Singleton<AchievementsConfigManager> {
public:
    AchievementsConfigManager();
    void setConfigUrl(const std::string& url) override;
    UrlSetting getUrlSetting() const override { return {Config::CONFIG_CLASSNAME, "ACHIEVEMENTS_URL"}; }

protected:
    void onGetConfigComplete(const Value& config, bool) override { AchievementsConfig::getInstance().change(config); }
};
