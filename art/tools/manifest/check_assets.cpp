// check_assets ASSETS: names every file that the game may ask for and the asset tree lacks.

#include "framework/assets/PathData.h"

#include <algorithm>
#include <filesystem>
#include <iostream>

namespace {

// Builds the list from the same PathData tables that give the assets their paths.
std::vector<std::string> expectedFiles()
{
    std::vector<std::string> files;
    for (const auto* kind : {&PathData::IMG_IDS_TO_PATH, &PathData::AUDIO_IDS_TO_PATH, &PathData::DATA_IDS_TO_PATH,
                             &PathData::PARTICLE_IDS_TO_PATH})
        std::ranges::transform(*kind, std::back_inserter(files), PathData::packaged);
    // An atlas and a font are two files each, the picture and its description. Only the picture's
    // name goes through packaged().
    for (const auto& atlas : PathData::ATLAS_PATH_DATA)
        files.insert(files.end(), {PathData::packaged(atlas.atlasID), atlas.xmlString});
    for (const auto& font : PathData::FONT_PATH_DATA)
        files.insert(files.end(), {PathData::packaged(font.mImageName), font.mDataName});
    return files;
}

} // namespace

int main(int count, char** arguments)
{
    if (count != 2) {
        std::cerr << "usage: check_assets ASSETS\n";
        return 1;
    }
    const auto files = expectedFiles();
    size_t missing = 0;
    // Goes on after a missing file, so that one run names them all.
    for (const auto& file : files)
        if (!std::filesystem::exists(std::filesystem::path(arguments[1]) / file)) {
            std::cerr << "missing: " << file << '\n';
            ++missing;
        }
    std::cout << files.size() - missing << " of " << files.size() << " asset files are there\n";
    // With 3 of 200 missing it prints "197 of 200", and the exit code 1 lets a script stop.
    return missing ? 1 : 0;
}
