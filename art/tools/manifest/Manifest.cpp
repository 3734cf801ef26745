/*
 * Turns the JSON manifest into plain lists whose order is the numbering of the assets, and throws
 * when that order can't be kept. Manifest::read drives it: it fills the lists of images, atlases
 * and fonts, then numbers the regions, which follow the images. The blocks with a "firstImage"
 * come first, then the added images, which go both into the numbered list and into their atlas.
 * The search for double names runs last, so that it sees the added ones too.
 */
#include "Manifest.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <fstream>
#include <functional>
#include <map>
#include <set>
#include <stdexcept>

namespace {

// The key is a pointer to a member or std::identity, for rows that are names themselves;
// std::invoke takes both. insert() tells by its second value whether the name was new.
template <class Rows, class Key>
void checkNames(const Rows& rows, Key key)
{
    std::set<std::string> names;
    for (const auto& row : rows)
        if (const std::string name = std::invoke(key, row); !names.insert(name).second)
            throw std::runtime_error("manifest: " + name + " is there twice");
}

// The regions of an atlas have numbers without a gap from its "firstImage" on.
std::vector<Manifest::Region> readRegions(const nlohmann::json& atlases, int next)
{
    // The map sorts the blocks by their first number, whatever the order of the atlases in the
    // file. An atlas without "firstImage" has no block here.
    std::map<int, std::size_t> blocks;
    for (std::size_t i = 0; i < atlases.size(); ++i)
        if (atlases[i].contains("firstImage"))
            blocks[atlases[i]["firstImage"]] = i;
    std::vector<Manifest::Region> regions;
    // With 10 images, a block of 3 regions has to start at 10 and the next one at 13. One more
    // image, or one more region in the first block, would shift all later numbers, and the check
    // stops it.
    for (const auto& [first, atlas] : blocks) {
        if (first != next)
            throw std::runtime_error("manifest: the images of " + atlases[atlas]["name"].get<std::string>()
                                     + " would no longer start at " + std::to_string(first)
                                     + ": a new one belongs at the end of \"addedImages\"");
        for (const std::string name : atlases[atlas]["regions"])
            regions.push_back({atlas, name});
        next = first + static_cast<int>(atlases[atlas]["regions"].size());
    }
    return regions;
}

// "core/leaf" is the region "leaf" of the atlas "core".
Manifest::Region readAddedImage(const std::string& path, const std::vector<Manifest::Atlas>& atlases)
{
    // The last slash divides. Without one, min() turns npos into the length, and the whole text is
    // looked up as the name of an atlas.
    const std::size_t slash = std::min(path.rfind('/'), path.size());
    const auto atlas = std::ranges::find(atlases, path.substr(0, slash), &Manifest::Atlas::name);
    if (atlas == atlases.end())
        throw std::runtime_error("manifest: there is no atlas for " + path);
    return {static_cast<std::size_t>(atlas - atlases.begin()), path.substr(slash + 1)};
}

Manifest::Atlas readAtlas(const nlohmann::json& row)
{
    Manifest::Atlas atlas;
    // at() throws when the key is missing, value() falls back to its default: an atlas needs
    // nothing but a name.
    atlas.name = row.at("name");
    atlas.compressed = row.value("compressed", false);
    atlas.regions = row.value("regions", std::vector<std::string>());
    atlas.folder = row.value("folder", "");
    atlas.skeletons = row.value("skeletons", std::vector<std::string>());
    atlas.drawn = row.value("drawn", std::vector<std::string>());
    return atlas;
}

Manifest::Font readFont(const nlohmann::json& row)
{
    Manifest::Font font;
    // Name, size, line and faces are required; the other lengths are 0 when left out.
    font.name = row.at("name");
    font.size = row.at("size");
    font.line = row.at("line");
    font.outline = row.value("outline", 0.0);
    font.drop = row.value("drop", 0.0);
    font.spacing = row.value("spacing", 0.0);
    font.faces = row.at("faces");
    return font;
}

} // namespace

std::string Manifest::Atlas::path() const
{
    return (compressed ? "640x960/compressedAtlas/640x960/" : "640x960/atlas/640x960/") + name;
}

Manifest Manifest::read(const std::filesystem::path& file)
{
    std::ifstream stream(file);
    if (!stream)
        throw std::runtime_error("cannot read " + file.string());
    const auto json = nlohmann::json::parse(stream);
    Manifest manifest;
    for (const auto& row : json.at("images"))
        manifest.images.push_back({row.at("name"), row.at("drawing")});
    for (const auto& row : json.at("unnumbered"))
        manifest.unnumbered.push_back({row.at("name"), row.at("drawing")});
    for (const auto& row : json.at("atlases"))
        manifest.atlases.push_back(readAtlas(row));
    for (const auto& row : json.at("fonts"))
        manifest.fonts.push_back(readFont(row));
    manifest.sounds = json.at("sounds");
    manifest.particles = json.at("particles");
    manifest.data = json.at("data");

    // Works on the raw JSON, because an Atlas doesn't keep its "firstImage". The unnumbered
    // pictures don't count for the start.
    manifest.regions = readRegions(json.at("atlases"), static_cast<int>(manifest.images.size()));
    for (const std::string path : json.at("addedImages")) {
        // Needs the atlases read above. The end of the list is the one place where a new region
        // changes no older number.
        const Region region = manifest.regions.emplace_back(readAddedImage(path, manifest.atlases));
        manifest.atlases[region.atlas].regions.push_back(region.name);
    }

    checkNames(manifest.atlases, &Atlas::name);
    checkNames(manifest.fonts, &Font::name);
    // Regions need different names only within their atlas: "core/leaf" and "map/leaf" can both
    // exist.
    for (const auto& atlas : manifest.atlases)
        checkNames(atlas.regions, std::identity());
    for (const auto* names : {&manifest.sounds, &manifest.particles, &manifest.data})
        checkNames(*names, std::identity());
    return manifest;
}
