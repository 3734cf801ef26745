// How long the player waits on his way from a level's menu into it and back, and what the shower of rewards costs: the
// whole game with its pictures, in a window that isn't shown.
#include "CpuTime.h"
#include "Figure.h"
#include "WholeGame.h"
#include "framework/shell/Actions.h"
#include "screens/level/CoreGameScreen.h"
#include "screens/level/CoreGameView.h"
#include "screens/level/PostgameMenu.h"
#include "screens/level/PregameMenu.h"
#include "screens/pets/PetsMenu.h"
#include "screens/pets/PetsMenuView.h"

#include <algorithm>

namespace {

constexpr auto top = WholeGame::top;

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
        pacedStep(window);
        frames.push_back(cpuTime() - start);
    }
    std::ranges::sort(frames);
    atMost(name, frames[frames.size() / 2], "ms", 2);
    noGoal("the longest", frames.back(), "ms");
}

// The third, which is the largest, over the map.
void openDailyReward(WholeGame& game)
{
    ProfileMossbud& profile = ProfileMossbud::getInstance();
    profile.setDailyRewardDayIndex(1);
    profile.setDailyRewardDayCount(profile.getServerDayCount() - 1);
    for (const std::string_view screen : {ScreenData::ID_MAP, ScreenData::ID_DAILY_REWARD}) {
        ActionsManager::getInstance().handleAction(screen);
        game.waitFor(screen);
    }
    top()->handleViewInput("day_3");
}

// What a software driver does when it makes room for a pet's pictures: on a busy machine the longest frame is a
// multiple of this.
double fillFreshMemory()
{
    constexpr std::size_t PIXELS = 1664 * 1337;
    const double begin = cpuTime();
    const std::vector<std::uint32_t> memory(PIXELS, 1);
    return cpuTime() - begin;
}

// From the head that has come to rest in the carousel's middle to the pet over it.
void measurePets(WholeGame& game, Window& window)
{
    MBScreen::open(ScreenData::ID_PETS, {{"mFromMap", false}, {"mFromOptions", true}});
    game.waitFor(ScreenData::ID_PETS);
    auto& view = static_cast<PetsMenuView&>(*top()->mView);
    double slowest = 0, longest = 0, memory = 0;
    for (std::size_t i = 0; i < PetConfig::SEQ_PET_FAMILIES.size(); ++i) {
        top()->handleViewInput(std::string(PetsMenu::BTN_ID_PETS_NEXT));
        while (view.mLoadingSecondRoundComplete)
            pacedStep(window);
        const auto start = window.clock().milliseconds();
        for (bool isThere = false; !isThere;) {
            isThere = view.mLoadingSecondRoundComplete; // and this frame shows it first
            const double begin = cpuTime();
            pacedStep(window);
            longest = std::max(longest, cpuTime() - begin);
        }
        memory = std::max(memory, fillFreshMemory());
        slowest = std::max(slowest, static_cast<double>(window.clock().milliseconds() - start));
    }
    atMost("from a head at rest to its pet, slowest of seven", slowest, "ms", 150);
    atMost("a frame meanwhile, longest", longest, "ms", 8);
    noGoal("memory as large as its pictures, filled once, slowest", memory, "ms");
}

} // namespace

int main()
{
    constexpr const char* LEVEL = "ID_LEVEL_5";
    const Ref<Window> window = Window::open({.kind = Window::Options::Kind::OffScreen});
    WholeGame game(window);
    game.waitForStartButtons();
    top()->handleViewInput(std::string(LoadingScreen::BTN_ID_LOADING_PLAY_GUEST));
    game.waitFor(ScreenData::ID_CORE_GAME); // a new player begins with the first level

    ProfileMossbud::getInstance().unlockLevel(LEVEL);
    ActionsManager::getInstance().handleAction(Actions::GOTO_LEVEL, LEVEL);
    game.waitFor(ScreenData::ID_PREGAME);
    top()->handleViewInput(std::string(PregameMenu::BTN_ID_PREGAME_PLAY));
    atMost("from \"Play\" to the board", game.waitFor(ScreenData::ID_CORE_GAME), "ms", 1000);

    winThreeStars(static_cast<CoreGameScreen&>(*top()));
    game.waitFor(ScreenData::ID_POSTGAME);
    measureFrames(*window, "a frame with rewards on their way, median");

    top()->handleViewInput(std::string(PostgameMenu::BTN_ID_POSTGAME_REPLAY));
    atMost("from \"Retry\" to its menu", game.waitFor(ScreenData::ID_PREGAME), "ms", 1500);

    measurePets(game, *window);

    openDailyReward(game);
    measureFrames(*window, "a frame with chest, rays and fifteen pieces, median");
}
