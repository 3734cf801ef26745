// A sound or a tune as its author wrote it; art/sound/README.md tells how.
#pragma once

#include <filesystem>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

// One of the waves that add up to an instrument.
struct Layer {
    enum class Kind { Sine, Harmonics, Noise };

    Kind kind = Kind::Sine;
    double hz = 0; // 0: the note's pitch
    double times = 1;
    double bend = 0, bendTime = 1;
    double vibratoCents = 0, vibratoRate = 0;
    double fmRatio = 0, fmIndex = 0, fmTime = 1;
    double harmonics = 8, tilt = 1, damp = 0;
    double width = 1000;
    double attack = .002, decay = .2, sustain = 0, release = .05;
    double lowRingsLonger = 0;
    double volume = 1, velocityPower = 1, pan = 0, delay = 0;
};
using Instrument = std::vector<Layer>;

struct Note {
    double at = 0;
    double beats = 1;
    double velocity = .8;
    std::vector<double> pitches; // Hz; several make a chord
};

struct Track {
    Instrument instrument;
    double volume = 1, pan = 0, room = 0, echo = 0, strum = 0;
    std::vector<Note> notes;
};

struct Score {
    double tempo = 60;
    double loop = 0; // beats; 0: an effect, which ends after `end` seconds
    double end = 0;
    double gain = 0;     // dB
    double loudness = 0; // LUFS: the level that the sound must not exceed
    double swing = 0, loose = 0;
    double roomTime = 0;
    double echoBeats = 0, echoFeedback = 0;
    std::map<std::string, Instrument, std::less<>> instruments;
    std::vector<Track> tracks;                // none: the file is a bank of instruments
    std::vector<std::filesystem::path> files; // this one and those that it uses

    bool isLoop() const { return loop > 0; }
};

// Says where the mistake is: "reward.txt:7: ..."
struct ScoreError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

Score readScore(const std::filesystem::path& path);
