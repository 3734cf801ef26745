// Shows how the board moves: plays a few scenes and saves each as a sheet of its frames, to be looked at.
//
//     preview_board ASSETS FOLDER [SCENE [FRAME]]     one frame is saved at its full size
#include "../../bench/LoadedBoard.h"
#include "platform/Picture.h"

#include <fstream>

namespace {

constexpr int COLUMNS = 6;

// Frames side by side, at half their size.
class Sheet {
public:
    void add(const Pixels& frame) { mFrames.push_back(half(frame)); }

    // So many to a file that each can still be seen.
    void save(const std::string& path) const
    {
        for (std::size_t first = 0; first < mFrames.size(); first += MOST)
            savePage(path + "_" + std::to_string(first / MOST + 1) + ".png",
                     std::span(mFrames).subspan(first, std::min(MOST, mFrames.size() - first)));
        std::printf("%s: %zu frames\n", path.c_str(), mFrames.size());
    }

private:
    static constexpr std::size_t MOST = 2 * COLUMNS;

    static void savePage(const std::string& path, std::span<const Pixels> frames)
    {
        const int width = frames[0].width, height = frames[0].height;
        const int rows = (static_cast<int>(frames.size()) + COLUMNS - 1) / COLUMNS;
        Pixels all{width * COLUMNS, height * rows, {}};
        all.colors.resize(static_cast<std::size_t>(all.width * all.height), 0xFF000000);
        for (int i = 0; i < static_cast<int>(frames.size()); ++i)
            for (int y = 0; y < height; ++y)
                std::copy_n(frames[static_cast<std::size_t>(i)].colors.begin() + y * width, width - 2,
                            all.colors.begin() + (i / COLUMNS * height + y) * all.width + i % COLUMNS * width);
        std::ofstream(path, std::ios::binary) << writePng(all);
    }

    static Pixels half(const Pixels& frame)
    {
        Pixels small{frame.width / 2, frame.height / 2, {}};
        for (int y = 0; y < small.height; ++y)
            for (int x = 0; x < small.width; ++x) {
                std::uint32_t mean = 0;
                for (int shift = 0; shift < 32; shift += 8) {
                    std::uint32_t sum = 0;
                    for (int i = 0; i < 4; ++i)
                        sum += frame.colors[static_cast<std::size_t>((2 * y + i / 2) * frame.width + 2 * x + i % 2)]
                                >> shift
                            & 0xFF;
                    mean |= sum / 4 << shift;
                }
                small.colors.push_back(mean);
            }
        return small;
    }

    std::vector<Pixels> mFrames;
};

Pixels picture(PlayedBoard& played, Renderer& renderer)
{
    renderer.begin(0);
    played.stage->drawFrame(renderer);
    Pixels pixels = renderer.capture();
    renderer.end();
    return pixels;
}

struct Scene {
    std::string name;
    int power = PowerController::TYPE_NONE;
    std::function<void(PlayedBoard&, const std::function<void(int frames, int every)>& film)> play;
};

const Scene SCENES[] = {
    {"start", -1, [](PlayedBoard&, const auto& film) { film(72, 3); }},
    {"path", -1,
     [](PlayedBoard& played, const auto& film) {
         played.runUntilReady();
         const CellList path = LongBoard::path();
         for (const int cell : path) {
             played.board->touchBoard(cell == path[0] ? TouchPhase::Began : TouchPhase::Moved,
                                      played.board->game().mCells->getBlockInitCenterPosition(cell));
             film(4, 4);
         }
         film(8, 4);
     }},
    {"match", -1,
     [](PlayedBoard& played, const auto& film) {
         played.runUntilReady();
         played.draw(LongBoard::path());
         film(180, 3);
     }},
    {"bomb", PowerController::TYPE_BOMB_0 + 2,
     [](PlayedBoard& played, const auto& film) {
         played.runUntilReady();
         played.board->forceChargePower();
         played.runUntil([] { return false; }, 60);
         played.draw(LongBoard::path());
         film(180, 3);
     }},
    {"pet", PowerController::TYPE_BOMB_0, // its charge flies in
     [](PlayedBoard& played, const auto& film) {
         played.runUntilReady();
         played.draw({36, 37, 38, 39, 40});
         film(150, 3);
     }},
    {"marks", PowerController::TYPE_HEX_BOMB_0 + 2,
     [](PlayedBoard& played, const auto& film) {
         played.runUntilReady();
         played.board->forceChargePower();
         played.runUntil([] { return false; }, 60);
         played.draw({36, 37, 38});
         film(240, 5);
     }},
    {"specials", -1, // a trap opens, blocks go through a portal, a claw spreads
     [](PlayedBoard& played, const auto& film) {
         played.runUntilReady();
         played.draw({36, 37, 38, 48, 40, 41, 42});
         film(360, 5);
     }},
    {"lost", -1,
     [](PlayedBoard& played, const auto& film) {
         played.runUntilReady();
         played.end(false);
         film(120, 5);
     }},
    {"blitz", -1,
     [](PlayedBoard& played, const auto& film) {
         played.runUntilReady();
         played.end(true);
         film(600, 10);
     }},
    {"score", -1,
     [](PlayedBoard& played, const auto& film) {
         played.runUntilReady();
         played.end(true);
         played.runUntil([&] { return played.board->getState() == Board::STATE_BLITZ_COUNT_UP; });
         film(1080, 15);
     }},
};

} // namespace

int main(int argc, char** argv)
{
    if (argc < 3) {
        std::puts("usage: preview_board ASSETS FOLDER [SCENE [FRAME]]");
        return 2;
    }
    LoadedAssets assets(argv[1]);
    for (const Scene& scene : SCENES) {
        if (argc > 3 && scene.name != argv[3])
            continue;
        KSUtils::SEEDED_RAND.resetSeed(7);
        PlayedBoard played(PlayedBoard::levelOf(LongBoard::layout(), {.mNumTurns = 8}), scene.power);
        PlainHud hud;
        played.board->initHud(create<Container>(), hud);
        hud.onCharged = Callback<>(played.board.get(), &Board::doPowerReady);
        played.board->startGame();
        Sheet sheet;
        int frame = 0;
        scene.play(played, [&](int frames, int every) {
            for (int i = 0; i < frames; ++i) {
                if (argc > 4 && ++frame == std::atoi(argv[4]))
                    std::ofstream(std::string(argv[2]) + "/" + scene.name + ".png", std::ios::binary)
                        << writePng(picture(played, assets.window->renderer()));
                if (i % every == 0)
                    sheet.add(picture(played, assets.window->renderer()));
                played.frame();
            }
        });
        sheet.save(std::string(argv[2]) + "/" + scene.name);
    }
}
