// make_skeletons ART ASSETS: joins the parts of the drawings and the tracks below art/skeletons into one data file for
// each atlas that holds skeletons. In the tracks one curve may move several parts and depend on the family of the pet;
// in the data each curve moves one part. Their format is told in art/skeletons/README.md.

#include "../RequiredFile.h"
#include "Manifest.h"

#include "base/Json.h"
#include "scene/skeleton/SkeletonData.h"

#include <algorithm>
#include <fstream>
#include <iostream>
#include <map>
#include <pugixml.hpp>
#include <stdexcept>
#include <zlib.h>

namespace fs = std::filesystem;

namespace {

// Parts that one curve moves together. Pairs move as in a mirror.
struct Group {
    const char* name;
    std::vector<std::string> parts;
    bool isPair;
    int turn; // of a pair's far side, for a positive angle: ears and wings fold outwards, legs spread
};
const Group GROUPS[] = {
    {"ears", {"ear_near", "ear_far"}, true, 1},
    {"wings", {"wing_near", "wing_far"}, true, 1},
    {"legs_front", {"leg_front_near", "leg_front_far"}, true, -1},
    {"legs_hind", {"leg_hind_near", "leg_hind_far"}, true, -1},
    {"face", {"eyes", "mouth", "muzzle"}, false, 1},
};

// A pet grows in three stages, and its movements with it. The names of its animations end in the stage.
struct Stage {
    const char* suffix;
    double size;
};
constexpr Stage STAGES[] = {{"_1", 0.6}, {"_2", 0.8}, {"_3", 1}};
constexpr const char* EGG = "_0";

Value readDocument(const fs::path& path)
{
    std::string error;
    const std::optional<Value> document = readJson(requiredFile(path), &error);
    if (!document)
        throw std::runtime_error(path.string() + ": " + error);
    return *document;
}

// The parts of a drawing are its top groups; its top circles are points that move with them and show nothing.
Value readParts(const fs::path& drawing)
{
    pugi::xml_document document;
    if (!document.load_file(drawing.c_str()))
        throw std::runtime_error(drawing.string() + ": can't be read");
    Value::List parts;
    for (const pugi::xml_node group : document.child("svg").children("g")) {
        double x = 0, y = 0;
        if (std::sscanf(group.attribute("data-joint").value(), "%lf,%lf", &x, &y) != 2)
            throw std::runtime_error(drawing.string() + ": " + group.attribute("id").value() + " has no joint");
        Value part = Value::Record{{"id", group.attribute("id").value()},
                                   {"parent", group.attribute("data-parent").value()},
                                   {"joint", Value::List{x, y}}};
        if (const pugi::xml_attribute slot = group.attribute("data-slot"))
            part.set("slot", slot.value());
        if (std::string_view(group.attribute("display").value()) != "none")
            part.set("shown", true);
        parts.push_back(part);
    }
    for (const pugi::xml_node point : document.child("svg").children("circle"))
        parts.push_back(Value::Record{
            {"id", point.attribute("id").value()},
            {"parent", point.attribute("data-parent").value()},
            {"joint", Value::List{point.attribute("cx").as_double(), point.attribute("cy").as_double()}}});
    return parts;
}

// The keys of one part's curve: moved so much more or less, and as in a mirror.
Value::List adapt(const Value& keys, double strength, double mirrorX, double mirrorTurn)
{
    Value::List adapted;
    for (const Value& each : *keys.list()) {
        Value key = each.copy();
        const auto change = [&](const char* channel, double by, double rest) {
            if (key.has(channel))
                key.set(channel, rest + (key[channel].number() - rest) * by);
        };
        change("x", strength * mirrorX, 0);
        change("y", strength, 0);
        change("r", strength * mirrorTurn, 0);
        change("sx", strength, 1);
        change("sy", strength, 1);
        adapted.push_back(key);
    }
    return adapted;
}

Value adaptTrack(const std::string& name, const Value& track, const Value& family,
                 const std::vector<std::string>& parts)
{
    if (name == "power_activate" && writeJson(track["events"]).find("do_jump") == std::string::npos)
        throw std::runtime_error(name + " never tells do_jump: the game would wait for it");
    Value::List curves;
    for (const Value& curve : *track["curves"].list()) {
        const std::string moved = curve["part"].text(), by = curve["by"].text();
        const auto group = std::ranges::find_if(GROUPS, [&](const Group& each) { return moved == each.name; });
        const bool isGroup = group != std::end(GROUPS);
        for (const std::string& part : isGroup ? group->parts : std::vector{moved}) {
            if (std::ranges::find(parts, part) == parts.end())
                continue; // another pet has it
            const int side = isGroup && group->isPair && part.ends_with("_near") ? -1 : 1;
            const int turn = isGroup && group->isPair ? side * group->turn : 1;
            curves.push_back(Value::Record{
                {"part", part}, {"keys", adapt(curve["keys"], by.empty() ? 1 : family[by].number(1), side, turn)}});
        }
    }
    Value adapted = track.copy();
    adapted.set("curves", curves);
    return adapted;
}

Value overlay(const Value& below, const Value& above)
{
    Value joined = below.isNull() ? Value(Value::Record()) : below.copy();
    if (above.record())
        for (const auto& [name, value] : *above.record())
            joined.set(name, value);
    return joined;
}

struct Skeleton {
    Value rigs = Value::Record(), tracks = Value::Record(), animations = Value::Record();
    std::vector<std::string> parts = {"root"}; // of all its drawings
};

void addRig(Skeleton& skeleton, const fs::path& drawing)
{
    const Value rig = readParts(drawing);
    for (const Value& part : *rig.list())
        skeleton.parts.push_back(part.has("slot") ? part["slot"].text() : part["id"].text());
    skeleton.rigs.set(drawing.stem().string(), rig);
}

// Every track of a drawing: those of its kind, and its own in their place.
void addAnimations(Skeleton& skeleton, const fs::path& drawing)
{
    const Value document = readDocument(drawing.parent_path() / "tracks.json");
    const std::string rig = drawing.stem().string();
    std::string family = rig, suffix = document.has("families") ? EGG : "";
    double size = 1;
    for (const Stage& stage : STAGES)
        if (rig.ends_with(stage.suffix)) {
            family = rig.substr(0, rig.size() - std::string_view(stage.suffix).size());
            suffix = stage.suffix;
            size = stage.size;
        }
    const Value strengths = overlay(document["families"]["default"], document["families"][family]);
    const Value tracks = overlay(document["tracks"], document[rig]);
    for (const auto& [name, track] : *tracks.record()) {
        const std::string shared = family + " " + name; // by all its stages
        if (!skeleton.tracks.has(shared))
            skeleton.tracks.set(shared, adaptTrack(name, track, strengths, skeleton.parts));
        // The game asks the baby for the end of an evolution: that is the hatching, which the egg's drawing shows.
        const bool isHatching = suffix == EGG && name == "evolve_end";
        const std::string asked = name + (isHatching ? STAGES[0].suffix : suffix);
        if (!skeleton.animations.has(asked))
            skeleton.animations.set(asked, Value::Record{{"rig", rig}, {"track", shared}, {"size", size}});
    }
}

std::string makeSkeleton(const Manifest::Atlas& atlas, const fs::path& art)
{
    Skeleton skeleton;
    for (const std::string& drawing : atlas.skeletons)
        addRig(skeleton, art / "skeletons" / (drawing + ".svg"));
    for (const std::string& drawing : atlas.skeletons)
        addAnimations(skeleton, art / "skeletons" / (drawing + ".svg"));
    return writeJson(Value::Record{{"name", fs::path(atlas.name).filename().string()},
                                   {"rigs", skeleton.rigs},
                                   {"tracks", skeleton.tracks},
                                   {"animations", skeleton.animations}});
}

std::string compressed(const std::string& text)
{
    std::string file(compressBound(text.size()), '\0');
    uLongf size = file.size();
    if (compress2(reinterpret_cast<Bytef*>(file.data()), &size, reinterpret_cast<const Bytef*>(text.data()),
                  text.size(), 9)
        != Z_OK)
        throw std::runtime_error("no memory to compress");
    file.resize(size);
    return file;
}

} // namespace

int main(int count, char** arguments)
try {
    if (count != 3) {
        std::cerr << "make_skeletons ART ASSETS\n";
        return 2;
    }
    const fs::path art = arguments[1], folder = fs::path(arguments[2]) / "data";
    fs::create_directories(folder);
    for (const Manifest::Atlas& atlas : Manifest::read(art / "manifest.json").atlases) {
        if (atlas.skeletons.empty())
            continue;
        const std::string file = compressed(makeSkeleton(atlas, art));
        std::string error;
        if (!SkeletonData::read(file, &error))
            throw std::runtime_error(atlas.name + ": " + error);
        const fs::path path = folder / ("anims_" + fs::path(atlas.name).filename().string() + ".dat");
        if (!(std::ofstream(path, std::ios::binary) << file).flush())
            throw std::runtime_error(path.string() + ": can't be written");
    }
    return 0;
} catch (const std::exception& error) {
    std::cerr << "make_skeletons: " << error.what() << "\n";
    return 1;
}
