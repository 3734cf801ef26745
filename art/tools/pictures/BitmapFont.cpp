/*
 * Draws the signs of a typeface onto a page and writes the page with a .fnt description in XML.
 * FreeType gives the outlines, HarfBuzz the widths and kerning, cairo the pixels. Letters are
 * first measured for a font size of 1, and these numbers are multiplied by size and scale only
 * when something is drawn or written. write() runs the steps in order: open the faces, find the
 * letters, draw them, lay them out, describe them. Letters, regions and places share one index
 * throughout.
 */
#include "BitmapFont.h"

#include "AtlasPage.h"

#include <hb-ft.h>

#include <ft2build.h>
#include FT_OUTLINE_H

#include <algorithm>
#include <cmath>
#include <memory>
#include <stdexcept>

namespace {

// Both ends belong to the range. A sign that no face has stops the tool. The first range must hold
// the capital H, since baseline() finds it by its distance from the start of this range.
constexpr struct {
    char32_t first, last;
} SIGNS[] = {
    {0x20, 0x7E},     {0xA0, 0xAC},     {0xAE, 0x17E},    {0x218, 0x21B}, // ASCII, Latin-1 and Extended-A, Romanian
    {0x2013, 0x2014}, {0x2018, 0x2019}, {0x201C, 0x201D}, {0x2022, 0x2022}, {0x2026, 0x2026}, // dashes, quotes, dots
    {0x20A1, 0x20A1}, {0x20A6, 0x20A6}, {0x20A9, 0x20AC}, {0x20B1, 0x20B2}, {0x20B5, 0x20B5},
    {0x20B9, 0x20BA}, {0x20BD, 0x20BD}, // currencies
};
constexpr double INK[] = {0x31 / 255.0, 0x16 / 255.0, 0x44 / 255.0};
constexpr double LEAST_KERNING = 0.4; // pixels; less is not seen
constexpr int ROWS = 100;             // in which a letter is measured, for a font size of 1
constexpr double LEAST_GAP = 0.04;    // between the inks of two letters, for a font size of 1

cairo_t* canvasOf(void* user) { return static_cast<cairo_t*>(user); }
double number(FT_Pos position) { return static_cast<double>(position); }

// FreeType doesn't report the end of a contour, so the start of the next one closes it, and
// trace() closes the last. Returning 0 lets the decomposition go on.
int moveTo(const FT_Vector* to, void* user)
{
    cairo_close_path(canvasOf(user));
    cairo_move_to(canvasOf(user), number(to->x), number(to->y));
    return 0;
}

int lineTo(const FT_Vector* to, void* user)
{
    cairo_line_to(canvasOf(user), number(to->x), number(to->y));
    return 0;
}

int cubicTo(const FT_Vector* a, const FT_Vector* b, const FT_Vector* to, void* user)
{
    cairo_curve_to(canvasOf(user), number(a->x), number(a->y), number(b->x), number(b->y), number(to->x),
                   number(to->y));
    return 0;
}

// A quadratic curve as a cubic one: both its handles lie two thirds of the way to the single handle.
int quadraticTo(const FT_Vector* handle, const FT_Vector* to, void* user)
{
    // FreeType passes only the handle and the end; the curve's start is where the path stands now.
    double x = 0, y = 0;
    cairo_get_current_point(canvasOf(user), &x, &y);
    // From 0 with the handle at 30 the result is 20. The same rule serves both ends.
    const auto towards = [](double from, FT_Pos end) { return from + (number(end) - from) * 2 / 3; };
    cairo_curve_to(canvasOf(user), towards(x, handle->x), towards(y, handle->y), towards(number(to->x), handle->x),
                   towards(number(to->y), handle->y), number(to->x), number(to->y));
    return 0;
}

// The two zeros are shift and delta: the coordinates arrive unchanged.
constexpr FT_Outline_Funcs TO_CAIRO{moveTo, lineTo, quadraticTo, cubicTo, 0, 0};

// One typeface file.
class Face {
public:
    Face(FT_Library library, const std::filesystem::path& file)
    {
        // Any result but 0 is an error. Throwing here leaves nothing to release, and the
        // destructor doesn't run.
        if (FT_New_Face(library, file.c_str(), 0, &mFace))
            throw std::runtime_error("cannot read " + file.string());
        // HarfBuzz takes its own reference to the FreeType face, and the shaper one to the
        // HarfBuzz face, so ours can be given back at once.
        hb_face_t* face = hb_ft_face_create_referenced(mFace);
        mShaper = hb_font_create(face);
        hb_face_destroy(face);
        mBuffer = hb_buffer_create();
    }
    ~Face()
    {
        hb_buffer_destroy(mBuffer);
        hb_font_destroy(mShaper);
        FT_Done_Face(mFace);
    }
    // A copy would release the same handles a second time.
    Face(const Face&) = delete;
    Face& operator=(const Face&) = delete;

