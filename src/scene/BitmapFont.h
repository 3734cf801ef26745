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
    };

    // The description is XML: a root font with info (size), common (lineHeight, base), chars of char (id, x, y, width,
    // height, xoffset, yoffset, xadvance) and kernings of kerning (first, second, amount); all in pixels. A root
    // attribute "scale" tells how many pixels make one design unit, else the texture does. None when it can't be read.
    static Ref<BitmapFont> read(const Ref<Texture>& page, std::string_view description, std::string* error = nullptr);

    // Fonts that text fields find by name. A field drawn with a font that is replaced or removed follows at once.
    static void registerFont(const std::string& name, Ref<BitmapFont> font); // none: removes it
    static Ref<BitmapFont> named(std::string_view name);
    static int registryRevision(); // changes with every registration

    double size() const { return mSize; }
    double lineHeight() const { return mLineHeight; }
    double baseline() const { return mBaseline; } // from the line's top
    GpuTexture* picture() const { return mPicture.get(); }

    // The character itself, or the nearest that the font has: an accented letter loses its accent, a curly quote
    // becomes a straight one, anything else a question mark. None for what takes no room.
    const Glyph* glyph(char32_t character) const;
    double kerning(char32_t first, char32_t second) const;

    struct Format {
        double size = -1; // not above 0, or not a number: the font's own
        HAlign hAlign = HAlign::Center;
        VAlign vAlign = VAlign::Center;
        bool wrap = true;       // breaks lines between words, and within a word that is wider than the box
        bool autoScale = false; // draws smaller until all fits into the box, with no word broken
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
    };
    // In a box of this size; infinite where it doesn't bound the text, which then begins at 0.
    Layout arrange(std::string_view text, double width, double height, const Format& format) const;

private:
    struct Line;
    std::vector<Line> breakLines(const std::u32string& text, double width, bool wrap, bool& wordBroken) const;

    Ref<GpuTexture> mPicture;
    double mSize = 0, mLineHeight = 0, mBaseline = 0;
    std::unordered_map<char32_t, Glyph> mGlyphs;
    std::unordered_map<std::uint64_t, double> mKernings;
};
