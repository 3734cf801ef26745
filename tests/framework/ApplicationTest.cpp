/*
 * Runs the application's managers on a silent window and checks how they fit the screen, pass on
 * input, stop while the player is away and give up waiting; key codes and device kinds are checked
 * without a window. open() puts the ActionsManager with its listener in place before it
 * initialises the application and the scene. pass() first moves the clock and then steps the
 * window, so timers fire at moments the test has chosen. The managers are singletons and have to
 * be cleared between tests.
 */
#include "framework/services/DeviceController.h"
#include "framework/services/IFBInteraction.h"
#include "framework/services/NotificationService.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/shell/Device.h"
#include "framework/shell/SceneManager.h"
#include "platform/KeyCodeUtils.h"
#include "platform/KeyboardEvent.h"
#include "scene/Quad.h"

#include <gtest/gtest.h>

namespace {

class Heard : public IActionHandler {
public:
    bool handleAction(std::string_view action, const Value&) override
    {
        actions.emplace_back(action);
        // Takes nothing, so a handler further along the chain would still be asked.
        return false;
    }
    std::vector<std::string> actions;
};

// The application in a window that draws nothing, and a clock turned by hand.
class Application : public testing::Test {
protected:
    ~Application() override
    {
        // The body of a destructor runs before the members go, so the managers are released while
        // the clock and the window they use still exist.
        Singletons::clear();
        // One test poses as a phone, and this setting is not part of the singletons cleared above.
        ConfigFramework::setDevice("", "");
    }
    void open(int width = 640, int height = 960)
    {
        window =
            Window::open({.kind = Window::Options::Kind::Silent, .width = width, .height = height, .clock = &clock});
        ActionsManager::use(std::make_shared<ActionsManager>(clock));
        // Added before the two init calls below, so that nothing sent during the start is missed.
        ActionsManager::getInstance().addActionHandler(heard);
        scene().setWindow(window);
        app().init(window);
        scene().init([this] { ++ready; });
    }
    void pass(int milliseconds)
    {
        clock.advance(milliseconds);
        window->step();
    }
    static AppManager& app() { return AppManager::getInstance(); }
    static SceneManager& scene() { return SceneManager::getInstance(); }

    ManualClock clock;
    Ref<Heard> heard = std::make_shared<Heard>();
    Ref<Window> window;
    int ready = 0;
};

} // namespace

TEST_F(Application, FitsTheCanvasToEveryScreen)
{
    // The design is 640 by 960 units; a stage may show more, in these rows up to 768 wide or 1136
    // high, and what is left of the screen becomes bands. For 1000 x 1000 the scale is 1000 / 960
    // = 1.0416667, 768 units take 800 pixels, the view starts at (1000 - 800) / 2 = 100 and the
    // offset is (768 - 640) / 2 = 64. For 1080 x 2400 the scale is 1080 / 640 = 1.6875, 1136 units
    // take 1917 pixels and the view starts at 241.5, rounded to 242.
    struct {
        int width, height;
        PixelArea view;
        double stageWidth, stageHeight, offsetX, offsetY, scale;
    } const SCREENS[] = {
        {640, 960, {0, 0, 640, 960}, 640, 960, 0, 0, 1},
        {320, 480, {0, 0, 320, 480}, 640, 960, 0, 0, 0.5},
        {1536, 2048, {0, 0, 1536, 2048}, 720, 960, 40, 0, 2.1333333},
        {1000, 1000, {100, 0, 800, 1000}, 768, 960, 64, 0, 1.0416667},
        {640, 1136, {0, 0, 640, 1136}, 640, 1136, 0, 88, 1},
        {1080, 2400, {0, 242, 1080, 1917}, 640, 1136, 0, 88, 1.6875},
    };
    for (const auto& screen : SCREENS) {
        open(screen.width, screen.height);
        EXPECT_EQ(scene().getSceneStage()->viewport(), screen.view) << screen.width << " x " << screen.height;
        EXPECT_NEAR(GameSettings::sGameWidthScreen, screen.stageWidth, 0.01);
        EXPECT_NEAR(GameSettings::sGameHeightScreen, screen.stageHeight, 0.5);
        EXPECT_NEAR(GameSettings::sStageOffsetX, screen.offsetX, 0.01);
        EXPECT_NEAR(GameSettings::sStageOffsetY, screen.offsetY, 0.25);
        EXPECT_NEAR(scene().getSceneStage()->contentScale(), screen.scale, 1e-4);
        // open() starts the managers anew for the next size, so those of this one have to go
        // first.
        Singletons::clear();
    }
    open(1, 0); // a window that is being opened
    EXPECT_GT(GameSettings::sGameHeightScreen, 0);
}

