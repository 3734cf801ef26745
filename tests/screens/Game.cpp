/*
 * Sets up the whole program around a window that nobody sees and a clock that moves only in
 * pass(), so a test decides how much time goes by. The constructor puts new managers in place of
 * the old, opens a plain Meadow screen and waits until it stands; the destructor clears what is
 * static, so that the next Game starts afresh. Touches and keys are dispatched at the window and
 * screens are opened through the ActionsManager, so both take the way they take in the program.
 */
#include "Game.h"

#include "framework/assets/AssetLoaderBulk.h"
#include "framework/assets/Ids.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/shell/SceneManager.h"
#include "metagame/profile/ProfileMossbud.h"
#include "platform/KeyCodeUtils.h"
#include "platform/Picture.h"
#include "platform/SilentHttpClient.h"
#include "scene/Quad.h"
#include "screens/callouts/CalloutConfig.h"
#include "screens/callouts/CalloutViews.h"
#include "screens/dialogs/Popups.h"

#include <fstream>
#include <thread>

// The graphics driver and the finder of fonts leak inside themselves. Names are known only as long as nothing is
// unloaded.
extern "C" int dlclose(void*) { return 0; }
extern "C" const char* __lsan_default_suppressions();
// LeakSanitizer finds this function by its name. A leak is left out when a name in its call stack
// matches one of these lines.
extern "C" const char* __lsan_default_suppressions()
{
    return "leak:libSDL2\nleak:libEGL\nleak:libGLX\nleak:libGL\nleak:libgallium\nleak:_dri.so\nleak:libX11\n"
           "leak:libfontconfig\n";
}

