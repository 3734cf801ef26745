/*
 * Merges level data from documents into the catalogue. An ordinary document passes through
 * onConfigLoaded(), which undoes the one before, and write(), which changes built-in records or
 * makes new ones. Changes are noted in mWritten and new records in mAdded, so that the next
 * document can remove both. Dynamic documents go straight to addToConfigObjectives() and take no
 * part in this undoing. setOwnLevels() slips the game's file beneath the current document.
 */
#include "metagame/catalogue/ObjectivesConfigManager.h"

#include "base/Json.h"
#include "base/Log.h"
#include "framework/services/GameServer.h"
#include "framework/settings/Connection.h"
#include "metagame/catalogue/ObjectivesDef.h"

#include <algorithm>

namespace {

// Stands among the ids in a document but names no record, so both loops skip it.
constexpr std::string_view OF_ITSELF = "CONFIG_VERSION"; // of the document itself

} // namespace

ObjectivesConfigManager::ObjectivesConfigManager()
    : KSConfigManager(Config::OBJECTIVES_CONFIG_NAME, Config::OBJECTIVES_CONFIG_SAVE_NAME, Config::OBJECTIVES_URL)
{
}

void ObjectivesConfigManager::setConfigUrl(const std::string& url)
{
    KSConfigManager::setConfigUrl(url);
    // Kept in step with the base class, because getConfig() builds the addresses of the dynamic
    // documents from it.
    Config::OBJECTIVES_URL = url;
}

void ObjectivesConfigManager::getConfig(const Answer& callback, bool forceLoad, bool ignoreIfLoaded,
                                        bool ignoreCheckServerLoaded)
{
    // Nine requests, with the suffixes "_2" to "_10". The true in their answer arrives as
    // dynamicConfig; the main document is requested below and comes in without it.
    constexpr int FIRST = 2, LAST = 10;
    if (Config::INIT_LEVELS_FROM_CONFIG_FOR_LEVEL_SELECT && KSUtils::hasConnection())
        for (int number = FIRST; number <= LAST; ++number)
            GameServer::getInstance().getConfigType(Answer(this, &ObjectivesConfigManager::onConfigLoaded, true),
                                                    Config::OBJECTIVES_URL + "_" + std::to_string(number),
                                                    Config::OBJECTIVES_CONFIG_NAME);
    KSConfigManager::getConfig(callback, forceLoad, ignoreIfLoaded, ignoreCheckServerLoaded);
}

void ObjectivesConfigManager::setOwnLevels(const Value& file)
{
    // The document is lifted off, the file written, and the document put back on top. So its
    // values win, whichever of the two arrived first.
    const Value document = std::exchange(mDocument, {});
    onConfigLoaded({});
    Overrides forGood;
    // Not mWritten, so taking back the document later leaves the file's values in place.
    write(file, forGood);
    // write() has listed the file's new records here. Without this, the next line would erase them
    // as if they were the old document's.
    mAdded.clear();
    onConfigLoaded(document);
}

void ObjectivesConfigManager::onConfigLoaded(const Value& document, bool dynamicConfig)
{
    // These records are not listed in mAdded, so the clean-up below passes over them.
    if (dynamicConfig) {
        if (document.record())
            for (const auto& [id, entry] : *document.record())
                if (id != OF_ITSELF)
                    addToConfigObjectives(id, entry);
        return;
    }
    mDocument = document;
    // Must come before the new writes: values that the new document no longer names return to what
    // they were, and the old values noted next are not those of the former document.
    mWritten.takeBack();
    // Compares records, not ids, so a dynamic record that has since taken over an id stays.
    std::erase_if(mObjectiveDefs, [this](const auto& each) { return std::ranges::count(mAdded, each.second) > 0; });
    mAdded.clear();
    write(document, mWritten);
}

void ObjectivesConfigManager::write(const Value& data, Overrides& written)
{
    // An empty value ends here, which is how onConfigLoaded({}) merely clears.
    if (!data.record())
        return;
    const ObjectivesConfig& catalogue = ObjectivesConfig::getInstance();
    for (const auto& [id, entry] : *data.record()) {
        if (id == OF_ITSELF || entry.isNull())
            continue;
        const bool found = catalogue.exists(id);
        if (Config::TRACE_LEVELS_CONFIG)
            trace("LEVELS:", id, found ? "is known" : "is new");
        if (found)
            setConfigObjectiveData(catalogue.getObjectives(id), entry, written);
        else
            mAdded.push_back(addToConfigObjectives(id, entry));
    }
}

Ref<ObjectivesDef> ObjectivesConfigManager::addToConfigObjectives(const std::string& id, const Value& entry)
{
    constexpr double GOAL = 500;
    const auto def = create<ObjectivesDef>(id);
    // A default for entries that name no goals. It also fixes the tiers at 500, 1000 and 1500
    // before the entry is written; an entry wanting others names mScoreTiers.
    def->setRequirement(ObjectivesConfig::REQ_SCORE, GOAL);
    Overrides forGood;
    setConfigObjectiveData(def, entry, forGood);
    return mObjectiveDefs[id] = def;
}

void ObjectivesConfigManager::setConfigObjectiveData(const Ref<ObjectivesDef>& def, const Value& entry,
                                                     Overrides& written)
{
    if (!entry.record())
        return;
    for (const auto& [name, value] : *entry.record()) {
        const Field* field = def->classInfo().find(name);
        // The old value shows the kind of field: null becomes an empty list for mCallouts and ""
        // for mGateReward, but stays null for mNumTurns. For an unknown name there is no field,
        // and nothing is written.
        const Value old = field ? field->get(def.get()) : Value();
        // None empties texts and lists.
        const Value next = value.isNull() && old.list() ? Value(Value::List())
            : value.isNull() && old.get<std::string>()  ? Value("")
                                                        : value;
        const bool done = field && written.set(def, *field, next) == Write::Done;
        if (!Config::TRACE_MISSION_CONFIG)
            continue;
        if (done)
            trace("changed", "ObjectivesDef." + name, "from", writeJson(old), "to", writeJson(field->get(def.get())));
        else
            trace("couldn't set", "ObjectivesDef." + name, "to", writeJson(value));
    }
}
