/*
 * Runs a whole game under command-line switches and checks what they leave behind: refusals,
 * settings, the opened screen or pressed buttons. The switches are read first and take effect in
 * start(), which also fetches whatever configuration was queued with answerWithConfig. The
 * settings are static and outlive a game, so the fixture puts back the ones that these tests
 * touch.
 */
#include "app/Switches.h"

#include "Game.h"
#include "app/tables/RemoteConfigs.h"
#include "base/Log.h"
#include "configs/Config.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/Settings.h"
#include "framework/shell/Actions.h"
#include "framework/shell/Device.h"
#include "framework/utils/KSUtils.h"
#include "platform/KeyCodeUtils.h"
#include "platform/KeyboardEvent.h"
#include "screens/level/CoreGameScreen.h"

namespace {

class SwitchesTest : public Game {
protected:
    SwitchesTest() { RemoteConfigs::registerAll(); }
    // Ends the game before the settings are released, then restores the statics by hand. Without
    // this a later test in the same process would begin with the cheats of this one, or as a build
    // for players. Some tests have called end() already, so it runs twice there.
    ~SwitchesTest() override
    {
        end();
        Settings::release();
        Settings::MAKERS = true;
        Config::CHEAT = Config::CHEAT_SHOW_OFFERS = Config::CHEAT_FORCE_REAL_PURCHASE = false;
        Config::CHEAT_DEACTIVATE_PET_POWER = Config::INVITES_ALWAYS_SUCCEED = false;
        Config::GOLD_PLAYER_START_AMOUNT = 5;
        Device::setInfo(device.facts);
    }

    std::string read(std::vector<const char*> arguments)
    {
        // Starts from fresh switches, because a --level kept from an earlier call could let a lone
        // --seed pass. An empty result means that all arguments were accepted.
        switches = {};
        return switches.read(arguments);
    }
    // Queues two answers in the order in which the game asks: first where the configuration lies,
    // then the document itself. Call it before start(). The settings are pasted in as they are, so
    // they must be a complete JSON object.
    void answerWithConfig(const std::string& settings)
    {
        http.answerNext({.result = HttpResult::Complete,
                         .status = 200,
                         .body = R"({"config": {"DATA": "https://127.0.0.1/config", "CONFIG_VERSION": 2}})"});
        http.answerNext(
            {.result = HttpResult::Complete, .status = 200, .body = R"({"DEFAULT": {"CONFIG": )" + settings + "}}"});
    }
    static bool cheats()
    {
        return Config::CHEAT || Config::CHEAT_SHOW_OFFERS || Config::CHEAT_DEACTIVATE_PET_POWER
            || Config::CHEAT_FORCE_REAL_PURCHASE || Config::INVITES_ALWAYS_SUCCEED;
    }
};

// The same five flags as in cheats() and in the destructor of the fixture. A new cheat has to be
// added in all three places, and in the document below.
constexpr std::string_view CHEATS[] = {"CHEAT", "CHEAT_SHOW_OFFERS", "CHEAT_DEACTIVATE_PET_POWER",
                                       "CHEAT_FORCE_REAL_PURCHASE", "INVITES_ALWAYS_SUCCEED"};
// Besides the cheats it sets one harmless value. Its 7 differs from the 5 that the fixture
// restores, which proves that the document was applied at all.
const std::string CHEATING_CONFIG = R"({"CHEAT": true, "CHEAT_SHOW_OFFERS": true, "CHEAT_DEACTIVATE_PET_POWER": true,
    "CHEAT_FORCE_REAL_PURCHASE": true, "INVITES_ALWAYS_SUCCEED": true, "GOLD_PLAYER_START_AMOUNT": 7})";

} // namespace

TEST_F(SwitchesTest, WhatCantBeMeantIsRefused)
{
    const CaughtLog log;
    // The messages are compared word for word. "4o" ends in a letter, so a number that is read
    // just as far as it goes would wrongly pass as 4. "CHEAT=true" names no section, and a good
    // seed is still refused without a level.
    const std::pair<std::vector<const char*>, std::string> CASES[] = {
        {{"--sett", "CONFIG.CHEAT=true"}, "There is no switch --sett."},
        {{"--set"}, "--set needs SECTION.NAME=JSON."},
        {{"--set", "CONFIG.CHEAT"}, "--set needs SECTION.NAME=JSON."},
        {{"--set", "CONFIG.CHEET=true"}, "CONFIG.CHEET can't be true: there is no such setting."},
        {{"--set", "CHEAT=true"}, "CHEAT can't be true: there is no such setting."},
        {{"--set", "CONFIG.GAMETEXT_PADDING=-1"}, "CONFIG.GAMETEXT_PADDING can't be -1: it doesn't allow this value."},
        {{"--set", "CONFIG.GAME_WIDTH=1"}, "CONFIG.GAME_WIDTH can't be 1: nobody may change it."},
        {{"--as", "windows"}, "--as needs android or ios."},
        {{"--level", "0"}, "--level needs a level's number."},
        {{"--level", "4o"}, "--level needs a level's number."},
        {{"--seed", "7"}, "--seed needs a --level."},
        {{"--level", "40", "--seed", ""}, "--seed needs a whole number."},
        {{"--press"}, "--press needs a button's id."},
    };
    for (const auto& [arguments, problem] : CASES)
        EXPECT_EQ(read(arguments), problem);
}

