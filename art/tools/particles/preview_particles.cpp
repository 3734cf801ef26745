// preview_particles ART ASSETS OUT.png [NAME ...]: draws effects as the game uses them, eight moments of each in a
// row. Save the file, run it again, look.

#include "../RequiredFile.h"
#include "platform/Picture.h"
#include "platform/Window.h"
#include "scene/Quad.h"
#include "scene/Stage.h"
#include "scene/TextureAtlas.h"
#include "scene/particles/ParticleSystem.h"

#include <algorithm>
#include <fstream>
#include <iostream>
#include <map>
#include <numbers>
#include <stdexcept>

namespace {

constexpr double ENDLESS = ParticleSystem::ENDLESS;
// Pixels of a square cell, and cells in a row: the picture is 240 * 8 = 1920 wide.
constexpr int CELL = 240, MOMENTS = 8;
constexpr std::uint32_t BOARD = 0x2F5C63; // most effects are seen on its tiles

// What the game does with an effect: its picture, how long it emits, the time between two moments shown.
struct Use {
    // Also the name of the .pex file, and what the command line chooses by.
    const char* name;
    const char* atlas;
    const char* picture;
    double seconds, between;
    double speed = 0;        // of an emitter that moves, units a second
    std::uint32_t color = 0; // given by the game to start and end, else 0
};
// A name may stand here more than once, for different uses of one effect: "block_burst" on the
// command line draws two rows.
constexpr Use USES[] = {
    {"block_burst", "core", "particle_match", 0.1, 0.08},
    {"block_burst", "core", "particle_match", 0.03, 0.08, 0, 0xFF59FFFB},
    {"bad_block_burst", "core", "particle_bad_block", 0.05, 0.1},
    {"destructable_block_burst", "core", "particle_bad_block2", 0.1, 0.1},
    {"trapped_burst", "core", "particle_trapped", 0.1, 0.1},
    {"bad_block_puff", "core", "particle_smoke_001", 0.05, 0.08},
    {"egg_tl", "core", "egg_particle_1", 1, 0.2},
    {"power_activate", "core", "particle_match", 0.1, 0.07},
    {"portal_in", "core", "particle_round", ENDLESS, 0.25},
    {"portal_out", "core", "particle_round", ENDLESS, 0.25},
    {"small_trail", "core", "particle_round", ENDLESS, 0.06, 500},
    {"large_trail", "core", "particle_round", ENDLESS, 0.06, 500, 0xFFFF50A0},
    {"firework_explosion", "core", "particle_match", 0.1, 0.15, 0, 0xFFFF50A0},
    {"daily_reward", "core", "particle_match", 0.1, 0.2},
    {"food_can_star_burst", "core", "particle_match", 0.1, 0.12},
    {"progress_star_burst", "core", "progress_particle", 0.1, 0.12},
    {"power_suck", "core", "particle_round", 0.75, 0.15},
    {"pet_activation", "core", "particle_round", 0.5, 0.15},
    {"pet_sparkle", "core", "particle_match", ENDLESS, 0.25},
    {"heart_burst", "always_loaded", "heart_particle", 0.1, 0.15},
    {"float_coin_suck", "always_loaded", "gold_particle", 0.5, 0.15},
    {"goldenShower", "always_loaded", "gold_particle", ENDLESS, 0.4},
};

// Takes the path without extension; the page and its description lie side by side under the same
// name.
Ref<TextureAtlas> readAtlas(const std::string& path, Renderer& renderer)
{
    std::optional<Pixels> pixels = readPicture(requiredFile(path + ".pix"));
    if (!pixels)
        throw std::runtime_error(path + ": no picture");
    return TextureAtlas::read(renderer.createTexture(std::move(*pixels)), requiredFile(path + ".xml"));
}

// The effect after this time, in the middle of a cell.
Ref<ParticleSystem> at(const Use& use, const ParticleDef& def, const Ref<Texture>& texture, double time)
{
    // Time advances in steps of one frame, not in one leap to the moment asked for.
    constexpr double FRAME = 1.0 / 60;
    const auto system = create<ParticleSystem>(def, texture);
    // Set before the start, so that no particle is born with the file's colour.
    if (use.color != 0)
        system->def.startColor = system->def.endColor = ParticleColor::argb(use.color);
    // Every cell runs its effect anew from the beginning. The same seed makes the eight runs
    // alike, so that a row shows one course of events, and the next run of the tool can be
    // compared with this one.
    ParticleSystem::sChance.seed(7);
    system->start(use.seconds);
    // Stops at the first frame that reaches the time: for 0.04 seconds it takes three steps, to
    // 0.05.
    for (double now = 0; now < time; now += FRAME) {
        // The emitter runs round a circle of radius 70, and the angle is the way divided by the
        // radius. At 500 units a second that is about 7.1 radians a second, or one round in 0.88
        // seconds.
        const double angle = use.speed * now / 70;
        if (use.speed > 0)
            system->emitterX = 70 * std::cos(angle), system->emitterY = 70 * std::sin(angle);
        system->advanceTime(FRAME);
    }
    return system;
}

// Draws everything as one frame: it picks the uses, opens a window off screen of the size they
// need, loads their atlases, builds a stage with a row for each use and saves what the renderer
// has drawn.
void preview(const std::string& art, const std::string& assets, const char* out, const std::vector<std::string>& names)
{
    std::vector<Use> uses;
    // No names means all uses. The rows keep the order of USES, not that of the command line.
    std::ranges::copy_if(USES, std::back_inserter(uses),
                         [&](const Use& use) { return names.empty() || std::ranges::count(names, use.name) > 0; });
    // Three uses make a picture 720 pixels high.
    const int width = CELL * MOMENTS, height = CELL * static_cast<int>(uses.size());
    const Ref<Window> window = Window::open({Window::Options::Kind::OffScreen, "", width, height});
    if (!window)
        throw std::runtime_error("nothing to draw with");
    Renderer& renderer = window->renderer();
    // operator[] puts an empty Ref in for a new name, so the test below loads an atlas just once,
    // however many uses share it.
    std::map<std::string, Ref<TextureAtlas>> atlases;
    for (const Use& use : uses)
        if (!atlases[use.atlas])
            atlases[use.atlas] = readAtlas(assets + "/640x960/atlas/640x960/" + use.atlas, renderer);
    const auto stage = create<Stage>();
    stage->setView(width, height, {0, 0, width, height});
    for (int row = 0; row < static_cast<int>(uses.size()); ++row) {
        const Use& use = uses[static_cast<std::size_t>(row)];
        std::string error;
        // Read once for a row and shared by its eight cells.
        const auto def = ParticleDef::read(requiredFile(art + "/particles/" + use.name + ".pex"), &error);
        if (!def)
            throw std::runtime_error(std::string(use.name) + ": " + error);
        int most = 0;
        for (int i = 0; i < MOMENTS; ++i) {
            const auto cell = stage->addChild(create<Container>());
            cell->setPosition(i * CELL, row * CELL);
            // Two pixels less than the cell leave a line between neighbours, and particles that
            // fly further don't show in the next cell.
            cell->clip = Rectangle{0, 0, CELL - 2, CELL - 2};
            cell->addChild(create<Quad>(CELL, CELL, BOARD));
            // The moments lie in the middle of their intervals: with 0.08 between them they are
            // 0.04, 0.12 and so on up to 0.6 seconds.
            const auto system =
                cell->addChild(at(use, *def, atlases[use.atlas]->texture(use.picture), (i + 0.5) * use.between));
            system->setPosition(CELL / 2, CELL / 2);
            // The highest count among the eight moments shown; between them there may be more.
            most = std::max(most, system->numParticles());
        }
        std::cout << use.name << ": up to " << most << " particles\n";
    }
    // The order matters: begin the frame, draw the stage into it, and only then capture it.
    renderer.begin(0);
    stage->drawFrame(renderer);
    std::ofstream(out, std::ios::binary) << writePng(renderer.capture());
}

} // namespace

int main(int count, char** arguments)
try {
    // The program's own name counts as one, so 4 means three arguments. Names start at the fifth
    // and may be absent. Wrong use returns 2, a failure 1.
    if (count < 4) {
        std::cerr << "preview_particles ART ASSETS OUT.png [NAME ...]\n";
        return 2;
    }
    preview(arguments[1], arguments[2], arguments[3], {arguments + 4, arguments + count});
    return 0;
} catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
}
