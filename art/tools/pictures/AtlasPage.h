#pragma once

#include "Drawing.h"

// A picture that waits for its place on a page.
struct Region {
    std::string name;
    Picture picture;
    double scale = 1;         // pixels in a design unit
    double left = 0, top = 0; // where the picture lies in its frame, in pixels
    double frameWidth = 0, frameHeight = 0;
};

// Cuts away the empty border; one pixel of it stays, so that the edge is smooth when the picture turns.
void trim(Region& region);

// All regions on one page, and the place of each.
struct Page {
    Picture picture;
    std::vector<PixelBox> places;
};

Page layOut(const std::vector<Region>& regions);

// Gives the node an attribute for each number, without needless digits.
void setNumbers(pugi::xml_node node, std::initializer_list<std::pair<const char*, double>> numbers);

// Lays the regions on one page and writes it, `path` with .pix or .jpg, and its description, `path` with .xml:
//
//     <TextureAtlas imagePath="core.pix" scale="2" made="...">
//         <SubTexture name="egg_00" x="2" y="2" width="130" height="126"
//                     frameX="0" frameY="-3" frameWidth="132" frameHeight="132" />
//
// All in pixels; `scale` of them make a design unit. The frame is what the game sees as the picture, its corner told
// from the region's. The frame of a skeleton's part has its corner in the drawing's origin.
void writeAtlas(const std::vector<Region>& regions, const std::filesystem::path& path, bool asJpeg,
                const std::string& stamp);
