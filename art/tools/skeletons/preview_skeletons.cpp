// preview_skeletons ASSETS OUT.png SKELETON:ANIMATION ...: plays animations with the game's own player, eight moments
// of each in a row. For instance pet3_Feline:level_up_3.

#include "../RequiredFile.h"
#include "platform/Picture.h"
#include "platform/Window.h"
#include "scene/Quad.h"
#include "scene/Stage.h"
#include "scene/skeleton/Armature.h"

#include <fstream>
#include <iostream>
#include <stdexcept>

namespace {

// A cell is 320 by 362 pixels, so a sheet is 8 * 320 = 2560 wide and 362 high for each animation.
constexpr int WIDTH = 320, HEIGHT = 362, FOOT = 340, MOMENTS = 8;

// Loads one skeleton with its atlas and puts eight armatures side by side, each halted at its own
// moment. Nothing is drawn yet.
void addRow(Stage& stage, int row, const std::string& assets, const std::string& wanted, Renderer& renderer)
{
    // Splits at the first colon. Without one, find gives npos and npos + 1 is 0, so both names
    // become the whole text.
    const std::string skeleton = wanted.substr(0, wanted.find(':')), animation = wanted.substr(wanted.find(':') + 1);
    const std::string atlasPath = assets + "/640x960/atlas/640x960/anims/" + skeleton;
    std::optional<Pixels> pixels = readPicture(requiredFile(atlasPath + ".pix"));
    std::string error;
    const auto data = SkeletonData::read(requiredFile(assets + "/data/anims_" + skeleton + ".dat"), &error);
    if (!pixels || !data)
        throw std::runtime_error(skeleton + ": " + error);
    const auto atlas = TextureAtlas::read(renderer.createTexture(std::move(*pixels)), requiredFile(atlasPath + ".xml"));
    static std::vector<Ref<Armature>> armatures; // they must live until the stage is drawn
    for (int i = 0; i < MOMENTS; ++i) {
        const auto cell = stage.addChild(create<Container>());
        cell->setPosition(i * WIDTH, row * HEIGHT);
        // Keeps a wide movement out of the neighbouring cells.
        cell->clip = Rectangle{0, 0, WIDTH, HEIGHT};
        // The shade changes with each step along or down, as on a chessboard, so that the cells
        // can be told apart.
        cell->addChild(create<Quad>(WIDTH, HEIGHT, (row + i) % 2 ? 0x88A976 : 0x8FB07C));
        const auto armature = armatures.emplace_back(create<Armature>(data, atlas));
        if (!armature->gotoAndPlay(animation))
            throw std::runtime_error(skeleton + " has no animation " + animation);
        // A loop ends where it begins, so its moments are eighths: of 800, they are 0, 100 to 700.
        // Other animations are cut in sevenths, so that the last cell shows the very end: of 700,
        // they are 0, 100 to 700.
        armature->setCurrentTime(armature->totalTime() * i
                                 / (data->track(*data->find(animation)).loops ? MOMENTS : MOMENTS - 1));
        armature->advanceTime(0);
        // A figure that reaches less than 60 below its origin is taken to stand on it, and its
        // origin goes to height 340. Otherwise the origin goes to the middle of the cell, at 181.
        const bool standsOnFeet = armature->display()->area(Matrix()).bottom() < 60;
        cell->addChild(armature->display())->setPosition(WIDTH / 2, standsOnFeet ? FOOT : HEIGHT / 2);
    }
}

} // namespace

int main(int count, char** arguments)
try {
    if (count < 4) {
        std::cerr << "preview_skeletons ASSETS OUT.png SKELETON:ANIMATION ...\n";
        return 2;
    }
    // Every argument from the fourth on is a row; the check above makes sure that there is one.
    const int rows = count - 3, width = WIDTH * MOMENTS, height = HEIGHT * rows;
    const Ref<Window> window = Window::open({Window::Options::Kind::OffScreen, "", width, height});
    if (!window)
        throw std::runtime_error("nothing to draw with");
    const auto stage = create<Stage>();
    // The view is as large as the picture, so one unit of the stage is one pixel.
    stage->setView(width, height, {0, 0, width, height});
    for (int row = 0; row < rows; ++row)
        addRow(*stage, row, arguments[1], arguments[row + 3], window->renderer());
    window->renderer().begin(0);
    stage->drawFrame(window->renderer());
    std::ofstream(arguments[2], std::ios::binary) << writePng(window->renderer().capture());
    return 0;
} catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
}
