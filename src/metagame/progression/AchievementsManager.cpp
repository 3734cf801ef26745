/*
 * Checks whether stars or a grown pet have earned an achievement, and reports it to the profile
 * and to the store's game service. checkLevel and checkPetLevel look at one change, while checkAll
 * goes through everything by calling them; both end in award, which has the last word on the app's
 * version.
 */
#include "metagame/progression/AchievementsManager.h"

#include "base/Log.h"
#include "base/Text.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/AchievementsConfig.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"

#include <algorithm>

namespace {

// Numbers compare part by part, so 1.10 is above 1.9, which as text it wouldn't be. Without its
// closing zeros 1.0 becomes {1}, equal to 1 and below {1, 0, 1}.
std::vector<int> parts(const std::string& version)
{
    std::vector<int> numbers;
    for (std::size_t begin = 0; begin <= version.size();) {
        const std::size_t end = std::min(version.find('.', begin), version.size());
        numbers.push_back(Value(textNumber(version.substr(begin, end - begin))).integer());
        begin = end + 1;
    }
    while (!numbers.empty() && numbers.back() == 0) // 1.0 is 1
        numbers.pop_back();
    return numbers;
}

void award(const AchievementDef& def)
{
    const std::string& version = ConfigFramework::APP_VERSION;
    if (parts(version) < parts(def.mMinAppVersion))
        return trace("Achievement", def.mId, "needs version", def.mMinAppVersion, "and this is", version);
    if (!profile().getAchievementAwarded(def.mId))
        profile().setAchievementAwarded(def.mId);
    // Sent even when the profile has the award already, so a later check repeats an unlock that
    // didn't get through.
    sendAction(Actions::GOOGLE_PLAY_ACHIEVEMENT_UNLOCK, def.mGooglePlayId);
}

// Both ends are included, and both must be valid indexes, which checkLevel makes sure of.
bool hasAllStars(int first, int last)
{
    for (int level = first; level <= last; ++level) {
        const std::string& id = ObjectivesConfig::SEQUENCE_LEVELS[static_cast<std::size_t>(level)];
        if (LevelController::getInstance().getNumLevelStarsHighscore(id) < ObjectivesConfig::NUM_SCORE_TIERS)
            return false;
    }
    return true;
}

} // namespace

void AchievementsManager::checkLevel(std::string_view levelId)
{
    const int index = ObjectivesConfig::getLevelIndex(levelId);
    for (const auto& def : AchievementsConfig::getInstance().getDefs(AchievementDef::TYPE_AREA_STARS)) {
        const int first = ObjectivesConfig::getLevelIndex(def->mLevelStart);
        const int last = ObjectivesConfig::getLevelIndex(def->mLevelEnd);
        // A document may name a start that isn't on the road; the test for a negative index keeps
        // it from being used in SEQUENCE_LEVELS. An area is awarded only when the level just
        // played lies in it.
        if (first >= 0 && first <= index && index <= last && hasAllStars(first, last))
            award(*def);
    }
}

void AchievementsManager::checkPetLevel(std::string_view petLevelId)
{
    for (const auto& def : AchievementsConfig::getInstance().getDefs(AchievementDef::TYPE_LEVEL_PET))
        if (!petLevelId.empty() && def->mPetLevelId == petLevelId)
            award(*def);
}

void AchievementsManager::checkAll()
{
    for (const auto& def : AchievementsConfig::getInstance().getDefs(AchievementDef::TYPE_AREA_STARS))
        checkLevel(def->mLevelStart);
    for (const auto& family : PetConfig::SEQ_PET_FAMILIES)
        checkPetLevel(PetController::getInstance().getPetLevelId(family));
}
