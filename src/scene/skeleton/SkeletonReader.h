// Turns the names in a skeleton's document into places in its lists.
#pragma once

#include "base/Value.h"
#include "scene/skeleton/SkeletonData.h"

class SkeletonReader {
public:
    explicit SkeletonReader(SkeletonData& data) : mData(data) {}
    void read(const Value& document); // throws what is wrong

private:
    using Part = SkeletonData::Part;
    using Rig = SkeletonData::Rig;
    using Track = SkeletonData::Track;

    int slot(std::string_view name);
    int picture(std::string_view name);
    Rig readRig(std::string_view name, const Value& parts);
    void placeAfterParents(Rig& rig, int part, int depth) const;
    Track readTrack(std::string_view name, const Value& track);
    void readCurve(const Value& curve, Track& track);

    SkeletonData& mData;
    std::vector<std::string> mSlots{"root"};
    std::vector<std::string> mPictures{""}; // the first is none, and that of a part alone in its slot
};
