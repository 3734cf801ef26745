/*
 * Makes, moves and draws the particles of one effect. Each step moves the living ones, removes
 * those whose life is over, adds new ones and then tells the end once, when nothing is emitted or
 * alive any more. What varies is picked when a particle is made and kept in it, while gravity,
 * drag, hold and fadeIn are read from the definition as they are needed. render turns each
 * particle into four corners and two triangles and draws them all in one call.
 */
#include "scene/particles/ParticleSystem.h"

#include <algorithm>
#include <array>

namespace {

// 10 with a variance of 2 gives 8 to 12. Without a variance no random number is drawn.
double pick(const Varied& varied)
{
    return varied.variance == 0 ? varied.value
                                : varied.value + varied.variance * ParticleSystem::sChance.between(-1, 1);
}

ParticleColor pick(const VariedColor& varied)
{
    // Each channel is picked by itself, so a variance can change the hue too. 0.9 with a variance
    // of 0.3 could reach 1.2, hence the clamp.
    const auto channel = [&](double ParticleColor::*each) {
        return std::clamp(pick(Varied{varied.value.*each, varied.variance.*each}), 0.0, 1.0);
    };
    return {channel(&ParticleColor::red), channel(&ParticleColor::green), channel(&ParticleColor::blue),
            channel(&ParticleColor::alpha)};
}

// Alpha is left at 0 because render hands over the strength separately.
std::uint32_t mix(const ParticleColor& from, const ParticleColor& to, double share)
{
    return ParticleColor{std::lerp(from.red, to.red, share), std::lerp(from.green, to.green, share),
                         std::lerp(from.blue, to.blue, share), 0}
        .argb();
}

Point onCircle(double angle, double radius) { return {std::cos(angle) * radius, std::sin(angle) * radius}; }

} // namespace

ParticleSystem::ParticleSystem(const ParticleDef& definition, Ref<Texture> texture)
    : def(definition), mTexture(std::move(texture))
{
    touchable = false;
    if (def.additive)
        blend = Blend::Add;
}

void ParticleSystem::start(double seconds)
{
    mEmissionTime = seconds;
    mDue = 1; // the first one comes at once
    // Arms a single COMPLETE; starting again before the end doesn't bring a second one.
    mTellsEnd = true;
}

void ParticleSystem::stop(bool clear)
{
    // Without clear, the living particles run out their lives. COMPLETE isn't sent from here but
    // by a later advanceTime.
    mEmissionTime = 0;
    if (clear)
        mParticles.clear();
}

void ParticleSystem::advanceTime(double seconds)
{
    if (seconds <= 0)
        return;
    // Before emit, which moves the new particles by their own part of the step; the other way
    // round they would move twice.
    for (Particle& particle : mParticles)
        move(particle, seconds);
    std::erase_if(mParticles, [](const Particle& particle) { return particle.age >= particle.life; });
    emit(seconds);
    if (mTellsEnd && !isEmitting() && mParticles.empty()) {
        // Cleared before the event, so that a listener can call start and arm it again.
        mTellsEnd = false;
        dispatchEventWith(COMPLETE);
    }
}

void ParticleSystem::emit(double seconds)
{
    if (!isEmitting())
        return;
    // With 0.04 seconds of emission left, a step of 0.1 brings particles for 0.04 only.
    const double emitting = std::min(seconds, mEmissionTime);
    if (mEmissionTime != ENDLESS)
        mEmissionTime -= emitting;

    // Each gets the part of the step that it has already lived, so that a stream stays even when frames are long.
    const double most = std::clamp(def.maxNumParticles, 0, ParticleDef::MOST);
    // The fraction is carried over: 100 a second and steps of 0.016 add 1.6 each, so from 0 one
    // comes and 0.6 stays, then 2.2 gives two.
    mDue += emitting * std::max(0.0, def.emissionRate);
    const double coming = std::min(std::floor(mDue), most);
    // The whole part goes even when the limit held particles back, so a full system saves up no
    // burst for later.
    mDue -= std::floor(mDue);
    for (double i = 0; i < coming && numParticles() < most; ++i) {
        Particle particle = newParticle();
        // Four particles in a step of 0.1, all of it emitting, start with ages of 0.075, 0.05,
        // 0.025 and 0. If emission ended within the step, the time after it is added to each.
        move(particle, seconds - emitting * (i + 1) / coming);
        if (particle.age < particle.life)
            mParticles.push_back(particle);
    }
}

