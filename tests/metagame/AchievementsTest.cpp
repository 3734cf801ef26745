/*
 * Feeds made-up level results and a small rewards document to the game's singletons and looks at
 * what comes of them. Both tests call start() first. Level results go in through LevelController,
 * AchievementsManager is then asked to check a level or a pet, and the answer is read from the
 * profile and from the actions gathered by the fixture.
 */
#include "Player.h"

#include "framework/settings/ConfigFramework.h"
#include "metagame/friends/InviteRewardsConfigManager.h"
#include "metagame/progression/AchievementsConfig.h"
#include "metagame/progression/AchievementsManager.h"

using Achievements = Player;

namespace {

// The score is exactly the threshold of the wanted star: tiers of 300, 500 and 800 with two stars
// give 500. Stars count from 1; a 0 would wrap around to a huge index.
void winAll(int firstLevel, int lastLevel, int stars)
{
    for (int level = firstLevel; level <= lastLevel; ++level) {
        const auto end = create<EndGameData>();
        end->mLevelEndType = EndGameData::END_TYPE_COMPLETED;
        end->mLevelId = ObjectivesConfig::levelId(level);
        end->mScore = ObjectivesConfig::getInstance()
                          .getObjectives(end->mLevelId)
                          ->getScoreTiers()[static_cast<std::size_t>(stars) - 1];
        LevelController::getInstance().levelComplete(end->mLevelId, end);
    }
}

} // namespace

TEST_F(Achievements, AreKeptOnceAndToldAgain)
{
    start();
    const ProfileMossbud& profile = ProfileMossbud::getInstance();
    const auto isAwarded = [&](const char* id) { return profile.getAchievementAwarded(id); };
    const auto check = [this](const char* level) {
        // Emptied first, or an unlock told by an earlier call would be found again.
        actions.clear();
        AchievementsManager::checkLevel(level);
        return actions.find("GOOGLE_PLAY_ACHIEVEMENT_UNLOCK") != actions.npos;
    };
    winAll(1, 11, 3);
    winAll(12, 12, 2);
    EXPECT_FALSE(check("ID_LEVEL_7")); // a star short
    winAll(12, 12, 3);
    winAll(5, 5, 1); // the best one counts
    // The stars suffice by now, so only the version decides: 1.9.5 is below 2.0, and 2.0.0 meets
    // it. The unknown field does no harm.
    AchievementsConfig::getInstance().change(Value::Record{
        {"CONFIG_VERSION", 3}, {"ID_3_STARS_AREA_1", Value::Record{{"mMinAppVersion", "2.0"}, {"mNonsense", 1}}}});
    ConfigFramework::APP_VERSION = "1.9.5";
    EXPECT_FALSE(check("ID_LEVEL_7"));
    EXPECT_FALSE(isAwarded("ID_3_STARS_AREA_1"));
    ConfigFramework::APP_VERSION = "2.0.0";
    EXPECT_TRUE(check("ID_LEVEL_7"));
    // Already awarded, and still told once more.
    EXPECT_TRUE(check("ID_LEVEL_7"));
    EXPECT_TRUE(isAwarded("ID_3_STARS_AREA_1"));
    for (const char* none : {"ID_LEVEL_200", "", "NONSENSE"})
        EXPECT_FALSE(check(none));

    AchievementsManager::checkPetLevel("ID_PET_3_LEVEL_8");
    EXPECT_FALSE(isAwarded("ID_MAX_LEVEL_PET_3"));
    AchievementsManager::checkPetLevel("ID_PET_3_LEVEL_9");
    EXPECT_TRUE(isAwarded("ID_MAX_LEVEL_PET_3"));
}

TEST_F(Achievements, RewardsForInvitationsComeInTheirOrder)
{
    start();
    InviteRewardsConfigManager& rewards = InviteRewardsConfigManager::getInstance();
    const auto entry = [](int invites) { return Value::Record{{"requirement", invites}, {"type", "food"}}; };
    // The using declaration makes the method accessible here, and the pointer taken through it
    // still belongs to the base class, so it can be called on the real singleton.
    struct Loaded : InviteRewardsConfigManager {
        using InviteRewardsConfigManager::onGetConfigComplete;
    };
    (rewards.*&Loaded::onGetConfigComplete)(
        Value::Record{{"CONFIG_VERSION", 1}, {"many", entry(50)}, {"few", entry(10)}}, true);
    // The version is no item. The document names 50 before 10, but the lower requirement comes
    // first and is the active one. Stops here on failure, as front() needs an item.
    ASSERT_EQ(rewards.getItems().size(), 2u);
    EXPECT_EQ(rewards.getItems().front()->mId, "few");
    const auto& states = ProfileMossbud::getInstance().getInvitesRewardData();
    EXPECT_EQ(states.get("few"), ProfileMossbud::INVITE_REWARD_ACTIVE);
    EXPECT_EQ(states.get("many"), ProfileMossbud::INVITE_REWARD_UPCOMING);
    EXPECT_FALSE(rewards.canShowInvitesBtn());
    EXPECT_FALSE(rewards.canShowPopup());
}
