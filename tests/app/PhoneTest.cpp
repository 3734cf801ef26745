// The game on a phone, whose services play their parts from a script.
#include "Game.h"

#include "app/phone/ScriptedPhone.h"
#include "base/Log.h"
#include "configs/AudioConstants.h"
#include "configs/Config.h"
#include "framework/audio/AudioManager.h"
#include "framework/services/DeviceController.h"
#include "framework/services/NotificationService.h"
#include "framework/services/SwrveService.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/shop/ShopConfig.h"
#include "metagame/shop/ShopConfigManager.h"
#include "screens/shop/ShopScreenDefinition.h"

namespace {

// The script and the advertisement switch are static and outlive a test, so the destructor puts
// them back; otherwise the next test would inherit its predecessor's videos.
class Phone : public Game {
protected:
    // Ends a running game first, so a test can call it in a loop. The script and the platform are
    // set before start(), so the game finds them from its first frame; the store table must be
    // added before initFromJsonFile() parses it.
    void begin(const std::string& videos = "watched")
    {
        end();
        switches.platform = "android";
        ScriptedPhone::VIDEOS = videos;
        start();
        AssetManager::addData(Ids::DATA_STORE_JSON_ID, *readJson(*readFile(TABLES "store.json")));
        ShopConfigManager::getInstance().initFromJsonFile();
    }
    ~Phone() override
    {
        end();
        ScriptedPhone::VIDEOS = "watched";
        Config::UNITY_ADS_ENABLED = false;
    }
    static void send(std::string_view action, const Value& data = {})
    {
        ActionsManager::getInstance().handleAction(action, data);
    }
    static ProfileMossbud& profile() { return ProfileMossbud::getInstance(); }
    // Counts the log lines in which the phone was asked for something. The log lasts as long as
    // the test, so the numbers add up over several calls, and any line that merely contains the
    // text counts too.
    long asked(const std::string& function) const
    {
        return std::ranges::count_if(log.lines, [&](const std::string& line) {
            return line.starts_with("PHONE:") && line.find(function) != line.npos;
        });
    }

    CaughtLog log;
};

} // namespace

TEST_F(Phone, VideosPayOnceAndNeverLeaveTheShopDead)
{
    struct Case {
        const char* video;
        int frames, paid; // until it has ended
        bool canGoOn;
    };
    // Only "refused" leaves the button dead. "silent" and "long" get 6000 frames, 100 seconds at
    // 60 a second: the first pays nothing but must still free the button, the second pays late.
    const Case CASES[] = {{"watched", 240, 1, true}, {"skipped", 240, 0, true},
                          {"hidden", 240, 0, true},  {"refused", 60, 0, false}, // there are none for now
                          {"silent", 6000, 0, true}, {"long", 6000, 1, true}};
    // Twelve games: six videos by way of INIT_ADCOLONY, then the same six with UNITY_ADS_ENABLED.
    for (const bool ofPublisher : {false, true})
        for (const Case& each : CASES) {
            SCOPED_TRACE(each.video);
            begin(each.video);
            Config::UNITY_ADS_ENABLED = ofPublisher;
            if (!ofPublisher)
                send(Actions::INIT_ADCOLONY);
            const int food = profile().getFoodUnits();
            send(Actions::GOTO_SHOP, ShopScreenDefinition::TYPE_FOOD);
            pass(60);
            ASSERT_EQ(top(), ScreenData::ID_SHOP);
            const std::string row(ShopScreenDefinition::BTN_ID_SHOP_FOOD_VID);
            ASSERT_TRUE(stack().getCurrentScreen()->isButtonActive(row));
            press(row);
            pass(each.frames);
            EXPECT_EQ(profile().getFoodUnits() - food, each.paid * ShopConfig::FOOD_PER_VID_WATCH);
            EXPECT_EQ(stack().getCurrentScreen()->isButtonActive(row), each.canGoOn);
        }
}

TEST_F(Phone, WhoClosesTheShopStillGetsWhatHisVideoPays)
{
    begin();
    send(Actions::INIT_ADCOLONY);
    const int food = profile().getFoodUnits();
    const AudioManager& audio = AudioManager::getInstance();
    const int music = AudioConstants::MENU_MUSIC_ID;
    // The silent sound stands under the music's id, so that playSound() has something to play and
    // isPlaying() can tell whether the video has stopped it.
    AssetManager::addSound(music, Sound::silence());
    AudioManager::getInstance().playSound(music, 0, AudioManager::ENDLESS);
    send(Actions::GOTO_SHOP, ShopScreenDefinition::TYPE_FOOD);
    pass(60);
    const std::string row(ShopScreenDefinition::BTN_ID_SHOP_FOOD_VID);
    press(row);
    EXPECT_FALSE(stack().getCurrentScreen()->isButtonActive(row)); // one at a time
    EXPECT_FALSE(audio.isPlaying(music));
    press(ShopScreenDefinition::BTN_ID_SHOP_CLOSE);
    // The music is back with the closing of the shop, before the frames in which the video earns
    // its food.
    EXPECT_TRUE(audio.isPlaying(music));
    pass(240);
    EXPECT_EQ(profile().getFoodUnits() - food, ShopConfig::FOOD_PER_VID_WATCH);
}

TEST_F(Phone, EveryThirdResultMayShowAnAdvertisement)
{
    begin();
    // Returns the total since the test began, not what these results have added.
    const auto results = [&](int number) {
        for (int i = 0; i < number; ++i) {
            send(Actions::SHOW_INTERSTITIAL_ADS);
            pass(2);
        }
        return asked("showInterstitialAds");
    };
    EXPECT_EQ(results(5), 0); // a new player sees none
    profile().unlockLevel("ID_LEVEL_6");
    // The sixth result shows one and so does the ninth, while the seventh and eighth don't.
    EXPECT_EQ(results(1), 1);
    EXPECT_EQ(results(2), 1);
    EXPECT_EQ(results(1), 2);
    // After a purchase, six more results would bring two more; the total stays at 2.
    profile().incPurchases(ShopConfig::GOLD_ITEM_IDS.front(), 1);
    EXPECT_EQ(results(6), 2);
}

TEST_F(Phone, IsKnownToWhoeverAsks)
{
    begin();
    EXPECT_EQ(profile().mDeviceId, "scripted-phone");
    EXPECT_EQ(asked("startSession"), 2);
    EXPECT_EQ(asked("setUid"), 1);
    EXPECT_EQ(profile().mCurrentDeviceToken, "");
    // The token comes some seconds after the start; until then the profile holds an empty one.
    pass(60 * ScriptedPhone::TOKEN_SECONDS);
    EXPECT_EQ(profile().mCurrentDeviceToken, "scripted-token");
    open(ScreenData::ID_MAP);
    profile().setLivesRemaining(profile().getLivesRemaining() - 1);
    // Leaving is announced twice, yet the notification and the end of the session may be asked for
    // only once.
    for (int told = 0; told < 2; ++told) // by a share sheet and by the system
        window->dispatchEventWith(Window::DEACTIVATE);
    pass(2);
    EXPECT_EQ(asked("localNotification"), 1);
    EXPECT_EQ(asked("endSession"), 1);
}
