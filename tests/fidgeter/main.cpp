// Somebody who knows nothing has a game with all its cheats: presses any key and touches anything, on every screen.
//     fidgeter [SECONDS [SEED]]
// An error that the player is told of, and a screen that he can't get away from, are told with what he did last. So
// ends every game; the next one goes on with its save.
#include "base/Log.h"
#include "configs/Config.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/KSScreenView.h"
#include "hand/Hand.h"
#include "platform/KeyCodeUtils.h"
#include "platform/KeyboardEvent.h"
#include "platform/SilentHttpClient.h"

#include <chrono>
#include <cstdio>
#include <deque>
#include <random>
#include <set>

namespace {

constexpr int SECOND = 60; // frames

// One player with a game, a clock and a random generator of its own. Calling play() again goes on
// with the same generator, so the second game depends on the first.
class Fidgeter {
public:
    // The check runs with the frames, so its exception ends whatever fidget was going on and
    // leaves play().
    explicit Fidgeter(std::uint64_t seed) : mChance(seed) { mHand.onFrame = &Fidgeter::checkForErrors; }

    // One game of about a quarter of an hour; throws what went wrong in it.
    void play()
    {
        // Has to be larger than LONGEST in watch(), or a game would be over before a trap could be
        // noticed.
        constexpr int MOST = 2000;
        mHand.end();
        start();
        for (int i = 0; i < MOST && !mHand.hasLeft(); ++i) {
            fidget();
            watch();
        }
    }
    std::string latest() const
    {
        std::string all;
        for (const std::string& each : mLatest)
            all += each + " ";
        return all;
    }

    std::set<std::string> mSeen; // screens
    long mDone = 0;

private:
    // From 0 to limit - 1; the limit must not be 0. The standard fixes the numbers of this
    // generator, so a seed gives the same ones everywhere.
    int below(int limit) { return static_cast<int>(mChance() % static_cast<unsigned>(limit)); }
    bool isOneIn(int number) { return below(number) == 0; }

    void start()
    {
        mHand.start();
        Config::CHEAT = true;
        Config::INIT_LEVELS_FROM_CONFIG_FOR_LEVEL_SELECT = true;
        // Without this, a second game would inherit the count of the first.
        mStill = 0;
        mHand.pass(4 * SECOND);
    }

    void fidget()
    {
        // Keys get three chances in ten, buttons two, and drags and screens one each. Touches get
        // the other three, and also what pressButton() and openScreen() can't use.
        switch (below(10)) {
        case 0:
        case 1:
        case 2:
            return pressKey();
        case 3:
        case 4:
            return pressButton();
        case 5:
            return drag();
        case 6:
            return openScreen();
        default:
            return touch();
        }
    }

    void pressKey()
    {
        constexpr std::string_view KEYS = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789 \r\b!%&'(\x1b\xBC\xBE\xDB"; // ! page up
        // Through unsigned char, because \xBC would be -68 instead of 188 where char is signed.
        const int key =
            static_cast<unsigned char>(KEYS[static_cast<std::size_t>(below(static_cast<int>(KEYS.size())))]);
        // Escape is sent as the back key, but noted as key 27.
        const int code = key == 0x1b ? KeyCodeUtils::BACK : key;
        note("key " + std::to_string(key));
        const bool isShifted = isOneIn(8);
        // Down and up follow each other without a frame between them, both with the same shift
        // state.
        for (const char* kind : {KeyboardEvent::KEY_DOWN, KeyboardEvent::KEY_UP}) {
            KeyboardEvent event(kind, code, code, isShifted);
            mHand.window->dispatchEvent(event);
        }
        mHand.pass(1 + below(20));
    }

    void touch()
    {
        // The factor 1. makes a double of the int; braces don't allow that conversion by
        // themselves.
        const Point where = {1. * below(640), 1. * below(960)};
        note("at " + std::to_string(int(where.x)) + "," + std::to_string(int(where.y)));
        press(where, 1 + below(4));
        // Mostly up to half a second; one time in ten the limit is five seconds, so that longer
        // things can run their course.
        mHand.pass(1 + below(isOneIn(10) ? 5 * SECOND : 30));
    }

    void press(Point where, int frames)
    {
        mHand.touch(PointerEvent::Phase::Began, where);
        mHand.pass(frames);
        // The game may have been left while the finger was down; then nothing is there to take the
        // end of the touch.
        if (!mHand.hasLeft())
            mHand.touch(PointerEvent::Phase::Ended, where);
    }

    void drag()
    {
        Point where = {1. * below(640), 1. * below(960)};
        note("drag");
        mHand.touch(PointerEvent::Phase::Began, where);
        // One to twelve moves of -80 to 79 in each direction, all within one frame. Nothing holds
        // the point inside the screen, so a drag can end beyond its edge.
        for (int i = below(12); i >= 0; --i) {
            where.x += below(160) - 80;
            where.y += below(160) - 80;
            mHand.touch(PointerEvent::Phase::Moved, where);
        }
        mHand.touch(PointerEvent::Phase::Ended, where);
        mHand.pass(1 + below(30));
    }

