// How loud people hear a sound, in LUFS (ITU-R BS.1770).
#pragma once

#include "Effects.h"

struct Loudness {
    double loudest = 0; // of any 400 ms: what counts for an effect
    double overall = 0; // without the pauses: what counts for music
};

Loudness measureLoudness(const Stereo& sound);
