/*
 * Fills a SkeletonData from a parsed document, replacing names by indices so that playing needs no
 * search by name for slots and pictures. Tracks come first, then rigs, and both hand out slot
 * numbers as names turn up; only then can each rest pose get its full length. Animations come last
 * because they look up rigs and tracks that must already be there. What can't be resolved is
 * thrown as a runtime error, which leaves the data half filled.
 */
#include "scene/skeleton/SkeletonReader.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

namespace {

constexpr double DEGREE = std::numbers::pi / 180;

// The names of the channels in a key.
struct ChannelRow {
    const char* name;
    SkeletonData::Channel channel;
    double unit;
};
constexpr ChannelRow CHANNELS[] = {
    {"x", SkeletonData::X, 1},          {"y", SkeletonData::Y, 1},        {"r", SkeletonData::ROTATION, DEGREE},
    {"sx", SkeletonData::SCALE_X, 1},   {"sy", SkeletonData::SCALE_Y, 1}, {"a", SkeletonData::ALPHA, 1},
    {"show", SkeletonData::PICTURE, 1},
};

// None of the way: the value before stays until the time of this key, when Curve::at takes the
// key's own value.
double hold(double) { return 0; }
struct EaseRow {
    const char* name;
    SkeletonData::Ease ease;
};
// They run from 0 to 1, but for "hold". "back" overshoots on its way: at 0.7 it gives about 1.08,
// so a value may pass its key and return.
constexpr EaseRow EASES[] = {
    {"lin", [](double u) { return u; }},
    {"in", [](double u) { return u * u; }},
    {"out", [](double u) { return u * (2 - u); }},
    {"inOut", [](double u) { return u * u * (3 - 2 * u); }},
    {"back", [](double u) { return 1 + (u - 1) * (u - 1) * (2.7 * (u - 1) + 1.7); }},
    {"hold", hold},
};

SkeletonData::Ease easeNamed(const std::string& name)
{
    const auto row = std::ranges::find_if(EASES, [&](const EaseRow& each) { return name == each.name; });
    if (row == std::end(EASES))
        throw std::runtime_error("no way of moving is called " + name);
    return row->ease;
}

// A new name gets the next number and is never refused, so a misspelt slot becomes a slot of its
// own. indexNamed throws instead.
int numberOf(std::vector<std::string>& names, std::string_view name)
{
    const auto found = std::ranges::find(names, name);
    if (found != names.end())
        return static_cast<int>(found - names.begin());
    names.emplace_back(name);
    return static_cast<int>(names.size()) - 1;
}

template <class T>
int indexNamed(const std::vector<T>& list, const std::string& name)
{
    const auto found = std::ranges::find(list, name, &T::name);
    if (found == list.end())
        throw std::runtime_error("there is no " + name);
    return static_cast<int>(found - list.begin());
}

const Value::Record& recordOf(const Value& value, const char* what)
{
    if (!value.record())
        throw std::runtime_error(std::string("no record of ") + what);
    return *value.record();
}

const Value::List& listOf(const Value& value)
{
    // Static, because a reference to it is returned. A missing list thus counts as an empty one.
    static const Value::List none;
    return value.list() ? *value.list() : none;
}

} // namespace

int SkeletonReader::slot(std::string_view name) { return numberOf(mSlots, name); }
int SkeletonReader::picture(std::string_view name) { return numberOf(mPictures, name); }

void SkeletonReader::read(const Value& document)
{
    mData.mName = document["name"].text();
    for (const auto& [name, track] : recordOf(document["tracks"], "tracks"))
        mData.mTracks.push_back(readTrack(name, track));
    for (const auto& [name, parts] : recordOf(document["rigs"], "rigs"))
        mData.mRigs.push_back(readRig(name, parts));
    for (Rig& rig : mData.mRigs) // slots that only the others have
        rig.rest.resize(mSlots.size(), {0, 0, 0, 1, 1, 1, 0});
    for (const auto& [name, animation] : recordOf(document["animations"], "animations"))
        mData.mAnimations.push_back({name, indexNamed(mData.mRigs, animation["rig"].text()),
                                     indexNamed(mData.mTracks, animation["track"].text()),
                                     animation["size"].number(1)});
    if (mData.mAnimations.empty())
        throw std::runtime_error("there are no animations");
    // Without a part of that name this adds a slot behind the rest poses. That does no harm as
    // long as the number is only compared with the slots of parts.
    mData.mShadowSlot = slot("shadow");
}

