// How long the player waits for a level and for the map, whether the loading screen stays smooth meanwhile, and how
// much texture memory they take. Needs the finished asset tree.
#include "CpuTime.h"
#include "Figure.h"
#include "Steps.h"
#include "configs/LoadGroups.h"
#include "framework/assets/AnimAtlasConfig.h"
#include "platform/SilentHttpClient.h"
#include "platform/Window.h"

#include <algorithm>
#include <chrono>
#include <thread>

namespace {

using Clock = std::chrono::steady_clock;

// Times the loading of a level, the map and the pets with real textures but without drawing. Watch
// stands between AssetManager and the window's renderer and notes texture sizes, by which load()
// sorts its frames into two kinds. measure() starts each run empty and reports medians, while the
// later steps of main build on what the load before them left behind. Their order therefore
// matters: each count of backgrounds speaks of the load just before it.
double milliseconds(Clock::duration time) { return std::chrono::duration<double, std::milli>(time).count(); }

// Passes on what loading asks for, and notes how large the textures are.
class Watch : public Renderer {
public:
    explicit Watch(Renderer& renderer) : mRenderer(renderer) {}
    // The size is read first, because the pixels are moved away in the next statement.
    Ref<GpuTexture> createTexture(Pixels pixels, Source source) override
    {
        largest = std::max({largest, pixels.width, pixels.height});
        return mRenderer.createTexture(std::move(pixels), std::move(source));
    }
    PixelArea size() const override { return mRenderer.size(); }
    void begin(std::uint32_t color) override { mRenderer.begin(color); }
    // Drawing is dropped, so a measured frame holds the loader's work and the making of textures,
    // but no scene.
    void draw(GpuTexture*, const std::optional<PixelArea>&, std::span<const Vertex>, std::span<const int>) override {}
    void end() override { mRenderer.end(); }
    Pixels capture() override { return mRenderer.capture(); }