TEST_F(SwitchesTest, SettingsWinOverDocumentsAndTestsUntilTheGameEnds)
{
    ASSERT_EQ(read({"--set", "CONFIG.CHEAT=false", "--set", "CONFIG_FRAMEWORK.APP_VERSION=2.0.1"}), "");
    answerWithConfig(CHEATING_CONFIG);
    start();
    EXPECT_EQ(Config::GOLD_PLAYER_START_AMOUNT, 7);
    // The document did reach the other cheats, so CHEAT can be false below only because its switch
    // holds it.
    EXPECT_TRUE(Config::CHEAT_SHOW_OFFERS);
    EXPECT_EQ(ConfigFramework::APP_VERSION, "2.0.1"); // the start itself has written it, too
    EXPECT_EQ(Settings::set(Config::info(), "CHEAT", true, Convert::Strict), Write::Fixed);
    EXPECT_FALSE(Config::CHEAT);
    end();
    // The end of the game lifts the hold, and this write leaves CHEAT true until the fixture
    // resets it.
    EXPECT_EQ(Settings::set(Config::info(), "CHEAT", true), Write::Done);
}

TEST_F(SwitchesTest, ABuildForPlayersHasNoCheats)
{
    // Has to come before read() and start(), as both must already see a build for players.
    Settings::MAKERS = false;
    EXPECT_EQ(read({"--set", "CONFIG.CHEAT=true"}), "--set is for makers, and this build is for players.");
    EXPECT_EQ(read({"--level", "40"}), "--level is for makers, and this build is for players.");
    answerWithConfig(CHEATING_CONFIG);
    start();
    EXPECT_EQ(Config::GOLD_PLAYER_START_AMOUNT, 7); // the rest of the document counts
    for (const std::string_view name : CHEATS)      // as tests of the analytics service do it
        EXPECT_NE(Settings::set(Config::info(), name, true, Convert::Strict), Write::Done) << name;
    EXPECT_FALSE(cheats());

    struct Listener : IActionHandler {
        std::vector<std::string> heard;
        bool handleAction(std::string_view action, const Value&) override
        {
            heard.emplace_back(action);
            return false;
        }
    };
    const auto listener = std::make_shared<Listener>();
    ActionsManager::getInstance().addActionHandler(listener);
    // Tries the key codes from 0 to 255, pressed and released. BACK is left out, so that whatever
    // it does has no part in the check for an empty list.
    for (int key = 0; key < 256; ++key)
        for (const char* kind : {KeyboardEvent::KEY_DOWN, KeyboardEvent::KEY_UP}) {
            KeyboardEvent event(kind, key, key);
            if (key != KeyCodeUtils::BACK)
                window->dispatchEvent(event);
        }
    ActionsManager::getInstance().handleAction(Actions::CHEAT_UNLOCK_EVERYTHING); // as a hint's document may ask for it
    pass(5);
    EXPECT_EQ(listener->heard, std::vector<std::string>());
}

TEST_F(SwitchesTest, OpensALevelWithItsBoardAsThePhoneThatItPlays)
{
    // Plays one complete game and returns the next number of the seeded sequence as its
    // fingerprint. It depends on the seed and on how many numbers the game has drawn, so two equal
    // runs must agree on both.
    const auto colours = [&](std::vector<const char*> arguments) {
        EXPECT_EQ(read(arguments), "");
        start();
        pass(60);
        EXPECT_EQ(top(), ScreenData::ID_CORE_GAME);
        EXPECT_TRUE(Device::isAndroid() && ConfigFramework::isAndroid() && !ConfigFramework::isEmulator());
        const auto screen = std::dynamic_pointer_cast<CoreGameScreen>(stack().getCurrentScreen());
        EXPECT_EQ(screen->level()->mId, "ID_LEVEL_12");
        const int next = KSUtils::randInt(1'000'000, KSUtils::Chance::Seeded); // the board has drawn before
        end();
        return next;
    };
    // The value for seed 7 is the yardstick: the same arguments must give it again, and seed 8
    // must not.
    const int seven = colours({"--as", "android", "--level", "12", "--seed", "7"});
    EXPECT_EQ(colours({"--as", "android", "--level", "12", "--seed", "7"}), seven);
    EXPECT_NE(colours({"--as", "android", "--level", "12", "--seed", "8"}), seven);
}

TEST_F(SwitchesTest, PressesEachButtonAsSoonAsAFingerCould)
{
    const CaughtLog log;
    EXPECT_EQ(read({"--press", "BTN_ID_LOADING_PLAY_GUEST", "--press", "BTN_ID_PAUSE"}), "");
    start();
    pass(200);
    EXPECT_EQ(top(), ScreenData::ID_CORE_GAME); // whose first hint lies over the second button
    // Exactly one line, since a press is used up once it has been made.
    EXPECT_EQ(std::ranges::count(log.lines, "Pressed: BTN_ID_LOADING_PLAY_GUEST"), 1);
}
