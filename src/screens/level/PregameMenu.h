// What the player sees before every level: its goal, what its stars pay, and the way into it.
#pragma once

#include "screens/level/IPrePostGameScreen.h"

class PregameMenu : public IPrePostGameScreen {
public:
    static constexpr std::string_view BTN_ID_PREGAME_PLAY = "BTN_ID_PREGAME_PLAY";
    static constexpr std::string_view BTN_ID_PREGAME_MAP_INGAME = "BTN_ID_PREGAME_MAP_INGAME"; // also the back key
    static constexpr std::string_view BTN_ID_PREGAME_BACK_FROM_MAP = "BTN_ID_PREGAME_BACK_FROM_MAP";

    void setDefinition(const Ref<KSScreenDef>& definition) override;

    std::string getTitleText() const override;
    std::vector<MenuButton> getButtons() const override;
    int getNumStars() const override;

    void onTransitionOnComplete() override;

private:
    void play();
};
