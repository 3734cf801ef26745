#pragma once

#include "framework/assets/AtlasData.h"
#include "framework/assets/FontData.h"

#include <string>
#include <string_view>
#include <vector>

// The files of all packaged assets, by id; paths are relative to the asset root.
class PathData {
public:
    // The file that is packaged under a listed name: backgrounds are JPEG files, other pictures have a form of their
    // own (platform/Picture.cpp), and sounds are Ogg Vorbis, whatever the list calls them.
    static std::string packaged(std::string_view listed);
    // Backgrounds are atlases of one picture each, in a folder of their own.
    static bool isBackground(std::string_view path) { return path.find("compressedAtlas") != path.npos; }

    static const std::vector<std::string> IMG_IDS_TO_PATH; // only images outside any atlas
    static const std::vector<AtlasData> ATLAS_PATH_DATA;
    static const std::vector<FontData> FONT_PATH_DATA;
    static const std::vector<std::string> AUDIO_IDS_TO_PATH;
    static const std::vector<std::string> DATA_IDS_TO_PATH;
    static const std::vector<std::string> PARTICLE_IDS_TO_PATH;
};
