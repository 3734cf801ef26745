/*
 * Plays along the road of levels and gates to check what a win saves, pays and opens, and that an
 * end of the game midway neither loses nor doubles it. reach() wins the levels in order and opens
 * the gates between them, so a test begins right before the level it is about. InterruptedTest
 * keeps the save in a real folder and runs its steps once undisturbed, copying the folder as it
 * goes. It then starts a game from each copy, repeats the steps and compares the outcomes.
 */
#include "Player.h"

#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/progression/Highscores.h"

namespace fs = std::filesystem;

namespace {

class ProgressTest : public Player {
protected:
    void SetUp() override { start(); }

    // Plays the road up to this level, all stars earned.
    void reach(int number)
    {
        // Stops one short: after reach(12) eleven levels have three stars each, and level 12 is
        // still to be won.
        for (int i = 1; i < number; ++i) {
            win(ObjectivesConfig::levelId(i), 1e6);
            levels().unlockNextGate(levels().checkNextGateUnlocked());
        }
    }
};

using Ints = std::vector<int>;

} // namespace

TEST_F(ProgressTest, EachStarPaysOnce)
{
    reach(6);
    ObjectivesConfig::getInstance().getObjectives("ID_LEVEL_6")->setScoreTiers({1000, 2000, 3000});
    const int food = profile().getFoodUnits();
    const int gold = profile().getGold();

    // 2500 passes two of the three tiers and pays 25 food for each. The next win pays only for the
    // third, with gold, and the last one passes nothing new.
    EXPECT_EQ(win("ID_LEVEL_6", 2500)->mStarsRewardAmount, (Ints{25, 25}));
    EXPECT_EQ(win("ID_LEVEL_6", 3100)->mStarsRewardType, (std::vector<std::string>{"REWARD_TYPE_GOLD"}));
    EXPECT_EQ(win("ID_LEVEL_6", 3100)->mStarsEarned, 0);
    EXPECT_EQ(profile().getFoodUnits(), food + 50);
    EXPECT_EQ(profile().getGold(), gold + 1);
    EXPECT_EQ(profile().getNumTimeCompleted("ID_LEVEL_6"), 3);
    EXPECT_EQ(profile().getHighestLevelId(), "ID_LEVEL_7");

    // Lists from documents may have any length.
    const auto def = ObjectivesConfig::getInstance().getObjectives("ID_LEVEL_7");
    def->setScoreTiers({1, 2, 3, 4, 5});
    def->mStarRewardTypes = {"REWARD_TYPE_FOOD"};
    // The score passes five tiers, but three stars are the most there are. The list names a type
    // for the first alone, so the other two pay 0.
    EXPECT_EQ(win("ID_LEVEL_7", 9)->mStarsRewardAmount, (Ints{25, 0, 0}));
}

// The bonus run comes after the win, and only adds to it.
TEST_F(ProgressTest, AWinIsCountedOnceHoweverOftenItIsSaved)
{
    reach(6);
    ObjectivesConfig::getInstance().getObjectives("ID_LEVEL_6")->setScoreTiers({1000, 2000, 3000});
    lives().startLevelRemoveLife();
    const int food = profile().getFoodUnits(), left = lives().getLivesRemaining();
    const auto data = won("ID_LEVEL_6", 1500);
    actions.clear();
    // This early save raises the score and opens level 7 without sending an action.
    // levelComplete() later gets the same data object, with the higher score in it.
    levels().saveWin("ID_LEVEL_6", data);
    EXPECT_EQ(profile().getHighscore("ID_LEVEL_6"), 1500);
    EXPECT_EQ(profile().getHighestLevelId(), "ID_LEVEL_7");
    EXPECT_EQ(actions, "");

    data->mScore = 3100;
    levels().levelComplete("ID_LEVEL_6", data);
    EXPECT_EQ(profile().getNumTimeCompleted("ID_LEVEL_6"), 1);
    EXPECT_EQ(profile().getHighscore("ID_LEVEL_6"), 3100);
    EXPECT_EQ(lives().getLivesRemaining(), left + 1);
    // All three stars are paid now, also the one that 1500 had earned when the win was first
    // saved.
    EXPECT_EQ(profile().getFoodUnits(), food + 50);
    EXPECT_EQ(data->mStarsEarned, 3);
    EXPECT_EQ(data->mStarsRewardAmount, (Ints{25, 25, 1}));
}

