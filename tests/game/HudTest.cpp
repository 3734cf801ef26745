/*
 * Runs the head-up display of a level on a silent window, with time that passes only when a test
 * calls update. The fixture registers the shared managers and prepares one level; a test may
 * change that level or Config first, then calls open() to build a controller from it. Values go in
 * through the controller's setters, and framesUntil() steps it until what is shown meets a
 * condition. Two counters, raised by the callbacks given to initLevel, tell how often the pet was
 * charged and time ran out.
 */
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "game/hud/BlitzBanner.h"
#include "game/hud/GoalHudController.h"
#include "game/hud/MossbudHudController.h"
#include "game/hud/MossbudHudView.h"
#include "game/hud/MovesHudView.h"
#include "game/hud/PetHudView.h"
#include "game/hud/ProgressBarHudController.h"
#include "game/hud/TimerHudController.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "metagame/catalogue/PetConfig.h"
#include "metagame/profile/ProfileMossbud.h"

#include <gtest/gtest.h>

namespace {

constexpr double FRAME = 1.0 / 60;

class HudTest : public testing::Test {
protected:
    // The members are built before this body runs, so clock, storage, window and level can be used
    // here. The goal of 1500 equals the highest score tier.
    HudTest()
    {
        AssetManager::initme();
        ActionsManager::use(std::make_shared<ActionsManager>(clock));
        AppManager::getInstance().init(window);
        ProfileMossbud::use(std::make_shared<ProfileMossbud>(storage, clock));
        level->setRequirement(ObjectivesConfig::REQ_SCORE, 1500);
        level->setScoreTiers({500, 1000, 1500});
        level->mNumTurns = 20;
    }
    ~HudTest() override
    {
        // The controller is let go while the managers still exist. TIMER_HUD is static, so without
        // the reset it would stay on for the tests that follow.
        hud = nullptr;
        Config::TIMER_HUD = false;
        Singletons::clear();
    }

    void open()
    {
        // A second call replaces the controller, so shown values start afresh, but charged and
        // outOfTime go on counting.
        hud = create<MossbudHudController>(MossbudHudDefinition());
        hud->initLevel(*level, {.onPetCharged = [this] { ++charged; }, .onOutOfTime = [this] { ++outOfTime; }});
    }
    // Frames until the condition holds; -1 when it takes for ever.
    int framesUntil(const std::function<bool()>& condition)
    {
        // The update comes before the check, so the smallest result is 1. At most 999 frames run,
        // about 16.6 seconds; tests pass a condition that is false throughout just to let that
        // time go by.
        for (int frames = 1; frames < 1000; ++frames) {
            hud->update(FRAME);
            if (condition())
                return frames;
        }
        return -1;
    }

    // Stands before the window, whose initialiser takes its address: members are built in the
    // order of their declaration.
    ManualClock clock;
    LocalStorage storage{std::filesystem::path()};
    const Ref<Window> window = Window::open({.kind = Window::Options::Kind::Silent, .clock = &clock});
    const Ref<ObjectivesDef> level = create<ObjectivesDef>("ID_LEVEL_1");
    Ref<MossbudHudController> hud;
    int charged = 0, outOfTime = 0;
};

} // namespace

TEST_F(HudTest, NumbersRunAfterTheirValues)
{
    // The display has to land exactly on the value, as it is compared with ==. The pace changes
    // between 100 and 101: the larger number needs 7 frames, the smaller 11.
    constexpr std::pair<double, int> POINTS[] = {{30, 5}, {100, 11}, {101, 7}, {1000, 29}, {5000, 109}};
    for (const auto& [points, frames] : POINTS) {
        open();
        hud->setScore(points);
        EXPECT_EQ(framesUntil([&] { return hud->getProgressBarHud().getValueDisplay() == points; }), frames) << points;
    }
    constexpr std::pair<double, int> CHARGES[] = {{0.05, 10}, {0.2, 20}, {0.5, 40}, {1, 74}};
    for (const auto& [charge, frames] : CHARGES) {
        open();
        hud->setPetProgress(charge);
        EXPECT_EQ(framesUntil([&] { return hud->getPetHud().getValueDisplay() == charge; }), frames) << charge;
    }
}

TEST_F(HudTest, AFullChargeIsToldOnceEachTimeItComes)
{
    open();
    // The first 2.0 counts as full and is told, the second changes nothing, 0.0 empties the pet,
    // and 1.0 is told again: two calls in all.
    for (const double charge : {2.0, 2.0, 0.0, 1.0}) {
        hud->setPetProgress(charge);
        framesUntil([] { return false; });
    }
    EXPECT_EQ(charged, 2);
    hud->setPetProgress(0);
    framesUntil([] { return false; });
    hud->showFullPetProgress();
    hud->update(FRAME);
    EXPECT_EQ(charged, 2); // whoever set it knows
}

