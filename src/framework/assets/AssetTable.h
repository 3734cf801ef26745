#pragma once

#include <span>

enum class AssetKind { IMG, ATLAS, FONT, AUDIO, PARTICLE, DATA };

// One packaged asset. The rows come from art/manifest.json when the game is built.
struct AssetRow {
    AssetKind kind;
    int id;
    const char* constant; // its name in Ids
    // Below the asset root; of an image in an atlas the region's name, of a font or atlas without extension.
    const char* path;
    int atlas; // the atlas that holds an image, or -1
};

// All assets, kind by kind, in the order of their ids.
std::span<const AssetRow> assetTable();