    // Longest side of the textures made since load() last set it to zero, which it does before
    // each frame.
    int largest = 0;

private:
    Renderer& mRenderer;
};

// All in milliseconds. The whole is real time including the pauses between frames; the other two
// are cpuTime of a single frame.
struct Times {
    double whole = 0, longestFrame = 0, largeTextureFrame = 0;
};

// As a screen loads: one update a frame, sixty frames a second.
Times load(Watch& renderer, const std::function<void(AssetLoaderBulk&)>& queue)
{
    constexpr auto FRAME = std::chrono::microseconds(16'667);
    constexpr int LARGE = 2048;
    Times times;
    const auto begun = Clock::now();
    const auto loader = create<AssetLoaderBulk>();
    // Set before the queue is filled, so that a caller's function can still turn it off, as
    // measurePets does.
    loader->mClearAllImagesExceptThoseInQueue = true;
    queue(*loader);
    loader->doFirstStep();
    while (!loader->isComplete()) {
        renderer.largest = 0;
        const auto frame = Clock::now();
        const double before = cpuTime();
        renderer.begin(0);
        loader->update();
        renderer.end();
        const double time = cpuTime() - before;
        // A frame counts as large only beyond the limit: a side of 2048 goes to longestFrame, one
        // of 4096 to largeTextureFrame.
        double& longest = renderer.largest > LARGE ? times.largeTextureFrame : times.longestFrame;
        longest = std::max(longest, time);
        // No pause after the last update, or up to a frame of idle time would be added to the
        // whole. A frame that took too long is followed by the next at once, since its time has
        // already passed.
        if (!loader->isComplete())
            std::this_thread::sleep_until(frame + FRAME);
    }
    times.whole = milliseconds(Clock::now() - begun);
    // Missing files are reported, but the times are still returned; figures printed after this
    // message are not comparable.
    if (loader->hasFailed())
        std::puts("assets: files are missing; build the target \"assets\" first");
    return times;
}

// The median of several loads, each from nothing.
void measure(const std::string& name, Watch& renderer, const std::function<void(AssetLoaderBulk&)>& queue)
{
    std::vector<Times> runs;
    for (int run = 0; run < 5; ++run) {
        AssetManager::initme(AssetManager::services());
        runs.push_back(load(renderer, queue));
    }
    // Sorts the runs anew by the time asked for and takes the third of five, so the three medians
    // may come from different runs.
    const auto median = [&](double Times::*time) {
        std::ranges::sort(runs, {}, time);
        return runs[runs.size() / 2].*time;
    };
    atMost((name + ": loaded in").c_str(), median(&Times::whole), "ms", 1000);
    atMost((name + ": longest frame").c_str(), median(&Times::longestFrame), "ms", 25);
    atMost((name + ": longest frame with a texture beyond 2048").c_str(), median(&Times::largeTextureFrame), "ms", 60);
    noGoal((name + ": texture memory").c_str(), AssetManager::textureMemory() / (1 << 20), "MB");
}

// From the moment when its head has come to rest in the carousel. All other pictures are there.
void measurePets(Watch& renderer)
{
    // Keeps the worst of each time over all families, so the two figures may belong to different
    // pets. Frames with and without large textures are taken together here.
    Times longest;
    for (const char* family : {"2", "3", "4", "5", "6", "7", "1"}) {
        const Times times = load(renderer, [&](AssetLoaderBulk& loader) {
            // The pictures of the menu must stay; with the loader's clearing on, each pet would
            // drive them out.
            loader.mClearAllImagesExceptThoseInQueue = false;
            LoadGroups::loadPet(loader, family);
        });
        longest.whole = std::max(longest.whole, times.whole);
        longest.longestFrame = std::max({longest.longestFrame, times.longestFrame, times.largeTextureFrame});
    }
    atMost("assets: slowest pet in the menu: loaded in", longest.whole, "ms", 150);
    atMost("assets: slowest pet in the menu: longest frame", longest.longestFrame, "ms", 8);
}

// Both ends are included, and the ids between them must be consecutive. Each loaded atlas adds
// one.
int countLoaded(int firstAtlas, int lastAtlas)
{
    int count = 0;
    for (int atlas = firstAtlas; atlas <= lastAtlas; ++atlas)
        count += AssetManager::isAtlasLoaded(atlas);
    return count;
}

// Uses the second background, while the measurement of a level alone uses the first.
void loadLevel(AssetLoaderBulk& loader)
{
    LoadGroups::loadMossBoard(loader, Ids::IMG_CORE_BG2_BOARD_BG2_ID);
    LoadGroups::loadMap(loader);
}

// The same two groups as for a level, but no background is named for the board.
void loadMapScreen(AssetLoaderBulk& loader)
{
    LoadGroups::loadMap(loader);
    LoadGroups::loadMossBoard(loader);
}

} // namespace

int main()
{
    const Ref<Window> window = Window::open({.kind = Window::Options::Kind::OffScreen});
    if (!window) {
        std::puts("assets: no off-screen drawing here");
        return 1;
    }
    Watch renderer(window->renderer());
    SilentHttpClient http;
    Worker worker(2);
    // AssetManager gets the Watch, not the window's renderer; otherwise no texture size would be
    // noted.
    AssetManager::initme({.root = assets(), .http = &http, .worker = &worker, .renderer = &renderer});
    // Fixed answers to what LoadGroups asks of a game, set before the first load. The animation id
    // comes from the last character of the family: "3" gives PET1_REDORU_ID + 2, which works for
    // families of one digit.
    LoadGroups::setGame({
        .getPetAnimId = [](std::string_view family) { return AnimAtlasConfig::PET1_REDORU_ID + family.back() - '1'; },
        .getSelectedPetFamilyId = [] { return std::string("1"); },
        .getPetFamilyIds = [] { return std::vector<std::string>{"1", "2", "3", "4", "5", "6", "7"}; },
        .getHighestLevelBg = [] { return Ids::IMG_CORE_BG1_BOARD_BG_ID; },
        .addMapImages =
            [](AssetLoaderBulk& loader) {
                for (const int tile : {0, 1, 2})
                    loader.addAtlasToUrlLoader(Ids::ATLAS_SCREEN_MAP_BG1_ID + tile);
            },
    });

    measure("assets: level alone", renderer,
            [](AssetLoaderBulk& loader) { LoadGroups::loadMossBoard(loader, Ids::IMG_CORE_BG1_BOARD_BG_ID); });
    measure("assets: level, with the map's small pictures", renderer, loadLevel);
    // Speaks of the last run of the measurement above. One map background still loaded is enough
    // to miss the goal.
    atMost("assets: map backgrounds held by a level",
           countLoaded(Ids::ATLAS_SCREEN_MAP_BG1_ID, Ids::ATLAS_SCREEN_MAP_BG9_ID), "", 0);

    // No initme in between: the level's pictures are still there, so this is the real change of
    // screens, in which some are kept and others dropped.
    const Times back = load(renderer, loadMapScreen);
    noGoal("assets: from the level to the map", back.whole, "ms");
    atMost("assets: level backgrounds held by the map", countLoaded(Ids::ATLAS_CORE_BG1_ID, Ids::ATLAS_CORE_BG4_ID), "",
           0);
    const Times again = load(renderer, loadLevel);
    noGoal("assets: from the map to the next level", again.whole, "ms");
    measurePets(renderer);
    // Called while the HTTP client, the worker and the Watch, all locals of main, still exist.
    AssetManager::deinit();
}
