/*
 * Supplies the credits dialog with its texts and buttons, and leads to the diagnostics in two
 * steps. The first hidden button calls showButton(), which has the view put up the second for a
 * moment; pressing that one calls checkConfig(), which opens the panel.
 */
#include "screens/options/CreditsScreen.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "framework/utils/KSString.h"
#include "metagame/profile/ProfileMossbud.h"
#include "screens/options/CreditsScreenView.h"
#include "screens/options/DiagnosticsPanel.h"

std::string CreditsScreen::getTitleText() const { return AssetManager::getTextFromId(TextIds::MB_CREDITS_TITLE); }

std::string CreditsScreen::getBodyText() const
{
    return AssetManager::getTextFromId(TextIds::MB_CREDITS_BODY) + "\n\n\n"
        + KSString::format(AssetManager::getTextFromId(TextIds::MB_OPTIONS_CREDITS_VERSION), profile().mUid,
                           ConfigFramework::APP_VERSION);
}

std::vector<MenuButton> CreditsScreen::getButtons() const
{
    // The last entry ties its id to checkConfig(); its button is made by the view's
    // addOtherButton(), under the same id.
    return {
        {BTN_ID_CREDITS_BACK, TextIds::ALL_BACK, Actions::GOTO_PREVIOUS_POP_CURRENT},
        {BTN_ID_CREDITS_INFO_BTN, -1, &CreditsScreen::showButton},
        {BTN_ID_CREDITS_INFO_SHOW, -1, &CreditsScreen::checkConfig, false},
    };
}

// The cast is unchecked, so this screen must be given a CreditsScreenView and no other view.
void CreditsScreen::showButton() { static_cast<CreditsScreenView&>(*mView).addOtherButton(); }

void CreditsScreen::checkConfig() { DiagnosticsPanel::open(); }
