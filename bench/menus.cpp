// How long the player waits on his way from a level's menu into it and back, and what the shower of rewards costs: the
// whole game with its pictures, in a window that isn't shown.
#include "CpuTime.h"
#include "Figure.h"
#include "app/Mossbud.h"
#include "configs/Config.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/AppStateManager.h"
#include "metagame/profile/ProfileMossbud.h"
#include "platform/SilentDevice.h"
#include "platform/SilentHttpClient.h"
#include "platform/SilentSoundDevice.h"
#include "screens/level/CoreGameScreen.h"
#include "screens/level/CoreGameView.h"
#include "screens/level/PostgameMenu.h"
#include "screens/level/PregameMenu.h"
#include "screens/loading/LoadingScreen.h"

#include <algorithm>

namespace {

Ref<KSScreen> top() { return AppStateManager::getInstance().getCurrentScreen(); }

bool canBeUsed(std::string_view id)
{
    const Ref<KSScreen> screen = top();
    return screen && screen->mDefinition->mId == id && screen->mIsOnScreen && !screen->isTransitioning();
}

// Milliseconds until the player can use it.
double waitFor(Window& window, std::string_view id)
{
    const auto start = window.clock().milliseconds();
    while (!canBeUsed(id))
        window.step();
    return static_cast<double>(window.clock().milliseconds() - start);
}

void winThreeStars(CoreGameScreen& game)
{
    game.mEndGameData->mLevelEndType = EndGameData::END_TYPE_COMPLETED;
    static_cast<CoreGameView&>(*game.mView).mBoard->game().mScoreLogic.mScore = game.level()->getScoreTiers().back();
    game.onLevelComplete();
}

void measureFrames(Window& window, const char* name)
{
    std::vector<double> frames;
    for (const auto end = window.clock().milliseconds() + 5000; window.clock().milliseconds() < end;) {
        const double start = cpuTime();
        window.step();
        frames.push_back(cpuTime() - start);
    }
    std::ranges::sort(frames);
    atMost(name, frames[frames.size() / 2], "ms", 2);
    noGoal("the longest", frames.back(), "ms");
}

// The third, which is the largest, over the map.
void openDailyReward(Window& window)
{
    Config::SKIP_DAILY_REWARD = true; // here it is asked for
    ProfileMossbud& profile = ProfileMossbud::getInstance();
    profile.setDailyRewardDayIndex(1);
    profile.setDailyRewardDayCount(profile.getServerDayCount() - 1);
    for (const std::string_view screen : {ScreenData::ID_MAP, ScreenData::ID_DAILY_REWARD}) {
        ActionsManager::getInstance().handleAction(screen);
        waitFor(window, screen);
    }
    top()->handleViewInput("day_3");
}

} // namespace

int main()
{
    constexpr const char* LEVEL = "ID_LEVEL_5";
    const Ref<Window> window = Window::open({.kind = Window::Options::Kind::OffScreen});
    SilentDevice device;
    LocalStorage storage;
    SilentHttpClient http;
    Worker worker(2);
    SilentSoundDevice sound(window->clock());
    const auto game = create<Mossbud>(
        Mossbud::Machine{window, device, storage, http, worker, sound, ASSETS_DIR, Mossbud::readSplash(ASSETS_DIR)});
    while (!AppStateManager::hasInstance())
        window->step();
    while (!canBeUsed(ScreenData::ID_CORE_GAME)) { // a new player begins with the first level
        if (canBeUsed(ScreenData::ID_TITLE_SCREEN))
            top()->handleViewInput(std::string(LoadingScreen::BTN_ID_LOADING_PLAY_GUEST));
        window->step();
    }

    ProfileMossbud::getInstance().unlockLevel(LEVEL);
    ActionsManager::getInstance().handleAction(Actions::GOTO_LEVEL, LEVEL);
    waitFor(*window, ScreenData::ID_PREGAME);
    top()->handleViewInput(std::string(PregameMenu::BTN_ID_PREGAME_PLAY));
    atMost("from \"Play\" to the board", waitFor(*window, ScreenData::ID_CORE_GAME), "ms", 1000);

    winThreeStars(static_cast<CoreGameScreen&>(*top()));
    waitFor(*window, ScreenData::ID_POSTGAME);
    measureFrames(*window, "a frame with rewards on their way, median");

    top()->handleViewInput(std::string(PostgameMenu::BTN_ID_POSTGAME_REPLAY));
    atMost("from \"Retry\" to its menu", waitFor(*window, ScreenData::ID_PREGAME), "ms", 1500);

    openDailyReward(*window);
    measureFrames(*window, "a frame with chest, rays and fifteen pieces, median");
    game->dispose();
}
