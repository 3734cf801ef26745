/*
 * Checks that the game reaches a usable screen whatever goes wrong: exceptions in callbacks,
 * failed requests, missing or cut assets and malformed configuration. Most tests start the game,
 * cause one fault, let frames pass and look at the top of the screen stack and at the error state.
 * Where a test loops over cases, it ends the game after each, so that every case gets a fresh
 * start. Static settings and stored data outlive that end and are reset by hand where they matter.
 */
#include "Game.h"

#include "base/UncaughtErrors.h"
#include "configs/Config.h"
#include "framework/assets/AssetLoaderBulk.h"
#include "framework/services/FacebookUsers.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "framework/shell/AppManager.h"
#include "framework/shell/Device.h"
#include "framework/shell/SceneManager.h"
#include "framework/stack/ErrorHandler.h"
#include "metagame/profile/ProfileMossbud.h"
#include "platform/Files.h"
#include "scene/Quad.h"
#include "screens/components/LoadingAnim.h"
#include "screens/dialogs/PopupDefinition.h"
#include "screens/loading/LoadingScreen.h"

#include <fstream>
#include <thread>
#include <unistd.h>

namespace {

void fail() { throw std::runtime_error("broken"); }

// Fails late, when the screen has been made and its loading completes.
class BrokenScreen : public KSScreen {
    void postOnLoadingComplete() override { fail(); }
};
// Throws while the picture is being drawn, outside any timer or event listener.
class BrokenPicture : public Quad {
public:
    BrokenPicture() : Quad(9, 9) {}
    void render(Painter&) override { fail(); }
};
// Fails earlier than BrokenScreen, as soon as it is handed its definition.
class UnmakeableScreen : public KSScreen {
    void setDefinition(const Ref<KSScreenDef>&) override { fail(); }
};

} // namespace

TEST_F(Game, StartsOfflineAndSavesWhenItsWindowCloses)
{
    start();
    EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
    EXPECT_TRUE(stack().getCurrentScreen()->mHasFocus);
    EXPECT_EQ(Device::getPlatform(), Device::PLATFORM_DESKTOP);
    EXPECT_TRUE(ConfigFramework::isDesktop() && ConfigFramework::onDesktop());
    EXPECT_FALSE(ConfigFramework::isEmulator());

    ProfileMossbud::getInstance().mCustomUid = "tester";
    ActionsManager::getInstance().handleAction(Actions::GOTO_PREVIOUS_SUSPEND_APP); // "Quit Game?" "Yes"
    // step() returns false once the game has been asked to quit.
    EXPECT_FALSE(window->step());
    end();
    start();
    // The value was set only in memory, so it must have been saved by the closing and read back by
    // the second start.
    EXPECT_EQ(ProfileMossbud::getInstance().mCustomUid, "tester");
}

