/*
 * Checks lives, gold, food and pets of a fresh player while the tests move the clock by hand. They
 * set amounts in the profile or through the controllers, then read back what the controllers
 * report and, in the actions, what was announced on the way. Lives are the part that depends on
 * time: they are recounted from a saved stamp at a return, and by the frames that pass in play.
 * The other tests cover the limits of the amounts, the growth of pets and the displayed food,
 * which moves only with its juggler.
 */
#include "Player.h"

#include "framework/assets/Ids.h"
#include "scene/motion/KSJuggler.h"

namespace {

constexpr std::int64_t MINUTE = 60 * 1000, HOUR = 60 * MINUTE;

class EconomyTest : public Player {
protected:
    void SetUp() override { start(); }

    // Leaves the game with so many lives, the latest of them lost at that moment, and comes back.
    void away(int livesLeft, std::int64_t time)
    {
        // The loss is stamped before the clock moves, because the time away is counted from that
        // stamp. The actions are cleared right before init(), so a test sees only what this count
        // of lives tells.
        profile().setLivesRemaining(livesLeft);
        profile().setLivesTimestamp(static_cast<double>(clock.deviceTime()));
        clock.setDeviceTime(clock.deviceTime() + time);
        actions.clear();
        lives().init();
    }
    static double minutesLeft() { return lives().getLivesTimeRemainingSeconds() / 60; }
};

} // namespace

TEST_F(EconomyTest, LivesComeBackByTheDevicesClock)
{
    EXPECT_EQ(minutesLeft(), 0);
    // A life takes 30 minutes and five fit. After 75 minutes two lives have become four, with 15
    // minutes of the next wait left; ten hours would give twenty, but only three are missing. Set
    // back by ten minutes, the clock makes the wait 40 minutes, while 48 hours back starts it at
    // 30 again instead of adding two days.
    const struct {
        std::int64_t away;
        int lives;
        double minutesLeft;
        const char* told;
    } cases[] = {
        {75 * MINUTE, 4, 15, "SWRVE_LIVES_GIVEN 2; "},
        {10 * HOUR, 5, 0, "SWRVE_LIVES_GIVEN 3; "},
        {29 * MINUTE, 2, 1, ""},
        {-10 * MINUTE, 2, 40, ""}, // set back: nothing, and a longer wait
        {-48 * HOUR, 2, 30, ""},
    };
    for (const auto& each : cases) {
        away(2, each.away);
        EXPECT_EQ(lives().getLivesRemaining(), each.lives) << each.away;
        EXPECT_EQ(minutesLeft(), each.minutesLeft) << each.away;
        EXPECT_EQ(actions, each.told) << each.away;
    }
}

TEST_F(EconomyTest, AClockThatLeapsInPlayCountsAsAtAReturn)
{
    away(2, 10 * MINUTE);
    endOfFrame();
    const auto leap = [&](std::int64_t by) {
        clock.setDeviceTime(clock.deviceTime() + by);
        clock.advance(17);
        endOfFrame();
    };
    leap(-2 * HOUR);
    EXPECT_EQ(lives().getLivesRemaining(), 2);
    EXPECT_LE(minutesLeft(), 60);
    // Three lives are missing. At most 60 minutes for the next and 30 for each of the other two
    // make 120, so these 150 minutes fill all five.
    leap(2 * HOUR + 30 * MINUTE);
    EXPECT_EQ(lives().getLivesRemaining(), 5); // a laptop has slept
    EXPECT_EQ(minutesLeft(), 0);
}

TEST_F(EconomyTest, ALevelTakesALifeAndAWinReturnsIt)
{
    lives().startLevelRemoveLife();
    EXPECT_EQ(lives().getLivesRemaining(), 5); // the first levels cost nothing

    for (int i = 1; i < 4; ++i)
        win(ObjectivesConfig::levelId(i), 1e6);
    lives().startLevelRemoveLife();
    EXPECT_EQ(lives().getLivesRemaining(), 4);
    EXPECT_EQ(minutesLeft(), 30);
    win("ID_LEVEL_4", 1e6);
    EXPECT_EQ(lives().getLivesRemaining(), 5);
    EXPECT_EQ(minutesLeft(), 0);

    lives().startLevelRemoveLife();
    clock.advance(10 * MINUTE);
    lives().startLevelRemoveLife();
    // The second loss doesn't restart the wait of the first: 20 minutes of it are left, and 30 for
    // the other life make 50.
    EXPECT_EQ(lives().getFullLivesDelay(), 50 * MINUTE);
    clock.advance(20 * MINUTE + 1);
    endOfFrame();
    EXPECT_EQ(lives().getLivesRemaining(), 4);
    EXPECT_EQ(minutesLeft(), 30);
}