TEST_F(Application, PassesOnWhatThePlayerDoes)
{
    open(1000, 1000);
    const auto button = scene().getSceneStage()->addChild(create<Quad>(10, 10));
    int touched = 0;
    std::vector<int> keys;
    button->addEventListener(TouchEvent::TOUCH, Listener([&](Event&) { ++touched; }));
    scene().getSceneStage()->addEventListener(KeyboardEvent::KEY_UP, Listener([&](Event& event) {
                                                  keys.push_back(static_cast<KeyboardEvent&>(event).keyCode);
                                              }));

    // On this screen the view starts at pixel 100. So x = 50 lies in the left band, while x = 105
    // is (105 - 100) / 1.0416667 = 4.8 units into the stage and hits the button, which is 10 wide.
    PointerEvent inBand(1, PointerEvent::Phase::Began, 50, 5), onButton(2, PointerEvent::Phase::Began, 105, 5);
    window->dispatchEvent(inBand);
    EXPECT_EQ(touched, 0);
    window->dispatchEvent(onButton);
    EXPECT_EQ(touched, 1);

    // A phone that tells typed text only: each letter becomes its key, and what has none is left out.
    ConfigFramework::setDevice("IOS 7", "iOS");
    scene().toggleSoftKeyboard();
    window->dispatchEventWith(Window::TEXT_INPUT, false, "a\xC3\xA9");
    window->dispatchEventWith(Window::TEXT_INPUT, false, "!");
    EXPECT_EQ(keys, std::vector{49});
}

TEST_F(Application, ClocksStandStillWhileThePlayerIsAway)
{
    struct Notifications : NotificationService {
        // Counts up and down instead of keeping the last value, so a call made twice would show as
        // well.
        void setIsAppInForeground(bool value) override { inForeground += value ? 1 : -1; }
        int inForeground = 0;
    };
    struct Phone : DeviceController {
        // The exception must not stop the start: open() still has to end with ready at 1.
        void initVolume() override { throw std::runtime_error("no volume here"); }
    };
    const auto notifications = create<Notifications>();
    const int& inForeground = notifications->inForeground;
    NotificationService::use(notifications);
    DeviceController::use(create<Phone>());
    open();
    EXPECT_EQ(ready, 1);
    pass(16);
    int calls = 0;
    // The timer counts in milliseconds and the juggler in seconds, so both calls are due after the
    // same tenth of a second.
    app().getTimer().setTimeout([&] { ++calls; }, 100);
    app().getJuggler().delayCall([&] { ++calls; }, 0.1);
    pass(50);
    double frame = 0;
    scene().getSceneStage()->addEventListener(Stage::ENTER_FRAME,
                                              Listener([&](Event& event) { frame = event.data().number(); }));

    // Suspending and resuming have to reach the handlers even while other actions are blocked.
    ActionsManager::getInstance().allowHandleActions(false); // an error's pop-up is open
    window->dispatchEventWith(Window::DEACTIVATE);
    EXPECT_EQ(inForeground, 0); // not inside the system's own call
    pass(5000);
    EXPECT_EQ(inForeground, -1);
    EXPECT_EQ(calls, 0);
    window->dispatchEventWith(Window::ACTIVATE);
    // With the 50 milliseconds from before the break this makes 90, so nothing is due yet. The
    // frame reports 0.04 seconds: the 5 seconds away are not caught up on. Another 20 bring it to
    // 110, and both calls run.
    pass(40);
    EXPECT_EQ(frame, 0.04);
    EXPECT_EQ(calls, 0);
    pass(20);
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(inForeground, 0);
    EXPECT_EQ(heard->actions, (std::vector<std::string>{"ON_SUSPEND", "ON_RESUME"}));

    window->restoreContext();
    EXPECT_EQ(ready, 1); // a new context is no new start
    int exits = 0;
    app().addEventListener(Events::EXIT, Listener([&](Event&) { ++exits; }));
    window->close();
    EXPECT_FALSE(window->step());
    EXPECT_EQ(exits, 1);
    // The last entry before closing was ON_RESUME, so this is a second suspension, sent by the
    // close itself.
    EXPECT_EQ(heard->actions.back(), "ON_SUSPEND"); // the profile is saved there
}

