/*
 * Builds the shipped achievements from two tables and lets a document of the server change them by
 * field name. init fills mDefs with the areas first and the pets after them, and getDefs relies on
 * that split. Definitions for ids that aren't known go into a map of their own, where a lookup by
 * id finds them but getDefs doesn't. Each new document first undoes what the last one wrote, so
 * documents don't pile up.
 */
#include "metagame/progression/AchievementsConfig.h"

#include "base/Log.h"

#include <algorithm>

// These names are the keys that a document can set; a field missing here can't be changed by one.
FIELDS(AchievementDef, Object,
       FIELD_EACH(mId, mObjectiveId, mType, mMinAppVersion, mGooglePlayId, mLevelStart, mLevelEnd, mPetLevelId))

namespace {

struct Area {
    const char* id;
    // A pointer, so the table can be built before the strings of Config are. The text is read when
    // init runs, and later changes of Config don't reach the definition.
    std::string* googlePlayId;
    const char *start, *end;
};
// Both ends belong to the area. The number of rows is also where getDefs splits mDefs.
const Area AREAS[] = {
    {"ID_3_STARS_AREA_1", &Config::ACHIEVEMENT_KEY_3_STARS_AREA_1, "ID_LEVEL_1", "ID_LEVEL_12"},
    {"ID_3_STARS_AREA_2", &Config::ACHIEVEMENT_KEY_3_STARS_AREA_2, "ID_LEVEL_13", "ID_LEVEL_25"},
    {"ID_3_STARS_AREA_3", &Config::ACHIEVEMENT_KEY_3_STARS_AREA_3, "ID_LEVEL_26", "ID_LEVEL_40"},
    {"ID_3_STARS_AREA_4", &Config::ACHIEVEMENT_KEY_3_STARS_AREA_4, "ID_LEVEL_41", "ID_LEVEL_65"},
    {"ID_3_STARS_AREA_5", &Config::ACHIEVEMENT_KEY_3_STARS_AREA_5, "ID_LEVEL_66", "ID_LEVEL_100"},
    {"ID_3_STARS_AREA_6", &Config::ACHIEVEMENT_KEY_3_STARS_AREA_6, "ID_LEVEL_101", "ID_LEVEL_130"},
    {"ID_3_STARS_AREA_7", &Config::ACHIEVEMENT_KEY_3_STARS_AREA_7, "ID_LEVEL_131", "ID_LEVEL_160"},
};

struct GrownPet {
    const char* id;
    std::string* googlePlayId;
    const char* level;
};
const GrownPet PETS[] = {
    {"ID_MAX_LEVEL_PET_1", &Config::ACHIEVEMENT_KEY_MAX_LEVEL_PET_1, "ID_PET_1_LEVEL_9"},
    {"ID_MAX_LEVEL_PET_2", &Config::ACHIEVEMENT_KEY_MAX_LEVEL_PET_2, "ID_PET_2_LEVEL_9"},
    {"ID_MAX_LEVEL_PET_3", &Config::ACHIEVEMENT_KEY_MAX_LEVEL_PET_3, "ID_PET_3_LEVEL_9"},
    {"ID_MAX_LEVEL_PET_4", &Config::ACHIEVEMENT_KEY_MAX_LEVEL_PET_4, "ID_PET_4_LEVEL_9"},
    {"ID_MAX_LEVEL_PET_5", &Config::ACHIEVEMENT_KEY_MAX_LEVEL_PET_5, "ID_PET_5_LEVEL_9"},
    {"ID_MAX_LEVEL_PET_6", &Config::ACHIEVEMENT_KEY_MAX_LEVEL_PET_6, "ID_PET_6_LEVEL_9"},
    {"ID_MAX_LEVEL_PET_7", &Config::ACHIEVEMENT_KEY_MAX_LEVEL_PET_7, "ID_PET_7_LEVEL_9"},
};

} // namespace

void AchievementsConfig::init()
{
    // The reference stays valid while mDefs grows, since it is to the object that the Ref holds
    // and not to the vector's element.
    const auto add = [this](const char* id, const char* type, const std::string& googlePlayId) -> AchievementDef& {
        AchievementDef& def = *mDefs.emplace_back(create<AchievementDef>(id));
        def.mType = type;
        def.mGooglePlayId = googlePlayId;
        return def;
    };
    for (const Area& area : AREAS) {
        AchievementDef& def = add(area.id, AchievementDef::TYPE_AREA_STARS, *area.googlePlayId);
        def.mLevelStart = area.start;
        def.mLevelEnd = area.end;
    }
    for (const GrownPet& pet : PETS)
        add(pet.id, AchievementDef::TYPE_LEVEL_PET, *pet.googlePlayId).mPetLevelId = pet.level;
}

std::vector<Ref<AchievementDef>> AchievementsConfig::getDefs(std::string_view type) const
{
    std::vector<Ref<AchievementDef>> defs;
    const bool wantsAreas = type == AchievementDef::TYPE_AREA_STARS;
    // Needs init to have run, as mDefs must hold at least the areas. Any type but that of the
    // areas gets the pets, and whatever is appended to mDefs counts as a pet.
    const auto pets = mDefs.begin() + std::size(AREAS); // a document may change what they call themselves
    defs.assign(wantsAreas ? mDefs.begin() : pets, wantsAreas ? pets : mDefs.end());
    return defs;
}

Ref<AchievementDef> AchievementsConfig::getAchievementDef(std::string_view id) const
{
    const auto unknown = mUnknown.find(id);
    const auto known = std::ranges::find(mDefs, id, [](const auto& def) -> std::string_view { return def->mId; });
    return unknown != mUnknown.end() ? unknown->second : known != mDefs.end() ? *known : nullptr;
}

void AchievementsConfig::change(const Value& document)
{
    // Comes before the check of the document, so one that is no record leaves the shipped
    // achievements unchanged and no unknown ones.
    mWritten.takeBack();
    mUnknown.clear();
    if (!document.record())
        return;
    for (const auto& [id, fields] : *document.record()) {
        if (!fields.record()) // the document's version, for instance
            continue;
        Ref<AchievementDef> def = getAchievementDef(id);
        // Kept for the rest of this document's time, so that getAchievementDef can find it.
        if (!def)
            def = mUnknown[id] = create<AchievementDef>(id);
        for (const auto& [name, value] : *fields.record()) {
            const Field* field = def->classInfo().find(name);
            // Values are written from their text. An unknown name or a refused value is skipped,
            // and the other fields still apply.
            const bool isSet = field && mWritten.set(def, *field, value.text()) == Write::Done;
            if (Config::TRACE_MISSION_CONFIG)
                trace(isSet ? "changed" : "couldn't set", id + "." + name, "to", value.text());
        }
    }
}

AchievementsConfigManager::AchievementsConfigManager()
    : KSConfigManager(Config::ACHIEVEMENTS_CONFIG_NAME, Config::ACHIEVEMENTS_CONFIG_SAVE_NAME, Config::ACHIEVEMENTS_URL)
{
}

void AchievementsConfigManager::setConfigUrl(const std::string& url)
{
    // The address is kept in two places, and both must change together.
    KSConfigManager::setConfigUrl(url);
    Config::ACHIEVEMENTS_URL = url;
}
