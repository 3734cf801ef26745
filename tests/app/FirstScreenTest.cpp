/*
 * Follows the way from the title's buttons to the first level, with a server that answers, says
 * nothing, or is hidden behind an error's pop-up. SetUp starts the game, installs a server that
 * only counts calls and presses the guest button, so a test begins with the call under way. Tests
 * that need an untouched title call end and start again. Times are counted in frames, 60 to a
 * second, and the server's patience is taken from Config, so that the tests follow the setting.
 */
#include "Game.h"

#include "configs/Config.h"
#include "framework/services/GameServer.h"
#include "framework/shell/Actions.h"
#include "framework/shell/AppManager.h"
#include "metagame/profile/ProfileMossbud.h"
#include "screens/components/LoadingAnim.h"
#include "screens/dialogs/PopupDefinition.h"
#include "screens/level/CoreGameScreen.h"
#include "screens/loading/LoadingScreen.h"

namespace {

// From the start buttons to the first screen.
class FirstScreenTest : public Game {
protected:
    struct Server : GameServer {
        // Gives no answer; a test that wants one dispatches the events itself.
        void goOnline() override { ++numCalls; }
        int numCalls = 0;
    };

    void SetUp() override
    {
        start();
        GameServer::use(backend = std::make_shared<Server>());
        press(LoadingScreen::BTN_ID_LOADING_PLAY_GUEST);
    }
    // Goes to whichever screen is on top, so the same helper serves the title and the pop-ups over
    // it.
    static void press(std::string_view button) { stack().getCurrentScreen()->handleViewInput(std::string(button)); }
    static std::string level()
    {
        const auto game = std::dynamic_pointer_cast<CoreGameScreen>(stack().getCurrentScreen());
        // Any other screen gives an empty text, which is equal to no level's id.
        return game ? game->levelId() : "";
    }

    Ref<Server> backend;
};

} // namespace

TEST_F(FirstScreenTest, ANewPlayerBeginsWithTheFirstLevel)
{
    // The guest's call is already under way. numCalls is still 1 at the end, so this press has
    // started no second one.
    press(LoadingScreen::BTN_ID_LOADING_PLAY_FB); // too late
    EXPECT_TRUE(LoadingAnim::hasInstance());
    pass(30);
    EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
    AppManager::getInstance().dispatchEventWith(Events::GAME_INFO_RETURN_OFFLINE);
    AppManager::getInstance().dispatchEventWith(Events::GAME_INFO_RETURN);
    // Checked before another frame passes: the overlay goes with the answer itself, not with the
    // change of screens.
    EXPECT_FALSE(LoadingAnim::hasInstance());
    pass(60);
    EXPECT_EQ(level(), "ID_LEVEL_1");
    EXPECT_EQ(ProfileMossbud::getInstance().getNumAttempts("ID_LEVEL_1"), 0); // nobody asked him
    EXPECT_EQ(backend->numCalls, 1);
}

TEST_F(FirstScreenTest, ASilentServerIsLeftAlone)
{
    // The patience in frames, and one second more for the change of screens.
    pass(static_cast<int>(Config::NO_UID_LOGIN_SERVER_TIMEOUT_SECONDS * 60) + 60);
    EXPECT_EQ(level(), "ID_LEVEL_1");
}

TEST_F(FirstScreenTest, ComesAlsoAfterAnErrorsPopup)
{
    for (const bool isLoggedIn : {false, true}) { // then no button is pressed
        // Taken before the error, since afterwards the pop-up is the current screen and the title
        // couldn't be reached this way.
        const auto title = std::dynamic_pointer_cast<LoadingScreen>(stack().getCurrentScreen());
        openError();
        if (isLoggedIn)
            title->doFirstAction();
        // The patience runs out under the pop-up, which must stay on top; the level comes only
        // after the button.
        pass(static_cast<int>(Config::NO_UID_LOGIN_SERVER_TIMEOUT_SECONDS * 60));
        EXPECT_EQ(top(), ScreenData::ID_ERROR_POPUP_SERVER);
        press(PopupDefinition::BTN_ID_POPUP_YES);
        pass(120);
        EXPECT_EQ(level(), "ID_LEVEL_1");
        end();
        start();
    }
}

TEST_F(FirstScreenTest, DoesntComeByItselfAfterAReload)
{
    const int patience = static_cast<int>(Config::NO_UID_LOGIN_SERVER_TIMEOUT_SECONDS * 60);
    // With 0 the pop-up closes while the server is still waited for, with the full patience only
    // after that wait has run out. Neither may lead on once the player has chosen to reload.
    for (const int frames : {0, patience}) { // that the error's pop-up is open
        openError();
        pass(frames);
        press(PopupDefinition::BTN_ID_POPUP_NO);
        pass(2 * patience);
        EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
        // Brings the title back to where SetUp had left it, for the next round.
        press(LoadingScreen::BTN_ID_LOADING_PLAY_GUEST);
    }
}

TEST_F(FirstScreenTest, IsWaitedForBehindTheOverlayAlsoAfterAnErrorsPopup)
{
    end();
    start();
    // Installed again after the start, so that the call stays unanswered and the overlay has
    // something to wait for.
    GameServer::use(backend);
    const auto title = std::dynamic_pointer_cast<LoadingScreen>(stack().getCurrentScreen());
    openError();
    title->doFirstAction(); // he has logged in
    press(PopupDefinition::BTN_ID_POPUP_YES);
    pass(60);
    EXPECT_TRUE(LoadingAnim::hasInstance());
}

TEST_F(FirstScreenTest, FacebookKeepsNobodyFromPlaying)
{
    end();
    start();
    press(LoadingScreen::BTN_ID_LOADING_PLAY_FB); // there is no way to log in
    pass(60);
    EXPECT_EQ(level(), "ID_LEVEL_1");
    EXPECT_FALSE(LoadingAnim::hasInstance());
}

TEST_F(FirstScreenTest, NoNumberOfLaunchesStopsTheGame)
{
    // Nothing may go wrong with an interval of 0 or below. The check asks only that the title is
    // left, because with 5 launches and an interval of 5 another screen than the level may come.
    for (const int interval : {0, -3, 5}) { // 5: friends are offered
        end();
        start();
        Config::FB_BONUS_SCREEN_NUM_LAUNCHES = interval;
        ProfileMossbud::getInstance().mNumLaunches = 5;
        press(LoadingScreen::BTN_ID_LOADING_PLAY_GUEST);
        pass(60);
        EXPECT_NE(top(), ScreenData::ID_TITLE_SCREEN);
    }
}

TEST_F(FirstScreenTest, BackAsksOnlyWhenAllIsThere)
{
    end();
    // Has to be set before the start, which is when the documents are asked for.
    server = &mute; // its documents don't come
    start();
    press(LoadingScreen::BTN_ID_LOADING_BACK);
    press(LoadingScreen::BTN_ID_LOADING_PLAY_GUEST);
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
    // Ten more seconds, after which the title no longer waits for its documents and Back brings
    // the question.
    pass(600);
    press(LoadingScreen::BTN_ID_LOADING_BACK);
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_QUIT_APP_CONFIRM);
}
