// What it costs to move things: a busy board's tweens and clips, a volley of fireworks, the figures of a screen.
#include "Allocations.h"
#include "Figure.h"
#include "framework/graphics/GameSprite.h"
#include "scene/Quad.h"
#include "scene/Stage.h"
#include "scene/motion/Juggler.h"
#include "scene/particles/ParticleSystem.h"
#include "scene/skeleton/Armature.h"

#include <chrono>

namespace {

constexpr double FRAME = 1.0 / 60;

Ref<Texture> makeTexture()
{
    const auto picture = std::make_shared<GpuTexture>();
    // Only a size is set and no pixels, which is enough for the SilentRenderer that measure draws
    // with.
    picture->width = picture->height = 64;
    return create<Texture>(picture);
}

// Steps and draws the stage in the steady state that the first second leads to.
void measure(const char* name, double goal, Juggler& juggler, Stage& stage)
{
    // At 60 frames a second, the first second goes unmeasured and the next five are measured.
    constexpr int WARM = 60, FRAMES = 300;
    SilentRenderer renderer;
    double took = 0;
    long allocations = 0;
    for (int i = 0; i < WARM + FRAMES; ++i) {
        const long before = sAllocations;
        const auto start = std::chrono::steady_clock::now();
        juggler.advanceTime(FRAME);
        stage.drawFrame(renderer);
        // The early frames run in full but count for nothing, so what is set up once stays out of
        // both means.
        if (i >= WARM) {
            took += std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
            allocations += sAllocations - before;
        }
    }
    atMost(name, took / FRAMES, "ms/frame", goal);
    // Without the cast, whole-number division would turn 299 allocations in 300 frames into 0 and
    // meet the goal. With it, a single one gives 0.0033 and exceeds it.
    atMost("  allocations in a steady frame", static_cast<double>(allocations) / FRAMES, "", 0);
}

void measureTweensAndClips()
{
    const auto stage = create<Stage>();
    const auto juggler = create<Juggler>();
    // All the clips share these three textures.
    const GameSprite::Frames frames = {makeTexture(), makeTexture(), makeTexture()};
    for (int i = 0; i < 500; ++i) {
        const auto clip = stage->addChild(create<GameSprite>(frames, 30, Listener(), GameSprite::ANIM_STATE_LOOP));
        // The juggler moves the clip on in time and the stage draws it, so it has to be in both.
        juggler->add(clip);
        const auto tween = juggler->tween(clip, 0.5, {{"x", 100}, {"y", 200}, {"alpha", 0.5}}, "easeOutBack");
        tween->repeatCount = 0;
        tween->reverse = true;
    }
    measure("500 clips, each with a tween of three numbers", 1, *juggler, *stage);
}

void measureParticles()
{
    const auto stage = create<Stage>();
    const auto juggler = create<Juggler>();
    ParticleDef def;
    // At 200 a second, the cap of 100 can be reached after half a second, within the unmeasured
    // part.
    def.emissionRate = 200;
    def.maxNumParticles = 100;
    def.speed = {300, 100};
    def.emitAngle = {0, 3.14};
    def.endRotation = {0, 6};
    for (int i = 0; i < 30; ++i) {
        const auto system = stage->addChild(create<ParticleSystem>(def, makeTexture()));
        juggler->add(system);
        system->start();
    }
    measure("30 bursts of 100 particles", 2, *juggler, *stage);
}

void measureSkeletons()
{
    // As many parts and curves as a pet has.
    std::string parts, curves;
    for (int i = 0; i < 30; ++i) {
        const std::string id = "part" + std::to_string(i), comma = i ? "," : "";
        // The parents form trees: parts 2 and 3 hang from part0, 4 and 5 from part1, and 29 from
        // part13. Parts 0 and 1 name "part-1", which isn't among the parts, so they stand at the
        // top.
        parts += comma + R"({"id":")" + id + R"(","shown":true,"joint":[1,2],"parent":"part)"
            + std::to_string(i / 2 - 1) + "\"}";
        // The last key has the values of the first, so the track can loop without a jump.
        curves += comma + R"({"part":")" + id
            + R"(","keys":[{"t":0,"r":0,"x":0,"sx":1},{"t":0.5,"r":9,"x":4,"sx":1.1},{"t":1,"r":0,"x":0,"sx":1}]})";
    }
    const auto data = SkeletonData::read(R"({"name":"pet","rigs":{"pet":[)" + parts
                                         + R"(]},"tracks":{"idle":{"length":1,"loop":true,"curves":[)" + curves
                                         + R"(]}},"animations":{"idle":{"rig":"pet","track":"idle"}}})");
    // Every part gets a texture of its own, under the region name found in the data once it is
    // read.
    std::map<std::string, Ref<Texture>, std::less<>> textures;
    for (const SkeletonData::Part& part : data->rigs().front().parts)
        textures[part.region] = makeTexture();
    const auto atlas = create<TextureAtlas>(std::move(textures));
    const auto stage = create<Stage>();
    const auto clock = create<Juggler>();
    // The ten share the skeleton data and the atlas, but each has its own display.
    for (int i = 0; i < 10; ++i) {
        const auto armature = create<Armature>(data, atlas);
        armature->gotoAndPlay("idle");
        stage->addChild(armature->display());
        clock->add(armature);
    }
    measure("10 pets of 30 parts", 0.5, *clock, *stage);
}

} // namespace

int main()
{
    measureTweensAndClips();
    measureParticles();
    measureSkeletons();
}
