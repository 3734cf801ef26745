#pragma once

#include <filesystem>
#include <string>
#include <vector>

// art/manifest.json: every asset that the game packs. An asset's number is its place in the list of its kind. Documents
// use the numbers, so they stay: what is new comes last.
struct Manifest {
    // A picture in a file of its own.
    struct Image {
        std::string name;
        std::string drawing; // below art/pictures, without extension
    };

    // Many pictures, the regions, on one page.
    struct Atlas {
        std::string name;
        bool compressed = false; // a single large picture, stored as JPEG
        std::vector<std::string> regions;
        std::string folder;                 // the regions' drawings lie in or below it
        std::vector<std::string> skeletons; // their parts fill the page in place of the regions ...
        std::vector<std::string> drawn;     // ... except these

        // Where the page and its description lie in the asset tree, without extension.
        std::string path() const;
    };

    // A bitmap font. Lengths are in design units.
    struct Font {
        std::string name;
        double size = 0;
        double line = 0;                // from one line of text to the next
        double outline = 0;             // width of the dark line around each letter ...
        double drop = 0;                // ... and how much further it reaches below
        double spacing = 0;             // added between letters, so that outlines do not cover neighbours
        std::vector<std::string> faces; // files in art/fonts; the first that has a sign draws it
    };

    // One picture of an atlas.
    struct Region {
        std::size_t atlas = 0;
        std::string name;
    };

    std::vector<Image> images;
    std::vector<Region> regions;   // of all atlases; their numbers follow those of the images
    std::vector<Image> unnumbered; // shown before the asset system runs; their names are paths
    std::vector<Atlas> atlases;
    std::vector<Font> fonts;
    std::vector<std::string> sounds, particles, data;

    // Throws when a name comes twice, or when a number would not be what documents know it as.
    static Manifest read(const std::filesystem::path& file);
};
