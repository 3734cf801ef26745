// Shows any screen as the game would, and saves its picture, to be looked at:
//
//     preview_screens ASSETS PICTURE.png [OPTION]... [SCREEN [FIELD=VALUE]...]...
//
//     --size 640x1136          of the window
//     --save SAVE.json         the player's; without it he is new
//     --friends 60             he plays on a phone and is logged in to Facebook, where he has so many friends who play
//                              and as many who don't. Each has sent him something and has scores on all levels
//     --keys 3                 pressed once the last screen stands, a second apart; with CONFIG.CHEAT=true they cheat
//     --wait 2.5               seconds that the last screen goes on before its picture is taken
//     --film 4                 also every fourth frame of how the last screen comes in, on a sheet beside the picture
//     --list FILE              a picture for each line of the file, which goes on where these words end, on one sheet.
//                              all.txt beside this file has every screen of the game
//
// and the game's own switches, see app/Switches.h: --press BUTTON leads on from the last screen. Screens open one over
// the other, each with changes to its definition; without any it is the title. Values are JSON; a text needs no quotes.
#include "../Sheet.h"
#include "app/Mossbud.h"
#include "app/tables/RemoteConfigs.h"
#include "base/Json.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/SceneManager.h"
#include "framework/stack/AppStateManager.h"
#include "metagame/friends/MessagesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "platform/CurlHttpClient.h"
#include "platform/Files.h"
#include "platform/SilentDevice.h"
#include "platform/SilentHttpClient.h"
#include "platform/SilentSoundDevice.h"
#include "server/FacebookServer.h"
#include "server/GameServices.h"

#include <iterator>
#include <sstream>
#include <thread>

namespace {

struct Screen {
    std::string id;
    Value::Record changes; // of its definition's fields
};

[[noreturn]] void giveUp(const std::string& reason)
{
    std::fprintf(stderr, "preview_screens: %s\n", reason.c_str());
    std::exit(1);
}

void check(const std::string& problem)
{
    if (!problem.empty())
        giveUp(problem);
}

Value readSave(const std::string& path)
{
    const auto save = readJson(readFile(path).value_or(""));
    if (!save || !save->record())
        giveUp("there is no save in " + path);
    return *save;
}

// What the game's server and Facebook know of the player's friends.
class Company {
public:
    explicit Company(int size) : mFacebook(mServer, size + 1, size)
    {
        const auto types = std::span(MessageRequest::REQUEST_TYPES);
        for (int i = 1; i <= size; ++i) {
            const std::string id = FacebookServer::idOf(i);
            mFacebook.ask(id, FacebookServer::idOf(0), std::string(types[static_cast<std::size_t>(i) % types.size()]));
            for (std::size_t level = 0; level < ObjectivesConfig::SEQUENCE_LEVELS.size(); ++level)
                mGame.setScore(id, ObjectivesConfig::SEQUENCE_LEVELS[level], 400 * i * i,
                               "ID_PET_" + std::to_string(1 + i % 7) + "_2");
        }
    }
    void enter(Switches& switches) const
    {
        check(switches.read("--as", "android"));
        check(switches.read("--server", mServer.address()));
    }

private:
    StandInServer mServer;
    GameServices mGame{mServer};
    FacebookServer mFacebook;
};

class Preview {
public:
    Preview(const std::filesystem::path& assets, int width, int height, const Value& save, const Switches& switches,
            bool isOnline)
        : mWindow(Window::open(
            {.kind = Window::Options::Kind::OffScreen, .width = width, .height = height, .clock = &mClock})),
          mIsOnline(isOnline)
    {
        if (!mWindow)
            giveUp("no off-screen drawing here");
        for (const auto& [key, value] : *save.record())
            mStorage.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).put(key, value);
        mGame = create<Mossbud>(Mossbud::Machine{mWindow, mDevice, mStorage,
                                                 isOnline ? static_cast<HttpClient&>(mNet) : mHttp, mWorker, mSound,
                                                 assets, Mossbud::readSplash(assets), switches});
        bool hasStarted = false;
        mGame->onStep = [&](const std::string& step) { hasStarted = step == "extensions"; };
        while (!hasStarted)
            frame();
        mGame->onStep = {};
        rest();
        if (isOnline)
            logIn();
    }
    ~Preview() { mGame->dispose(); }

    void open(const Screen& screen)
    {
        const Ref<KSScreenDef> definition = ScreenData::getDef(screen.id);
        if (!definition)
            giveUp("there is no screen " + screen.id);
        for (const auto& [name, value] : screen.changes) {
            const Field* field = definition->classInfo().find(name);
            if (!field || field->set(definition.get(), value, Convert::Lenient) != Write::Done)
                giveUp(screen.id + " can't have " + name + "=" + writeJson(value));
        }
        AppStateManager::getInstance().gotoNewScreen(definition);
        rest();
    }

    void press(int key)
    {
        for (const auto type : {KeyboardEvent::KEY_DOWN, KeyboardEvent::KEY_UP}) {
            KeyboardEvent event(type, 0, key);
            mWindow->dispatchEvent(event);
        }
        goOn(1);
    }

