// How a level has ended, over its board: what the player has won, and the ways on. It pays nothing: all that it shows
// is in the save already.
#pragma once

#include "framework/shell/Actions.h"
#include "framework/stack/ScreenData.h"
#include "screens/level/IPrePostGameScreen.h"

class PostgameMenu : public IPrePostGameScreen {
public:
    static constexpr std::string_view BTN_ID_POSTGAME_MAP = "BTN_ID_POSTGAME_MAP";
    static constexpr std::string_view BTN_ID_POSTGAME_MAP_GATE = "BTN_ID_POSTGAME_MAP_GATE";
    static constexpr std::string_view BTN_ID_POSTGAME_NEXT = "BTN_ID_POSTGAME_NEXT";
    static constexpr std::string_view BTN_ID_POSTGAME_REPLAY = "BTN_ID_POSTGAME_REPLAY";
    static constexpr std::string_view BTN_ID_POSTGAME_END_GAME = "BTN_ID_POSTGAME_END_GAME";
    static constexpr std::string_view BTN_ID_POSTGAME_MORE_TURNS = "BTN_ID_POSTGAME_MORE_TURNS";
    static constexpr std::string_view BTN_ID_POSTGAME_SHARE_SCREENSHOT = "BTN_ID_POSTGAME_SHARE_SCREENSHOT";

    // Whoever lets the automatic player play a level again and again hears of each end; true: another play has begun.
    static inline std::function<bool(const Ref<EndGameData>&)> sOnAutoTestEnd;

    void init() override;
    void setDefinition(const Ref<KSScreenDef>& definition) override;
    void focusReceived() override;
    bool isBusy() const override; // the rewards are on their way

    std::string getTitleText() const override;
    std::vector<MenuButton> getButtons() const override;
    std::string getButtonText(const std::string& buttonId) const override;
    void handleViewInput(const std::string& buttonId) override;

    const EndGameData* getEndGameData() const override { return mEndGameData.get(); }
    int getNumStars() const override;
    int getNumNewlyAwardedStars() const override { return isWon() && !mIsTold ? mEndGameData->mStarsEarned : 0; }
    std::string getDescriptionText() const override;

    void onTransitionOnComplete() override;

private:
    bool isWon() const { return mEndGameData->success(); }
    bool mustGoToMap() const;

    void gotoNextGate();
    void gotoNextLevel();
    void gotoNextLevelMap(const std::string& next);
    void gotoNextLevelNoMap(const std::string& next);
    void replay();
    void endGame();
    void buyMoreTurns();
    void goOnPlaying() { send(Actions::GOTO_PREVIOUS_POP_CURRENT, ScreenData::ID_POSTGAME); }
    void shareScreenshot();
    static void countRewards();
    static void playLevelMusic();

    Ref<EndGameData> mEndGameData;
    bool mGotoMapScreen = false; // a gate waits there, or a lesson
    bool mIsTold = false;        // the player has seen and heard how it ended
};
