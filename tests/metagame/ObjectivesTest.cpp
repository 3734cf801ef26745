/*
 * Plays levels through an ObjectivesManager without a real board, to check when a level ends, with
 * which type, and what follows it. play() puts goals on the shared definition of level 50 and
 * starts it. frame() then sets score and oil and lets the manager update, which asks Game for the
 * state and tells it of an end. Game strings the end types together, so one comparison shows their
 * order and that none came twice.
 */
#include "Player.h"

#include "framework/utils/KSUtils.h"
#include "metagame/progression/EndGameData.h"
#include "metagame/progression/ObjectivesManager.h"

namespace {

// A board that stands as the test says.
struct Game : ObjectivesGame {
    double getScore() const override { return score; }
    void updateGameSpecificMissionLogic(std::string_view) override
    {
        // Oil that is gone fulfils the goal and nothing here takes that back, unlike the misses,
        // which are judged anew at each call.
        if (oil == 0)
            manager->setObjectiveReq("REQ_OIL", 1);
    }
    void updateEndGameQualifyingMissionLogic(std::string_view) override
    {
        manager->setObjectiveReq(ObjectivesConfig::REQ_NO_MISSES, misses == 0);
    }
    void setCalloutQueue(const std::vector<std::string>& ids) override { callouts = ids; }
    void calloutEvent(std::string_view) override {}
    void onObjectivesEnded(int endType) override { ended += std::to_string(endType); }
    Value getScreen() override { return "screen"; }

    double score = 0;
    int oil = 1;
    int misses = 0;
    std::vector<std::string> callouts;
    std::string ended; // the types of all ends told
    // Declared last, so that the other fields exist before the manager is given this board.
    Ref<ObjectivesManager> manager = create<ObjectivesManager>(*this);
};

class ObjectivesTest : public Player {
protected:
    void SetUp() override { start(); }

    // The goals of level 50, which the game then plays.
    ObjectivesDef& play(const Goals& goals)
    {
        const auto def = ObjectivesConfig::getInstance().getObjectives("ID_LEVEL_50");
        // Only the goals are replaced; turns and the next level stay as an earlier part of the
        // test left them. The manager works with this same definition, so changes through the
        // returned reference count even after setDefinition().
        def->mRequirementsGoal = goals;
        game.manager->setDefinition(def->mId);
        return *def;
    }
    void frame(double score, int oil = 1)
    {
        game.score = score;
        game.oil = oil;
        game.manager->update();
    }

    Game game;
};

} // namespace

TEST_F(ObjectivesTest, EndWithTheLastGoal)
{
    frame(5000);                                  // there is no level yet
    play({{"REQ_SCORE", 1000}, {"REQ_OIL", 16}}); // all of it, whatever number stands there
    frame(400);
    // 600 points are missing, and the oil counts as one whatever its 16 says.
    EXPECT_EQ(game.manager->getMissing(), 601);
    frame(900, 0);
    frame(950, 3); // oil that comes back doesn't matter any more
    EXPECT_EQ(game.ended, "");
    frame(1000);
    frame(1100);
    EXPECT_EQ(game.ended, "2");
    EXPECT_EQ(SessionData::getInstance().getLevelsFailed(), 0);
}

TEST_F(ObjectivesTest, EndWhenTurnsOrTimeRunOut)
{
    const int noTurns = EndGameData::END_TYPE_OUT_OF_TURNS;
    play({{"REQ_SCORE", 1000}}).mNumTurns = 10;
    // At 999 the goal is missed by one point. Each reason must add one digit, 3, 1 and 0, and the
    // frame after the reset none.
    for (const int reason : {noTurns, EndGameData::END_TYPE_OUT_OF_TIME, EndGameData::END_TYPE_FAIL}) {
        game.manager->onGameEnded(reason);
        frame(999);
        game.manager->resetAfterMoreTurns();
        frame(999);
    }
    EXPECT_EQ(game.ended, "310");
    EXPECT_EQ(SessionData::getInstance().getLevelsFailed(), 3);

    play({{"REQ_NO_MISSES", 1}});
    frame(0);
    game.manager->onGameEnded(noTurns);
    frame(0);
    EXPECT_EQ(game.ended, "3102");
    EXPECT_EQ(SessionData::getInstance().getLevelsFailed(), 3); // it was won

    ObjectivesDef& endless = play({{"REQ_SCORE", 10}});
    endless.mEndGameOnSuccess = false;
    frame(20);
    EXPECT_EQ(game.ended, "3102");
    game.manager->onGameEnded(noTurns);
    frame(20);
    EXPECT_EQ(game.ended, "31022");
    endless.mNumTurns = ObjectivesConfig::UNDEFINED_INT; // nothing would ever run out
    // mEndGameOnSuccess is still false, but without a number of turns the level has to end at its
    // goal.
    play({{"REQ_SCORE", 10}});
    frame(20);
    EXPECT_EQ(game.ended, "310222");
}

TEST_F(ObjectivesTest, OneMayFollowAnother)
{
    ObjectivesDef& def = play({{"REQ_SCORE", 10}});
    def.mNextObjectiveId = "ID_LEVEL_1";
    frame(20);
    EXPECT_EQ(actions, "START_NEXT_MISSION_NO_TRANSITION screen; ");
    EXPECT_EQ(game.ended, "");
    game.manager->setDefinition("ID_LEVEL_1");
    EXPECT_EQ(game.callouts.front(), "ID_CORE_WELCOME");
    // Setting a level seeds the random numbers anew, so the same level draws the same ones.
    const int first = KSUtils::SEEDED_RAND.nextInt();
    game.manager->setDefinition("ID_LEVEL_1");
    EXPECT_EQ(KSUtils::SEEDED_RAND.nextInt(), first);

    CaughtLog log;
    game.manager->setDefinition("ID_LEVEL_1000");
    EXPECT_EQ(game.manager->mObjectivesDef->mId, "ID_LEVEL_1");
    def.mNextObjectiveId = "ID_LEVEL_1000"; // as if there were none
    play({{"REQ_SCORE", 10}});
    frame(20);
    EXPECT_EQ(game.ended, "2");
}
