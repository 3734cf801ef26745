/*
 * Wins levels up to the first gate, then records the save each time it changes while the map opens
 * that gate. Each recorded save is afterwards put back as if the game had ended there, and the
 * restarted game must arrive at the same possessions. This works because the storage belongs to
 * the fixture and outlives the game.
 */
#include "Game.h"

#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"

namespace {

class GateTest : public Game {
protected:
    static void winUntilTheFirstGate()
    {
        LevelController& levels = LevelController::getInstance();
        for (int level = 1; levels.checkNextGateUnlocked().empty(); ++level) {
            const auto end = create<EndGameData>();
            end->mLevelEndType = EndGameData::END_TYPE_COMPLETED;
            end->mLevelId = ObjectivesConfig::levelId(level);
            end->mScore = ObjectivesConfig::getInstance().getObjectives(end->mLevelId)->getScoreTiers().back();
            levels.levelComplete(end->mLevelId, end);
        }
    }
    // Until the gate has opened, and the next level with it.
    std::vector<Value::Record> savesOnTheMap()
    {
        std::vector<Value::Record> saves;
        ActionsManager::getInstance().handleAction(ScreenData::ID_MAP);
        for (int frame = 0; frame < 60 * 10; ++frame) {
            const Value present = save().all().copy();
            // A save is kept only when it differs from the one before, so 600 frames give a short
            // list of distinct moments.
            if (saves.empty() || Value(saves.back()) != present)
                saves.push_back(*present.record());
            pass(1);
        }
        return saves;
    }
    LocalStore& save() { return storage.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME); }

    static std::string possessions()
    {
        const ProfileMossbud& profile = ProfileMossbud::getInstance();
        return std::to_string(profile.getCurrentGateIndex()) + " gates, " + std::to_string(profile.getFoodUnits())
            + " food, " + std::to_string(profile.getGold()) + " gold, " + profile.getHighestLevelId()
            + profile.getSave().mGateRewardOwed;
    }
};

} // namespace

TEST_F(GateTest, OpensAndPaysOnceWheneverTheGameEnds)
{
    start();
    winUntilTheFirstGate();
    const std::string before = possessions();
    const std::vector<Value::Record> saves = savesOnTheMap();
    const std::string after = possessions();
    EXPECT_NE(after, before);
    // Start and end alone would make two, so a third proves that a state in between was caught.
    EXPECT_GT(saves.size(), 2u);
    for (const Value::Record& each : saves) {
        // The old game ends before its save is cleared, so nothing it writes on closing can mix
        // with the restored entries.
        end();
        save().clear();
        for (const auto& [key, value] : each)
            save().put(key, value);
        start();
        savesOnTheMap();
        EXPECT_EQ(possessions(), after);
    }
}
