// Writes documents onto the catalogue: the level file that the game ships with, then whatever the server has. An entry
// of a document names fields of one record.
#pragma once

#include "base/Singleton.h"
#include "base/Value.h"

#include <map>

class ObjectivesDef;

class ObjectivesConfigManager : public Object, public Singleton<ObjectivesConfigManager> {
public:
    using ObjectiveDefs = std::map<std::string, Ref<ObjectivesDef>, std::less<>>;

    // What the catalogue has is written into, everything else becomes a new record. A dynamic document makes new
    // records only, which hide those of the same id.
    void onConfigLoaded(const Value& data, bool dynamicConfig = false);

    const ObjectiveDefs& getObjectiveDefs() const { return mObjectiveDefs; } // those made by documents

private:
    void addToConfigObjectives(const std::string& id, const Value& entry);
    void setConfigObjectiveData(ObjectivesDef& def, const Value& entry);

    ObjectiveDefs mObjectiveDefs;
};