TEST_F(Game, AnErrorAnywhereOnTheFrameLeavesAWayOn)
{
    const auto open = [](const ClassOf<KSScreen>& screen, bool removeAll) {
        const auto definition = create<KSScreenDef>();
        definition->mClass = screen;
        definition->mRemoveAll = removeAll;
        stack().gotoNewScreen(definition);
    };
    // Each case plants the same exception in another place from which the frame calls game code.
    // The actions are functions because they need the screen of a game that has started, which
    // differs from case to case.
    const struct {
        const char* where;
        std::function<void()> act;
    } CASES[] = {
        {"every frame",
         [&] {
             stack().getCurrentScreen()->mView->addEventListener(Stage::ENTER_FRAME, Listener([](Event&) { fail(); }));
         }},
        {"game time", [&] { AppManager::getInstance().getTimer().setTimeout(fail, 20); }},
        {"again and again", [&] { AppManager::getInstance().getTimer().setTimeout(fail, 20, 0); }},
        {"a tween",
         [&] {
             AppManager::getInstance().getJuggler().tween(stack().getCurrentScreen()->mView, 9, {})->onUpdate = fail;
         }},
        {"the screen's own time", [&] { stack().getCurrentScreen()->mScreenJuggler->delayCall(fail, 0.01); }},
        {"real time", [&] { window->timer().after(20, fail); }},
        {"an answer from a server",
         [&] { http.send({.address = "https://127.0.0.1"}, HttpClient::Answered([](const HttpAnswer&) { fail(); })); }},
        {"a touch",
         [&] {
             SceneManager::getInstance().getSceneStage()->addEventListener(TouchEvent::TOUCH,
                                                                           Listener([](Event&) { fail(); }));
             PointerEvent touch(1, PointerEvent::Phase::Began, 5, 5);
             window->dispatchEvent(touch);
         }},
        {"what is drawn", [&] { stack().getCurrentScreen()->mView->addChild(create<BrokenPicture>()); }},
        {"a screen that opens", [&] { open(CLASS(BrokenScreen), false); }},
        {"a screen that can't be made, with nothing behind it", [&] { open(CLASS(UnmakeableScreen), true); }},
    };
    for (const auto& each : CASES) {
        SCOPED_TRACE(each.where);
        start();
        each.act();
        pass(60);
        EXPECT_EQ(top(), ScreenData::ID_ERROR_POPUP_CATCHALL);
        ActionsManager::getInstance().handleAction(ScreenData::ID_PRELOADER); // nothing but the pop-up's buttons works
        pass(60);
        ASSERT_EQ(top(), ScreenData::ID_ERROR_POPUP_CATCHALL);

        stack().getCurrentScreen()->handleViewInput(std::string(PopupDefinition::BTN_ID_POPUP_YES));
        pass(60);
        EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
        // One screen means that neither the pop-up nor the broken screen is left on the stack.
        EXPECT_EQ(stack().screens().size(), 1u);
        EXPECT_FALSE(ErrorHandler::getInstance().isInErrorState());
        end();
    }
}

TEST_F(Game, AFailedRequestCanBeSentAgain)
{
    start();
    ActionsManager::getInstance().handleAction(Actions::ADD_LOADING_ANIM);
    ErrorHandler::getInstance().handleError({std::nullopt, "", ScreenData::ID_ERROR_POPUP_SERVER});
    pass(60);
    // The animation goes only after the pop-up has opened, as when a request ends after its error
    // was reported. It must not come back when the player chooses to go on.
    ActionsManager::getInstance().handleAction(Actions::REMOVE_LOADING_ANIM);
    ASSERT_EQ(top(), ScreenData::ID_ERROR_POPUP_SERVER);
    stack().getCurrentScreen()->handleViewInput(std::string(PopupDefinition::BTN_ID_POPUP_YES));
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
    EXPECT_EQ(stack().screens().size(), 1u);
    EXPECT_FALSE(ErrorHandler::getInstance().isInErrorState());
    EXPECT_FALSE(LoadingAnim::hasInstance());
}

// A desktop's store has no newer version to offer.
TEST_F(Game, WhoCantUpdatePlaysOn)
{
    start();
    ErrorHandler::getInstance().handleError({std::nullopt, "", ScreenData::ID_ERROR_POPUP_SERVER_OUTOFDATE_CLIENT});
    pass(60);
    ASSERT_EQ(top(), ScreenData::ID_ERROR_POPUP_SERVER_OUTOFDATE_CLIENT);
    stack().getCurrentScreen()->handleViewInput(std::string(PopupDefinition::BTN_ID_POPUP_YES));
    pass(60);
    EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
    EXPECT_FALSE(ErrorHandler::getInstance().isInErrorState());
    // Nothing was opened outside the game, although the player pressed Yes.
    EXPECT_TRUE(device.opened.empty());
}

