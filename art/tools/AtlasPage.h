#pragma once

#include "Drawing.h"

/// A picture that waits for its place on a page.
struct Region {
    std::string name;
    Picture picture;
    double scale = 1; ///< pixels in a design unit
    double left = 0, top = 0; ///< where the picture lies in its frame, in design units
    double frameWidth = 0, frameHeight = 0;
};

/// Cuts away the empty border; one pixel of it stays, so that the edge is smooth when the picture turns.
void trim(Region& region);

/// All regions on one page, and the place of each.
struct Page {
    Picture picture;
    std::vector<PixelBox> places;
};

Page layOut(const std::vector<Region>& regions);

/// Lays the regions on one page and writes it, `path` with .png or .jpg, and its description, `path` with .xml:
///
///     <TextureAtlas imagePath="core.png" scale="2" made="...">
///         <SubTexture name="egg_00" x="2" y="2" width="130" height="126"
///                     frameX="0" frameY="-1.5" frameWidth="66" frameHeight="66"/>
///
/// x, y, width and height are pixels of the page. The frame is in design units: the size that the game sees, its corner
/// seen from the region's. The part of a skeleton has its drawing's origin for the corner.
void writeAtlas(const std::vector<Region>& regions, const std::filesystem::path& path, bool asJpeg,
                const std::string& stamp);
