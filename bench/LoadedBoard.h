// A board with the game's own pictures, drawn into memory, with a clock turned by hand.
#pragma once

#include "../tests/game/PlayedBoard.h"
#include "configs/FontDeclarations.h"
#include "framework/assets/AssetLoaderBulk.h"
#include "framework/assets/Ids.h"
#include "platform/SilentHttpClient.h"
#include "platform/Window.h"

#include <cstdio>
#include <cstdlib>
#include <thread>

// Opens an off-screen window, gives AssetManager its renderer and then blocks until the bulk
// loader has the queued atlases, fonts and particle data, so that code after the constructor can
// draw at once. Each sound in the asset table is registered as silence instead. LongBoard supplies
// a fixed layout and a matching path, the same in each run.
struct LoadedAssets {
    explicit LoadedAssets(const std::filesystem::path& root, int width = 640, int height = 960)
        : window(Window::open({.kind = Window::Options::Kind::OffScreen, .width = width, .height = height}))
    {
        if (!window) {
            std::puts("no off-screen drawing here");
            std::exit(1);
        }
        AssetManager::initme({root, &http, &worker, &window->renderer()});
        loader = create<AssetLoaderBulk>();
        loader->addAtlasToUrlLoader(Ids::ATLAS_CORE_ID);
        loader->addAtlasToUrlLoader(Ids::ATLAS_CORE_BG1_ID);
        loader->addFontToUrlLoader(FontDeclarations::FONT_BIG_DECORATIVE_ID);
        loader->addFontToUrlLoader(FontDeclarations::FONT_BIG_ID);
        for (const AssetRow& row : assetTable())
            if (row.kind == AssetKind::PARTICLE)
                loader->addParticleDataToUrlLoader(row.id);
            else if (row.kind == AssetKind::AUDIO)
                AssetManager::addSound(row.id, Sound::silence());
        loader->doFirstStep();
        while (!loader->isComplete()) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            loader->update();
        }
    }
    // This body runs before the members are destroyed, so the client, the worker and the renderer
    // whose addresses initme received still exist here.
    ~LoadedAssets() { AssetManager::deinit(); }

    SilentHttpClient http;
    Worker worker;
    Ref<Window> window;
    Ref<AssetLoaderBulk> loader;
};

// A full board with a path of ten red berries across it.
struct LongBoard {
    static CellList path() { return {36, 37, 38, 39, 40, 41, 42, 43, 44, 53}; }

    static Value layout()
    {
        Value::List blocks, oils;
        for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position) {
            // Red is kept for the path. Elsewhere cell 10, for example, gives (70 + 1) % 4 = 3, a
            // Y; the next cell in a row always differs, while the cell nine further on repeats the
            // letter.
            blocks.push_back(path().contains(position) ? "R"
                                                       : std::string(1, "BGPY"[(position * 7 + position / 9) % 4]));
            // The first oil is on cell 33, and the last four cells of the path, 42, 43, 44 and 53,
            // have oil too.
            oils.push_back(position % 9 > 5 && position > 30 ? "*2" : " ");
        }
        // These three special cells replace filler outside the path, so its ten reds stay
        // unbroken.
        blocks[12] = "X";
        blocks[31] = "#";
        blocks[48] = "?_C5";
        return Value::Record{{"blocks", blocks}, {"oils", oils}, {"portals", Value::List{"p_en56_p_ex24"}}};
    }
};