TEST_F(Game, TellsOfAFileThatItCantDoWithout)
{
    namespace fs = std::filesystem;
    // The root is absolute because symbolic links are made to its files from another directory.
    // The atlas path stays relative so that it can be appended to both roots.
    const fs::path whole = fs::absolute(ASSETS_DIR), atlases = "640x960/atlas/640x960";
    if (!fs::exists(whole / atlases / "core.pix"))
        GTEST_SKIP() << "build the target \"assets\" first";
    // Each case spoils one file, either by leaving it out or by keeping only its beginning.
    // Without a pop-up, the error has to arrive in told instead, as for always_loaded.pix.
    const struct {
        fs::path file;
        bool isCut, hasPopup;
    } CASES[] = {
        {atlases / "screen/loading.pix", false, true},
        {atlases / "core.pix", true, true},
        {atlases / "always_loaded.pix", false, false},
        {"data/levels.json", true, true},
    };
    for (const auto& each : CASES) {
        SCOPED_TRACE(each.file.string() + (each.isCut ? " is cut" : " is missing"));
        // The process id keeps test runs at the same time out of each other's directory.
        assets = fs::temp_directory_path() / ("mossbud-assets-" + std::to_string(getpid()));
        // Rebuilds the asset tree from real directories and links to the files, which spares a
        // copy. The iterator visits a directory before its contents, so the place for a link
        // exists by then. The spoiled file gets no link.
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(whole)) {
            const fs::path place = assets / fs::relative(entry, whole);
            if (entry.is_directory())
                fs::create_directories(place);
            else if (place != assets / each.file)
                fs::create_symlink(entry, place);
        }
        // Writes a real file of at most 2000 bytes. This relies on the link having been left out
        // above, as writing through a link would cut the original asset.
        if (each.isCut)
            std::ofstream(assets / each.file, std::ios::binary) << readFile(whole / each.file)->substr(0, 2000);

        start();
        const Ref<Container> splashes = SceneManager::getInstance().getNativeStage();
        splashes->addChild(create<Container>()); // over all screens
        // Steps until the condition holds or something is in told, for at most 10000 rounds. Game
        // time stands still while a screen loads, so slow files can't set off anything that is
        // timed; otherwise a step is 17 ms.
        const auto passUntil = [this](auto isDone) {
            for (int i = 0; i < 10'000 && told.empty() && !isDone(); ++i) {
                std::this_thread::sleep_for(std::chrono::milliseconds(1)); // files take real time
                clock.advance(KSScreen::screenLoading() ? 0 : 17);
                window->step();
            }
        };
        const auto isReady = [] {
            const auto loading = std::dynamic_pointer_cast<LoadingScreen>(stack().getCurrentScreen());
            return loading && loading->hasCompleted();
        };
        // The pop-up can be on top before its view is built, so both are asked for.
        const auto isTold = [] {
            return top() == ScreenData::ID_ERROR_POPUP_CATCHALL && stack().getCurrentScreen()->mIsBuilt;
        };
        // Some files are missed during loading and others only when play begins. So this waits for
        // either outcome, and the guest button is pressed only if nothing has failed yet.
        passUntil([&] { return isTold() || isReady(); });
        if (!isTold() && told.empty())
            stack().getCurrentScreen()->handleViewInput(std::string(LoadingScreen::BTN_ID_LOADING_PLAY_GUEST));
        passUntil(isTold);
        EXPECT_EQ(isTold(), each.hasPopup);
        // A splash lies over all screens and would hide the pop-up, so it has to be gone whenever
        // there is one.
        EXPECT_TRUE(splashes->children().empty() || !each.hasPopup);
        // Also empties told for the next case, where passUntil would otherwise stop at once.
        EXPECT_EQ(std::exchange(told, {}).empty(), each.hasPopup);
        end();
        // Removes the links and not the files they point to. The game has ended by then and no
        // longer needs the directory.
        fs::remove_all(assets);
    }
}

TEST_F(Game, ReportsOfErrorsTellWhatOnlyTheGameKnows)
{
    struct Friends : FacebookUsers {
        std::optional<Me> me() const override { return Me{{"7", "Ada", ""}, "ada@example.com"}; }
    };
    start();
    FacebookUsers::use(create<Friends>());
    AssetLoaderBulk::sLastTextureAdded = "res/core.pix";
    // The error itself is empty, so whatever facts the report holds must come from the game's own
    // state.
    ErrorHandler::getInstance().handleError({});
    std::string sent;
    // All bodies are joined, so it doesn't matter which request carries the report.
    for (const HttpRequest& request : http.requests)
        sent += request.body;
    for (const char* fact : {"res/core.pix", "Ada | 7", "ada@example.com"})
        EXPECT_NE(sent.find(fact), sent.npos) << fact;
    // Static, so it would stay set for later tests.
    AssetLoaderBulk::sLastTextureAdded = "NONE";
}

