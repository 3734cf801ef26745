#pragma once

#include <string>

// The two files of an atlas.
struct AtlasData {
    std::string atlasID;   // the picture
    std::string xmlString; // the description of its regions
};
