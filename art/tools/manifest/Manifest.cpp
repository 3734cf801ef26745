#include "Manifest.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <fstream>
#include <functional>
#include <map>
#include <stdexcept>

namespace {

std::string lowerCase(std::string text)
{
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    return text;
}

template <class Rows, class Key>
void checkOrder(const Rows& rows, Key key)
{
    const auto fault = std::ranges::adjacent_find(rows, std::ranges::greater_equal(), key);
    if (fault != rows.end())
        throw std::runtime_error("manifest: " + std::invoke(key, *std::next(fault)) + " stands after "
                                 + std::invoke(key, *fault));
}

void checkNumbers(const Manifest& manifest)
{
    std::map<int, const Manifest::Atlas*> blocks;
    for (const auto& atlas : manifest.atlases)
        blocks[atlas.firstImage] = &atlas;
    int next = static_cast<int>(manifest.images.size());
    for (const auto& [first, atlas] : blocks) {
        if (first != next)
            throw std::runtime_error("manifest: the images of " + atlas->name + " should start at "
                                     + std::to_string(next));
        next += static_cast<int>(atlas->regions.size());
    }
}

Manifest::Atlas readAtlas(const nlohmann::json& row)
{
    Manifest::Atlas atlas;
    atlas.name = row.at("name");
    atlas.compressed = row.value("compressed", false);
    atlas.firstImage = row.at("firstImage");
    atlas.regions = row.at("regions");
    atlas.folder = row.value("folder", "");
    atlas.skeletons = row.value("skeletons", std::vector<std::string>());
    atlas.drawn = row.value("drawn", std::vector<std::string>());
    return atlas;
}

Manifest::Font readFont(const nlohmann::json& row)
{
    Manifest::Font font;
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

    checkOrder(manifest.atlases, &Atlas::name);
    checkOrder(manifest.fonts, &Font::name);
    for (const auto& atlas : manifest.atlases)
        checkOrder(atlas.regions, lowerCase);
    for (const auto* names : {&manifest.sounds, &manifest.particles, &manifest.data})
        checkOrder(*names, std::identity());
    checkNumbers(manifest);
    return manifest;
}
