// Writes documents onto the catalogue: the level file that the game ships with, then the remote document "objectives".
// An entry of a document names fields of one record.
#pragma once

#include "base/Singleton.h"
#include "configs/Config.h"
#include "framework/settings/KSConfigManager.h"

#include <map>

class ObjectivesDef;

class ObjectivesConfigManager : public KSConfigManager, public Singleton<ObjectivesConfigManager> {
public:
    using ObjectiveDefs = std::map<std::string, Ref<ObjectivesDef>, std::less<>>;

    ObjectivesConfigManager();
    void setConfigUrl(const std::string& url) override;
    UrlSetting getUrlSetting() const override { return {Config::CONFIG_CLASSNAME, "OBJECTIVES_URL"}; }
    // Makers' levels lie in dynamic documents of their own.
    void getConfig(const Answer& callback = {}, bool forceLoad = false, bool ignoreIfLoaded = false,
                   bool ignoreCheckServerLoaded = false) override;

    // What the catalogue has is written into, everything else becomes a new record. A dynamic document makes new
    // records only, which hide those of the same id.
    void onConfigLoaded(const Value& data, bool dynamicConfig = false);

    const ObjectiveDefs& getObjectiveDefs() const { return mObjectiveDefs; } // those made by documents

protected:
    void onGetConfigComplete(const Value& data, bool) override { onConfigLoaded(data); }

private:
    void addToConfigObjectives(const std::string& id, const Value& entry);
    void setConfigObjectiveData(ObjectivesDef& def, const Value& entry);

    ObjectiveDefs mObjectiveDefs;
};
