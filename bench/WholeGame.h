// The whole game with its own pictures, in whatever window a benchmark gives it; without network and sound.
#pragma once

#include "Steps.h"
#include "app/Mossbud.h"
#include "configs/Config.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/AppStateManager.h"
#include "metagame/profile/ProfileMossbud.h"
#include "platform/SilentDevice.h"
#include "platform/SilentHttpClient.h"
#include "platform/SilentSoundDevice.h"
#include "screens/loading/LoadingScreen.h"

#include <algorithm>
#include <chrono>
#include <thread>

// Sixty frames a second, as the player has them. Without a pause thousands would queue for software drawing, and the
// next step that needs a finished picture would wait for them all.
inline void pacedStep(Window& window)
{
    using namespace std::chrono;
    static steady_clock::time_point next;
    std::this_thread::sleep_until(next);
    next = std::max(next, steady_clock::now() - 4ms) + 16ms;
    step(window);
}

class WholeGame {
public:
    // Without a save the player is new.
    explicit WholeGame(const Ref<Window>& window, const Value::Record& save = {})
        : mWindow(window), mSound(window->clock())
    {
        for (const auto& [key, value] : save)
            mStorage.open(std::string(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME)).put(key, value);
        mGame = create<Mossbud>(Mossbud::Machine{window, mDevice, mStorage, mHttp, mWorker, mSound, assets(),
                                                 Mossbud::readSplash(assets())});
        Config::SKIP_DAILY_REWARD = Config::SKIP_FB_LIKE = Config::SKIP_SEND_LIVES_POPUP = true; // they cover the map
    }
    ~WholeGame() { mGame->dispose(); }

    static Ref<KSScreen> top()
    {
        return AppStateManager::hasInstance() ? AppStateManager::getInstance().getCurrentScreen() : nullptr;
    }
    static bool canBeUsed(std::string_view id)
    {
        const Ref<KSScreen> screen = top();
        return screen && screen->mDefinition->mId == id && screen->mIsOnScreen && !screen->isTransitioning()
            && !KSScreen::screenLoading();
    }

    // Milliseconds until the player can use it.
    double waitFor(std::string_view id)
    {
        const auto start = mWindow->clock().milliseconds();
        while (!canBeUsed(id))
            frame();
        return static_cast<double>(mWindow->clock().milliseconds() - start);
    }
    void waitForStartButtons()
    {
        waitFor(ScreenData::ID_TITLE_SCREEN);
        while (!static_cast<const LoadingScreen&>(*top()).hasCompleted())
            frame();
    }
    double openMap()
    {
        ActionsManager::getInstance().handleAction(ScreenData::ID_MAP);
        return waitFor(ScreenData::ID_MAP);
    }

    std::function<void()> frame = [this] { pacedStep(*mWindow); }; // a clock turned by hand needs more

protected:
    const Ref<Window> mWindow;

private:
    SilentDevice mDevice;
    LocalStorage mStorage;
    SilentHttpClient mHttp;
    Worker mWorker{2};
    SilentSoundDevice mSound;
    Ref<Mossbud> mGame;
};
