// What surrounds the instruments: each effect takes one signal and answers with two, left and right.
#pragma once

#include "Synth.h"

struct Stereo {
    Samples left, right;

    explicit Stereo(std::size_t length = 0) : left(length), right(length) {}
    std::size_t size() const { return left.size(); }
};

// Comes back from the left first, then from the right, and so on.
Stereo echo(const Samples& input, double seconds, double feedback);

// A reverberation that dies away within the seconds. A signal comes back as loud as it went in.
Stereo room(const Samples& input, double seconds);