TEST_F(ProgressTest, AGateOpensWithEnoughStars)
{
    reach(12);
    // There are 33 stars so far. A score of 500 adds one, and 34 keep the gate shut; 1000 then
    // lifts level 12 to two stars, which makes the 35.
    ObjectivesConfig::getInstance().getObjectives("ID_GATE_1")->setRequirement("REQ_STARS", 35);
    win("ID_LEVEL_12", 500);
    EXPECT_EQ(levels().getTotalStars(), 34);
    EXPECT_TRUE(levels().checkIfNextLevelIsBlocked("ID_LEVEL_12"));
    EXPECT_EQ(levels().getHighestLevelOrGateId(), "ID_GATE_1");
    EXPECT_EQ(levels().checkForNewHighestLevelAvailable(), "");

    win("ID_LEVEL_12", 1000);
    EXPECT_EQ(levels().checkNextGateUnlocked(), "ID_GATE_1");
    // Finding that the gate may open doesn't open it yet. unlockNextGate() does, and its second
    // call mustn't go on to the gate after it.
    EXPECT_TRUE(levels().isLevelLocked("ID_LEVEL_13"));
    for (int i = 0; i < 2; ++i) // the map may ask again
        levels().unlockNextGate("ID_GATE_1");
    EXPECT_EQ(profile().getHighestLevelId(), "ID_LEVEL_13");
    EXPECT_EQ(levels().getCurrentGateId(), "ID_GATE_2");
    EXPECT_EQ(pets().getSelectedPetFamilyId(), "ID_PET_FAMILY_2");
    EXPECT_EQ(levels().getPrevLevelOrGateId("ID_LEVEL_13"), "ID_GATE_1");
    EXPECT_EQ(levels().getPrevLevelOrGateId("ID_GATE_1"), "ID_LEVEL_12");
    EXPECT_EQ(levels().getPrevLevelOrGateId("ID_LEVEL_1"), "");
}

TEST_F(ProgressTest, TheRoadEndsAtTheLastLevelShown)
{
    reach(190);
    win("ID_LEVEL_190", 1e6);
    EXPECT_EQ(profile().getHighestLevelId(), "ID_LEVEL_190");
    EXPECT_EQ(levels().getCurrentGateId(), "ID_GATE_NO_MORE_AVAILABLE");
    EXPECT_EQ(levels().getTotalStars(), 570);

    Config::EXTRA_LEVELS_VERSION = 1; // an update brings more
    EXPECT_EQ(levels().checkNextGateUnlocked(), "ID_GATE_8");
    levels().unlockNextGate("ID_GATE_8");
    EXPECT_EQ(profile().getHighestLevelId(), "ID_LEVEL_191");
    // Static, so it has to be put back for the other tests.
    Config::EXTRA_LEVELS_VERSION = 0;
}

TEST_F(ProgressTest, TellsWhatALostLevelLacked)
{
    const auto text = [](std::vector<std::string_view> goals, double score, double remaining) {
        ObjectivesDef def("ID_LEVEL_50");
        for (const std::string_view goal : goals)
            def.setRequirement(goal, goal == ObjectivesConfig::REQ_SCORE ? 1500 : 1);
        EndGameData data;
        data.mScore = score;
        data.mTargetRemaining = remaining;
        return LevelController::getFailProgresText(def, data);
    };
    EXPECT_EQ(text({"REQ_CRABS"}, 0, 1), "1 Claw remaining");
    EXPECT_EQ(text({"REQ_CRABS"}, 0, 3), "3 Ruviv remaining");
    EXPECT_EQ(text({"REQ_SCORE"}, 250, 0), "Score 1250 more points");
    // The score is 300 over its goal and one egg is missing, which gives the -299. The surplus
    // must not hide the egg.
    EXPECT_EQ(text({"REQ_SCORE", "REQ_EGGS"}, 1800, -299), "1 egg remaining"); // not -300 points
    EXPECT_EQ(text({"REQ_MATCHES"}, 250, 3), "Oh no! You ran out of moves.");
}