TEST_F(HudTest, GoalTellsItsKindAndWhatIsLeft)
{
    constexpr std::pair<std::string_view, const char*> TEXTS[] = {
        {ObjectivesConfig::REQ_SCORE, "GOAL\n1,500"},
        {"REQ_OIL", "OIL\n1,500"},
        {"REQ_CRABS", "RUVIV\n1,500"},
        {"REQ_TRAPPED_BERRYS", "BERRY\n1,500"},
        {"REQ_EGGS", "EGGS\n1,500"},
        {"", "GOAL\n1,500"}, // matches
        {"REQ_DESTRUCTABLE", "1,500"},
    };
    open();
    for (const auto& [type, text] : TEXTS) {
        hud->getGoalHud().setTargetType(1500, type); // also when the number stays
        EXPECT_EQ(hud->getGoalHud().getValueGoalText(), text);
    }
    // The last type in the table has no caption, so the number stands alone here.
    hud->setGoal(11);
    EXPECT_EQ(hud->getGoalHud().getValueGoalText(), "11");
}

TEST_F(HudTest, PanelHoldsWhatTheLevelHas)
{
    // Reads hud at the time of the call, so it measures the new panel after the second open().
    const auto panelWidth = [&] { return hud->getHudView().childAt(0)->width(); };
    open();
    const double width = panelWidth();
    level->mNumTurns = ObjectivesConfig::UNDEFINED_INT;
    open();
    EXPECT_FALSE(hud->getMovesHud().getView()->visible);
    EXPECT_EQ(panelWidth(), width - CaptionedNumber::BG_SIZE - 10);
    const HudCompView& pet = *hud->getPetHud().getView();
    EXPECT_EQ(pet.x + pet.getStartingPositionW(), Config::sGameWidthScreen - 10);
}

TEST_F(HudTest, WarnsOfTheLastTurnsUntilTheBonusRun)
{
    open();
    auto& view = static_cast<MovesHudView&>(*hud->getMovesHud().getView());
    // Looks at the lowest byte alone: white, 0xFFFFFF, gives 255, and pure red, 0xFF0000, gives 0.
    const auto isRed = [&] { return (view.getColor() & 0xFF) <= 2; };
    const auto sweep = [&](int turns) {
        hud->setMoves(turns, false);
        // When the view doesn't turn red, -1 frame gives a negative time, which is what six turns
        // are expected to yield.
        return framesUntil(isRed) * FRAME;
    };
    EXPECT_LT(sweep(6), 0);
    EXPECT_NEAR(sweep(5), 1.2, 0.2); // it starts gently, whatever is left
    EXPECT_NEAR(sweep(1), 0.4, 0.1);
    // The bonus run, marked by true, keeps the view from turning red even with one turn left.
    hud->setMoves(1, true);
    EXPECT_LT(framesUntil(isRed), 0);
}

TEST_F(HudTest, LevelsWithoutStarsHaveAnEmptyBar)
{
    open();
    // Neither no tiers at all nor a single tier of 0 gives a top score to measure 100 against, so
    // the bar has to stay at 0.
    hud->getProgressBarHud().setScoreTiers({});
    hud->setScore(100);
    hud->update(FRAME);
    EXPECT_EQ(hud->getProgressBarHud().getBarValue(), 0);
    hud->getProgressBarHud().setScoreTiers({0});
    hud->update(FRAME);
    EXPECT_EQ(hud->getProgressBarHud().getBarValue(), 0);
}

TEST_F(HudTest, TimeRunsOutOnce)
{
    Config::TIMER_HUD = true;
    // Set before open(), which hands the level to the controller.
    level->mTime = 2;
    open();
    hud->update(5);
    EXPECT_EQ(hud->getTimerHud()->getValue(), 2); // the game hasn't begun
    hud->startGame();
    hud->update(1.5);
    EXPECT_EQ(outOfTime, 0);
    // 1.5 + 1 passes the limit of 2 seconds. The update after it shows that the callback isn't
    // repeated and that the value stops at 0.
    hud->update(1);
    hud->update(1);
    EXPECT_EQ(outOfTime, 1);
    EXPECT_EQ(hud->getTimerHud()->getValue(), 0);
}

