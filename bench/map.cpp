// Drags the map from the first level to the last and back, in real time: whether it keeps up with the finger, shows
// every tile in time, and leaves no frame too long. With PICTURES set to a folder, it is kept there at a few levels.
#include "CpuTime.h"
#include "Figure.h"
#include "configs/Config.h"
#include "configs/FontDeclarations.h"
#include "configs/LoadGroups.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/profile/ProfileMossbud.h"
#include "platform/Picture.h"
#include "platform/SilentHttpClient.h"
#include "scene/Stage.h"
#include "scene/TextField.h"
#include "screens/map/MapBackground.h"
#include "screens/map/MapScreenConfig.h"

#include <algorithm>
#include <chrono>
#include <fstream>

namespace {

using Steady = std::chrono::steady_clock;
constexpr double FRAME = 1.0 / 60;

void load(const std::function<void(AssetLoaderBulk&)>& queue)
{
    const auto loader = create<AssetLoaderBulk>();
    queue(*loader);
    while (!loader->isComplete()) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        loader->update();
    }
}

// As much to draw as all buttons with all their stars. What comes from one page lies in one layer: so it takes one
// call.
Ref<Container> makeButtons()
{
    const auto all = create<Container>();
    const auto bases = all->addChild(create<Container>());
    const auto stars = all->addChild(create<Container>());
    const auto numbers = all->addChild(create<Container>());
    const Ref<Texture> base = AssetManager::getTextureByID(Ids::IMG_ALWAYS_LOADED_BASE_ID);
    for (const auto& each : MapScreenConfig::BUTTON_POSITIONS) {
        const std::string& id = each.first;
        const auto addPart = [&](const Ref<Container>& layer) {
            const auto part = layer->addChild(create<Container>());
            part->pivotX = base->width() / 2;
            part->pivotY = base->height() / 2;
            part->setScale(0.7);
            part->setPosition(MapScreenConfig::getMapPosX(id), MapScreenConfig::getMapPosY(id));
            return part;
        };
        addPart(bases)->addChild(create<Image>(base));
        const Ref<Container> three = addPart(stars);
        three->addChild(AssetManager::getImageByID(Ids::IMG_SCREEN_MAP_SMALLSTAR_ID, 13.667, 97.333));
        three->addChild(AssetManager::getImageByID(Ids::IMG_SCREEN_MAP_BIGSTAR_ID, 42.667, 94.333));
        three->addChild(AssetManager::getImageByID(Ids::IMG_SCREEN_MAP_SMALLSTAR_ID, 83.667, 97.333));
        const auto number = addPart(numbers)->addChild(
            create<TextField>(100, 60, id.substr(id.rfind('_') + 1),
                              AssetManager::getFontName(FontDeclarations::FONT_MEDIUM_ID), -1, 0x5C3672));
        number->setPosition(63.333 - 50, 56.667 - 30);
    }
    return all;
}

class Map {
public:
    explicit Map(Renderer& renderer) : mRenderer(renderer)
    {
        mStage->setView(Config::GAME_WIDTH, Config::GAME_HEIGHT, renderer.size());
    }

    void open(const std::string& id)
    {
        mBackground.removeFromParent();
        mBackground.setCentreY(MapScreenConfig::getMapPosY(id));
        load([&](AssetLoaderBulk& loader) { mBackground.addImagesToAssetLoader(loader); });
        mStage->addChild(std::static_pointer_cast<MapBackground>(mBackground.shared_from_this()));
        mBackground.addChild(mButtons);
        for (int i = 0; i < 30; ++i)
            frame();
    }

    void frame()
    {
        AppManager::getInstance().getJuggler().update();
        mBackground.drag(mDrag.step(FRAME));
        mBackground.update();
        mRenderer.begin(0);
        mStage->drawFrame(mRenderer);
        mRenderer.end();
    }