TEST_F(ProgressTest, NewBestScoresReachFriendsOrWait)
{
    struct Posts : Highscores {
        void postToServer(std::string_view levelId, int score, std::string_view) override
        {
            posts += std::string(levelId) + " " + std::to_string(score) + "; ";
        }
        std::string posts;
    };
    const auto friends = create<Posts>();
    Highscores::use(friends);
    win("ID_LEVEL_1", 800);
    // The same score again is no new best and isn't posted. The 900 is one, but while offline only
    // the level's id is kept for later.
    win("ID_LEVEL_1", 800);
    GameSettings::OFFLINE_MODE = true;
    win("ID_LEVEL_1", 900);
    GameSettings::OFFLINE_MODE = false;
    EXPECT_EQ(friends->posts, "ID_LEVEL_1 800; ");
    EXPECT_EQ(profile().getOfflineHighscores(), (std::vector<std::string>{"ID_LEVEL_1"}));
}

TEST_F(ProgressTest, TellsThePlayerThatTheLevelFileIsMissing)
{
    const CaughtLog log;
    SilentRenderer renderer; // where nothing is drawn, nothing is missing
    AssetManager::initme({.renderer = &renderer});
    actions.clear();
    levels().initLevelsFromJsonFile();
    // AssetManager was given the address of a local renderer, so it is set up anew before that one
    // goes.
    AssetManager::initme();
    EXPECT_FALSE(levels().isDefaultLoaded()); // the next try may find it
    EXPECT_NE(actions.find(ScreenData::ID_ERROR_POPUP_CATCHALL), std::string::npos) << actions;
}

// What the disk holds at every moment that the game might end in.
class InterruptedTest : public ProgressTest {
protected:
    void SetUp() override
    {
        fs::remove_all(folder);
        start(folder / "save");
    }
    void TearDown() override
    {
        Player::TearDown();
        storage.reset(); // nobody writes any more
        fs::remove_all(folder);
    }

    using Steps = std::vector<std::function<void()>>; // one a frame; each knows by the save whether it is done
    // Plays the steps, ends the game at every action that is sent and after every frame, and goes on each time from
    // what the disk had. Whatever the moment, the player must end up with the same.
    void interrupt(const Steps& steps, const std::function<std::string()>& outcome)
    {
        // The copies have to begin with the state before the steps, so that must be on the disk
        // first.
        ASSERT_TRUE(storage->flush());
        int moments = 0;
        const auto keep = [&] {
            fs::copy(folder / "save", folder / std::to_string(moments++), fs::copy_options::recursive);
        };
        onAction = keep;
        for (const auto& step : steps) {
            step();
            // What the step changed may not be written yet at this moment; after the frame and the
            // flush it is. Both states are kept.
            keep();
            endOfFrame();
            ASSERT_TRUE(storage->flush());
            keep();
        }
        // Otherwise the runs below would make copies too and raise the number that they loop up
        // to.
        onAction = nullptr;
        const std::string expected = outcome();
        for (int moment = 0; moment < moments; ++moment) {
            // Each run begins with the first step, however far the copy had got.
            start(folder / std::to_string(moment));
            for (const auto& step : steps) {
                step();
                endOfFrame();
            }
            EXPECT_EQ(outcome(), expected) << "ended at moment " << moment;
        }
        // A single step makes two copies by itself, so a third shows that an action was caught as
        // well.
        EXPECT_GE(moments, 3);
    }

    const fs::path folder = fs::temp_directory_path() / ("player-" + std::to_string(getpid()));
};

