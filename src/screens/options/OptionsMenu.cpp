/*
 * Builds the list of options from the present state and carries out what their buttons ask for.
 * Labels and conditions are worked out anew at each call of getButtons(), so a change of state
 * shows only after a refresh. Most of the work is passed on as actions; the class itself keeps no
 * state.
 */
#include "screens/options/OptionsMenu.h"

#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/audio/AudioManager.h"
#include "framework/services/FacebookUsers.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/Actions.h"
#include "framework/stack/ScreenData.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/PetController.h"
#include "metagame/shop/EcommerceService.h"
#include "screens/components/LoadingAnim.h"

namespace {

// The address may be empty, and getButtons() then turns the entry off.
const std::string& moreGamesUrl()
{
    return ConfigFramework::isIos() ? Config::DUNMARROW_APPSTORE_URL_IOS : Config::DUNMARROW_APPSTORE_URL_ANDROID;
}

} // namespace

std::string OptionsMenu::getTitleText() const { return AssetManager::getTextFromId(TextIds::MB_OPTIONS_TITLE); }

std::vector<MenuButton> OptionsMenu::getButtons() const
{
    const int sound =
        AudioManager::getInstance().isMuted() ? TextIds::MB_OPTIONS_SOUND_OFF : TextIds::MB_OPTIONS_SOUND_ON;
    const int notifications = profile().mWantNotifications ? TextIds::MB_OPTIONS_NOTIFICATIONS_ON
                                                                               : TextIds::MB_OPTIONS_NOTIFICATIONS_OFF;
    // The order here is the order of the list. A fourth value is the entry's condition: logging in
    // is offered only to those who aren't logged in, restoring purchases only on iOS, and
    // reloading only with CHEAT.
    return {
        {BTN_ID_OPTIONS_MUSIC, sound, &OptionsMenu::toggleMusic},
        {BTN_ID_OPTIONS_TOGGLE_NOTIFICATIONS, notifications, &OptionsMenu::toggleNotifications},
        {BTN_ID_OPTIONS_PETS, TextIds::MB_OPTIONS_PETS, &OptionsMenu::openPets,
         PetController::getInstance().isValidPet()},
        {BTN_ID_OPTIONS_CREDITS, TextIds::MB_OPTIONS_CREDITS, ScreenData::ID_CREDITS},
        {BTN_ID_OPTIONS_RATE_GAME, TextIds::ALL_RATE_GAME, ScreenData::ID_RATE_GAME,
         !Config::APP_STORE_URL.empty()},
        {BTN_ID_OPTIONS_FACEBOOK_LOGIN, TextIds::MB_OPTIONS_FACEBOOK_LOGIN, &OptionsMenu::logIn,
         !FacebookUsers::getInstance().isLoggedIn()},
        {BTN_ID_OPTIONS_RESTORE_PURCHASES, TextIds::ALL_RESTORE_PURCHASES, &OptionsMenu::restorePurchases,
         ConfigFramework::isIos()},
        {BTN_ID_OPTIONS_RELOAD_CONFIG, TextIds::ALL_RELOAD, Actions::RELOAD_CONFIG, GameSettings::CHEAT},
        {BTN_ID_OPTIONS_MORE_GAMES, TextIds::MB_OPTIONS_MORE_GAMES, &OptionsMenu::openMoreGames,
         Config::DUNMARROW && !moreGamesUrl().empty()},
        {BTN_ID_OPTIONS_BACK, TextIds::ALL_BACK, Actions::GOTO_PREVIOUS_POP_CURRENT},
    };
}

void OptionsMenu::toggleMusic()
{
    send(Actions::TOGGLE_MUSIC);
    // After the toggle, since the label is chosen by isMuted().
    mView->refreshButtons();
    if (AudioManager::getInstance().isMuted())
        return;
    // Reached only when the sound has just come on: what was there is cleared before the menu's
    // music starts, so the two don't overlap.
    send(Actions::REMOVE_ALL_AUDIO);
    send(Actions::PLAY_MENU_MUSIC);
}

void OptionsMenu::toggleNotifications()
{
    send(Actions::TOGGLE_PUSH_NOTIFICATIONS);
    // As with the music, the label follows mWantNotifications and has to be fetched after the
    // change.
    mView->refreshButtons();
}

// The two flags tell the pets' screen that the player comes from here and not from the map.
void OptionsMenu::openPets() { open(ScreenData::ID_PETS, {{"mFromMap", false}, {"mFromOptions", true}}); }

// What goes wrong is told by whoever logs in.
void OptionsMenu::logIn()
{
    // Without success the options stay open and the player can try again. With it the menus are
    // refreshed first, and then the options are left.
    const auto onComplete = [](const Value& success) {
        if (!success.truth())
            return;
        send(Actions::LOGIN_REFRESH_MENUS);
        send(Actions::GOTO_PREVIOUS_POP_CURRENT, ScreenData::ID_OPTIONS);
    };
    // Before the login is asked for, so that the animation is already there when the answer comes.
    send(Actions::ADD_LOADING_ANIM);
    send(Actions::LOGIN_TO_FB,
         Value::Record{{"callback", Value::Function(this, onComplete)}, {"showErrorPopup", true}});
}

// A pop-up tells how it went.
void OptionsMenu::restorePurchases()
{
    // The kind of overlay depends on whether the scene is paused during a purchase: the static one
    // is used if it is.
    const int overlay = ConfigFramework::IAP_PAUSE_SCENE ? LoadingAnim::TYPE_STATIC_STRING : LoadingAnim::TYPE_DEFAULT;
    send(Actions::ADD_LOADING_ANIM, overlay);
    EcommerceService::getInstance().restorePurchases();
}

void OptionsMenu::openMoreGames() { send(Actions::PUSH_TO_STORE, moreGamesUrl()); }
