// Moves the player along the road: records won levels, pays stars, opens levels and gates.
#pragma once

#include "base/Singleton.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "metagame/progression/EndGameData.h"

#include <optional>

struct PaidReward {
    std::string type{ObjectivesConfig::REWARD_TYPE_NONE};
    int amount = 0;
};

class LevelController : public Object, public Singleton<LevelController> {
public:
    // A level.
    void startLevel(std::string_view levelId); // counts the attempt
    // Records a won one with all that it brings. It is saved as a whole or not at all. saveWin() does so as soon as the
    // goals are met: then the bonus run may bring more, and what it brings is added at the end.
    void levelComplete(std::string_view levelId, const Ref<EndGameData>& endGameData);
    void saveWin(std::string_view levelId, const Ref<EndGameData>& endGameData);
    void doLevelReward(const Ref<EndGameData>& endGameData); // pays the stars that are new

    // Stars and status.
    static int getNumLevelStars(std::string_view levelId, double score);
    int getNumLevelStarsHighscore(std::string_view levelId) const;
    int getTotalStars() const;
    bool getRewardsAvailable(std::string_view levelId) const; // whether there are stars left to earn
    // Which stars this score earns for the first time, from 0. Ask before the score is set.
    std::vector<int> getStarRewardIndicesEarned(std::string_view levelId, int score) const;
    bool isLevelCompleted(std::string_view levelId) const;
    bool isLevelLocked(std::string_view levelId) const;
    bool checkIfNextLevelLocked(std::string_view levelId) const { return isLevelLocked(getNextLevelId(levelId)); }
    bool checkIfNextLevelIsBlocked(std::string_view levelId) const; // by a gate

    // Gates. Ids are empty for none.
    std::string getCurrentGateId() const;        // the next to open
    std::string getHighestLevelOrGateId() const; // the gate, while the player waits in front of it
    std::string checkNextGateUnlocked() const;   // the gate that the player has the stars for, or has paid
    void unlockNextGate(std::string_view gateId);
    void openGate(std::string_view gateId); // without the level behind it
    // Pays what the gate opened last still owes, once; nothing for a gate that gave a pet. The top bar counts it up when
    // the animation arrives there, as all that is paid here.
    PaidReward payGateReward();
    PaidReward payUpdateReward(std::string_view rewardId); // to players of an older version, once
    bool gateObjectivesViewable(std::string_view gateId) const;
    std::string getGateIdWithRewardType(std::string_view reward) const;
    bool isFirstGameEver() const; // as far as this device knows. It begins in the first level
    std::string checkForNewHighestLevelAvailable(); // the level that it opened, after an update brought new ones

    // The order of play.
    std::string getNextLevelId(std::string_view levelId) const; // itself when there is no further one
    std::string getPrevLevelId(std::string_view levelId) const; // empty for none
    std::string getPrevLevelOrGateId(std::string_view levelOrGateId) const;

    void setScore(std::string_view levelId, int score); // keeps the best with the pet that made it, and the most stars

    // Texts.
    static std::string getDefaultDescText(const ObjectivesDef& def) { return def.getDefaultDescText(); }
    static std::string getFailProgresText(const ObjectivesDef& def, const EndGameData& endGameData);

    // The level file, once it is loaded; the game goes on without it.
    void initLevelsFromJsonFile();
    bool isDefaultLoaded() const { return mDefaultJsonLoaded; }

private:
    void postHighscore(std::string_view levelId, int score);
    void unlockNextLevel(std::string_view levelId);
    void payReward(std::string_view type, int amount);
    PaidReward payReward(const Ref<ObjectivesDef>& gateOrUpdate); // none pays nothing

    bool mDefaultJsonLoaded = false;
};

inline LevelController& levels() { return LevelController::getInstance(); }
