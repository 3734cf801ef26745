// How the particles of one effect are thrown out, move and look. Lengths in design units, times in seconds; angles in
// degrees in the file and in radians here, clockwise from the right.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// A value for each particle anew: up to the variance more or less.
struct Varied {
    double value = 0, variance = 0;
};

struct ParticleColor {
    double red = 1, green = 1, blue = 1, alpha = 1; // 0 to 1

    static ParticleColor argb(std::uint32_t color);
    std::uint32_t argb() const;
};

struct VariedColor {
    ParticleColor value, variance{0, 0, 0, 0};

    VariedColor& operator=(const ParticleColor& color) { return value = color, *this; } // the variance stays
};

struct ParticleDef {
    static constexpr int MOST = 5000; // alive at a time in one system, whatever the file says

    double emissionRate = 100; // particles a second
    int maxNumParticles = 200; // alive at a time
    bool additive = false;     // they add their light to what lies behind; read when a system is made
    Varied lifespan{1, 0};
    Varied emitterX, emitterY; // where they begin, from the emitter

    // Thrown out at an angle, then pulled by gravity and braked; or turning about the emitter on a circle that
    // shrinks or grows.
    Varied emitAngle, speed;
    double gravityX = 0, gravityY = 0; // units a second, each second
    double drag = 0;                   // the share of its speed that a particle loses in a second, at first
    Varied radialAcceleration, tangentialAcceleration; // away from where the emitter was, and across
    bool radial = false;
    Varied maxRadius{100, 0}, minRadius; // at the start and at the end
    Varied rotatePerSecond;              // of the circle

    Varied startSize{20, 0}, endSize{20, 0}; // the picture's width
    Varied startRotation, endRotation;
    VariedColor startColor, endColor;
    double fadeIn = 0; // the share of its life in which a particle appears
    double hold = 0;   // the share for which it keeps its first size and strength; its tint changes from the beginning

    // None when the text can't be read; the error says why. What is missing keeps the values above.
    static std::optional<ParticleDef> read(std::string_view xml, std::string* error = nullptr);
    std::string write() const; // only what differs from the values above
};