    void goOn(double seconds)
    {
        for (const double end = mClock.milliseconds() + 1000 * seconds; mClock.milliseconds() < end;)
            frame();
    }

    std::function<void()> onFrame = [] {};

private:
    void logIn()
    {
        bool isDone = false;
        const Value::Function done([&](const Value&) { isDone = true; });
        ActionsManager::getInstance().handleAction(Actions::LOGIN_TO_FB, Value::Record{{"callback", done}}, true);
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30);
        while (!isDone || !MessagesController::getInstance().isLoaded()) {
            if (std::chrono::steady_clock::now() > end)
                giveUp("nobody could log in: a save for this has no account of its own");
            frame();
        }
    }
    // Until nothing loads or moves any more. Files take real time, everything else the preview's own.
    void rest()
    {
        for (int still = 0; still < 3; still = isMoving() ? 0 : still + 1)
            frame();
    }
    void frame()
    {
        if (KSScreen::screenLoading())
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        else
            mClock.advance(17);
        if (mIsOnline) // answers take real time
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        mWindow->step();
        onFrame();
    }
    static bool isMoving()
    {
        const Ref<KSScreen> screen = AppStateManager::getInstance().getCurrentScreen();
        return KSScreen::screenLoading() || !screen || screen->isTransitioning();
    }

    ManualClock mClock;
    SilentDevice mDevice;
    LocalStorage mStorage;
    SilentHttpClient mHttp;
    CurlHttpClient mNet;
    Worker mWorker{2};
    SilentSoundDevice mSound{mClock};
    Ref<Window> mWindow;
    const bool mIsOnline;
    Ref<Mossbud> mGame;
};

struct Order {
    int width = 640, height = 960, film = 0;
    double wait = 0;
    int friends = 0;
    std::string keys, list;
    Value save = Value::Record();
    Switches switches;
    std::vector<Screen> screens;

    void read(const std::vector<std::string>& words)
    {
        for (std::size_t i = 0; i < words.size(); ++i) {
            const std::string& word = words[i];
            const std::string next = i + 1 < words.size() ? words[i + 1] : "";
            if (word.starts_with("--"))
                readOption(word, next), ++i;
            else if (const auto change = readSetting(word); !change)
                screens.push_back({word, {}});
            else if (!screens.empty())
                screens.back().changes.emplace_back(change->place, change->value);
        }
    }

private:
    void readOption(const std::string& name, const std::string& value)
    {
        if (name == "--size")
            std::sscanf(value.c_str(), "%dx%d", &width, &height);
        else if (name == "--wait")
            wait = std::atof(value.c_str());
        else if (name == "--keys")
            keys = value;
        else if (name == "--film")
            film = std::atoi(value.c_str());
        else if (name == "--save")
            save = readSave(value);
        else if (name == "--list")
            list = value;
        else if (name == "--friends")
            friends = std::atoi(value.c_str());
        else
            check(switches.read(name, value));
    }
};

Pixels show(const Order& order, const std::string& assets, Sheet& film)
{
    RemoteConfigs::registerAll();
    Switches switches = order.switches;
    std::unique_ptr<const Company> company;
    if (order.friends > 0) {
        company = std::make_unique<Company>(order.friends);
        company->enter(switches);
    }
    check(switches.apply());
    Preview preview(assets, order.width, order.height, order.save, switches, company != nullptr);
    for (const Screen& screen : order.screens) {
        if (order.film > 0 && &screen == &order.screens.back())
            preview.onFrame = [&, frame = 0]() mutable {
                if (!KSScreen::screenLoading() && frame++ % order.film == 0)
                    film.add(SceneManager::getInstance().captureScene());
            };
        preview.open(screen);
    }
    for (const char key : order.keys)
        preview.press(key);
    preview.goOn(order.wait);
    return SceneManager::getInstance().captureScene();
}

// Lines that begin with # tell something.
Sheet showList(const Order& order, const std::string& assets)
{
    constexpr int COLUMNS = 10;
    Sheet sheet(COLUMNS, 1000), film;
    std::ifstream lines(order.list);
    if (!lines)
        giveUp("there is no list in " + order.list);
    for (std::string line; std::getline(lines, line);) {
        if (line.empty() || line.starts_with('#'))
            continue;
        std::istringstream text(line);
        Order each = order;
        each.read({std::istream_iterator<std::string>(text), {}});
        std::printf("%s\n", line.c_str());
        sheet.add(show(each, assets, film));
    }
    return sheet;
}

} // namespace

int main(int argc, char** argv)
{
    if (argc < 3)
        giveUp("say where the assets are and where the picture goes: see preview_screens.cpp");
    const std::string assets = argv[1], picture = argv[2];
    if (!std::filesystem::exists(assets + "/res")) // the game would report it with every frame, for ever
        giveUp("there are no assets in " + assets);
    Order order;
    order.read({argv + 3, argv + argc});
    if (!order.list.empty()) {
        showList(order, assets).save(picture);
        return 0;
    }
    Sheet film;
    std::ofstream(picture, std::ios::binary) << writePng(show(order, assets, film));
    if (order.film > 0)
        film.save(picture);
}