    // 0 means that the face lacks the sign; findLetters relies on it.
    unsigned glyph(char32_t sign) const { return FT_Get_Char_Index(mFace, sign); }

    // Adds the sign's outline to the canvas's path, for a font size of 1.
    void trace(char32_t sign, cairo_t* canvas) const
    {
        // Without scaling the outline comes in the face's own units and without hinting, so that
        // dividing by the units per em gives a font size of 1.
        FT_Load_Glyph(mFace, glyph(sign), FT_LOAD_NO_SCALE);
        cairo_save(canvas);
        // Font coordinates grow upwards, cairo's downwards, hence the minus: a height of 700 in a
        // face of 1000 units becomes -0.7.
        cairo_scale(canvas, 1.0 / mFace->units_per_EM, -1.0 / mFace->units_per_EM);
        FT_Outline_Decompose(&mFace->glyph->outline, &TO_CAIRO, canvas);
        cairo_close_path(canvas);
        // Restores only the matrix. The path isn't part of the saved state and stays, so the
        // caller can stroke or fill it in its own scale.
        cairo_restore(canvas);
    }

    // The width of one or more signs for a font size of 1, with the face's own kerning.
    double width(std::u32string_view text) const
    {
        // Ligatures are off, because the font has a picture for each single sign: "fi" must be
        // measured as two letters. Kerning stays on.
        static const hb_feature_t SINGLE_SIGNS[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, ~0U},
                                                    {HB_TAG('c', 'l', 'i', 'g'), 0, 0, ~0U}};
        // The buffer is reused from call to call, so old text has to go first, and one Face can't
        // measure in two threads at once.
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
        // The shaper keeps its default scale, the units per em, so an advance of 600 in a face of
        // 1000 is a width of 0.6.
        return sum / mFace->units_per_EM;
    }

private:
    FT_Face mFace = nullptr;
    hb_font_t* mShaper = nullptr;
    hb_buffer_t* mBuffer = nullptr;
};

// What a sign's ink reaches from and to, in each row of ROWS for a font size of 1. Nothing, where there is none.
struct Reach {
    // An empty row keeps these extremes, and findGap then gets a distance so large that it never
    // counts as the smallest.
    double from = 1e9, to = -1e9;
};

// Draws the sign with 100 pixels to the em and reads its edges row by row. The origin lies at
// column 100 and row 150, which leaves room for ink left of the origin and below the baseline.
std::vector<Reach> measure(const Face& face, char32_t sign)
{
    Picture picture(4 * ROWS, 2 * ROWS);
    {
        // The canvas ends with this block, before the pixels are read.
        Canvas canvas(picture);
        cairo_translate(canvas, ROWS, 1.5 * ROWS);
        cairo_scale(canvas, ROWS, ROWS);
        face.trace(sign, canvas);
        cairo_fill(canvas);
    }
    std::vector<Reach> rows(static_cast<size_t>(picture.height));
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x)
            if (picture.row(y)[x] >> 31) { // more than half
                Reach& reach = rows[static_cast<size_t>(y)];
                // Ink in the columns 110 to 149 gives 0.1 to 0.5. `to` needs no max(), since x
                // only grows.
                reach.from = std::min(reach.from, static_cast<double>(x) / ROWS - 1);
                reach.to = static_cast<double>(x + 1) / ROWS - 1;
            }
    return rows;
}

struct Letter {
    char32_t sign;
    // Borrowed: the faces must live as long as the letters.
    const Face* face;
    double width; // for a font size of 1
    std::vector<Reach> rows;
};