// The game waits for a pet that comes in or jumps, whatever else it has to show meanwhile.
TEST_F(HudTest, APetThatIsInterruptedIsDoneAllTheSame)
{
    open();
    int entered = 0, jumped = 0, lit = 0;
    PetHudView& view = hud->getPetHud().getPetView();
    const auto comeIn = [&] { view.addPet(std::string(PetConfig::ID_PET_FAMILY_2), true, [&] { ++entered; }); };
    comeIn();
    EXPECT_FALSE(view.getPetAnim()->visible);
    // Filling the pet interrupts its entry, and the callback of the entry has to come all the
    // same.
    hud->showFullPetProgress();
    hud->update(FRAME);
    EXPECT_EQ(entered, 1);
    comeIn();
    // Asking for a pet on the same clock takes it from the view in the middle of its second entry;
    // restorePet() then has to finish that entry.
    PetAnimController::getPetAnim(PetConfig::ID_PET_FAMILY_2, hud->getPetHud().getSkeletonClock());
    view.restorePet();
    EXPECT_EQ(entered, 2);

    hud->doPowerActivate([&] { ++lit; }, [&] { ++jumped; });
    hud->setGameOver(false); // the clock has run out
    hud->update(10);
    EXPECT_EQ(lit, 1);
    EXPECT_EQ(jumped, 1);
    EXPECT_EQ(entered, 2);
}

TEST_F(HudTest, OnlyTheLatestPetLives)
{
    open();
    const Ref<SkeletonClock>& petClock = hud->getPetHud().getSkeletonClock();
    const auto first = PetAnimController::getPetAnim(PetConfig::ID_PET_FAMILY_2, petClock);
    // The third argument asks for a locked pet, which is drawn at brightness -1 until
    // setLockedImg(false).
    const auto second = PetAnimController::getPetAnim(PetConfig::ID_PET_FAMILY_2, petClock, true);
    EXPECT_TRUE(first->isDisposed());
    EXPECT_EQ(second->getAnim()->armature()->display()->brightness, -1);
    second->setLockedImg(false);
    EXPECT_EQ(second->getAnim()->armature()->display()->brightness, 0);
}

TEST_F(HudTest, ThePetComesBackFromAnotherScreen)
{
    open();
    hud->setPet();
    hud->showFullPetProgress();
    hud->update(FRAME);
    PetHudView& view = hud->getPetHud().getPetView();
    // A reference of its own, so that the old pet can still be compared and asked for its family
    // after another has replaced it.
    const Ref<PetAnim> pet = view.getPetAnim();
    view.restorePet();
    EXPECT_EQ(view.getPetAnim(), pet); // nobody has taken it

    PetAnimController::getPetAnim(PetConfig::ID_PET_FAMILY_2, hud->getPetHud().getSkeletonClock());
    view.restorePet();
    EXPECT_FALSE(view.getPetAnim()->isDisposed());
    EXPECT_TRUE(view.getPetAnim()->visible);
    EXPECT_EQ(view.getPetAnim()->getPetFamilyId(), pet->getPetFamilyId());
}

// Another screen has shown a pet meanwhile.
TEST_F(HudTest, PowerComesWithoutThePetToo)
{
    open();
    hud->setPet();
    // Without a pet in the view there would be none to take away in the next line.
    ASSERT_TRUE(hud->getPetHud().getPetView().getPetAnim());
    PetAnimController::getPetAnim(PetConfig::ID_PET_FAMILY_2, hud->getPetHud().getSkeletonClock());
    int activated = 0;
    hud->doPowerActivatePreAnim();
    hud->doPowerActivate({}, [&] { ++activated; });
    framesUntil([&] { return activated > 0; });
    EXPECT_EQ(activated, 1);
}

TEST_F(HudTest, BannersCallBackOnceAfterTheyHaveGone)
{
    const auto juggler = create<Juggler>();
    int done = 0;
    const auto banner = create<BlitzBanner>(
        "Congratulations!", "Level 1 complete", [&] { ++done; }, juggler);
    const auto pass = [&](double seconds) {
        // Adds whole frames until the time is reached, so it may overshoot by about one frame.
        for (double time = 0; time < seconds; time += FRAME)
            juggler->advanceTime(FRAME);
    };
    // The callback has to fall between roughly 2.6 and 2.8 seconds.
    pass(2.6);
    EXPECT_EQ(done, 0);
    pass(0.2);
    EXPECT_EQ(done, 1);
    pass(5);
    EXPECT_EQ(done, 1);

    const auto closed = create<BlitzBanner>(
        "", "", [&] { ++done; }, juggler);
    pass(1);
    closed->dispose();
    pass(5);
    EXPECT_EQ(done, 1); // its board has gone
}