TEST_F(InterruptedTest, WinningALevel)
{
    reach(6);
    lives().startLevelRemoveLife();
    interrupt({[] {
                  // The number of wins decides whether to play again, so it must reach the disk
                  // together with the rewards. Saved without the food, it would make the next run
                  // skip the win and end with less.
                  if (profile().getNumTimeCompleted("ID_LEVEL_6") == 0)
                      win("ID_LEVEL_6", 3000);
              }},
              [] {
                  return writeJson(Value::Record{{"food", profile().getFoodUnits()},
                                                 {"gold", profile().getGold()},
                                                 {"lives", profile().getLivesRemaining()},
                                                 {"stars", profile().getNumStarsHighscore("ID_LEVEL_6")},
                                                 {"next", profile().getHighestLevelId()}});
              });
}

TEST_F(InterruptedTest, FeedingAPet)
{
    FoodController::getInstance().setFoodUnits(100, false);
    const auto feed = [](int until) {
        // One press at most, and none if the goal is already reached. From 15 on a press is 25,
        // hence the goals 40 and 65.
        return [until] {
            if (pets().getPetFamilyFeedLevel("ID_PET_FAMILY_1") >= until)
                return;
            const int amount = pets().getPetSelectedLevel()->mFeedAmount;
            // Taking and eating are two calls. If the disk held only the first, the next run would
            // take the food a second time.
            FoodController::getInstance().setFoodUnits(-amount, true);
            pets().incPetFamilyFeedLevel("ID_PET_FAMILY_1", amount);
        };
    };
    interrupt({feed(15), feed(40), feed(65)}, [] {
        return std::to_string(profile().getFoodUnits()) + " left, " + pets().getCurPetId() + " ate "
            + std::to_string(pets().getPetFamilyFeedLevel("ID_PET_FAMILY_1"));
    });
}

TEST_F(InterruptedTest, BuyingAGateWithGold)
{
    reach(101);
    profile().setGold(9, false);
    ObjectivesConfig::getInstance().getObjectives("ID_GATE_5")->setRequirement("REQ_STARS", 1000);
    ASSERT_EQ(profile().getCurrentGateIndex(), 5);
    // Paid beforehand, so that the 250 food checked below belong to the next gate alone.
    levels().payGateReward(); // of the fifth
    const int food = profile().getFoodUnits();
    // Paid on one screen, opened on the next, and its reward given on a third.
    const Steps steps = {
        [] {
            if (levels().getCurrentGateId() == "ID_GATE_6" && profile().getSave().mGatePaid.empty()
                && profile().getGold() == 9) {
                // Gold and mark change in one go. If the gold alone were saved, the next start
                // would find 4 instead of 9 and never buy the gate.
                profile().change([](GameSave& save) {
                    save.mGold -= 5;
                    save.mGatePaid = "ID_GATE_6";
                });
            }
        },
        [] {
            if (!profile().getSave().mGatePaid.empty())
                levels().unlockNextGate(profile().getSave().mGatePaid);
        },
        [] { levels().payGateReward(); },
    };
    interrupt(steps, [&] {
        EXPECT_EQ(profile().getFoodUnits(), food + 250);
        return std::to_string(profile().getGold()) + " gold, then " + levels().getCurrentGateId();
    });
}

TEST_F(InterruptedTest, ADamagedSaveCostsTheLastWriteOnly)
{
    for (const int food : {10, 20, 30}) {
        profile().setFoodUnits(food, false);
        ASSERT_TRUE(profile().saveNow());
    }
    fs::resize_file(folder / "save" / "com.kestrune.mossbud.json", 100);
    // Starting from a copy keeps the damage as it is, whatever the storage that is still open does
    // to its own folder.
    fs::copy(folder / "save", folder / "damaged", fs::copy_options::recursive);
    start(folder / "damaged");
    // The write of 30 is cut short, so the one before it counts, and the player isn't taken for a
    // new one.
    EXPECT_EQ(profile().getFoodUnits(), 20);
    EXPECT_FALSE(profile().mClientSaveDataEmptyOnStart);
}
