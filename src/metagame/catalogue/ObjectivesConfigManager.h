// Writes onto the catalogue: the level file that the game ships with, and over it the remote document "objectives". An
// entry names fields of one record.
#pragma once

#include "base/Singleton.h"
#include "configs/Config.h"
#include "framework/settings/KSConfigManager.h"
#include "framework/settings/Overrides.h"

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

    // The game's own levels; they may come after the document.
    void setOwnLevels(const Value& file);
    // What the catalogue has is written into, everything else becomes a new record. A dynamic document makes new
    // records only, which hide those of the same id.
    void onConfigLoaded(const Value& document, bool dynamicConfig = false);

    const ObjectiveDefs& getObjectiveDefs() const { return mObjectiveDefs; } // those made by documents

protected:
    void onGetConfigComplete(const Value& data, bool) override { onConfigLoaded(data); }

private:
    void write(const Value& data, Overrides& written);
    Ref<ObjectivesDef> addToConfigObjectives(const std::string& id, const Value& entry);
    void setConfigObjectiveData(const Ref<ObjectivesDef>& def, const Value& entry, Overrides& written);

    ObjectiveDefs mObjectiveDefs;
    Value mDocument;
    Overrides mWritten;                     // by the document
    std::vector<Ref<ObjectivesDef>> mAdded; // the same
};
