// Shows how the board moves: plays a few scenes and saves each as a sheet of its frames, to be looked at.
//
//     preview_board ASSETS FOLDER [SCENE [FRAME]]     one frame is saved at its full size
#include "../../bench/LoadedBoard.h"
#include "../Sheet.h"
#include "configs/Config.h"

namespace {

// Draws the board as it stands and reads the pixels back before end() closes the frame. Nothing
// here steps the board; played.frame() in main does that.
Pixels picture(PlayedBoard& played, Renderer& renderer)
{
    renderer.begin(0);
    played.stage->drawFrame(renderer);
    Pixels pixels = renderer.capture();
    renderer.end();
    return pixels;
}

// The name both picks a scene on the command line and names its files. play gets the board and
// film(frames, every), which runs that many frames and keeps those whose count divides by every.
// The count starts anew with each call: film(72, 3) puts 24 pictures on the sheet, film(8, 4) the
// frames 0 and 4.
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
             // Only the first cell begins the touch and no end is sent, so the path stays under
             // the finger while it is filmed, with one picture for each cell.
             played.board->touchCell(cell == path[0] ? TouchPhase::Began : TouchPhase::Moved, cell);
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
         // The condition is never true, so it is the 60 that ends this run. None of it goes on the
         // sheet, since only film adds pictures.
         played.runUntil([] { return false; }, 60);
         played.draw(LongBoard::path());
         film(180, 3);
     }},
    {"praise", -1, // a match of 25, more than a third of it worth 100 points and more
     [](PlayedBoard& played, const auto& film) {
         played.runUntilReady();
         CellList path;
         // Rows hold nine cells: 27 to 35, back from 44 to 36, then 45 to 51, which makes 9 + 9 +
         // 7 = 25. The middle row runs backwards so that 35 is followed by 44 right below it, and
         // 36 by 45.
         for (int column = 0; column < 9; ++column)
             path.add(27 + column);
         for (int column = 8; column >= 0; --column)
             path.add(36 + column);
         for (int column = 0; column < 7; ++column)
             path.add(45 + column);
         // The whole path becomes one colour, whatever the layout had there. This writes to the
         // logic directly, so mCells has to be refreshed before the path is drawn.
         for (const int cell : path)
             played.board->game().mBoardLogic.cell(cell) = {.mColor = BoardConstants::COLOR_RED};
         played.board->mCells->refresh();
         played.draw(path);
         film(360, 6);
     }},
    {"aim", PowerController::TYPE_BOMB_0 + 2, // what the power would take: from the third berry on
     [](PlayedBoard& played, const auto& film) {
         played.runUntilReady();
         played.board->forceChargePower();
         // Keeps a single picture, as only frame 0 of these 60 divides by 60. The 30 frames for
         // each cell below give two.
         film(60, 60);
         for (const int cell : {36, 37, 38, 39}) {
             played.board->touchCell(cell == 36 ? TouchPhase::Began : TouchPhase::Moved, cell);
             film(30, 15);
         }
     }},
    {"painter", PowerController::TYPE_PAINTER_0 + 2,
     [](PlayedBoard& played, const auto& film) {
         played.runUntilReady();
         played.board->forceChargePower();
         played.runUntil([] { return false; }, 60);
         played.draw({36, 37, 38, 39, 40});
         film(180, 4);
     }},
    {"outline", PowerController::TYPE_BOMB_0 + 2, // the power comes while the path is drawn, and the window grows
     [](PlayedBoard& played, const auto& film) {
         played.runUntilReady();
         for (const int cell : {36, 37, 38, 39})
             played.board->touchCell(cell == 36 ? TouchPhase::Began : TouchPhase::Moved, cell);
         film(8, 4);
         // The window gets 128 wider and the stage moves by half of that, which keeps it in the
         // middle. fitWindow has to come after both. They are static, so they are set back at the
         // end, or the scenes that follow would run with the wider window.
         Config::sGameWidthScreen += 128;
         Config::sStageOffsetX += 64;
         played.board->fitWindow();
         played.board->forceChargePower();
         film(40, 4);
         Config::sGameWidthScreen -= 128;
         Config::sStageOffsetX -= 64;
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
         // What comes before the counting is run without film. The sheet then holds 72 pictures,
         // 1080 frames at every 15th.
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
        // Reset before the board is built, so that a scene starts from the same random numbers
        // whether it runs alone or after others.
        KSUtils::SEEDED_RAND.resetSeed(7);
        PlayedBoard played(PlayedBoard::levelOf(LongBoard::layout(), {.mNumTurns = 8}), scene.power);
        PlainHud hud;
        played.board->initHud(create<Container>(), hud);
        played.board->startGame();
        Sheet sheet;
        int frame = 0;
        scene.play(played, [&](int frames, int every) {
            for (int i = 0; i < frames; ++i) {
                // Counts from 1 over all film calls of the scene, without the frames that runUntil
                // passes. In "path", with four frames to a cell, FRAME 6 is the second frame of
                // the second cell.
                if (argc > 4 && ++frame == std::atoi(argv[4]))
                    std::ofstream(std::string(argv[2]) + "/" + scene.name + ".png", std::ios::binary)
                        << writePng(picture(played, assets.window->renderer()));
                // Taken before the step, so the first picture of a call shows the board as the
                // scene has just left it.
                if (i % every == 0)
                    sheet.add(picture(played, assets.window->renderer()));
                played.frame();
            }
        });
        sheet.save(std::string(argv[2]) + "/" + scene.name);
    }
}
