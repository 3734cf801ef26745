// The whole game in a window that draws nothing, without files, network and sound.
#pragma once

#include "app/Mossbud.h"
#include "base/Json.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ErrorHandler.h"
#include "framework/stack/KSScreenView.h"
#include "framework/utils/KSUtils.h"
#include "platform/Files.h"
#include "platform/SilentDevice.h"
#include "platform/SilentHttpClient.h"
#include "platform/SilentSoundDevice.h"

#include <gtest/gtest.h>
#include <thread>

// Takes every request and never answers.
class MuteHttpClient : public HttpClient {
public:
    Call send(HttpRequest, Answered) override { return 1; }
    void cancel(Call) override {}
    void update() override {}
};

// Everything else has a stand-in when there are no files.
inline void giveTables(Mossbud& game)
{
    game.onStep = [](const std::string& step) {
        static const Value LEVELS = readJson(readFile(TABLES "levels.json").value_or("")).value_or(Value());
        if (step == "managers")
            AssetManager::addData(Ids::DATA_LEVELS_JSON_ID, LEVELS);
    };
}

class Game : public testing::Test {
protected:
    ~Game() override { end(); }

    void start()
    {
        KSUtils::SEEDED_RAND.resetSeed(1); // the same test plays the same game; the endless ones look for others
        KSUtils::RANDOM_SOURCES.rules.seed(1);
        window = Window::open({.kind = Window::Options::Kind::Silent, .clock = &clock});
        const Callback<const std::string&> tell = [this](const std::string& reason) { told.push_back(reason); };
        game = create<Mossbud>(
            Mossbud::Machine{window, device, *disk, *server, worker, sound, assets, {}, switches, tell});
        if (assets.empty())
            giveTables(*game);
        pass(150); // as long as the first screen takes, when nobody keeps it waiting
    }
    void end()
    {
        if (game)
            game->dispose();
        game = nullptr;
    }
    void pass(int frames)
    {
        while (frames-- > 0) {
            clock.advance(17);
            window->step();
        }
    }
    // For what takes real time, such as a server's answer. Patience counts in frames: a busy machine, on which the
    // server is slow, takes longer for those too.
    template <class Condition>
    bool playUntil(Condition condition)
    {
        for (int frame = 0; frame < 5000 && !condition(); ++frame) {
            clock.advance(5);
            window->step();
            std::this_thread::sleep_for(std::chrono::milliseconds(3));
        }
        return condition();
    }
    static AppStateManager& stack() { return AppStateManager::getInstance(); }
    static std::string top()
    {
        const Ref<KSScreen> screen = stack().getCurrentScreen();
        return screen ? screen->mDefinition->mId : "";
    }

    // Dialogs.
    void open(std::string_view screen)
    {
        ActionsManager::getInstance().handleAction(screen);
        pass(60);
    }
    static KSScreenView& dialog() { return dynamic_cast<KSScreenView&>(*stack().getCurrentScreen()->mView); }
    static std::string buttons() // what they say, from the top
    {
        std::string texts;
        for (const Ref<DisplayObject>& each : dialog().mButtonsGroup->children())
            texts += dynamic_cast<const PushButton&>(*each).label() + "; ";
        return texts;
    }
    void press(std::string_view button)
    {
        const Ref<DisplayObject> close = dialog().mCloseBtn;
        const bool closes = close && dialog().getTargetId(close.get()) == button;
        const Ref<DisplayObject> pressed = closes ? close : dialog().mButtons.at(std::string(button)); // it may close
        pressed->dispatchEventWith(PushButton::TRIGGERED);
        pass(60);
    }

    // Until its button is pressed, nobody hears actions.
    void openError()
    {
        ErrorHandler::getInstance().handleError({std::nullopt, "", ScreenData::ID_ERROR_POPUP_SERVER});
        pass(60);
        ASSERT_EQ(top(), ScreenData::ID_ERROR_POPUP_SERVER);
    }

    std::filesystem::path assets;  // none: everything has a stand-in
    std::vector<std::string> told; // outside the game's own screens
    ManualClock clock;
    SilentDevice device;
    LocalStorage storage;
    LocalStorage* disk = &storage;
    SilentHttpClient http;
    MuteHttpClient mute;
    HttpClient* server = &http;
    Worker worker;
    SilentSoundDevice sound{clock};
    Switches switches;
    Ref<Window> window;
    Ref<Mossbud> game;
};
