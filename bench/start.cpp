// How long the player waits until he can start, step by step: without a network, into a window that isn't shown.
// With PICTURES set to a folder, the first screen is kept there.
#include "Figure.h"
#include "Steps.h"
#include "app/Mossbud.h"
#include "framework/stack/AppStateManager.h"
#include "platform/CurlHttpClient.h"
#include "platform/Picture.h"
#include "platform/SystemDevice.h"
#include "screens/loading/LoadingScreen.h"

#include <chrono>
#include <fstream>
#include <string>

namespace {

using Steady = std::chrono::steady_clock;

// What the system did before main(): loading the program and its libraries.
double millisecondsSinceProcessStart()
{
    // Field 22 of stat is the start of the process in ticks since boot, and uptime begins with the
    // seconds since boot. With 51230 ticks and an uptime of 512.8, the process is 0.5 seconds old,
    // which gives 500. Where /proc can't be read, ticks stays 0 and so does the result.
    std::ifstream stat("/proc/self/stat"), uptime("/proc/uptime");
    std::string field;
    double now = 0, ticks = 0;
    for (int i = 1; i <= 22 && stat >> field; ++i)
        if (i == 22)
            ticks = std::stod(field);
    uptime >> now;
    constexpr double TICKS_PER_SECOND = 100;
    return ticks > 0 ? std::max(0.0, (now - ticks / TICKS_PER_SECOND) * 1000) : 0;
}

// Asks hasInstance() first, since frames already come before Mossbud::initStateManager() has put a
// manager in place.
Ref<LoadingScreen> loadingScreen() // none before it shows
{
    const auto screen = std::dynamic_pointer_cast<LoadingScreen>(
        AppStateManager::hasInstance() ? AppStateManager::getInstance().getCurrentScreen() : nullptr);
    return screen && screen->mIsOnScreen ? screen : nullptr;
}

} // namespace

int main()
{
    double total = millisecondsSinceProcessStart();
    noGoal("program loaded", total, "ms");
    Steady::time_point last = Steady::now();
    // Ends one step and begins the next, so the steps follow each other without a gap and total
    // stays the time since the process started. The game calls it too, through onStep.
    const auto took = [&](const std::string& step) {
        const double milliseconds = std::chrono::duration<double, std::milli>(Steady::now() - last).count();
        last = Steady::now();
        total += milliseconds;
        noGoal(step.c_str(), milliseconds, "ms");
    };

    // Begun first, so that the picture is read on its own thread while the window and the sound
    // open.
    Mossbud::Splash splash = Mossbud::readSplash(assets());
    SystemDevice device("mossbud-bench");
    LocalStorage storage;
    CurlHttpClient http;
    Worker worker(2);
    took("device, network, workers");
    const Ref<Window> window = Window::open({.kind = Window::Options::Kind::OffScreen});
    took("window");
    const auto sound = SoundDevice::open(window->clock());
    took("sound");
    // The game keeps references to these locals, so they stand before it and outlive it.
    const auto game =
        create<Mossbud>(Mossbud::Machine{window, device, storage, http, worker, *sound, assets(), std::move(splash)});
    game->onStep = took;
    bool isSeen = false;
    window->addEventListener(Window::ENTER_FRAME, [&](Event&) {
        const Ref<LoadingScreen> screen = loadingScreen();
        // isSeen only flips once there is a screen, so the picture is taken a single time.
        if (screen && !std::exchange(isSeen, true)) {
            const Pixels picture = window->renderer().capture(); // waits until it is drawn
            took("first screen");
            atMost("from process start to the first screen", total, "ms", 1500);
            // Written after the step was taken, so with PICTURES set the file's cost counts
            // towards the next one.
            if (const char* folder = std::getenv("PICTURES"))
                std::ofstream(std::string(folder) + "/start.png", std::ios::binary) << writePng(picture);
        }
        // Looks again each frame until loading is through.
        if (!screen || !screen->hasCompleted())
            return;
        took("everything that the game needs");
        atMost("from process start to the start buttons", total, "ms", 3000);
        window->close();
    });
    window->run();
    game->dispose();
}
