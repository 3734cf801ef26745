/*
 * Checks that particle definitions can be written and read again, and counts the particles that a
 * system keeps alive as time is moved by hand. The systems have no texture, since only their
 * numbers and events matter here. The last test lets a listener restart and then release the
 * system that is calling it, as game code may do.
 */
#include "scene/motion/Juggler.h"
#include "scene/particles/ParticleSystem.h"

#include <gtest/gtest.h>

#include <numbers>

TEST(Particles, DefinitionsSurviveTheirFile)
{
    ParticleDef def;
    def.emitAngle = {std::numbers::pi / 2, std::numbers::pi};
    def.startColor = {ParticleColor::argb(0x80FF8000), ParticleColor::argb(0x00102030)};
    def.radial = true;
    def.maxNumParticles = 7;
    const auto copy = ParticleDef::read(def.write());
    ASSERT_TRUE(copy);
    // Comparing the written texts covers every field that write puts out, not just those set
    // above.
    EXPECT_EQ(copy->write(), def.write());
    EXPECT_NEAR(copy->emitAngle.variance, std::numbers::pi, 1e-9);
    EXPECT_EQ(copy->startColor.value.argb(), 0x80FF8000u);

    const auto wild =
        ParticleDef::read(R"(<particles><maxNumParticles value="1e30"/><lifespan value="nan"/></particles>)");
    ASSERT_TRUE(wild);
    // Numbers out of range are cut to the limit, and one that is no number gives way to a usable
    // value; neither makes the file invalid.
    EXPECT_EQ(wild->maxNumParticles, ParticleDef::MOST);
    EXPECT_EQ(wild->lifespan.value, 1);
    std::string error;
    EXPECT_FALSE(ParticleDef::read("<particles>", &error));
    EXPECT_FALSE(error.empty());
}

TEST(Particles, EmitForTheirTimeWithinTheirCap)
{
    ParticleDef def;
    def.emissionRate = 100;
    def.maxNumParticles = 15;
    def.lifespan = {0.5, 0.1};
    const auto system = create<ParticleSystem>(def, nullptr);
    system->start(0.1);
    EXPECT_EQ(system->numParticles(), 0);
    system->advanceTime(0.05);
    // One particle every 0.01 seconds, the first at once: 0, 0.01 and so on to 0.05 makes 6.
    EXPECT_EQ(system->numParticles(), 6);
    system->advanceTime(0.2);
    // Emission ends at 0.1, after 11 particles, though the step goes on to 0.25. None is gone yet,
    // as the shortest life is 0.4.
    EXPECT_EQ(system->numParticles(), 11);
    EXPECT_FALSE(system->isEmitting());
    system->advanceTime(1);
    EXPECT_EQ(system->numParticles(), 0);

    system->start();
    int most = 0;
    for (int i = 0; i < 200; ++i) {
        // One step of an hour among the short ones must neither exceed the cap nor end a system
        // that was started without a duration. About 50 particles would be alive without the cap
        // of 15.
        system->advanceTime(i == 100 ? 3600 : 0.016);
        most = std::max(most, system->numParticles());
    }
    EXPECT_TRUE(system->isEmitting());
    EXPECT_EQ(most, 15);
}

TEST(Particles, ListenersRestartAndReleaseTheSystemThatTellsThem)
{
    ParticleDef def;
    def.lifespan = {0.1, 0};
    const auto juggler = create<Juggler>();
    auto system = create<ParticleSystem>(def, nullptr);
    juggler->add(system);
    int ends = 0;
    system->addEventListener(ParticleSystem::COMPLETE, Listener([&](Event&) {
                                 if (++ends == 1) {
                                     system->start(0.1);
                                 } else {
                                     system->dispose();
                                     // Drops the test's own reference while the system is still
                                     // telling its listeners.
                                     system.reset();
                                 }
                             }));
    system->start(0.1);
    // 1.6 seconds leave room for both rounds of about 0.2 and for many steps after the release, in
    // which no third end may be told.
    for (int i = 0; i < 100; ++i)
        juggler->advanceTime(0.016);
    EXPECT_EQ(ends, 2);
    EXPECT_FALSE(system);
}
