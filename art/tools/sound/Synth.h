// The waves of a note.
#pragma once

#include "Score.h"

#include <cstdint>
#include <vector>

constexpr int SAMPLE_RATE = 44100;

using Samples = std::vector<double>;

// Always the same value between -1 and 1 for the same number.
double hashNoise(std::uint32_t number);

// One layer of an instrument playing one note. Noise differs by its seed.
Samples playLayer(const Layer& layer, double noteHz, double seconds, double velocity, std::uint32_t seed);
