// Throws out many small pictures that fly, turn, change their colour and die. Add it to a juggler and start it.
#pragma once

#include "platform/Random.h"
#include "scene/DisplayObject.h"
#include "scene/motion/IAnimatable.h"
#include "scene/particles/ParticleDef.h"

#include <limits>

class ParticleSystem : public DisplayObject, public IAnimatable {
public:
    static constexpr auto COMPLETE = "complete"; // nothing more comes, and the last particle has died
    static constexpr double ENDLESS = std::numeric_limits<double>::max();

    ParticleSystem(const ParticleDef& definition, Ref<Texture> texture);

    // Its own copy of the definition: what changes here holds for the particles to come.
    ParticleDef def;
    // Where the next particles begin, in own units. Those that fly stay on their way when it moves.
    double emitterX = 0, emitterY = 0;

    const Ref<Texture>& texture() const { return mTexture; }
    void setTexture(Ref<Texture> texture) { mTexture = std::move(texture); }

    void start(double seconds = ENDLESS); // emits for that long from now on
    void stop(bool clear = false);        // the particles that fly live on, or go at once
    bool isEmitting() const { return mEmissionTime > 0; }
    int numParticles() const { return static_cast<int>(mParticles.size()); }

    void advanceTime(double seconds) override;

    Rectangle area(const Matrix& matrix) const override; // only its own point: nobody measures or touches sparks

    // Chance for looks alone, shared by all systems.
    static inline Random sChance;

protected:
    void render(Painter& painter) override;

private:
    struct Particle {
        double age, life;
        Point position, speed;
        Point origin;                       // where the emitter was
        double radial, tangential;          // accelerations
        double angle, turn, radius, shrink; // on a circle, the last two a second
        double startSize, endSize, startRotation, endRotation;
        ParticleColor startColor, endColor;
    };

    void emit(double seconds);
    Particle newParticle() const;
    void move(Particle& particle, double seconds) const;

    Ref<Texture> mTexture;
    std::vector<Particle> mParticles;
    double mEmissionTime = 0; // left
    double mDue = 0;          // particles that should have come by now
    bool mTellsEnd = false;
    std::vector<Painter::Corner> mCorners;
    std::vector<int> mIndices;
};
