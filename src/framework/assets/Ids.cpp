/*
 * Derives two lookups from the asset table: from an image to its atlas and region, and from a
 * constant's name to its number.
 */
#include "framework/assets/Ids.h"

#include "framework/assets/AssetTable.h"

// Filled during static initialization, which works because the rows behind assetTable() are
// constants and need no initialization of their own.
const std::unordered_map<int, AtlasTextureData> Ids::ATLAS_TEXTURE_DATA = [] {
    std::unordered_map<int, AtlasTextureData> regions;
    for (const auto& row : assetTable())
        if (row.atlas >= 0)
            regions[row.id] = {row.atlas, row.path};
    return regions;
}();

std::optional<int> Ids::find(std::string_view constant)
{
    // Built on the first call. The keys are views of the table's string literals, so they stay
    // valid.
    static const auto VALUES = [] {
        std::unordered_map<std::string_view, int> values;
        for (const auto& row : assetTable())
            values[row.constant] = row.id;
        return values;
    }();
    const auto found = VALUES.find(constant);
    return found == VALUES.end() ? std::nullopt : std::optional(found->second);
}
