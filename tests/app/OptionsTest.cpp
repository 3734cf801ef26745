#include "Game.h"

#include "framework/audio/AudioManager.h"
#include "metagame/profile/ProfileMossbud.h"
#include "screens/options/OptionsMenu.h"

using Options = Game;

TEST_F(Options, SwitchWhatTheySay)
{
    start();
    open(ScreenData::ID_OPTIONS);
    const std::string ways = "Credits; Rate Game; Login To Facebook; Dunmarrow Games & Apps; "; // no pet yet
    EXPECT_EQ(buttons(), "Sound: On; Notifications: On; " + ways);

    press(OptionsMenu::BTN_ID_OPTIONS_MUSIC);
    press(OptionsMenu::BTN_ID_OPTIONS_TOGGLE_NOTIFICATIONS);
    EXPECT_EQ(buttons(), "Sound: Off; Notifications: Off; " + ways);
    EXPECT_TRUE(AudioManager::getInstance().isMuted());
    EXPECT_FALSE(ProfileMossbud::getInstance().mWantNotifications);

    press(OptionsMenu::BTN_ID_OPTIONS_BACK);
    EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
}