ParticleSystem::Particle ParticleSystem::newParticle() const
{
    Particle particle{};
    // Never 0, as the life is a divisor below and in render.
    particle.life = std::max(pick(def.lifespan), 0.01);

    // Where the emitter is now; the particle keeps this centre even if the emitter moves on.
    particle.origin = {emitterX, emitterY};
    particle.position = particle.origin + Point{pick(def.emitterX), pick(def.emitterY)};
    particle.angle = pick(def.emitAngle);
    particle.speed = onCircle(particle.angle, pick(def.speed));
    particle.radial = pick(def.radialAcceleration);
    particle.tangential = pick(def.tangentialAcceleration);
    particle.turn = pick(def.rotatePerSecond);
    particle.radius = pick(def.maxRadius);
    // Change of the radius per second, reaching the end radius as life ends: from 100 to 0 in 2
    // seconds is -50.
    particle.shrink = (pick(def.minRadius) - particle.radius) / particle.life;

    particle.startSize = std::max(0.0, pick(def.startSize));
    particle.endSize = std::max(0.0, pick(def.endSize));
    particle.startRotation = pick(def.startRotation);
    particle.endRotation = pick(def.endRotation);
    particle.startColor = pick(def.startColor);
    particle.endColor = pick(def.endColor);
    return particle;
}

void ParticleSystem::move(Particle& particle, double seconds) const
{
    particle.age += seconds;
    if (def.radial) {
        particle.angle += particle.turn * seconds;
        particle.radius += particle.shrink * seconds;
        particle.position = particle.origin + onCircle(particle.angle, particle.radius);
    } else {
        Point pull{def.gravityX, def.gravityY};
        const Point out = particle.position - particle.origin;
        // Too near the origin there is no usable direction to divide by. The second vector is the
        // first turned by a quarter, for the pull across.
        if (const double distance = out.length(); distance > 0.01)
            pull = pull + out * (particle.radial / distance) + Point{-out.y, out.x} * (particle.tangential / distance);
        // For a drag of 0 or more this factor stays above 0 however long the step is: a drag of 2
        // over 1 second leaves a third, where 1 - 2 would throw the particle back.
        particle.speed = (particle.speed + pull * seconds) * (1 / (1 + def.drag * seconds));
        particle.position = particle.position + particle.speed * seconds;
    }
}

Rectangle ParticleSystem::area(const Matrix& matrix) const
{
    // Just the system's own origin, without a size; the particles don't count.
    const Point place = matrix.apply(Point());
    return {place.x, place.y, 0, 0};
}

void ParticleSystem::render(Painter& painter)
{
    if (!mTexture || mTexture->width() <= 0 || mParticles.empty())
        return;
    const Rectangle &uv = mTexture->uv(), &content = mTexture->content();
    // Corners are measured from the middle of the whole texture, so a particle turns about that
    // point even when the content lies off centre.
    const Point middle{mTexture->width() / 2, mTexture->height() / 2};
    const std::array<Point, 4> corners = {
        Point{content.x, content.y} - middle, Point{content.right(), content.y} - middle,
        Point{content.x, content.bottom()} - middle, Point{content.right(), content.bottom()} - middle};
    const std::array<Point, 4> uvs = {Point{uv.x, uv.y}, Point{uv.right(), uv.y}, Point{uv.x, uv.bottom()},
                                      Point{uv.right(), uv.bottom()}};

    mCorners.clear();
    for (const Particle& particle : mParticles) {
        const double lived = particle.age / particle.life;
        // With a hold of 0.5, a particle at 0.75 of its life has changed by half. A hold of 1
        // never divides by 0, since what is kept has lived less than 1.
        const double changed = lived > def.hold ? (lived - def.hold) / (1 - def.hold) : 0;
        // A fadeIn of 0 takes the other branch, so there is no division by 0.
        const double appeared = lived < def.fadeIn ? lived / def.fadeIn : 1;
        const double strength = std::lerp(particle.startColor.alpha, particle.endColor.alpha, changed) * appeared;
        // Tint and rotation follow the whole life; size and strength wait for the hold.
        const std::uint32_t tint = mix(particle.startColor, particle.endColor, lived);
        const double size = std::lerp(particle.startSize, particle.endSize, changed);
        // Rotation and scale in one vector: its length is the scale, 0.5 for a size of 20 and a
        // texture 40 wide. Multiplying a corner by it as below turns and scales at once, and the
        // height keeps its proportion.
        const Point across =
            onCircle(std::lerp(particle.startRotation, particle.endRotation, lived), size / mTexture->width());
        for (std::size_t i = 0; i < 4; ++i)
            mCorners.push_back({particle.position
                                    + Point{corners[i].x * across.x - corners[i].y * across.y,
                                            corners[i].x * across.y + corners[i].y * across.x},
                                uvs[i], tint, strength});
    }
    // The indices follow a fixed pattern, so they are kept between frames and only added to. With
    // 12 there for two particles, five particles go on from corner 8.
    for (int first = static_cast<int>(mIndices.size()) / 6 * 4; first < static_cast<int>(mCorners.size()); first += 4)
        for (const int corner : {0, 1, 2, 1, 3, 2})
            mIndices.push_back(first + corner);
    // The list may be longer than this frame needs, so just six indices per particle are handed
    // over.
    painter.drawTriangles(mCorners, std::span(mIndices).first(mParticles.size() * 6), mTexture->picture());
}
