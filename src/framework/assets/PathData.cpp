/*
 * Splits the asset table into lists of file paths, one for each kind, and translates a listed name
 * into that of the packaged file.
 */
#include "framework/assets/PathData.h"

#include "framework/assets/AssetTable.h"

namespace {

// Keeps the order of the rows but not their ids, so an index equals an id only as long as the rows
// taken are numbered from 0 without gaps. Images inside an atlas have no file and are left out.
std::vector<std::string> paths(AssetKind kind)
{
    std::vector<std::string> found;
    for (const auto& row : assetTable())
        if (row.kind == kind && row.atlas < 0)
            found.emplace_back(row.path);
    return found;
}

template <class Files>
std::vector<Files> pairs(AssetKind kind, const char* pictureEnd, const char* descriptionEnd)
{
    std::vector<Files> found;
    for (const auto& path : paths(kind))
        found.push_back({path + pictureEnd, path + descriptionEnd});
    return found;
}

} // namespace

std::string PathData::packaged(std::string_view listed)
{
    // Cuts at the last dot: "a/b.mp3" becomes "a/b.ogg". Without a dot, rfind() gives npos and the
    // whole name stays. Only a .png is tested for being a background.
    const std::string body(listed.substr(0, listed.rfind('.')));
    return listed.ends_with(".mp3") ? body + ".ogg"
        : !listed.ends_with(".png") ? std::string(listed)
        : isBackground(listed)      ? body + ".jpg"
                                    : body + ".pix";
}

const std::vector<std::string> PathData::IMG_IDS_TO_PATH = paths(AssetKind::IMG);
const std::vector<AtlasData> PathData::ATLAS_PATH_DATA = pairs<AtlasData>(AssetKind::ATLAS, ".png", ".xml");
const std::vector<FontData> PathData::FONT_PATH_DATA = pairs<FontData>(AssetKind::FONT, "_texture.png", ".fnt");
const std::vector<std::string> PathData::AUDIO_IDS_TO_PATH = paths(AssetKind::AUDIO);
const std::vector<std::string> PathData::DATA_IDS_TO_PATH = paths(AssetKind::DATA);
const std::vector<std::string> PathData::PARTICLE_IDS_TO_PATH = paths(AssetKind::PARTICLE);