namespace {

constexpr int SLOW = 50; // milliseconds of a frame, when it doesn't matter what happens meanwhile

class Recorder : public IActionHandler {
public:
    explicit Recorder(std::vector<std::string>& actions) : mActions(actions) {}
    bool handleAction(std::string_view action, const Value&) override
    {
        // The view is copied into a string, as the action's text need not outlive the call.
        mActions.emplace_back(action);
        // Not handled, so the action goes on to the handlers that do something with it.
        return false;
    }

private:
    std::vector<std::string>& mActions;
};

// The client and the worker are static: they are handed over by address, and each Game with
// pictures uses the same two.
void loadPictures(Renderer& renderer)
{
    static SilentHttpClient http;
    static Worker worker(2);
    AssetManager::initme({.root = Game::assets(), .http = &http, .worker = &worker, .renderer = &renderer});
    const auto loader = create<AssetLoaderBulk>();
    loader->addAtlasToUrlLoader(Ids::ATLAS_ALWAYS_LOADED_ID);
    for (const AssetRow& row : assetTable())
        if (row.kind == AssetKind::FONT)
            loader->addFontToUrlLoader(row.id);
    // The files are read on the worker's threads, so this waits in real time and not by the Game's
    // clock.
    for (loader->doFirstStep(); !loader->isComplete(); loader->update())
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

class MeadowView : public KSView {
public:
    using KSView::KSView;
    void initPostLoading() override
    {
        const auto grass = mLayerGame->addChild(
            create<Quad>(GameSettings::sGameWidthScreen, GameSettings::sGameHeightScreen, 0x6B9A56));
        // The view's zero lies inside the screen by the stage's offset. Moved back by it, the
        // grass reaches every edge.
        grass->setPosition(-GameSettings::sStageOffsetX, -GameSettings::sStageOffsetY);
    }
};

} // namespace

Game::Game(const Options& options)
{
    // Pictures are drawn for real only when a folder for them is named and the assets are loaded;
    // otherwise nothing is rendered.
    const bool isSeen = options.finished && std::getenv("PICTURES");
    const auto kind = isSeen ? Window::Options::Kind::OffScreen : Window::Options::Kind::Silent;
    window = Window::open({.kind = kind, .width = options.width, .height = options.height, .clock = &clock});
    // The manager has to be the one with the test's clock before anything else asks for it.
    ActionsManager::use(std::make_shared<ActionsManager>(clock));
    SceneManager::getInstance().setWindow(window);
    AppManager::getInstance().init(window);
    SceneManager::getInstance().init(Callback<>());
    ProfileMossbud::use(std::make_shared<ProfileMossbud>(storage, clock));
    if (options.finished)
        loadPictures(window->renderer());

    AppStateManager::use(std::make_shared<AppStateManager>());
    // Taken after use(), or it would name the stack of the Game before.
    AppStateManager& stack = AppStateManager::getInstance();
    // Added before the stack, which handles actions for good, so that the list also has those that
    // open and close screens.
    ActionsManager::getInstance().addActionHandler(std::make_shared<Recorder>(actions));
    ActionsManager::getInstance().addActionHandler(std::static_pointer_cast<AppStateManager>(stack.shared_from_this()));
    stack.start(); // without a first screen in the table
    Popups::addToScreenData();
    CalloutViews::connect();
    open(Meadow::definition());
    rest();
}

// The tables of screens and callouts outlive a Game, and tests change them in place. Without this,
// one test's definitions would reach the next.
Game::~Game()
{
    Singletons::clear();
    ScreenData::clear();
    CalloutConfig::reset();
    AssetManager::deinit();
}

// An empty path means that the assets haven't been built; the fonts stand for all of them.
std::filesystem::path Game::assets()
{
    const std::filesystem::path root = std::filesystem::absolute(ASSETS_DIR);
    return std::filesystem::exists(root / "640x960/fonts") ? root : std::filesystem::path();
}

void Game::pass(int frames, int milliseconds)
{
    while (frames-- > 0) {
        // The clock goes first, so the frame already sees the time that has passed.
        clock.advance(milliseconds);
        window->step();
    }
}

void Game::resize(int width, int height)
{
    // The cast isn't checked: only for a Game with the silent window, not for one that draws
    // pictures.
    static_cast<SilentRenderer&>(window->renderer()).resize(width, height);
    window->dispatchEventWith(Window::RESIZE);
}

void Game::rest()
{
    const auto isMoving = [] {
        const Ref<KSScreen> screen = top();
        return KSScreen::screenLoading() || !screen || screen->isTransitioning() || screen->mView->isMoving();
    };
    // What was just asked for may need a frame to begin; asked at once, everything would seem to
    // be at rest.
    pass(3);
    // Gives up after 100 frames of 50 ms, five seconds on the clock, so a screen that never
    // settles fails a test instead of hanging it.
    for (int frames = 0; isMoving() && frames < 100; ++frames)
        pass(1, SLOW);
}

void Game::open(const Ref<KSScreenDef>& definition)
{
    ActionsManager::getInstance().handleAction(Actions::GOTO_SCREEN_DEFINITION, definition);
}

void Game::touch(PointerEvent::Phase phase, Point where)
{
    const Ref<Stage>& stage = SceneManager::getInstance().getSceneStage();
    const PixelArea& view = stage->viewport();
    // From the game's coordinates to the window's pixels. With an offset of 10, a scale of 2 and a
    // viewport at 0, a touch at 30 lands on pixel 80.
    PointerEvent event(0, phase, view.x + (where.x + GameSettings::sStageOffsetX) * stage->contentScale(),
                       view.y + (where.y + GameSettings::sStageOffsetY) * stage->contentScale());
    window->dispatchEvent(event);
}

void Game::tap(const DisplayObject& object)
{
    const Rectangle seen = object.bounds(AppStateManager::getInstance().getMainSprite().get());
    // A button of 120 by 80 seen at 260, 300 is touched at 320, 340. Whatever lies over that point
    // gets the touch instead.
    const Point middle = {seen.x + seen.width / 2, seen.y + seen.height / 2};
    touch(PointerEvent::Phase::Began, middle);
    touch(PointerEvent::Phase::Ended, middle);
}

bool Game::back()
{
    KeyboardEvent key(KeyboardEvent::KEY_DOWN, 0, KeyCodeUtils::BACK);
    window->dispatchEvent(key);
    // True when someone took the key for themselves, false when the system would be left to act on
    // it.
    return key.defaultPrevented;
}

void Game::look(const std::string& name)
{
    // Does nothing unless the folder is named. It must exist already, as a stream doesn't create
    // one.
    if (const char* folder = std::getenv("PICTURES"))
        std::ofstream(std::string(folder) + "/" + name + ".png", std::ios::binary)
            << writePng(SceneManager::getInstance().captureScene());
}

// A new definition each time, so a test may change it freely. It isn't in the table: open it
// directly, or add it with setDef() to open it by its id.
Ref<KSScreenDef> Meadow::definition(const std::string& id)
{
    const auto definition = create<KSScreenDef>();
    definition->mId = id;
    definition->mClass = CLASS(Meadow);
    definition->mViewClass = CLASS(MeadowView);
    return definition;
}