TEST_F(Game, IsBusyUntilNobodyWaitsAnyMore)
{
    const auto send = [](std::string_view action, const Value& data = {}) {
        ActionsManager::getInstance().handleAction(action, data);
    };
    start();
    // A removal with nothing to remove must not count against the next request to show the
    // animation.
    send(Actions::REMOVE_LOADING_ANIM);
    send(Actions::ADD_LOADING_ANIM);
    // Whatever lies under a touch near the corner belongs to the front layer, so the animation
    // keeps touches from the screen below.
    EXPECT_TRUE(stack().getCurrentScreen()->mView->mLayerFront->contains(
        SceneManager::getInstance().getSceneStage()->hitTest({5, 5})));
    // Two removals are now pending. Asking for the animation again before they are due has to
    // cancel both, or it would vanish during the 30 frames that follow.
    for (const int delay : {200, 300})
        send(Actions::REMOVE_LOADING_ANIM, delay);
    pass(5);
    send(Actions::ADD_LOADING_ANIM, int{LoadingAnim::TYPE_STATIC_STRING}); // wanted again
    pass(30);
    EXPECT_TRUE(LoadingAnim::hasInstance());
    send(Actions::REMOVE_LOADING_ANIM, 200);
    pass(30);
    EXPECT_FALSE(LoadingAnim::hasInstance());
    send(Actions::ADD_LOADING_ANIM);
    // The animation goes with the screens, even though nobody asked for its removal.
    stack().removeAllScreens();
    EXPECT_FALSE(LoadingAnim::hasInstance());
}

TEST_F(Game, NoDocumentKeepsItFromStarting)
{
    const std::string index = R"({"config": {"DATA": "https://127.0.0.1/config", "CONFIG_VERSION": 2}})";
    // Mixes one acceptable value, SHOW_ADS, with a width of 0, a key that must not be replaced,
    // unknown names and a section of the wrong kind. Only SHOW_ADS may take effect.
    const std::string good = R"({"DEFAULT": {"CONFIG": {"GAME_WIDTH": 0, "SHOW_ADS": false, "SNOWY_API_KEY": "x",
        "NO_SUCH": 1}, "BOARD_CONFIG": {"GRID_HEIGHT": 900}, "NOWHERE": {"A": 1}, "CONFIG_FRAMEWORK": 7}})";
    // The 60 characters of the cut document end just after "SHOW_ADS": false and its comma. Ads
    // are still expected, so an incomplete document counts for nothing, even where a value in it
    // is whole.
    const struct {
        const char* what;
        std::string index, config;
        bool showsAds;
    } CASES[] = {
        {"hostile", index, good, false}, // what is sound in it counts
        {"cut", index, good.substr(0, 60), true},
        {"a page of a login portal", "<html>", "<html>", true},
        {"wrong in kind", "[1, {}]", "true", true},
        {"an index of nonsense", R"({"config": 3, "screens": null, "": {}, "_": []})", "", true},
        {"deeper than any document", std::string(100000, '['), "", true},
    };
    for (const auto& each : CASES) {
        SCOPED_TRACE(each.what);
        // Queued before start() in the order in which they are needed: first the index, then the
        // configuration that it points to.
        for (const std::string& body : {each.index, each.config})
            http.answerNext({.result = HttpResult::Complete, .status = 200, .body = body});
        start();
        EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
        EXPECT_EQ(Config::SHOW_ADS, each.showsAds);
        EXPECT_EQ(Config::GAME_WIDTH, 640);
        EXPECT_NE(Config::SNOWY_API_KEY, "x");
        EXPECT_FALSE(ErrorHandler::getInstance().isInErrorState());
        end();

        // The next start has the same, also while servers keep it waiting.
        Config::SHOW_ADS = true;
        server = &mute;
        start();
        EXPECT_EQ(top(), ScreenData::ID_TITLE_SCREEN);
        // SHOW_ADS was set back to true by hand, so false can only come from what the first run
        // stored.
        EXPECT_EQ(Config::SHOW_ADS, each.showsAds);
        end();
        server = &http;
        Config::SHOW_ADS = true;
        // Without this, the false saved by the first case would still apply in the second, which
        // expects true.
        storage.open(Config::GAME_CONFIG_SAVE_NAME).clear();
    }
}