TEST_F(EconomyTest, LivesAreBoughtUpToTheSlots)
{
    away(1, 0);
    // Six are asked for, but only four fit beside the one that is left, and the action tells the
    // four.
    lives().buyLives(6);
    EXPECT_EQ(actions, "SWRVE_LIVES_GIVEN 4; ");
    // The first round buys the sixth slot and fills them all. The second finds no slot left to
    // buy, yet fills the lives again.
    for (int i = 0; i < 2; ++i) {
        away(3, 0);
        lives().buyLifeSlot();
        EXPECT_EQ(lives().getLivesRemaining(), 6);
        EXPECT_TRUE(lives().haveMaxLifeSlots());
        EXPECT_EQ(minutesLeft(), 0);
    }
    LivesController::MAX_LIFE_SLOTS = 5; // a setting takes no slot away, and sells none to who has more
    EXPECT_TRUE(lives().haveMaxLifeSlots());
    lives().buyLifeSlot();
    EXPECT_EQ(lives().getMaxLives(), 6);
    // The setting is static and outlasts the test, so it is put back for the others.
    LivesController::MAX_LIFE_SLOTS = 6;
    EXPECT_EQ(LivesController::info().find("TIME_PER_LIFE")->set(nullptr, 0, Convert::Lenient), Write::OutOfRange);
}

TEST_F(EconomyTest, ALargeAmountNeverTurnsIntoADebt)
{
    start();
    constexpr int MOST = std::numeric_limits<int>::max();
    // False replaces the amount, true adds to it. Adding 5 to the largest int would overflow, so
    // the sum has to stop at that limit.
    profile().setGold(MOST, false);
    profile().setFoodUnits(MOST, false);
    profile().setGold(5, true);
    profile().setFoodUnits(5, true);
    EXPECT_EQ(profile().getGold(), MOST);
    EXPECT_EQ(profile().getFoodUnits(), MOST);
    pets().setPetFamilyFeedLevel(PetConfig::ID_PET_FAMILY_1, MOST);
    pets().incPetFamilyFeedLevel(PetConfig::ID_PET_FAMILY_1, 5);
    EXPECT_EQ(pets().getPetFamilyFeedLevel(PetConfig::ID_PET_FAMILY_1), MOST);
    EXPECT_EQ(lives().getFullLivesDelay(), 0);
}

TEST_F(EconomyTest, TheTopBarCountsAfterTheAmount)
{
    const auto juggler = create<KSJuggler>(clock);
    FoodController& food = FoodController::getInstance();
    food.setFoodUnits(100, false, false);
    juggler->advanceTime(9);
    // The amount is 130 at once, but the displayed number takes 1.6 seconds to follow: halfway it
    // has done 15 of the 30.
    food.setFoodUnits(30, true);
    EXPECT_EQ(food.getFoodUnits(), 130);
    EXPECT_EQ(food.getFoodDisplayUnits(), 100);
    juggler->advanceTime(0.8);
    EXPECT_EQ(food.getFoodDisplayUnits(), 115);
    juggler->advanceTime(0.8);
    EXPECT_EQ(food.getFoodDisplayUnits(), 130);

    food.setFoodUnits(40, true, false, false); // a reward whose animation is on its way
    juggler->advanceTime(9);
    EXPECT_EQ(food.getFoodDisplayUnits(), 130);
    food.setFoodDisplayUnits(food.getFoodUnits(), 40);
    juggler->advanceTime(1.6);
    EXPECT_EQ(food.getFoodDisplayUnits(), 170);
    food.setFoodUnits(10, true);
    // A number set directly also stops the count that the line before began; otherwise the display
    // would run on to 180.
    food.setFoodDisplayUnits(5);
    juggler->advanceTime(9);
    EXPECT_EQ(food.getFoodDisplayUnits(), 5);
}