// How near their inks come without kerning, to the side or aslant.
double findGap(const Letter& first, const Letter& second)
{
    // 4 rows up and down, so that a corner which comes near from a little above or below counts as
    // well.
    constexpr int ASLANT = static_cast<int>(LEAST_GAP * ROWS);
    const int height = static_cast<int>(first.rows.size());
    // Also the result for letters whose inks don't face each other in any row.
    double gap = 1;
    for (int y = 0; y < height; ++y)
        for (int other = std::max(y - ASLANT, 0); other <= std::min(y + ASLANT, height - 1); ++other)
            gap = std::min(gap,
                           first.width - first.rows[static_cast<size_t>(y)].to
                               + second.rows[static_cast<size_t>(other)].from);
    return gap;
}

std::vector<Letter> findLetters(const std::vector<std::unique_ptr<Face>>& faces, const std::string& font)
{
    std::vector<Letter> letters;
    for (const auto& [first, last] : SIGNS)
        for (char32_t sign = first; sign <= last; ++sign) {
            // The first face in the font's list that has the sign draws it; later ones only fill
            // in what is lacking.
            const auto face =
                std::ranges::find_if(faces, [&](const auto& candidate) { return candidate->glyph(sign) != 0; });
            if (face == faces.end())
                throw std::runtime_error(font + ": no face has sign " + std::to_string(static_cast<uint32_t>(sign)));
            letters.push_back({sign, face->get(), (*face)->width({&sign, 1}), measure(**face, sign)});
        }
    return letters;
}

// A white letter on its baseline, with the font's outline below it. The region's corner is seen from the letter's
// origin.
Region drawLetter(const Letter& letter, const Manifest::Font& font, double scale)
{
    // Room on every side for ink beyond the letter's width, for outline and drop. Size 40, outline
    // 3, drop 2 and scale 2 give 50 pixels, and a baseline at 50 + 80 = 130. Too much does no
    // harm, as trim() cuts it away.
    const int room = static_cast<int>(std::ceil((font.size / 2 + font.outline + font.drop) * scale));
    const int baseline = room + static_cast<int>(std::ceil(font.size * scale));
    Region region{
        .name = {},
        .picture = Picture(2 * room + static_cast<int>(std::ceil(letter.width * font.size * scale)), baseline + room)};
    region.scale = scale;
    // Negative, because the picture starts left of the letter's origin and above it. trim() moves
    // both along with its cut.
    region.left = -room;
    region.top = -baseline;
    {
        Canvas canvas(region.picture);
        cairo_translate(canvas, room, baseline);
        cairo_scale(canvas, scale * font.size, scale * font.size);
        if (font.outline > 0) {
            cairo_set_source_rgb(canvas, INK[0], INK[1], INK[2]);
            // A stroke lies half inside the letter, so it is twice as wide as the outline.
            // Dividing by the font size undoes the canvas's scale.
            cairo_set_line_width(canvas, 2 * font.outline / font.size);
            cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
            // Gathers copies of the letter from the full drop up to 0 in one path: a drop of 2
            // gives copies at 2, 1.5, 1, 0.5 and 0. The step is at least 0.1, because a drop of 0
            // would otherwise never end the loop.
            for (double drop = font.drop; drop >= 0; drop -= std::max(font.drop / 4, 0.1)) {
                cairo_save(canvas);
                cairo_translate(canvas, 0, drop / font.size);
                letter.face->trace(letter.sign, canvas);
                cairo_restore(canvas);
            }
            // Keeps the path, so that the inside of the copies can be filled as well.
            cairo_stroke_preserve(canvas);
            cairo_fill(canvas);
        }
        cairo_set_source_rgb(canvas, 1, 1, 1);
        // The fill above has emptied the path, so the letter is traced anew, in white on top of
        // its outline.
        letter.face->trace(letter.sign, canvas);
        cairo_fill(canvas);
    }
    trim(region);
    return region;
}

// One typeface pulls V to everything as near as to an A: LIVES would read LNES, and the gap before a word would close.
void describeKerning(const std::vector<Letter>& letters, double size, pugi::xml_node kernings)
{
    for (const auto& first : letters)
        for (const auto& second : letters) {
            // The two signs need a common face, as only within one is there a kerning to ask for.
            // A space can only be the second sign of a pair.
            if (first.face != second.face || first.sign == U' ')
                continue;
            const char32_t pair[] = {first.sign, second.sign};
            // Kerning is what the pair is wider or narrower than its letters alone: 1.1 against
            // 0.6 + 0.6 gives -0.1, at 40 pixels -4.
            double amount = (first.face->width({pair, 2}) - first.width - second.width) * size;
            // Limits the pull so that LEAST_GAP stays between the inks. With a gap of 0.1 only
            // 0.06 may go: at 40 pixels, -4 becomes -2.4. Letters that are nearer than that
            // already get 0 and aren't pushed apart. findGap is costly and runs only for pairs
            // that are pulled.
            if (amount <= -LEAST_KERNING)
                amount = std::max(amount, std::min(LEAST_GAP - findGap(first, second), 0.0) * size);
            // Comes after the limit, which may have left too little to be worth an entry.
            if (std::abs(amount) < LEAST_KERNING)
                continue;
            setNumbers(kernings.append_child("kerning"),
                       {{"first", first.sign}, {"second", second.sign}, {"amount", amount}});
        }
}

