/*
 * Checks the options menu, the text of the diagnostics panel and the credits by what they show
 * after a button is pressed or a document is read. Options is just another name for Game, so each
 * test calls start() itself. Static settings it changes live on after it.
 */
#include "Game.h"

#include "configs/Config.h"
#include "framework/audio/AudioManager.h"
#include "framework/settings/ConfigFramework.h"
#include "metagame/profile/ProfileMossbud.h"
#include "screens/options/CreditsScreen.h"
#include "screens/options/DiagnosticsPanel.h"
#include "screens/options/OptionsMenu.h"

using Options = Game;

TEST_F(Options, SwitchWhatTheySay)
{
    // Has to happen before the menu is made, or the list of buttons would hold one more.
    Config::APP_STORE_URL.clear(); // there is nobody to rate the game
    start();
    open(ScreenData::ID_OPTIONS);
    const std::string ways = "Credits; Login To Facebook; "; // no pet yet
    EXPECT_EQ(buttons(), "Sound: On; Notifications: On; " + ways);

    press(OptionsMenu::BTN_ID_OPTIONS_MUSIC);
    press(OptionsMenu::BTN_ID_OPTIONS_TOGGLE_NOTIFICATIONS);
    EXPECT_EQ(buttons(), "Sound: Off; Notifications: Off; " + ways);
    EXPECT_TRUE(AudioManager::getInstance().isMuted());
    EXPECT_FALSE(ProfileMossbud::getInstance().mWantNotifications);

    press(OptionsMenu::BTN_ID_OPTIONS_BACK);
    EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
}

// A document that asks for everything gets no secret, no list and no record.
TEST_F(Options, ThePanelForHelpersKeepsSecrets)
{
    start();
    ProfileMossbud& profile = ProfileMossbud::getInstance();
    // One word in three places, so a single search covers the profile and the framework's
    // settings.
    profile.mCookie = profile.mFBAccessToken = ConfigFramework::ACCESS_TOKEN_OVERRIDE = "SECRET";
    profile.mUid = "PLAYER";
    const auto namesOf = [](const ClassInfo& settings) {
        Value::List names;
        for (const Field& field : settings.fields)
            names.emplace_back(field.name());
        return names;
    };
    Value::Record document = {{"profile", Value::List{"uid", "cookie", "fbAccessToken", "levelsData", "NONSENSE"}}};
    // Asks for the fields by what the classes themselves list, so a setting added later is tested
    // without a change here.
    for (const auto& [place, settings] : ConfigFramework::CONFIG_CLASSES)
        document.emplace_back(place, namesOf(*settings));
    const std::string text = DiagnosticsPanel::read(document);
    // Put back before the checks, because it is static.
    ConfigFramework::ACCESS_TOKEN_OVERRIDE.clear();
    // A withheld name looks just like an unknown one: both get an empty value.
    EXPECT_TRUE(text.starts_with("Profile [uid]: 'PLAYER'\nProfile [cookie]: ''\nProfile [fbAccessToken]: ''\n"
                                 "Profile [levelsData]: ''\nProfile [NONSENSE]: ''\n"));
    EXPECT_EQ(text.find("SECRET"), std::string::npos);

    // Where nothing asked for has a value, even the empty lines are left out.
    EXPECT_EQ(DiagnosticsPanel::read(Value::Record{{"profile", Value::List{"NONSENSE"}}, {"NOWHERE", Value::List{}}}),
              "");
    EXPECT_EQ(DiagnosticsPanel::read("nonsense"), "");
}

TEST_F(Options, CreditsHaveAHiddenButton)
{
    start();
    open(ScreenData::ID_CREDITS);
    const std::string show(CreditsScreen::BTN_ID_CREDITS_INFO_SHOW);
    EXPECT_FALSE(dialog().mButtons.contains(show));
    // Triggered directly, so that the frames count from here: the button is there after 5 and gone
    // after 65.
    dialog().mButtons.at(std::string(CreditsScreen::BTN_ID_CREDITS_INFO_BTN))->dispatchEventWith(PushButton::TRIGGERED);
    pass(5);
    EXPECT_TRUE(dialog().mButtons.contains(show));
    pass(60);
    EXPECT_FALSE(dialog().mButtons.contains(show));
    press(CreditsScreen::BTN_ID_CREDITS_BACK);
}
