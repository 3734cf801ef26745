#include "metagame/catalogue/ObjectivesConfigManager.h"

#include "base/Json.h"
#include "base/Log.h"
#include "framework/services/GameServer.h"
#include "framework/settings/Connection.h"
#include "metagame/catalogue/ObjectivesDef.h"

ObjectivesConfigManager::ObjectivesConfigManager()
    : KSConfigManager(Config::OBJECTIVES_CONFIG_NAME, Config::OBJECTIVES_CONFIG_SAVE_NAME, Config::OBJECTIVES_URL)
{
}

void ObjectivesConfigManager::setConfigUrl(const std::string& url)
{
    KSConfigManager::setConfigUrl(url);
    Config::OBJECTIVES_URL = url;
}

void ObjectivesConfigManager::getConfig(const Answer& callback, bool forceLoad, bool ignoreIfLoaded,
                                        bool ignoreCheckServerLoaded)
{
    constexpr int FIRST = 2, LAST = 10;
    if (Config::INIT_LEVELS_FROM_CONFIG_FOR_LEVEL_SELECT && KSUtils::hasConnection())
        for (int number = FIRST; number <= LAST; ++number)
            GameServer::getInstance().getConfigType(Answer(this, &ObjectivesConfigManager::onConfigLoaded, true),
                                                    Config::OBJECTIVES_URL + "_" + std::to_string(number),
                                                    Config::OBJECTIVES_CONFIG_NAME);
    KSConfigManager::getConfig(callback, forceLoad, ignoreIfLoaded, ignoreCheckServerLoaded);
}

void ObjectivesConfigManager::onConfigLoaded(const Value& data, bool dynamicConfig)
{
    if (!data.record())
        return;
    const ObjectivesConfig& catalogue = ObjectivesConfig::getInstance();
    for (const auto& [id, entry] : *data.record()) {
        if (id == "CONFIG_VERSION") // of the document itself
            continue;
        if (dynamicConfig) {
            addToConfigObjectives(id, entry);
        } else if (!entry.isNull()) {
            const bool found = catalogue.exists(id);
            if (Config::TRACE_LEVELS_CONFIG)
                trace("LEVELS:", id, found ? "is known" : "is new");
            if (found)
                setConfigObjectiveData(*catalogue.getObjectives(id), entry);
            else
                addToConfigObjectives(id, entry);
        }
    }
}

void ObjectivesConfigManager::addToConfigObjectives(const std::string& id, const Value& entry)
{
    constexpr double GOAL = 500;
    const auto def = create<ObjectivesDef>(id);
    def->setRequirement(ObjectivesConfig::REQ_SCORE, GOAL);
    setConfigObjectiveData(*def, entry);
    mObjectiveDefs[id] = def;
}

void ObjectivesConfigManager::setConfigObjectiveData(ObjectivesDef& def, const Value& entry)
{
    if (!entry.record())
        return;
    for (const auto& [name, value] : *entry.record()) {
        const Field* field = def.classInfo().find(name);
        const Value old = field ? field->get(&def) : Value();
        // None empties texts and lists.
        const Value next = value.isNull() && old.list() ? Value(Value::List())
            : value.isNull() && old.get<std::string>()  ? Value("")
                                                        : value;
        const bool done = field && field->set(&def, next, Convert::Lenient) == Write::Done;
        if (!Config::TRACE_MISSION_CONFIG)
            continue;
        if (done)
            trace("changed", "ObjectivesDef." + name, "from", writeJson(old), "to", writeJson(field->get(&def)));
        else
            trace("couldn't set", "ObjectivesDef." + name, "to", writeJson(value));
    }
}
