/*
 * Loads a skeleton and works out its pose at a given time. read unpacks the file unless it begins
 * as plain JSON, parses it and lets SkeletonReader fill the lists; a runtime error thrown there
 * becomes null and an error text. Afterwards pose lays the curves of a track over the rest pose of
 * a rig.
 */
#include "scene/skeleton/SkeletonData.h"

#include "base/Json.h"
#include "scene/skeleton/SkeletonReader.h"

#include <algorithm>
#include <stdexcept>
#include <zlib.h>

namespace {

// Empty when it is damaged.
std::string inflated(std::string_view file)
{
    constexpr std::size_t MOST = 64 << 20; // no file of ours comes near
    // The size of the unpacked text isn't known beforehand. A file of 100 bytes gets room for
    // 2624, then for 10496, and so on up to MOST.
    std::string text(std::min(file.size() * 16 + 1024, MOST), '\0');
    for (;;) {
        uLongf size = text.size();
        const int result = uncompress(reinterpret_cast<Bytef*>(text.data()), &size,
                                      reinterpret_cast<const Bytef*>(file.data()), file.size());
        if (result != Z_BUF_ERROR || text.size() == MOST) {
            text.resize(result == Z_OK ? size : 0);
            return text;
        }
        text.resize(std::min(text.size() * 4, MOST));
    }
}

} // namespace

Ref<SkeletonData> SkeletonData::read(std::string_view file, std::string* error)
{
    const std::string text = file.starts_with('{') ? std::string(file) : inflated(file);
    const std::optional<Value> document = readJson(text, error);
    if (!document)
        return nullptr;
    try {
        const auto data = create<SkeletonData>();
        SkeletonReader(*data).read(*document);
        return data;
    } catch (const std::runtime_error& wrong) {
        if (error)
            *error = wrong.what();
        return nullptr;
    }
}

const SkeletonData::Animation* SkeletonData::find(std::string_view animation) const
{
    const auto found = std::ranges::find(mAnimations, animation, &Animation::name);
    return found == mAnimations.end() ? nullptr : &*found;
}

double SkeletonData::Curve::at(double time) const
{
    // Needs at least one key, and the keys in order of time. The key found lies strictly later
    // than the time, so the span divided by below is above 0.
    const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (next == keys.begin())
        return next->value;
    const Key& last = *std::prev(next);
    if (next == keys.end())
        return last.value;
    return last.value + (next->value - last.value) * next->ease((time - last.time) / (next->time - last.time));
}

void SkeletonData::pose(const Animation& animation, double time, Pose& out) const
{
    // Shifts and turns are added to the rest, and scales multiply it: an x of 10 at size 0.6 moves
    // by 6. Alpha and picture replace it.
    out = rig(animation).rest;
    for (const Curve& curve : track(animation).curves) {
        double& value = out[static_cast<std::size_t>(curve.slot)][curve.channel];
        const double now = curve.at(time);
        switch (curve.channel) {
        case X:
        case Y:
            value += now * animation.size;
            break;
        case ROTATION:
            value += now;
            break;
        case SCALE_X:
        case SCALE_Y:
            value *= now;
            break;
        default:
            value = now;
        }
    }
}
