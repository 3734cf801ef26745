// A player with everything that lasts between levels, whose game can end at any moment and start again.
#pragma once

#include "base/Json.h"
#include "base/Log.h"
#include "framework/services/GameServer.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "metagame/currencies/FoodController.h"
#include "metagame/currencies/GoldController.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/profile/SessionData.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

class Player : public testing::Test {
protected:
    // The actions that were sent, with their data.
    class Listener : public IActionHandler {
    public:
        explicit Listener(Player& player) : mPlayer(player) {}
        bool handleAction(std::string_view action, const Value& data) override
        {
            // Null data adds nothing, but an empty text still leaves its space, as in
            // "SWRVE_USER_DEVICE_INFO ; ".
            mPlayer.actions += std::string(action) + (data.isNull() ? "" : " " + data.text()) + "; ";
            if (mPlayer.onAction)
                mPlayer.onAction();
            return false;
        }

    private:
        Player& mPlayer;
    };

    // Without a folder the save lasts as long as the test.
    void start(const std::filesystem::path& folder = {})
    {
        // The profile and the lives were given references to the storage and the timers, so they
        // go before those are replaced.
        end();
        storage = std::make_unique<LocalStorage>(folder);
        begin();
    }
    // With what an older game has saved.
    void startWith(const Value& save)
    {
        end();
        storage = std::make_unique<LocalStorage>();
        // The entries must be in place before begin() creates the profile on this storage.
        for (const auto& [key, value] : *save.record())
            storage->open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).put(key, value);
        begin();
    }
    // Tests that move the clock call this to let the timers see the new time.
    void endOfFrame()
    {
        storage->update();
        timers->update();
    }
    void TearDown() override { end(); }

    static ProfileMossbud& profile() { return ProfileMossbud::getInstance(); }
    static LivesController& lives() { return LivesController::getInstance(); }
    static LevelController& levels() { return LevelController::getInstance(); }
    static PetController& pets() { return PetController::getInstance(); }

    static Ref<EndGameData> won(std::string levelId, double score)
    {
        const auto data = create<EndGameData>();
        data->mLevelEndType = EndGameData::END_TYPE_COMPLETED;
        data->mLevelId = std::move(levelId);
        data->mScore = score;
        return data;
    }
    static Ref<EndGameData> win(const std::string& levelId, double score)
    {
        // The returned data is the one that levelComplete() has worked on, so it also holds the
        // stars and rewards of this win.
        const auto data = won(levelId, score);
        levels().levelComplete(levelId, data);
        return data;
    }

    // Not touched by start(), so time goes on from one game to the next within a test.
    ManualClock clock;
    std::unique_ptr<LocalStorage> storage;
    Ref<KSRealTimeObjMgr> timers;
    std::string actions;
    // Runs after the action has been noted. InterruptedTest uses it to copy the disk at that
    // moment.
    std::function<void()> onAction;

private:
    // The listener is added before the profile and the lives are created. What they send while
    // starting is cleared last, so that a test begins with no actions.
    void begin()
    {
        timers = create<KSRealTimeObjMgr>(clock);
        ActionsManager::use(std::make_shared<ActionsManager>(clock));
        ActionsManager::getInstance().addActionHandler(std::make_shared<Listener>(*this));
        ProfileMossbud::use(std::make_shared<ProfileMossbud>(*storage, clock));
        LivesController::use(std::make_shared<LivesController>(*timers));
        actions.clear();
    }
    static void end() { Singletons::clear(); }
};