TEST_F(Application, WaitsForLoginAndPurchase)
{
    struct Login : IFBInteraction {
        void cancelLogin() override { ++cancelled; }
        int cancelled = 0;
    };
    const auto login = create<Login>();
    // A reference, so it shows the count as it stands at each check below.
    const int& cancelled = login->cancelled;
    IFBInteraction::use(login);
    open();
    app().setSuspendedForFacebookLogin(true);
    // Asked for twice, and the end of the login has to call off both: a timeout left over would
    // cancel within the 8 seconds that follow.
    app().setFacebookLoginTimeout();
    app().setFacebookLoginTimeout();
    app().setSuspendedForFacebookLogin(false);
    pass(8000);
    EXPECT_EQ(cancelled, 0);
    app().setFacebookLoginTimeout();
    // The limit lies between 6.9 and 7.1 seconds after the timeout was set, and it cancels once.
    pass(6900);
    EXPECT_EQ(cancelled, 0);
    pass(200);
    EXPECT_EQ(cancelled, 1);

    app().setSuspendedForIAP("gold");
    app().setIAPTimeout();
    // One step past the limit both lifts the suspension and tells the handlers.
    pass(60100);
    EXPECT_FALSE(app().isSuspendedForIAP());
    EXPECT_EQ(heard->actions, std::vector<std::string>{"SWRVE_BUY_ITEM_TIMEOUT"});
}

TEST(KeyCodes, NameTheKeyThatTypesACharacter)
{
    EXPECT_EQ(KeyCodeUtils::keyCodeOf("a"), 65);
    // Capitals and small letters share a key. The "!" gives 49, the code of the digit 1.
    EXPECT_EQ(KeyCodeUtils::keyCodeOf(U'A'), 65);
    EXPECT_EQ(KeyCodeUtils::keyCodeOf("!"), 49);
    EXPECT_EQ(KeyCodeUtils::keyCodeOf("7", true), 103);
    // One character of two bytes in UTF-8. Having no key gives -1, and so does an empty text.
    EXPECT_EQ(KeyCodeUtils::keyCodeOf("\xC3\xA9"), -1);
    EXPECT_EQ(KeyCodeUtils::keyCodeOf(""), -1);
    int known = 0;
    for (char32_t character = 0; character < 128; ++character)
        known += KeyCodeUtils::keyCodeOf(character) >= 0;
    // Counts the ASCII characters that have a key, so an entry lost from the table or added to it
    // shows here.
    EXPECT_EQ(known, 100);
}

TEST(Device, KnowsPhonesAndDesktops)
{
    // The platform is read from a word in the manufacturer's text: 1 for Android, 0 for iOS, 2 for
    // a desktop and -1 where none fits. The type depends on the width for iOS, where 999 gives 0
    // and 1536 gives 3; the desktop has a platform but no type.
    struct {
        const char* manufacturer;
        int width, platform, type;
    } const DEVICES[] = {
        {"Android Someone", 1080, 1, 4}, {"Some iOS", 320, 0, 0},        {"Some iOS", 1536, 0, 3},
        {"Some iOS", 999, 0, 0},         {"Desktop Linux", 1920, 2, -1}, {"Toaster", 20, -1, -1},
    };
    for (const auto& device : DEVICES) {
        Device::setInfo({.manufacturer = device.manufacturer, .screenWidth = device.width});
        EXPECT_EQ(Device::getPlatform(), device.platform) << device.manufacturer;
        EXPECT_EQ(Device::getDeviceType(), device.type) << device.manufacturer;
    }
}