    // Until the end of the map, at so many units a second; upward when it is above 0.
    void drag(const std::string& name, double speed)
    {
        std::vector<double> frames, longest;
        int missing = 0, waiting = 0, drawCalls = 0;
        double memory = 0, finger = 0;
        mDrag.touch(0, TouchPhase::Began, finger);
        mDrag.step(FRAME);
        const double end = speed > 0 ? mapTop() : mapBottom();
        auto next = Steady::now();
        while (mBackground.getCentreY() != end) {
            const double before = mBackground.getCentreY();
            mDrag.touch(0, TouchPhase::Moved, finger += speed * FRAME);
            const auto start = Steady::now();
            const double work = cpuTime();
            frame();
            frames.push_back(cpuTime() - work);
            longest.push_back(std::chrono::duration<double, std::milli>(Steady::now() - start).count());
            const double moved = mBackground.getCentreY() - before;
            waiting += std::fabs(moved) < std::fabs(speed * FRAME) * 0.99 && mBackground.getCentreY() != end;
            missing += isTileMissing();
            drawCalls = std::max(drawCalls, mStage->drawCalls());
            memory = std::max(memory, tileMemory());
            std::this_thread::sleep_until(next += std::chrono::microseconds(16'667));
        }
        mDrag.letGo();
        std::ranges::sort(frames);
        atMost((name + ": median frame").c_str(), frames[frames.size() / 2], "ms", 1);
        atMost((name + ": worst frame").c_str(), frames.back(), "ms", 16);
        noGoal((name + ": worst frame, with software drawing").c_str(), std::ranges::max(longest), "ms");
        atMost((name + ": frames in which the map lags behind").c_str(), waiting, "", 0);
        atMost((name + ": frames with a tile missing").c_str(), missing, "", 0);
        atMost((name + ": draw calls").c_str(), drawCalls, "", 60);
        noGoal((name + ": memory of the tiles").c_str(), memory / (1 << 20), "MB");
    }

    void save(const std::string& path)
    {
        mRenderer.begin(0);
        mStage->drawFrame(mRenderer);
        std::ofstream(path, std::ios::binary) << writePng(mRenderer.capture());
        mRenderer.end();
    }

private:
    double mapTop() const
    {
        return MapScreenConfig::getImgTopY(MapScreenConfig::getActiveImgIndexes().back()) + Config::GAME_HEIGHT / 2;
    }
    double mapBottom() const { return -Config::GAME_HEIGHT / 2; }

    bool isTileMissing() const
    {
        const double middle = mBackground.getCentreY(), half = Config::GAME_HEIGHT / 2;
        for (const int tile : MapScreenConfig::getActiveImgIndexes())
            if (MapScreenConfig::getImgTopY(tile) < middle + half
                && MapScreenConfig::getImgBottomY(tile) > middle - half
                && !static_cast<const MapTile&>(*mBackground.childAt(tile)).isLoaded())
                return true;
        return false;
    }

    double tileMemory() const
    {
        double bytes = 0;
        for (const int tile : MapScreenConfig::getActiveImgIndexes())
            for (const Ref<DisplayObject>& strip : static_cast<const MapTile&>(*mBackground.childAt(tile)).children()) {
                const GpuTexture& picture = *static_cast<const Image&>(*strip).texture()->picture();
                bytes += 4.0 * picture.width * picture.height;
            }
        return bytes;
    }

    Renderer& mRenderer;
    MapBackground& mBackground = MapBackground::getInstance();
    MapDrag mDrag;
    const Ref<Stage> mStage = create<Stage>();
    const Ref<Container> mButtons = makeButtons();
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
    SilentHttpClient http;
    Worker worker(2);
    LocalStorage storage;
    AssetManager::initme({.root = ASSETS_DIR, .http = &http, .worker = &worker, .renderer = &window->renderer()});
    AppManager::getInstance().init(window);
    ActionsManager::use(std::make_shared<ActionsManager>(window->clock()));
    ProfileMossbud::use(std::make_shared<ProfileMossbud>(storage, window->clock()));
    load(LoadGroups::loadMap);
    {
        Map map(window->renderer());
        map.open("ID_LEVEL_1");
        for (const int speed : {1000, 4000}) {
            const std::string name = "map: " + std::to_string(speed) + " a second";
            map.drag(name + ", up", speed);
            map.drag(name + ", down", -speed);
        }
        if (const char* folder = std::getenv("PICTURES"))
            for (const int level : {1, 23, 60, 190}) {
                map.open(ObjectivesConfig::levelId(level));
                map.save(std::string(folder) + "/map_" + std::to_string(level) + ".png");
            }
    }
    const double way = swipe(60);
    for (const int reports : {125, 1000})
        atMost(("map: a swipe reported " + std::to_string(reports) + " times a second differs").c_str(),
               std::fabs(swipe(reports) / way - 1) * 100, "%", 5);
    Singletons::clear();
    AssetManager::deinit();
}
