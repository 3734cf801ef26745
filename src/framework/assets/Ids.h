#pragma once

#include "framework/assets/AtlasTextureData.h"

#include <optional>
#include <string_view>
#include <unordered_map>

// The numbers of all packaged assets, one numbering for each kind: IMG_, ATLAS_, FONT_, AUDIO_, PARTICLE_ and DATA_.
// A constant is named after its file, or after atlas and region: IMG_CORE_BLUE_GEM_ID.
class Ids {
public:
#define ASSET(kind, id, constant, path, atlas) static constexpr int constant = id;
#include "AssetTable.inc"
#undef ASSET

    // The atlas and region of each image, by image id. An image in a file of its own has no entry.
    static const std::unordered_map<int, AtlasTextureData> ATLAS_TEXTURE_DATA;

    // The value of the constant with this name, for names that come from settings and data files.
    static std::optional<int> find(std::string_view constant);
};
