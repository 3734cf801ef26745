// A font drawn into a picture, and the arrangement of its characters into lines.
#pragma once

#include "scene/Texture.h"

#include <string>
#include <unordered_map>

enum class HAlign : std::uint8_t { Left, Center, Right };
enum class VAlign : std::uint8_t { Top, Center, Bottom };

class BitmapFont : public Object {
public:
    struct Glyph {
        Rectangle area; // from the pen and the line's top, design units at the native size
        Rectangle uv;
        double advance = 0;
        Ref<GpuTexture> borrowed; // the picture, where it isn't the font's own
        bool hasColors = false;   // and takes no tint
        bool toTheLeft = false;   // it belongs to a script that is written so
    };

    // The description is XML: a root font with info (size), common (lineHeight, base), chars of char (id, x, y, width,
    // height, xoffset, yoffset, xadvance) and kernings of kerning (first, second, amount); all in pixels. A root
    // attribute "scale" tells how many pixels make one design unit, else the texture does. None when it can't be read.
    static Ref<BitmapFont> read(const Ref<Texture>& page, std::string_view description, std::string* error = nullptr);

    // Fonts that text fields find by name. A field drawn with a font that is replaced or removed follows at once.
    static void registerFont(const std::string& name, Ref<BitmapFont> font); // none: removes it
    static Ref<BitmapFont> named(std::string_view name);
    static int registryRevision(); // changes with every registration, and when borrowed letters arrive

    // Letters that the game's fonts lack are borrowed from the device's own. They arrive a little later; a layout that
    // waits for some is made anew then. Without a renderer they are question marks.
    static void borrowFromDevice(Renderer* renderer);

    double size() const { return mSize; }
    double lineHeight() const { return mLineHeight; }
    double baseline() const { return mBaseline; } // from the line's top
    GpuTexture* picture() const { return mPicture.get(); }

    double kerning(char32_t first, char32_t second) const;

    struct Format {
        double size = -1; // not above 0, or not a number: the font's own
        HAlign hAlign = HAlign::Center;
        VAlign vAlign = VAlign::Center;
        bool wrap = true;       // breaks lines between words, and within a word that is wider than the box
        bool autoScale = false; // draws smaller until all fits into the box, with no word broken
        double leastScale = 0;  // a share of the size: autoScale draws no smaller
        int maxLines = 0;       // above 0: what doesn't fit into so many lines, or the box, ends in "…"
        double leading = 0;     // more room between lines
    };
    struct Placed {
        const Glyph* glyph;
        double x, y; // of the pen
    };
    struct Layout {
        std::vector<Placed> glyphs;
        double scale = 1; // of the glyphs
        Rectangle bounds; // around the lines
        int lines = 0;
        bool waits = false; // for letters from the device
    };
    // In a box of this size; infinite where it doesn't bound the text, which then begins at 0.
    Layout arrange(std::string_view text, double width, double height, const Format& format) const;

private:
    struct Sign;
    struct Line;
    // The character itself, or the nearest that the font has: an accented letter loses its accent, a curly quote
    // becomes a straight one. None for anything else.
    const Glyph* glyph(char32_t character) const;
    std::vector<Sign> findSigns(const std::u32string& text, bool& waits) const;
    std::vector<Line> breakLines(const std::vector<Sign>& signs, double width, bool wrap, bool& wordBroken) const;
    void cut(std::vector<Line>& lines, std::size_t most, double width) const;
    void turnToTheLeft(std::vector<Placed>& glyphs) const;

    Ref<GpuTexture> mPicture;
    double mScale = 1, mSize = 0, mLineHeight = 0, mBaseline = 0;
    double mOutline = 0, mDrop = 0; // drawn into the letters
    std::unordered_map<char32_t, Glyph> mGlyphs;
    std::unordered_map<std::uint64_t, double> mKernings;
};
