// Choosing among 500 friends: what a letter in the search and a frame of scrolling cost, without the drawing itself.
#include "CpuTime.h"
#include "Figure.h"
#include "Steps.h"
#include "app/Mossbud.h"
#include "framework/services/FacebookUsers.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/KSScreenView.h"
#include "platform/SilentDevice.h"
#include "platform/SilentHttpClient.h"
#include "platform/SilentSoundDevice.h"
#include "screens/friends/FriendSelectScreenView.h"

#include <algorithm>
#include <thread>

namespace {

// Stands in for the real service with ids "0" to "499". The eight names take turns, so number 8 is
// "Ana Sofía Number 8", and every name contains "Number", whatever its script.
struct Friends : FacebookUsers {
    std::vector<Friend> getInstalledFriends() const override
    {
        constexpr const char* NAMES[] = {"Ana Sofía", "Björn",   "Łukasz", "Maximilian",
                                         "Анна",      "Γιώργος", "山田",   "محمد"};
        std::vector<Friend> all;
        for (int i = 0; i < 500; ++i)
            all.push_back(
                {std::to_string(i), NAMES[i % std::size(NAMES)] + std::string(" Number ") + std::to_string(i), ""});
        return all;
    }
};

} // namespace

int main()
{
    SilentDevice device;
    LocalStorage storage;
    SilentHttpClient http;
    Worker worker(2);
    // The game's time moves only when pass advances it, by 17 ms a frame, however long the frame
    // really takes.
    ManualClock clock;
    const Ref<Window> window = Window::open({.kind = Window::Options::Kind::Silent, .clock = &clock});
    SilentSoundDevice sound(clock);
    const auto game = create<Mossbud>(Mossbud::Machine{window, device, storage, http, worker, sound, assets(), {}, {}});
    // Runs at least the given number of frames, then goes on for as long as a screen is loading.
    // The real sleep gives the worker's threads time to load, since the manual clock doesn't wait
    // for them.
    const auto pass = [&](int frames) {
        while (frames-- > 0 || KSScreen::screenLoading()) {
            clock.advance(17);
            step(*window);
            if (KSScreen::screenLoading())
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    };
    // The manager may not exist in the first frames, so hasInstance is asked before getInstance.
    while (!AppStateManager::hasInstance() || !AppStateManager::getInstance().getCurrentScreen())
        pass(1);
    pass(300);
    // The friends are in place before the screen opens, so it can find them when it builds its
    // list.
    FacebookUsers::use(create<Friends>());
    FacebookUsers::getInstance().setLoggedIn();
    AppStateManager::getInstance().gotoNewScreen(ScreenData::getDef(ScreenData::ID_SEND_LIVES));
    pass(300);

    auto& view = dynamic_cast<FriendSelectScreenView&>(*AppStateManager::getInstance().getCurrentScreen()->mView);
    auto& search = dynamic_cast<TextInput&>(*view.mButtons.at(std::string(FriendSelectScreenView::SEARCH_ID)));
    std::vector<double> letters, frames;
    for (int i = 0; i < 100; ++i) {
        // The text alternates between "nu" and "n", so each round is a real change.
        search.setText(i % 2 ? "n" : "nu");
        const double start = cpuTime();
        search.dispatchEventWith(TextInput::CHANGE);
        // Validating inside the measured span counts the work that the change has put off. The
        // frames run by pass stay outside it.
        Control::validateAll(view);
        letters.push_back(cpuTime() - start);
        pass(2);
    }
    ScrollContainer& list = view.list();
    constexpr double ROW = 78;
    // Starts at 1 because row 0 is where the list already stands; each step then scrolls by one
    // row's height.
    for (int i = 1; i < 240; ++i) {
        const double start = cpuTime();
        list.scrollTo({0, i * ROW});
        Control::validateAll(view);
        frames.push_back(cpuTime() - start);
        pass(1);
    }
    std::ranges::sort(letters);
    std::ranges::sort(frames);
    atMost("a letter, until the list is filled: median", letters[letters.size() / 2], "ms", 2);
    atMost("a frame of scrolling that brings a row: median", frames[frames.size() / 2], "ms", 2);
    noGoal("the same: worst", frames.back(), "ms");
    // Done by hand while the window, storage and other parts handed to the game still exist.
    game->dispose();
}
