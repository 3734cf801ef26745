#include "BitmapFont.h"

#include "AtlasPage.h"

#include <cairo-ft.h>
#include <hb-ft.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <stdexcept>

namespace {

constexpr struct {
    char32_t first, last;
} SIGNS[] = {
    {0x20, 0x7E},     {0xA0, 0xAC},     {0xAE, 0xFF}, // ASCII and Latin-1
    {0x2013, 0x2014}, {0x2018, 0x2019}, {0x201C, 0x201D}, {0x2022, 0x2022}, {0x2026, 0x2026}, // dashes, quotes, dots
    {0x20A1, 0x20A1}, {0x20A6, 0x20A6}, {0x20A9, 0x20AC}, {0x20B1, 0x20B2}, {0x20B5, 0x20B5},
    {0x20B9, 0x20BA}, {0x20BD, 0x20BD}, // currencies
};
constexpr double INK[] = {0x31 / 255.0, 0x16 / 255.0, 0x44 / 255.0};
constexpr double LEAST_KERNING = 0.4; // pixels; less is not seen

/// One typeface file.
class Face {
public:
    Face(FT_Library library, const std::filesystem::path& file)
    {
        if (FT_New_Face(library, file.c_str(), 0, &mFace))
            throw std::runtime_error("cannot read " + file.string());
        mCairo = cairo_ft_font_face_create_for_ft_face(mFace, FT_LOAD_NO_HINTING);
        hb_face_t* face = hb_ft_face_create_referenced(mFace);
        mShaper = hb_font_create(face);
        hb_face_destroy(face);
        mBuffer = hb_buffer_create();
    }
    ~Face()
    {
        hb_buffer_destroy(mBuffer);
        hb_font_destroy(mShaper);
        cairo_font_face_destroy(mCairo);
        FT_Done_Face(mFace);
    }
    Face(const Face&) = delete;
    Face& operator=(const Face&) = delete;

    unsigned glyph(char32_t sign) const { return FT_Get_Char_Index(mFace, sign); }
    cairo_font_face_t* cairo() const { return mCairo; }

    /// The width of one or more signs for a font size of 1, with the face's own kerning.
    double width(std::u32string_view text) const
    {
        static const hb_feature_t SINGLE_SIGNS[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, ~0U},
                                                    {HB_TAG('c', 'l', 'i', 'g'), 0, 0, ~0U}};
        hb_buffer_clear_contents(mBuffer);
        hb_buffer_add_utf32(mBuffer, reinterpret_cast<const uint32_t*>(text.data()), static_cast<int>(text.size()), 0,
                            -1);
        hb_buffer_guess_segment_properties(mBuffer);
        hb_shape(mShaper, mBuffer, SINGLE_SIGNS, 2);
        unsigned count = 0;
        const auto* positions = hb_buffer_get_glyph_positions(mBuffer, &count);
        double sum = 0;
        for (unsigned i = 0; i < count; ++i)
            sum += positions[i].x_advance;
        return sum / mFace->units_per_EM;
    }

private:
    FT_Face mFace = nullptr;
    cairo_font_face_t* mCairo = nullptr;
    hb_font_t* mShaper = nullptr;
    hb_buffer_t* mBuffer = nullptr;
};

struct Letter {
    char32_t sign;
    const Face* face;
    double width; ///< for a font size of 1
};

std::vector<Letter> findLetters(const std::vector<std::unique_ptr<Face>>& faces, const std::string& font)
{
    std::vector<Letter> letters;
    for (const auto& [first, last] : SIGNS)
        for (char32_t sign = first; sign <= last; ++sign) {
            const auto face =
                std::ranges::find_if(faces, [&](const auto& candidate) { return candidate->glyph(sign) != 0; });
            if (face == faces.end())
                throw std::runtime_error(font + ": no face has sign " + std::to_string(static_cast<uint32_t>(sign)));
            letters.push_back({sign, face->get(), (*face)->width({&sign, 1})});
        }
    return letters;
}

/// A white letter on its baseline, with the font's outline below it. The region's corner is seen from the letter's
/// origin.
Region drawLetter(const Letter& letter, const Manifest::Font& font, double scale)
{
    const int room = static_cast<int>(std::ceil((font.size / 2 + font.outline + font.drop) * scale));
    const int baseline = room + static_cast<int>(std::ceil(font.size * scale));
    Region region{
        .name = {},
        .picture = Picture(2 * room + static_cast<int>(std::ceil(letter.width * font.size * scale)), baseline + room)};
    region.scale = scale;
    region.left = -room;
    region.top = -baseline;
    {
        Canvas canvas(region.picture);
        cairo_translate(canvas, room, baseline);
        cairo_scale(canvas, scale, scale);
        cairo_set_font_face(canvas, letter.face->cairo());
        cairo_set_font_size(canvas, font.size);
        const cairo_glyph_t glyph{letter.face->glyph(letter.sign), 0, 0};
        if (font.outline > 0) {
            cairo_set_source_rgb(canvas, INK[0], INK[1], INK[2]);
            cairo_set_line_width(canvas, 2 * font.outline);
            cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
            for (double drop = font.drop; drop >= 0; drop -= std::max(font.drop / 4, 0.1)) {
                cairo_save(canvas);
                cairo_translate(canvas, 0, drop);
                cairo_glyph_path(canvas, &glyph, 1);
                cairo_restore(canvas);
            }
            cairo_stroke_preserve(canvas);
            cairo_fill(canvas);
        }
        cairo_set_source_rgb(canvas, 1, 1, 1);
        cairo_glyph_path(canvas, &glyph, 1);
        cairo_fill(canvas);
    }
    trim(region);
    return region;
}

