/*
 * Plays levels and feeds a pet family up to one step short of two achievements, then takes the
 * last steps and checks what is saved and what is announced. Each restart replaces the listening
 * handler, so its count begins at zero, while the saved progress carries over.
 */
#include "Game.h"

#include "framework/shell/Actions.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"

namespace {

class AchievementsTest : public Game {
protected:
    // What the game tells of achievements; it may tell it again.
    struct Ear : IActionHandler {
        int heard = 0;
        bool handleAction(std::string_view action, const Value&) override
        {
            // Adds one for an unlock and nothing for any other action.
            heard += action == Actions::GOOGLE_PLAY_ACHIEVEMENT_UNLOCK;
            return false;
        }
    };
    void startAgain()
    {
        end();
        start();
        ActionsManager::getInstance().addActionHandler(ear = std::make_shared<Ear>());
    }
    static void win(int level, std::size_t stars)
    {
        const auto end = create<EndGameData>();
        end->mLevelEndType = EndGameData::END_TYPE_COMPLETED;
        end->mLevelId = ObjectivesConfig::levelId(level);
        // Scores exactly the threshold of the wanted stars: two stars use index 1. The count must
        // be at least 1.
        end->mScore = ObjectivesConfig::getInstance().getObjectives(end->mLevelId)->getScoreTiers()[stars - 1];
        LevelController::getInstance().levelComplete(end->mLevelId, end);
        ActionsManager::getInstance().handleAction(Actions::ACHIEVEMENTS_LEVEL_COMPLETE, end);
    }
    static std::string awarded()
    {
        std::string ids;
        for (const auto& [id, version] : ProfileMossbud::getInstance().getSave().mAchievementsSaveData)
            ids += id + " ";
        return ids;
    }

    std::shared_ptr<Ear> ear;
};

} // namespace

TEST_F(AchievementsTest, TheLastStarAndTheLastMealCountOnceAndAreToldAgain)
{
    constexpr const char* FAMILY = "ID_PET_FAMILY_2";
    startAgain();
    int grown = 0;
    // Adds up the food for the whole family; a stage's last level has nothing to grow into and
    // counts as 0.
    for (const Ref<Pet>& stage : PetController::getInstance().getPetFamily(FAMILY)->mPets)
        for (const Ref<PetLevel>& level : stage->mPetLevels)
            grown += level->isMaxLevel() ? 0 : level->mFoodNeededToLevelUp;
    // Eleven levels with three stars and one with two make 35 of 36.
    for (int level = 1; level <= 12; ++level)
        win(level, level == 12 ? 2 : 3);
    PetController::getInstance().setPetFamilyFeedLevel(FAMILY, grown - 1);
    EXPECT_EQ(awarded(), "");
    EXPECT_EQ(ear->heard, 0);

    startAgain(); // one star and one meal are missing
    // One better result is enough only if the other eleven survived the restart.
    win(12, 3);
    PetController::getInstance().incPetFamilyFeedLevel(FAMILY, 1);
    const std::string both = "ID_3_STARS_AREA_1 ID_MAX_LEVEL_PET_2 ";
    EXPECT_EQ(awarded(), both);
    EXPECT_EQ(ear->heard, 2);

    startAgain();
    EXPECT_EQ(awarded(), both);
    // A weaker win at a finished level announces the stars again but saves no second award.
    // Nothing is fed, so the pet stays silent and the count is 1.
    win(3, 1);
    EXPECT_EQ(awarded(), both);
    EXPECT_EQ(ear->heard, 1);
}