// Capitals and digits stand in the middle of the line, so that a centred label looks centred.
double baseline(const std::vector<Region>& letters, double line, double outline)
{
    // H is the 40th sign after the space. Its region reaches above the baseline by letter and
    // outline: in a line of 100, a top of -66 and an outline of 6 give a height of 60 and a
    // baseline at 80, with 20 free above and below.
    const double capitalHeight = -letters[U'H' - SIGNS[0].first].top - outline;
    return std::round((line + capitalHeight) / 2); // whole, for crisp letters
}

} // namespace

BitmapFont::BitmapFont(const Manifest::Font& font, const std::filesystem::path& folder, double scale,
                       const Stamp& program)
    : mFont(font), mScale(scale), mStamp(program)
{
    // The stamp takes in the settings and the face files, so that it changes with them; write()
    // stores it as "made".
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
    // Declared before the faces and so destroyed after them: closing the library frees its faces,
    // and none may be released later than that.
    const std::unique_ptr<FT_LibraryRec_, decltype(&FT_Done_FreeType)> library(start, FT_Done_FreeType);
    std::vector<std::unique_ptr<Face>> faces;
    for (const auto& file : mFiles)
        faces.push_back(std::make_unique<Face>(library.get(), file));

    const auto letters = findLetters(faces, mFont.name);
    std::vector<Region> regions;
    for (const auto& letter : letters)
        regions.push_back(drawLetter(letter, mFont, mScale));
    const Page page = layOut(regions);
    // The texture lies beside the description but is named after the font, not after `path`.
    const std::string texture = mFont.name + "_texture.pix";
    page.picture.writePacked(path.parent_path() / texture);

    // Lengths in the description are pixels, hence the scale on each of them.
    const double base = baseline(regions, mFont.line * mScale, mFont.outline * mScale);
    pugi::xml_document document;
    auto font = document.append_child("font");
    setNumbers(font, {{"scale", mScale}});
    font.append_attribute("made") = mStamp.text().c_str();
    auto info = font.append_child("info");
    info.append_attribute("face") = mFont.name.c_str();
    setNumbers(info,
               {{"size", mFont.size * mScale}, {"outline", mFont.outline * mScale}, {"drop", mFont.drop * mScale}});
    setNumbers(font.append_child("common"),
               {{"lineHeight", mFont.line * mScale},
                {"base", base},
                {"pages", 1},
                {"scaleW", page.picture.width},
                {"scaleH", page.picture.height}});
    auto file = font.append_child("pages").append_child("page");
    setNumbers(file, {{"id", 0}});
    file.append_attribute("file") = texture.c_str();
    auto chars = font.append_child("chars");
    for (size_t i = 0; i < letters.size(); ++i) {
        auto entry = chars.append_child("char");
        const auto& place = page.places[i];
        setNumbers(entry, {{"id", letters[i].sign}, {"x", place.x}, {"y", place.y}});
        setNumbers(entry, {{"width", place.width}, {"height", place.height}});
        // Measured from the top of the line: a baseline at 80 and a top of -66 give 14.
        setNumbers(entry, {{"xoffset", regions[i].left}, {"yoffset", base + regions[i].top}});
        // The spacing is a length of its own and not a share of the size: width 0.6, size 40,
        // spacing 2 and scale 2 give (24 + 2) * 2 = 52.
        setNumbers(entry, {{"xadvance", (letters[i].width * mFont.size + mFont.spacing) * mScale}, {"page", 0}});
    }
    // The size is passed in pixels, the unit of LEAST_KERNING.
    describeKerning(letters, mFont.size * mScale, font.append_child("kernings"));
    if (!document.save_file((path.string() + ".fnt").c_str(), " "))
        throw std::runtime_error("cannot write " + path.string() + ".fnt");
}
