#pragma once

#include <string>

// Where an image is found: the atlas and the name of the region in the atlas's description.
struct AtlasTextureData {
    int mAtlasId = 0;
    std::string mAtlasXmlId;
};
