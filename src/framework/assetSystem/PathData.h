#pragma once

#include "framework/assetSystem/AtlasData.h"
#include "framework/assetSystem/FontData.h"

#include <string>
#include <vector>

// The files of all packaged assets, by id; paths are relative to the asset root. The picture of a compressed atlas is
// listed as .png like the others: the loader puts the platform's own format in its place.
class PathData {
public:
    static const std::vector<std::string> IMG_IDS_TO_PATH; // only images outside any atlas
    static const std::vector<AtlasData> ATLAS_PATH_DATA;
    static const std::vector<FontData> FONT_PATH_DATA;
    static const std::vector<std::string> AUDIO_IDS_TO_PATH;
    static const std::vector<std::string> DATA_IDS_TO_PATH;
    static const std::vector<std::string> PARTICLE_IDS_TO_PATH;
};
