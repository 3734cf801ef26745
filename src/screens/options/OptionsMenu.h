// The options, over the map: sound and notifications, and the ways to what else there is.
#pragma once

#include "screens/dialogs/MBScreen.h"

// The getters describe the dialog and the private methods are what its buttons call. Both are
// joined by the ids: getButtons() pairs each with a label and an action.
class OptionsMenu : public MBScreen {
public:
    static constexpr std::string_view BTN_ID_OPTIONS_MUSIC = "BTN_ID_OPTIONS_MUSIC";
    static constexpr std::string_view BTN_ID_OPTIONS_TOGGLE_NOTIFICATIONS = "BTN_ID_OPTIONS_TOGGLE_NOTIFICATIONS";
    static constexpr std::string_view BTN_ID_OPTIONS_PETS = "BTN_ID_OPTIONS_PETS";
    static constexpr std::string_view BTN_ID_OPTIONS_CREDITS = "BTN_ID_OPTIONS_CREDITS";
    static constexpr std::string_view BTN_ID_OPTIONS_RATE_GAME = "BTN_ID_OPTIONS_RATE_GAME";
    // OptionsMenuView::makeButton() compares with this id to give the button its own look, so the
    // two have to stay the same.
    static constexpr std::string_view BTN_ID_OPTIONS_FACEBOOK_LOGIN = "BTN_ID_OPTIONS_FACEBOOK_LOGIN";
    static constexpr std::string_view BTN_ID_OPTIONS_RESTORE_PURCHASES = "BTN_ID_OPTIONS_RESTORE_PURCHASES";
    static constexpr std::string_view BTN_ID_OPTIONS_RELOAD_CONFIG = "BTN_ID_OPTIONS_RELOAD_CONFIG";
    static constexpr std::string_view BTN_ID_OPTIONS_MORE_GAMES = "BTN_ID_OPTIONS_MORE_GAMES";
    static constexpr std::string_view BTN_ID_OPTIONS_BACK = "BTN_ID_OPTIONS_BACK";

    std::string getTitleText() const override;
    std::vector<MenuButton> getButtons() const override;
    // News can change labels and conditions, such as whether the player is logged in, so the whole
    // screen is refreshed.
    void onNews() override { refreshScreen(); }

private:
    // A toggle has to refresh the buttons itself after its action, or the old label stays.
    void toggleMusic();
    void toggleNotifications();
    void openPets();
    void logIn();
    void restorePurchases();
    void openMoreGames();
};