TEST_F(EconomyTest, PetsGrowByWhatTheyEat)
{
    pets().incPetFamilyFeedLevel("ID_PET_FAMILY_1", 15);
    EXPECT_EQ(actions,
              "SWRVE_PET_FEED 15; SWRVE_PET_LEVEL_UP; ACHIEVEMENTS_PET_LEVEL_UP ID_PET_1_LEVEL_1; SWRVE_PET_EVOLVE; ");
    // The food is the total eaten, and progress is what goes beyond the start of the level. Level
    // 1 of the first family starts at 15, so 64 gives 49. Past the last level, which starts at
    // 1449, progress just grows: 5000 gives 3551.
    const struct {
        const char* family;
        int food;
        const char* level;
        int progress;
    } cases[] = {
        {"ID_PET_FAMILY_1", 14, "ID_PET_0_LEVEL_1", 14},     {"ID_PET_FAMILY_1", 64, "ID_PET_1_LEVEL_1", 49},
        {"ID_PET_FAMILY_1", 224, "ID_PET_1_LEVEL_4", 0},     {"ID_PET_FAMILY_2", 200, "ID_PET_2_LEVEL_3", 48},
        {"ID_PET_FAMILY_2", 302, "ID_PET_2_LEVEL_4", 10},    {"ID_PET_FAMILY_1", 1449, "ID_PET_1_LEVEL_9", 0},
        {"ID_PET_FAMILY_1", 5000, "ID_PET_1_LEVEL_9", 3551},
    };
    for (const auto& each : cases) {
        pets().setPetFamilyFeedLevel(each.family, each.food);
        EXPECT_EQ(pets().getPetLevelId(each.family), each.level) << each.food;
        EXPECT_EQ(pets().getPetLevelProgress(each.family), each.progress) << each.food;
    }
    EXPECT_FALSE(pets().haveEnoughFoodToLevelPet("ID_PET_FAMILY_1"));

    pets().setPetFamilyFeedLevel("ID_PET_FAMILY_1", 15);
    // The next level starts at 65, which is 50 more than the 15 eaten, so two presses are needed.
    profile().setFoodUnits(49, false); // one whole press of 25
    EXPECT_FALSE(pets().haveEnoughFoodToLevelPet("ID_PET_FAMILY_1"));
    profile().setFoodUnits(50, false);
    EXPECT_TRUE(pets().haveEnoughFoodToLevelPet("ID_PET_FAMILY_1"));
}

TEST_F(EconomyTest, TheSelectedPetLendsItsPower)
{
    EXPECT_FALSE(pets().isValidPet());
    EXPECT_EQ(pets().getPetSelectedLevelPower(), -1);
    // The egg is asked to hatch before each of the first three wins and must stay closed; only
    // after the third does it open.
    for (int i = 1; i < 4; ++i) {
        pets().ensureEggHatches();
        EXPECT_FALSE(pets().isValidPet());
        win(ObjectivesConfig::levelId(i), 1e6);
    }
    const int food = profile().getFoodUnits();
    pets().ensureEggHatches();
    EXPECT_TRUE(pets().isValidPet());
    EXPECT_EQ(profile().getFoodUnits(), food);
    pets().unlockPetFamily("ID_PET_FAMILY_3");
    pets().setPetFamilyFeedLevel("ID_PET_FAMILY_3", 80 + 128 + 205);
    PetConfig::getInstance().init(); // late settings
    EXPECT_EQ(pets().getPetSelectedLevelPower(), 7);
    EXPECT_EQ(pets().getNumBlocksToActivate(), 30);

    // Documents may name a family that there is none of.
    CaughtLog log;
    pets().unlockPetFamily("ID_PET_FAMILY_8");
    pets().incPetFamilyFeedLevel("", 5);
    pets().setSelectedPetFamilyId("ID_PET_FAMILY_8");
    EXPECT_EQ(pets().getSelectedPetFamilyId(), "ID_PET_FAMILY_3");
    EXPECT_EQ(log.lines.size(), 2u);
}

TEST_F(EconomyTest, PetsTellWhatTheyNeed)
{
    EXPECT_EQ(pets().getPetLevelText("ID_PET_FAMILY_1"), "Level  0");
    EXPECT_EQ(pets().getActivateText("ID_PET_FAMILY_1"), " ");
    EXPECT_EQ(pets().getActivateText("ID_PET_FAMILY_2"), "Match 34 berries to activate");
    pets().setPetFamilyFeedLevel("ID_PET_FAMILY_2", 10000);
    EXPECT_EQ(pets().getPetLevelText("ID_PET_FAMILY_2"), "Max Level");
    EXPECT_EQ(pets().getPetUnlockText("ID_PET_FAMILY_3"), "Unlock at Gate 2");
    EXPECT_EQ(pets().getPetUnlockText("ID_PET_FAMILY_6"), "PREMIUM_BTN_TEXT");

    const Ref<Pet> pet = pets().getPet("ID_PET_1_1");
    EXPECT_EQ(pet->mIconId, Ids::IMG_ALWAYS_LOADED_PET_1_ICON_ID);
    EXPECT_EQ(pet->mIconBigGlowId, Ids::IMG_ALWAYS_LOADED_ICON_PET_1_GLOW_ID);
    EXPECT_EQ(pet->getAnimIdleId(), "idle_1");
}
