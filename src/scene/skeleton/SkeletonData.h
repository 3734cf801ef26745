// A jointed figure: its parts, and the tracks that move them. Shared by all armatures built of it.
#pragma once

#include "base/Object.h"
#include "scene/Geometry.h"

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class SkeletonData : public Object {
public:
    // The file is a JSON document, usually compressed with zlib:
    //     {"name": "cat",
    //      "rigs": {"cat_1": [{"id": "tail", "parent": "body", "joint": [-21, -12], "shown": true}, ...], ...},
    //      "tracks": {"idle": {"length": 2.4, "loop": true, "events": [{"t": 1, "name": "purr"}],
    //                          "curves": [{"part": "tail", "keys": [{"t": 0, "r": 0}, {"t": 0.5, "r": 9, "ease":
    //                          "out"}]}]}},
    //      "animations": {"idle_1": {"rig": "cat_1", "track": "idle", "size": 0.6}}}
    // A rig lists its parts from back to front. Of the parts that share a "slot", keys choose one by "show". None when
    // the file can't be read; the error says why.
    static Ref<SkeletonData> read(std::string_view file, std::string* error = nullptr);

    // What a track changes of a slot, from how the drawing shows it. Radians and design units.
    enum Channel : std::uint8_t { X, Y, ROTATION, SCALE_X, SCALE_Y, ALPHA, PICTURE, CHANNELS };
    using SlotPose = std::array<double, CHANNELS>;
    using Pose = std::vector<SlotPose>; // of all slots; the first is the root, which moves the whole figure

    enum class Layer : std::uint8_t {
        Figure,
        Ground, // only follows the figure sideways
        Air     // follows its place, not its turns and stretches
    };
    struct Part {
        std::string region; // in the atlas: "cat_1/tail"
        int slot = 0;
        int picture = 0; // shown while the slot's PICTURE is this one
        int parent = -1; // a part of the same rig, or none
        Layer layer = Layer::Figure;
        Point joint;
    };
    struct Rig {
        std::string name;
        std::vector<Part> parts; // from back to front
        std::vector<int> order;  // the same, parents first
        Pose rest;
    };

    using Ease = double (*)(double);
    struct Key {
        double time, value;
        Ease ease; // of the way to this key
    };
    struct Curve {
        int slot;
        Channel channel;
        std::vector<Key> keys;

        double at(double time) const;
    };
    struct Event {
        double time;
        std::string name;
    };
    struct Track {
        std::string name;
        double length = 0;
        bool loops = false;
        std::vector<Event> events; // by time
        std::vector<Curve> curves;
    };
    // One rig moved by one track.
    struct Animation {
        std::string name;
        int rig = 0, track = 0;
        double size = 1; // of its shifts
    };

    const std::string& name() const { return mName; }
    const std::vector<Rig>& rigs() const { return mRigs; }
    const std::vector<Animation>& animations() const { return mAnimations; }
    const Animation* find(std::string_view animation) const;
    const Rig& rig(const Animation& animation) const { return mRigs[static_cast<std::size_t>(animation.rig)]; }
    const Track& track(const Animation& animation) const { return mTracks[static_cast<std::size_t>(animation.track)]; }
    int shadowSlot() const { return mShadowSlot; } // a shadow shrinks when the figure leaves the ground

    void pose(const Animation& animation, double time, Pose& out) const;

private:
    friend class SkeletonReader;

    std::string mName;
    std::vector<Rig> mRigs;
    std::vector<Track> mTracks;
    std::vector<Animation> mAnimations;
    int mShadowSlot = -1;
};
