#pragma once

#include "Manifest.h"
#include "Stamp.h"

// Draws the letters of a typeface on a page, NAME_texture.pix, and describes them in NAME.fnt:
//
//     <font scale="2" made="...">
//         <info face="MossRound70" size="72" /> <common lineHeight="86" base="68.4" ... />
//         <pages> <page id="0" file="MossRound70_texture.pix" /> </pages>
//         <chars> <char id="65" x="2" y="2" width="50" height="54" xoffset="1" yoffset="16" xadvance="48.2" page="0"
//         /> <kernings> <kerning first="65" second="86" amount="-2.6" />
//
// All in pixels; `scale` of them make a design unit.
class BitmapFont {
public:
    BitmapFont(const Manifest::Font& font, const std::filesystem::path& folder, double scale, const Stamp& program);

    const Stamp& stamp() const { return mStamp; }

    // `path` lacks the two files' endings.
    void write(const std::filesystem::path& path) const;

private:
    Manifest::Font mFont;
    std::vector<std::filesystem::path> mFiles;
    double mScale;
    Stamp mStamp;
};
