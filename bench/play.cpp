// What a frame costs while much happens on the board: a match of ten berries with lightning, sparks and falls.
#include "LoadedBoard.h"

#include "CpuTime.h"
#include "Figure.h"
#include "Steps.h"

namespace {

constexpr int NUM_FRAMES = 1000;

// Takes the triangles as a graphics processor would, and draws nothing.
using NoRasteriser = SilentRenderer;

} // namespace

int main()
{
    const LoadedAssets loaded(assets());
    NoRasteriser renderer;
    std::vector<double> times;
    int mostDrawCalls = 0;
    for (int game = 0; static_cast<int>(times.size()) < NUM_FRAMES; ++game) {
        KSUtils::SEEDED_RAND.resetSeed(game);
        PlayedBoard played(PlayedBoard::levelOf(LongBoard::layout(), {.mNumTurns = 20}),
                           PowerController::TYPE_CROSS_0 + 2);
        PlainHud hud;
        played.board->initHud(create<Container>(), hud);
        played.board->startGame();
        played.runUntilReady();
        played.board->forceChargePower();
        played.draw(LongBoard::path());
        const auto draw = [&] {
            renderer.begin(0);
            played.stage->drawFrame(renderer);
            renderer.end();
        };
        draw(); // what is made for the first frame alone has been made while the level came in
        for (int i = 0; i < 200 && static_cast<int>(times.size()) < NUM_FRAMES; ++i) {
            const double start = cpuTime();
            played.frame();
            played.stage->enterFrame(PlayedBoard::FRAME);
            draw();
            times.push_back(cpuTime() - start);
            mostDrawCalls = std::max(mostDrawCalls, played.stage->drawCalls());
        }
    }
    std::ranges::sort(times);
    atMost("a frame of a ten-berry match with lightning: median", times[NUM_FRAMES / 2], "ms", 2);
    atMost("the same: worst of 1,000", times.back(), "ms", 8);
    atMost("the same: most draw calls", mostDrawCalls, "calls", 25);
}