double rounded(double value) { return std::round(value * 100) / 100; }

void describeKerning(const std::vector<Letter>& letters, double size, pugi::xml_node kernings)
{
    for (const auto& first : letters)
        for (const auto& second : letters) {
            if (first.face != second.face)
                continue;
            const char32_t pair[] = {first.sign, second.sign};
            const double amount = (first.face->width({pair, 2}) - first.width - second.width) * size;
            if (std::abs(amount) < LEAST_KERNING)
                continue;
            auto entry = kernings.append_child("kerning");
            entry.append_attribute("first") = static_cast<unsigned>(first.sign);
            entry.append_attribute("second") = static_cast<unsigned>(second.sign);
            entry.append_attribute("amount") = rounded(amount);
        }
}

}

BitmapFont::BitmapFont(const Manifest::Font& font, const std::filesystem::path& folder, double scale,
                       const Stamp& program)
    : mFont(font), mScale(scale), mStamp(program)
{
    mStamp.add(font.name, font.size, font.line, font.outline, font.drop, font.spacing);
    for (const auto& face : font.faces) {
        mFiles.push_back(folder / (face + "-normal.woff"));
        mStamp.addFile(mFiles.back());
    }
}

void BitmapFont::write(const std::filesystem::path& path) const
{
    FT_Library start = nullptr;
    FT_Init_FreeType(&start);
    const std::unique_ptr<FT_LibraryRec_, decltype(&FT_Done_FreeType)> library(start, FT_Done_FreeType);
    std::vector<std::unique_ptr<Face>> faces;
    for (const auto& file : mFiles)
        faces.push_back(std::make_unique<Face>(library.get(), file));

    const auto letters = findLetters(faces, mFont.name);
    std::vector<Region> regions;
    for (const auto& letter : letters)
        regions.push_back(drawLetter(letter, mFont, mScale));
    const Page page = layOut(regions);
    const std::string texture = mFont.name + "_texture.png";
    page.picture.writePng(path.parent_path() / texture);

    // Capitals and digits stand in the middle of the line, so that a centred label looks centred.
    const Region& capital = regions[U'H' - U' '];
    const double capitalHeight = -capital.top - mFont.outline * mScale;
    const double base = rounded((mFont.line * mScale + capitalHeight) / 2);

    pugi::xml_document document;
    auto font = document.append_child("font");
    font.append_attribute("scale") = mScale;
    font.append_attribute("made") = mStamp.text().c_str();
    auto info = font.append_child("info");
    info.append_attribute("face") = mFont.name.c_str();
    info.append_attribute("size") = mFont.size * mScale;
    auto common = font.append_child("common");
    common.append_attribute("lineHeight") = mFont.line * mScale;
    common.append_attribute("base") = base;
    common.append_attribute("scaleW") = page.picture.width;
    common.append_attribute("scaleH") = page.picture.height;
    common.append_attribute("pages") = 1;
    auto file = font.append_child("pages").append_child("page");
    file.append_attribute("id") = 0;
    file.append_attribute("file") = texture.c_str();
    auto chars = font.append_child("chars");
    chars.append_attribute("count") = letters.size();
    for (size_t i = 0; i < letters.size(); ++i) {
        auto entry = chars.append_child("char");
        entry.append_attribute("id") = static_cast<unsigned>(letters[i].sign);
        entry.append_attribute("x") = page.places[i].x;
        entry.append_attribute("y") = page.places[i].y;
        entry.append_attribute("width") = page.places[i].width;
        entry.append_attribute("height") = page.places[i].height;
        entry.append_attribute("xoffset") = rounded(regions[i].left);
        entry.append_attribute("yoffset") = rounded(base + regions[i].top);
        entry.append_attribute("xadvance") = rounded((letters[i].width * mFont.size + mFont.spacing) * mScale);
        entry.append_attribute("page") = 0;
    }
    describeKerning(letters, mFont.size * mScale, font.append_child("kernings"));
    if (!document.save_file((path.string() + ".fnt").c_str(), "    "))
        throw std::runtime_error("cannot write " + path.string() + ".fnt");
}
