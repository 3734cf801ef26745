// Drags the game's map from the last level to the first and back, in real time: whether it keeps up with the finger,
// shows every tile in time, and leaves no frame too long. With PICTURES set to a folder, it is kept there at both ends.
#include "CpuTime.h"
#include "Figure.h"
#include "WholeGame.h"
#include "configs/Config.h"
#include "framework/shell/SceneManager.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "platform/Picture.h"
#include "screens/map/MapBackground.h"
#include "screens/map/MapScreenConfig.h"

#include <algorithm>
#include <chrono>
#include <fstream>
#include <thread>

namespace {

using Steady = std::chrono::steady_clock;
constexpr double FRAME = 1.0 / 60;

// Of somebody who has won every level, with all its stars to be drawn.
Value::Record fullSave()
{
    constexpr int LAST = 190;
    Value::Record levels;
    for (int level = 1; level <= LAST; ++level)
        levels.emplace_back(ObjectivesConfig::levelId(level), Value::Record{{"S", 2}, {"NC", 1}, {"ST", 3}});
    return {{"VERSION_KEY", ProfileMossbud::PROFILE_VERSION},
            {"LEVELS_DATA_KEY2", std::move(levels)},
            {"HIGHEST_LEVEL_ID_KEY", ObjectivesConfig::levelId(LAST)},
            {"GATE_KEY", 7}};
}

class Game : public WholeGame {
public:
    explicit Game(const Ref<Window>& window) : WholeGame(window, fullSave()) {}

    void openMap()
    {
        waitForStartButtons();
        mWindow->renderer().capture(); // software draws long after the frame: this waits for it
        noGoal("map: from the start buttons to the map", WholeGame::openMap(), "ms");
        for (int i = 0; i < 120; ++i) // an offer may come up
            frame();
        if (!canBeUsed(ScreenData::ID_MAP))
            AppStateManager::getInstance().popScreen();
        waitFor(ScreenData::ID_MAP);
    }

    // Until the end of the map, at so many units a second; upward when it is above 0. The finger strokes from edge to
    // edge, again and again.
    void drag(const std::string& name, double speed)
    {
        const MapBackground& map = MapBackground::getInstance();
        const double end = speed > 0 ? mapTop() + Config::GAME_HEIGHT / 2 : -Config::GAME_HEIGHT / 2;
        std::vector<double> work, longest;
        int missing = 0, waiting = 0, drawCalls = 0;
        auto next = Steady::now();
        while (map.getCentreY() != end) {
            constexpr double BESIDE_THE_ROAD = 8, EDGE = 180;
            Point finger = {BESIDE_THE_ROAD, speed > 0 ? EDGE : Config::GAME_HEIGHT - EDGE};
            touch(PointerEvent::Phase::Began, finger);
            frame();
            while (map.getCentreY() != end && finger.y >= EDGE && finger.y <= Config::GAME_HEIGHT - EDGE) {
                const double before = map.getCentreY();
                finger.y += speed * FRAME;
                const auto start = Steady::now();
                const double begun = cpuTime();
                touch(PointerEvent::Phase::Moved, finger);
                frame();
                work.push_back(cpuTime() - begun);
                longest.push_back(since(start));
                const double moved = std::fabs(map.getCentreY() - before);
                waiting += moved < std::fabs(speed * FRAME) * 0.99 && map.getCentreY() != end;
                missing += isTileMissing();
                drawCalls = std::max(drawCalls, SceneManager::getInstance().getSceneStage()->drawCalls());
                std::this_thread::sleep_until(next += std::chrono::microseconds(16'667));
            }
            touch(PointerEvent::Phase::Ended, finger);
            frame();
        }
        std::ranges::sort(work);
        atMost((name + ": median frame").c_str(), work[work.size() / 2], "ms", 1);
        atMost((name + ": worst frame").c_str(), work.back(), "ms", 16);
        noGoal((name + ": worst frame, with software drawing").c_str(), std::ranges::max(longest), "ms");
        atMost((name + ": frames in which the map lags behind").c_str(), waiting, "", 0);
        atMost((name + ": frames with a tile missing").c_str(), missing, "", 0);
        atMost((name + ": draw calls").c_str(), drawCalls, "", 60);
    }

    void keepPicture(const std::string& name)
    {
        if (const char* folder = std::getenv("PICTURES"))
            std::ofstream(std::string(folder) + "/" + name, std::ios::binary)
                << writePng(SceneManager::getInstance().captureScene());
    }

private:
    static double since(Steady::time_point start)
    {
        return std::chrono::duration<double, std::milli>(Steady::now() - start).count();
    }
    static double mapTop() { return MapScreenConfig::getImgTopY(MapScreenConfig::getActiveImgIndexes().back()); }

    void touch(PointerEvent::Phase phase, Point where)
    {
        PointerEvent event(0, phase, where.x, where.y);
        mWindow->dispatchEvent(event);
    }

    static bool isTileMissing()
    {
        const MapBackground& map = MapBackground::getInstance();
        const double middle = map.getCentreY(), half = Config::GAME_HEIGHT / 2;
        return std::ranges::any_of(MapScreenConfig::getActiveImgIndexes(), [&](int tile) {
            return MapScreenConfig::getImgTopY(tile) < middle + half
                && MapScreenConfig::getImgBottomY(tile) > middle - half
                && !static_cast<const MapTile&>(*map.childAt(tile)).isLoaded();
        });
    }
};

// How far a swipe of 300 units in 0.15 seconds moves the map, with all that it still glides: the mean of swipes that
// begin at different moments of a frame.
double swipe(int reportsPerSecond)
{
    constexpr double SECONDS = 0.15, SPEED = 2000;
    constexpr int TIMES = 10;
    double way = 0;
    for (int i = 0; i < TIMES; ++i) {
        MapDrag drag;
        drag.touch(0, TouchPhase::Began, 0);
        double report = 0;
        for (double now = FRAME * (i + 0.5) / TIMES; now < SECONDS + FRAME; now += FRAME) {
            for (; report < std::min(now, SECONDS); report += 1.0 / reportsPerSecond)
                drag.touch(0, TouchPhase::Moved, report * SPEED);
            if (now >= SECONDS)
                drag.touch(0, TouchPhase::Ended, SECONDS * SPEED);
            const MapDrag::Step step = drag.step(FRAME);
            way += (step.distance + step.momentum) / TIMES;
        }
    }
    return way;
}

} // namespace

int main()
{
    const Ref<Window> window = Window::open({.kind = Window::Options::Kind::OffScreen});
    if (!window) {
        std::puts("map: no off-screen drawing here");
        return 1;
    }
    {
        Game game(window);
        game.openMap();
        game.keepPicture("map_last.png");
        for (const int speed : {1000, 4000}) {
            const std::string name = "map: " + std::to_string(speed) + " a second";
            game.drag(name + ", down", -speed);
            game.keepPicture("map_first.png");
            game.drag(name + ", up", speed);
        }
    }
    const double way = swipe(60);
    for (const int reports : {125, 1000})
        atMost(("map: a swipe reported " + std::to_string(reports) + " times a second differs").c_str(),
               std::fabs(swipe(reports) / way - 1) * 100, "%", 5);
}
