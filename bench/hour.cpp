// The whole game over an hour of its own clock, in which the automatic player goes from level to level: its frames, and
// what it holds in memory. Then, in real time, how long a tap on a level takes to become falling berries.
#include "CpuTime.h"
#include "Figure.h"
#include "WholeGame.h"
#include "app/ScriptedFinger.h"
#include "framework/assets/AssetManager.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "game/autotest/AutoTest.h"
#include "game/view/BoardCells.h"
#include "metagame/currencies/LivesController.h"
#include "screens/level/CoreGameScreen.h"
#include "screens/level/CoreGameView.h"
#include "screens/level/PregameMenu.h"

#include <algorithm>
#include <fstream>
#include <thread>

namespace {

// Two measurements that each build a game of their own. The hour runs in a silent window on a
// clock that pass() turns by hand, with AutoTest playing one level after another; the way into a
// level runs in real time in an off-screen window, with a scripted finger. Both ask board()
// whether a level is on the screen, and it is asked anew for each frame because the board goes
// away with its screen.
constexpr double MEGABYTE = 1024 * 1024;

// Linux gives the sizes in pages, and the second number is what is resident: 25,600 pages of 4096
// bytes are 100 MB. If the file cannot be read, the result is 0.
double memory() // of the process, in megabytes
{
    std::ifstream statm("/proc/self/statm");
    double size = 0, resident = 0;
    statm >> size >> resident;
    constexpr double PAGE = 4096;
    return resident * PAGE / MEGABYTE;
}

// The pointer is borrowed from the view, which keeps the board. Do not hold it over a step that
// may leave the level.
Board* board() // none outside a level
{
    const auto screen = std::dynamic_pointer_cast<CoreGameScreen>(WholeGame::top());
    return screen && screen->mIsOnScreen ? static_cast<CoreGameView&>(*screen->mView).mBoard.get() : nullptr;
}

void measureWay(const Ref<Window>& window)
{
    WholeGame game(window);
    ConfigFramework::SKIP_TUTORIALS = true;
    game.waitForStartButtons();
    game.openMap();

    // Read before the finger exists, so the time it needs to find and tap both buttons is
    // included.
    const auto start = window->clock().milliseconds();
    const auto finger = create<ScriptedFinger>(
        window, std::deque<std::string>{"ID_LEVEL_1", std::string(PregameMenu::BTN_ID_PREGAME_PLAY)});
    // A block counts as falling while it is more than one unit above its own place; the margin
    // keeps blocks at rest from counting.
    const auto isFalling = [] {
        return board() && std::ranges::any_of(board()->mCells->mBlocks, [](const Ref<Block>& block) {
                   return block->y < board()->mCells->getBlockInitPosition(block->mPos).y - 1;
               });
    };
    while (!isFalling())
        pacedStep(*window);
    atMost("from a tap on a level, and \"Play\" at once, to falling berries",
           static_cast<double>(window->clock().milliseconds() - start), "ms", 3000);
}

// In a window that draws nothing, so that an hour takes a minute.
void measureHour()
{
    // In milliseconds. An hour is about 211,800 frames of 17 ms, not counting those in which the
    // clock stands still.
    constexpr int HOUR = 3'600'000, FRAME = 17;
    constexpr int NUM_LEVELS = 60;
    ManualClock clock;
    const Ref<Window> window = Window::open({.kind = Window::Options::Kind::Silent, .clock = &clock});
    WholeGame game(window);
    std::vector<double> times;
    std::string worstScreen;
    double worst = 0;
    const auto pass = [&] {
        // The game's clock stands still while a screen loads, so loading takes nothing from the
        // hour. These frames are still timed.
        if (KSScreen::screenLoading()) // files take real time
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        else
            clock.advance(FRAME);
        const double start = cpuTime();
        step(*window);
        times.push_back(cpuTime() - start);
        // The screen is noted at once, because sorting the times later loses which frame was
        // which.
        if (times.back() > worst) {
            worst = times.back();
            worstScreen = WholeGame::top() ? WholeGame::top()->mDefinition->mId : "the start";
        }
    };
    // Must come before the first wait: the default frame does not turn this clock, and the game
    // would stand still in time.
    game.frame = pass;
    ConfigFramework::SKIP_TUTORIALS = true;
    game.waitForStartButtons();
    game.openMap();

    // Leaves the start and the first opening of the map out of the frame times.
    times.clear();
    worst = 0;
    const double memoryBefore = memory();
    noGoal("memory on the map", memoryBefore, "MB");
    noGoal("and in pictures", AssetManager::textureMemory() / MEGABYTE, "MB");
    const auto end = clock.milliseconds() + HOUR;
    int played = 0;
    // The time is looked at only between levels, so the last level is played to its end even after
    // the hour is over.
    for (; clock.milliseconds() < end; ++played) {
        const auto level =
            std::static_pointer_cast<CoreGameScreenDefinition>(ScreenData::getDef(ScreenData::ID_CORE_GAME));
        // Levels 1 to 60, then from the first again: with 60 played, the next is level 1.
        level->mObjectivesId = ObjectivesConfig::levelId(1 + played % NUM_LEVELS);
        level->mSkipPetsMenu = true;
        ProfileMossbud::getInstance().unlockLevel(level->mObjectivesId);
        // Filled up before each level, so that lost levels cannot use up the lives and stop the
        // run.
        ProfileMossbud::getInstance().setLivesRemaining(LivesController::getInstance().getMaxLives());
        ActionsManager::getInstance().handleAction(Actions::START_LEVEL, level);
        while (!board())
            pass();
        if (played == 0) {
            noGoal("memory in a level", memory(), "MB");
            noGoal("and in pictures", AssetManager::textureMemory() / MEGABYTE, "MB");
        }
        // A new player for each level, since it is tied to the game of this one board.
        AutoTest player(board()->game());
        while (board()) {
            player.update(*board());
            pass();
        }
        // 300 frames are 5.1 seconds of the game's clock when nothing loads.
        for (int i = 0; i < 300; ++i) // how it went
            pass();
        ActionsManager::getInstance().handleAction(ScreenData::ID_MAP);
        for (int i = 0; i < 300; ++i)
            pass();
    }
    noGoal("levels played in an hour", played, "");
    const auto numLong = std::ranges::count_if(times, [](double time) { return time > FRAME; });
    std::ranges::sort(times);
    atMost("a frame of this hour: median", times[times.size() / 2], "ms", 1);
    // With 200,000 times the index is 199,800, so the 200 longest frames may exceed this limit.
    atMost("999 of 1,000 are shorter than", times[times.size() * 999 / 1000], "ms", 8);
    noGoal(("the worst, on " + worstScreen).c_str(), worst, "ms");
    noGoal("longer than a sixtieth of a second", static_cast<double>(numLong), "frames");
    noGoal("memory grows in this hour by", memory() - memoryBefore, "MB");
}

} // namespace

int main()
{
    // Runs first, so that its memory figures do not include the game and the off-screen window of
    // the other measurement.
    measureHour();
    const Ref<Window> window = Window::open({.kind = Window::Options::Kind::OffScreen});
    if (!window) {
        std::puts("hour: no off-screen drawing here");
        return 1;
    }
    measureWay(window);
}
