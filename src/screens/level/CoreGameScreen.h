// The screen on which one level is played. The view shows the board; this class takes the level's goals and its end
// from one to the other, and tells everybody outside what happens in it.
#pragma once

#include "framework/stack/KSScreen.h"
#include "game/view/Board.h"
#include "metagame/progression/EndGameData.h"
#include "metagame/progression/ObjectivesManager.h"
#include "screens/level/CoreGameScreenDefinition.h"

class CoreGameView;

class CoreGameScreen : public KSScreen, public ObjectivesGame, public BoardOwner {
public:
    void init() override;
    void setDefinition(const Ref<KSScreenDef>& definition) override;
    void onLoadingComplete() override;
    void update() override;

    const CoreGameScreenDefinition& definition() const;
    const std::string& levelId() const { return definition().mObjectivesId; } // the one that was opened
    // Its goals. One that names others goes on with them on the same board.
    const Ref<ObjectivesDef>& level() const { return mObjectivesManager->mObjectivesDef; }
    void startNextObjective();

    // Stops the board and whatever moves on it. Other screens may lie over it and go on.
    void pause() override { pauseAlone(); }
    void unpause() override { unpauseAlone(); }
    void focusLost() override;
    void focusReceived() override;
    void pauseForCallout() override;
    void unpauseAfterCallout() override;

    void handleViewInput(const std::string& buttonId) override;
    void handleKeyUp(const KeyboardEvent& event) override; // with Config::CHEAT
    void onCalloutComplete(const std::string& calloutId) override;

    // The player has bought more turns, or chosen a pet.
    void doMoreTurns(int numExtraTurns);
    void setPetAndReturnToGame();

    // The level's goals.
    double getScore() const override;
    void updateGameSpecificMissionLogic(std::string_view levelId) override;
    void updateEndGameQualifyingMissionLogic(std::string_view levelId) override;
    void setCalloutQueue(const std::vector<std::string>& calloutIds) override;
    void onObjectivesEnded(int endType) override;
    Value getScreen() override { return shared_from_this(); }

    // The board.
    bool isFirstAttempt() const override;
    void onGameEnded(int endType) override;
    void startLevelRemoveLife() override;
    void onLevelWon() override;
    void onLevelComplete() override;
    void openPauseMenu() override;
    void showObjectiveBanner(Callback<> onComplete) override;
    void showBlitzBanner(const std::string& title, const std::string& subtitle, Callback<> onComplete) override;
    bool arePetsActive() const override;
    bool choosePet() override;
    int getCurrentPetPower() const override;
    int getCurrentPetBlocksToActivate() const override;
    std::string getCurrentPetBoltColor() const override;
    void petPowerAvailable() override;
    void petPowerActivate() override;
    void calloutEvent(std::string_view event) override { mCalloutManager->calloutEvent(event); }
    bool isCalloutOnScreen() const override { return mCalloutManager->calloutOnScreen(); }
    Struggle struggleBegins() const override;

    Ref<ObjectivesManager> mObjectivesManager;
    Ref<EndGameData> mEndGameData; // the same record for all who ask about this play

protected:
    void postDispose() override;

private:
    CoreGameView& view() const;
    Board& board() const;

    enum class Resource { Take, Keep }; // what is left of turns or time
    void setEndGameData(int levelEndType, Resource resource = Resource::Take);
    int getResourceRemaining() const;

    void handleCheatKey(int keyCode);
    void handleEndKey(int keyCode);
    void editBoard(int keyCode);
    void cheatFinishLevel(bool success, bool doBlitz = false, int numStars = 3);
};