SkeletonReader::Rig SkeletonReader::readRig(std::string_view name, const Value& parts)
{
    Rig rig{std::string(name), {}, {}, {}};
    std::vector<std::string> ids, slots;
    for (const Value& each : listOf(parts)) {
        const std::string id = each["id"].text(), shared = each["slot"].text();
        ids.push_back(id);
        slots.push_back(shared);
        Part part;
        part.region = rig.name + "/" + id;
        part.slot = slot(shared.empty() ? id : shared);
        part.joint = {each["joint"][0].number(), each["joint"][1].number()};
        // For "eyes_open" and "eyes" this cuts 5 letters off. The limit keeps substr from throwing
        // when the id is shorter than the slot's name; the rest is then empty, which is picture 0.
        if (!shared.empty()) // "eyes_open" is the picture "open" of the slot "eyes"
            part.picture = picture(std::string_view(id).substr(std::min(id.size(), shared.size() + 1)));
        rig.parts.push_back(part);

        // The slot may have just been added, so the pose grows before it is indexed. New slots
        // start unshifted and unturned, at scale 1, fully opaque, with picture 0.
        rig.rest.resize(std::max(rig.rest.size(), mSlots.size()), {0, 0, 0, 1, 1, 1, 0});
        SkeletonData::SlotPose& rest = rig.rest[static_cast<std::size_t>(part.slot)];
        const bool shown = each["shown"].truth();
        // A part alone in its slot is hidden by alpha. Parts that share one are chosen by picture,
        // and if several are marked as shown, the last wins.
        if (shared.empty())
            rest[SkeletonData::ALPHA] = shown ? 1 : 0;
        else if (shown)
            rest[SkeletonData::PICTURE] = part.picture;
    }

    const auto place = [](const std::vector<std::string>& names, const std::string& wanted) {
        const auto found = std::ranges::find(names, wanted);
        return found == names.end() ? -1 : static_cast<int>(found - names.begin());
    };
    // A second pass, since a part may name a parent that stands later in the list.
    for (std::size_t i = 0; i < rig.parts.size(); ++i) {
        const std::string parent = listOf(parts)[i]["parent"].text();
        Part& part = rig.parts[i];
        part.layer = parent == "ground" ? SkeletonData::Layer::Ground
            : parent == "air"           ? SkeletonData::Layer::Air
                                        : SkeletonData::Layer::Figure;
        // An id goes before a slot's name; a slot's name stands for its first part. A name that
        // fits neither leaves the part without a parent.
        part.parent = place(ids, parent);
        if (part.parent < 0 && !parent.empty())
            part.parent = place(slots, parent);
    }
    for (int i = 0; i < static_cast<int>(rig.parts.size()); ++i)
        placeAfterParents(rig, i, 0);
    return rig;
}

void SkeletonReader::placeAfterParents(Rig& rig, int part, int depth) const
{
    if (part < 0 || std::ranges::find(rig.order, part) != rig.order.end())
        return;
    // A chain of 3 parts reaches depth 3 at most, where the missing parent has already returned
    // above. Going deeper means that the chain runs in a circle.
    if (depth > static_cast<int>(rig.parts.size()))
        throw std::runtime_error(rig.name + ": a part hangs on itself");
    placeAfterParents(rig, rig.parts[static_cast<std::size_t>(part)].parent, depth + 1);
    rig.order.push_back(part);
}

SkeletonReader::Track SkeletonReader::readTrack(std::string_view name, const Value& value)
{
    Track track;
    track.name = name;
    track.length = value["length"].number();
    track.loops = value["loop"].truth();
    // Written with a negation so that NaN is refused too. Armature::advance relies on a length
    // above 0.
    if (!(track.length > 0) || !std::isfinite(track.length))
        throw std::runtime_error(track.name + ": a track needs a length");
    // An event behind the end is moved to the end, so that it is still told once in a loop.
    for (const Value& event : listOf(value["events"]))
        track.events.push_back({std::min(event["t"].number(), track.length), event["name"].text()});
    std::ranges::stable_sort(track.events, {}, &SkeletonData::Event::time);
    for (const Value& curve : listOf(value["curves"]))
        readCurve(curve, track);
    return track;
}

void SkeletonReader::readCurve(const Value& value, Track& track)
{
    for (const ChannelRow& row : CHANNELS) {
        SkeletonData::Curve curve{slot(value["part"].text()), row.channel, {}};
        for (const Value& key : listOf(value["keys"])) {
            // A channel that the key doesn't name gets no key at all, so its curve runs on between
            // its neighbours. The key {"t": 0.5, "r": 9, "ease": "out"} adds only a rotation, of
            // about 0.157 radians.
            if (!key.has(row.name))
                continue;
            const Value& to = key[row.name];
            const std::string ease = key["ease"].text();
            if (row.channel == SkeletonData::PICTURE)
                curve.keys.push_back({key["t"].number(), static_cast<double>(picture(to.text())), hold});
            else
                curve.keys.push_back(
                    {key["t"].number(), to.number() * row.unit, easeNamed(ease.empty() ? "inOut" : ease)});
        }
        // Curve::at reads a first key without asking, so empty curves must not get in.
        if (!curve.keys.empty())
            track.curves.push_back(std::move(curve));
    }
}
