// Tests in which the automatic player plays a level many times, and what came of them. A test may lead to the next.
#pragma once

#include "base/Singleton.h"
#include "configs/Config.h"
#include "framework/settings/KSConfigManager.h"
#include "metagame/progression/EndGameData.h"

#include <map>

class AutoTestDef : public Object {
public:
    static constexpr std::string_view ID_TEST_NONE = "ID_TEST_NONE";

    explicit AutoTestDef(std::string id) : mId(std::move(id)) {}

    std::string mId;
    int mNumIterations = 1;
    std::string mNextAutoTestId{ID_TEST_NONE};
    std::string mLevelId = "ID_LEVEL_20";
    std::string mPetFamilyId = "ID_NONE"; // as the player has it
    std::string mPetId, mPetLevelId;

    // The plays so far. They begin anew with each run of the test.
    struct AutoTestLevel {
        bool isWon;
        double score, targetRemaining;
        int stars, turnsRemaining;
    };
    std::vector<AutoTestLevel> mLevels;

    // The averages of all plays; 0 where there were none.
    struct Summary {
        int wins = 0, losses = 0;
        std::optional<double> winRatio; // wins for each loss; none without a loss
        double avgScoreWin = 0, avgStars = 0, avgTurnsRemainOnWin = 0, avgScoreLoss = 0, avgTargetRemaining = 0;
    };
    Summary getSummary() const;
    void onComplete() const; // tells them in the log

    HAS_FIELDS(AutoTestDef)
};

class AutoTestConfig : public Object, public Singleton<AutoTestConfig> {
public:
    void init() override;

    Ref<AutoTestDef> getAutoTestDef(std::string_view id) const; // none for an unknown one
    std::vector<std::string> getIds() const;                    // in the order of their names
    // Those of a document take the place of the game's own.
    void addRemote(const Value& document);

    Ref<AutoTestDef> mCurrentAutoTestDef; // while a run lasts

private:
    std::map<std::string, Ref<AutoTestDef>, std::less<>> mData, mRemote;
};

class AutoTestConfigManager : public KSConfigManager, public Singleton<AutoTestConfigManager> {
public:
    AutoTestConfigManager()
        : KSConfigManager(Config::AUTO_TESTS_CONFIG_NAME, Config::AUTO_TESTS_CONFIG_SAVE_NAME, Config::AUTO_TESTS_URL)
    {
    }

protected:
    void onGetConfigComplete(const Value& config, bool) override { AutoTestConfig::getInstance().addRemote(config); }
};
