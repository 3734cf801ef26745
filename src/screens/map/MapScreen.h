// The map, to which the game returns between levels. Each time it decides what comes first: a gate that opens, the walk
// to the next level, or one of the pop-ups that wait for the player.
#pragma once

#include "framework/stack/KSScreen.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "screens/map/MapScreenDefinition.h"

class MapScreenView;

class MapScreen : public KSScreen {
public:
    void setDefinition(const Ref<KSScreenDef>& definition) override;
    void onLoadingComplete() override;
    void update() override;
    void focusReceived() override;
    void focusLost() override;
    void onNews() override { refreshScreen(); }
    void handleViewInput(const std::string& buttonId) override;
    void handleKeyUp(const KeyboardEvent& event) override; // cheats

    std::string getTitleText() const override;
    std::vector<std::string> getButtonIds() const override; // levels in the order of play, then gates
    std::string getButtonText(const std::string& id) const override;
    bool isButtonActive(const std::string& id) const override; // a level that is open, a gate that is reached

    // The view has come in, for the first time or again.
    void onTransitionOnComplete();
    void refreshHudButtons();

    // The gate that opens this time; empty for none. Also friends may have opened it meanwhile.
    const std::string& getGateToUnlock() const { return definition().mGateUnlockedId; }
    void checkNextGateUnlocked();
    void onGateUnlockAnimationComplete();

    // Where the map opens: at what the player is about to see. Empty: where he left it.
    std::string getFirstFocus() const;

    bool canShowInvitesBtn() const;
    bool haveNewMessages() const;

    // What is to be shown.
    static bool isLevelId(std::string_view id) { return ObjectivesConfig::getLevelIndex(id) >= 0; }
    static bool isGateId(std::string_view id);
    static bool isGateLocked(std::string_view id);
    static double getGateUnlockPercent(std::string_view gateId); // 0 to 1
    static int getGateStarsNeededToUnlock(std::string_view gateId);
    static bool isPlayersHighestLevel(std::string_view id); // or gate
    static int getLevelStatus(std::string_view id);
    static int getLevelCompleteStars(std::string_view id);
    static bool isTimedLevel(const ObjectivesDef& level) { return level.mTime != ObjectivesConfig::UNDEFINED_INT; }

    bool mCheatScrollMapOnTouch = false;

private:
    MapScreenDefinition& definition() const { return static_cast<MapScreenDefinition&>(*mDefinition); }
    MapScreenView& view() const;

    bool showOwedReward(); // false when there is none
    static void showGateLocked(const std::string& gateId);
    void setupAutoStartLevelOrGateOrPopup();
    void gotoAutoStartLevel();
    void gotoAutoStartGate();
    void gotoQuitConfirm();
    void gotoOfferScreen();
    void handleLevelButtonPress(const std::string& id);

    Callback<> mNext; // what the player's way leads to: it comes when he has arrived and can see it
};
