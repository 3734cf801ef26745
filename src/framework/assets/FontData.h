#pragma once

#include <string>

// The two files of a bitmap font.
struct FontData {
    std::string mImageName; // the page with the glyphs
    std::string mDataName;  // their description
};
