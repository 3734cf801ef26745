#pragma once

#include <filesystem>
#include <string>
#include <vector>

/// art/manifest.json: every asset that the game packs. An asset's number is its place in the list of its kind.
struct Manifest {
    /// A picture in a file of its own.
    struct Image {
        std::string name;
        std::string drawing;
    };

    /// Many pictures, the regions, on one page.
    struct Atlas {
        std::string name;
        bool compressed = false; ///< a single large picture, stored as JPEG
        int firstImage = 0; ///< number of the first region; the others follow
        std::vector<std::string> regions;
        std::string folder; ///< the regions' drawings lie in or below it
        std::vector<std::string> skeletons; ///< their parts fill the page in place of the regions ...
        std::vector<std::string> drawn; ///< ... except these

        /// Where the page and its description lie in the asset tree, without extension.
        std::string path() const;
    };

    std::vector<Image> images;
    std::vector<Atlas> atlases;
    std::vector<std::string> fonts, sounds, particles, data;

    /// Reads the manifest and checks that its lists are sorted and its images numbered without gaps. Throws otherwise.
    static Manifest read(const std::filesystem::path& file);
};