    // Touches at random rarely hit the small ones.
    void pressButton()
    {
        // Without a screen nothing is searched, and the empty list turns this into a touch.
        const std::vector<Hand::Thing> things = top() ? mHand.findThings() : std::vector<Hand::Thing>();
        if (things.empty())
            return touch();
        const Hand::Thing& thing = things[static_cast<std::size_t>(below(static_cast<int>(things.size())))];
        // Noted before the press, so that an error it causes finds it last in the list.
        note(thing.id);
        press(thing.where, 2);
        mHand.pass(1 + below(SECOND));
    }

    // What a finger on the map would need hours for.
    void openScreen()
    {
        constexpr std::string_view SCREENS[] = {
            ScreenData::ID_MAP,  ScreenData::ID_OPTIONS,      ScreenData::ID_MESSAGES, ScreenData::ID_INVITE,
            ScreenData::ID_PETS, ScreenData::ID_DAILY_REWARD, ScreenData::ID_FB_LIKE,  ScreenData::ID_SEND_LIVES};
        // Four times in five this is a plain touch, as it is without a screen or while one is
        // loading.
        if (!isOneIn(5) || !top() || KSScreen::screenLoading())
            return touch();
        const std::string_view screen = SCREENS[below(std::size(SCREENS))];
        note(std::string(screen));
        ActionsManager::getInstance().handleAction(screen);
        mHand.pass(SECOND);
    }

    static void checkForErrors()
    {
        // Frames may pass before the manager exists, so that is asked first.
        if (AppStateManager::hasInstance() && AppStateManager::getInstance().isInErrorState())
            throw std::runtime_error("an error is told to the player");
    }

    // The same screen for hours is a trap.
    void watch()
    {
        constexpr int LONGEST = 1000;
        ++mDone;
        const Ref<KSScreen> screen = top();
        if (screen)
            mSeen.insert(screen->mDefinition->mId);
        // Stores the new screen and compares it with the old one in one step. Having no screen at
        // all counts as staying on the same one.
        if (std::exchange(mLastTop, screen.get()) != screen.get())
            mStill = 0;
        // The count goes up once per fidget, not per frame: the 1001st on one screen throws.
        if (++mStill > LONGEST)
            throw std::runtime_error("nothing leads away from " + (screen ? screen->mDefinition->mId : "nothing"));
    }

    static Ref<KSScreen> top() { return AppStateManager::getInstance().getCurrentScreen(); }

    void note(std::string what)
    {
        constexpr std::size_t MOST = 40;
        mLatest.push_back(std::move(what));
        if (mLatest.size() > MOST)
            mLatest.pop_front();
    }

    std::mt19937_64 mChance;
    std::deque<std::string> mLatest;
    // Only compared, not followed, so it may outlast its screen.
    const KSScreen* mLastTop = nullptr;
    int mStill = 0; // touches and keys

    ManualClock mClock;
    SilentHttpClient mHttp;
    // Must come after the clock and the client, which it is given by reference; it is also
    // destroyed before them.
    Hand mHand{mClock, mHttp};
};

} // namespace

int main(int argc, char** argv)
{
    using Clock = std::chrono::steady_clock;
    // Text that isn't a number counts as 0, which for the seconds means no game at all.
    const auto argument = [&](int index, int otherwise) { return argc > index ? std::atoi(argv[index]) : otherwise; };
    const auto end = Clock::now() + std::chrono::seconds(argument(1, 60));
    auto seed = static_cast<std::uint64_t>(argument(2, 1));
    int games = 0, faults = 0;
    std::set<std::string> seen;
    long done = 0;
    // The time is looked at only between players, so the last one may run past the end.
    while (Clock::now() < end) {
        // Made before the player and so destroyed after it.
        const CaughtLog log;
        Fidgeter player(seed);
        try {
            player.play();
            player.play(); // with its save
        } catch (const std::exception& error) {
            // A fault in the first game skips the second. The seed is printed, and given as the
            // second argument it makes that player the first.
            ++faults;
            std::printf("%llu: %s, after: %s\n", static_cast<unsigned long long>(seed), error.what(),
                        player.latest().c_str());
            for (const std::string& line : log.lines)
                if (line.starts_with("ERROR:"))
                    std::printf("    %s\n", line.substr(0, 600).c_str());
            // Written out at once, so that the faults found so far are kept if a later game
            // crashes.
            std::fflush(stdout);
        }
        seen.merge(player.mSeen);
        done += player.mDone;
        ++games, ++seed;
    }
    std::printf("%d games, %ld touches and keys, %d faults; screens:", games, done, faults);
    for (const std::string& screen : seen)
        std::printf(" %s", screen.c_str());
    std::printf("\n");
    // The exit status is 1 after a fault and 0 otherwise.
    return faults > 0;
}
