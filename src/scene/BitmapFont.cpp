/*
 * Reads bitmap fonts from their XML description, keeps them by name, and lays out text with them.
 * arrange() turns the text into signs with findSigns(), breaks these into lines at a scale that
 * fits, evens out or cuts the lines, and places the visible glyphs. Breaking and cutting work in
 * the font's native units; only arrange() converts to and from the scale of the result. Glyphs the
 * font lacks come from a similar character, from the device's borrowed glyphs, or from the
 * question mark, in this order.
 */
#include "scene/BitmapFont.h"

#include "base/Text.h"
#include "scene/BorrowedGlyphs.h"
#include "scene/Scripts.h"

#include <pugixml.hpp>

#include <algorithm>
#include <array>
#include <map>

namespace {

std::map<std::string, Ref<BitmapFont>, std::less<>>& registry()
{
    static std::map<std::string, Ref<BitmapFont>, std::less<>> fonts;
    return fonts;
}
// Goes up when the registered fonts or the borrowed glyphs change, so that a caller can tell when
// an earlier layout may be out of date.
int sRevision = 0;
std::unique_ptr<BorrowedGlyphs> sBorrowed;

// Allows for the small errors of dividing by a scale and multiplying again, or text that fits
// exactly would wrap or shrink.
constexpr double ROUNDING = 1e-6;

// Packs two characters into one key with the first in the upper half: U+0041 and U+0056 give
// 0x0000004100000056. The order matters, as "AV" and "VA" are kerned separately.
std::uint64_t pairOf(char32_t first, char32_t second) { return std::uint64_t{first} << 32 | second; }
bool isBlank(char32_t character) { return character == U' ' || character == U'\t' || character == 0xA0; }
bool isLetter(char32_t character)
{
    // Everything from U+00C0 on counts as a letter, which is coarse but enough for breaking after
    // a hyphen.
    return (character >= U'A' && character <= U'Z') || (character >= U'a' && character <= U'z') || character >= 0xC0;
}

// What to draw for characters that a font lacks.
struct Likeness {
    std::u32string_view characters;
    char32_t like;
};
constexpr std::array LIKENESSES = std::to_array<Likeness>({
    {U"ÀÁÂÃÄÅĀĂĄ", U'A'}, {U"àáâãäåāăą", U'a'}, {U"ÇĆĈĊČ", U'C'},      {U"çćĉċč", U'c'},
    {U"ÐĎĐ", U'D'},       {U"ðďđ", U'd'},       {U"ÈÉÊËĒĔĖĘĚ", U'E'},  {U"èéêëēĕėęě", U'e'},
    {U"ĜĞĠĢ", U'G'},      {U"ĝğġģ", U'g'},      {U"ĤĦ", U'H'},         {U"ĥħ", U'h'},
    {U"ÌÍÎÏĨĪĬĮİ", U'I'}, {U"ìíîïĩīĭįı", U'i'}, {U"Ĵ", U'J'},          {U"ĵ", U'j'},
    {U"Ķ", U'K'},         {U"ķ", U'k'},         {U"ĹĻĽĿŁ", U'L'},      {U"ĺļľŀł", U'l'},
    {U"ÑŃŅŇ", U'N'},      {U"ñńņň", U'n'},      {U"ÒÓÔÕÖØŌŎŐ", U'O'},  {U"òóôõöøōŏő", U'o'},
    {U"ŔŖŘ", U'R'},       {U"ŕŗř", U'r'},       {U"ŚŜŞŠȘ", U'S'},      {U"śŝşšșß", U's'},
    {U"ŢŤŦȚ", U'T'},      {U"ţťŧț", U't'},      {U"ÙÚÛÜŨŪŬŮŰŲ", U'U'}, {U"ùúûüũūŭůűų", U'u'},
    {U"Ŵ", U'W'},         {U"ŵ", U'w'},         {U"ÝŶŸ", U'Y'},        {U"ýÿŷ", U'y'},
    {U"ŹŻŽ", U'Z'},       {U"źżž", U'z'},       {U"‘’‚‛′`´", U'\''},   {U"“”„‟″«»", U'"'},
    {U"‐‑‒–—―−", U'-'},   {U"•·∙", U'.'},       {U"×", U'x'},          {U"\t\u00A0\u2002\u2003\u2009\u202F", U' '},
    {U"…", U'.'},
});

// Halves its way to the least width that will do.
template <typename WillDo>
double leastWidth(double width, const WillDo& willDo)
{
    // The width returned has passed the test, provided the first one did, and is at most 1/64 of
    // the first above the true limit. From 640 with a limit of 295 it tries 320, 160, 240, 280,
    // 300 and 290, and returns 300. This needs a test that stays true for greater widths.
    double narrow = 0;
    for (int halvings = 0; halvings < 6; ++halvings) {
        const double middle = (narrow + width) / 2;
        (willDo(middle) ? width : narrow) = middle;
    }
    return width;
}

} // namespace

struct BitmapFont::Sign {
    char32_t character; // the first, where several are drawn together
    const Glyph* glyph; // none for a new line
};

struct BitmapFont::Line {
    std::vector<Placed> glyphs; // at the native size
    double width = 0;
};

Ref<BitmapFont> BitmapFont::read(const Ref<Texture>& page, std::string_view description, std::string* error)
{
    pugi::xml_document document;
    const pugi::xml_parse_result parsed = document.load_buffer(description.data(), description.size());
    const pugi::xml_node root = document.child("font"), common = root.child("common");
    const double scale = root.attribute("scale").as_double(page ? page->scale() : 1);
    // Some descriptions give the size as a negative number; only its amount counts here.
    const double size = std::fabs(root.child("info").attribute("size").as_double());
    // Written as !(x > 0) so that NaN is refused too. Both values are used as divisors, scale here
    // and the size in arrange().
    if (!parsed || !common || !(scale > 0) || !(size > 0)) {
        if (error)
            *error = parsed ? "no font description" : parsed.description();
        return nullptr;
    }
    const auto font = create<BitmapFont>();
    font->mScale = scale;
    // The description counts in pixels of the picture, the font in units: 48 pixels at scale 2
    // make a size of 24. The measures below are divided in the same way.
    font->mSize = size / scale;
    font->mOutline = root.child("info").attribute("outline").as_double() / scale;
    font->mDrop = root.child("info").attribute("drop").as_double() / scale;
    font->mLineHeight = common.attribute("lineHeight").as_double(size) / scale;
    font->mBaseline = common.attribute("base").as_double(size) / scale;
    font->mPicture = page ? page->sharedPicture() : nullptr;
    const Rectangle part = page ? page->part() : Rectangle();
    // Without a picture the divisor is 1, and the uv values stay plain pixels.
    const double width = font->mPicture ? font->mPicture->width : 1,
                 height = font->mPicture ? font->mPicture->height : 1;
    for (const pugi::xml_node each : root.child("chars").children("char")) {
        const auto number = [&](const char* name) { return each.attribute(name).as_double(); };
        const char32_t character = each.attribute("id").as_uint();
        Glyph& glyph = font->mGlyphs[character];
        // A blank keeps an empty area but gets its advance. The layout relies on the empty area to
        // leave blanks undrawn and to strip them before the dots.
        if (!isBlank(character)) // these have a picture in some fonts, with nothing to see
            glyph.area = {number("xoffset") / scale, number("yoffset") / scale, number("width") / scale,
                          number("height") / scale};
        // The page may be only a part of a larger picture, so its corner is added before dividing
        // by the size of the whole picture. The scale has no place here: both sides are in pixels.
        glyph.uv = {(part.x + number("x")) / width, (part.y + number("y")) / height, number("width") / width,
                    number("height") / height};
        glyph.advance = number("xadvance") / scale;
    }
    for (const pugi::xml_node each : root.child("kernings").children("kerning"))
        font->mKernings[pairOf(each.attribute("first").as_uint(), each.attribute("second").as_uint())] =
            each.attribute("amount").as_double() / scale;
    return font;
}

void BitmapFont::registerFont(const std::string& name, Ref<BitmapFont> font)
{
    // Also goes up when a font is replaced or removed, since text laid out with the old one is
    // affected as well.
    ++sRevision;
    if (font)
        registry()[name] = std::move(font);
    else
        registry().erase(name);
}

Ref<BitmapFont> BitmapFont::named(std::string_view name)
{
    const auto found = registry().find(name);
    return found == registry().end() ? nullptr : found->second;
}

int BitmapFont::registryRevision()
{
    // Asking has an effect: it collects borrowed glyphs, and the number rises when collect()
    // reports something. A text whose layout waits for glyphs needs this call to go on.
    if (sBorrowed && sBorrowed->collect())
        ++sRevision;
    return sRevision;
}

void BitmapFont::borrowFromDevice(Renderer* renderer)
{
    sBorrowed = renderer ? std::make_unique<BorrowedGlyphs>(*renderer) : nullptr;
    // Switching the borrowing on or off changes which glyph a missing character gets, so existing
    // layouts are out of date either way.
    ++sRevision;
}

const BitmapFont::Glyph* BitmapFont::glyph(char32_t character) const
{
    const auto find = [&](char32_t wanted) -> const Glyph* {
        const auto found = mGlyphs.find(wanted);
        return found == mGlyphs.end() ? nullptr : &found->second;
    };
    // The font's own glyph comes first, so a likeness is used only for what is really lacking. If
    // the likeness is lacking too, the result is null, and callers must expect that.
    if (const Glyph* exact = find(character))
        return exact;
    for (const Likeness& each : LIKENESSES)
        if (each.characters.find(character) != each.characters.npos)
            if (const Glyph* like = find(each.like))
                return like;
    return nullptr;
}

std::vector<BitmapFont::Sign> BitmapFont::findSigns(const std::u32string& text, bool& waits) const
{
    // Multiplying by mScale turns the font's units back into the pixels of its picture, so that
    // borrowed glyphs are asked for at the same resolution.
    const BorrowedGlyphs::Look look{{mSize * mScale, mOutline * mScale, mDrop * mScale}, mBaseline * mScale, mScale};
    std::vector<Sign> signs;
    signs.reserve(text.size());
    for (std::size_t at = 0, next = 0; at < text.size(); at = next) {
        const char32_t character = text[at];
        next = at + 1;
        if (character == U'\n') {
            signs.push_back({character, nullptr});
            continue;
        }
        const Glyph* glyph = this->glyph(character);
        // Such a character is left out silently, where a question mark would otherwise appear.
        if (!glyph && Scripts::takesNoRoom(character))
            continue;
        if (!glyph && sBorrowed) {
            // Several characters may be drawn as one sign. The loop then goes on behind all of
            // them, and the sign keeps only the first for kerning and line breaks.
            next = Scripts::endOfSign(text, at);
            const BorrowedGlyphs::Answer answer =
                sBorrowed->find(look, std::u32string_view(text).substr(at, next - at));
            // One glyph that isn't drawn yet marks the whole text as waiting. It is only ever set
            // here, so the caller must begin with false.
            waits |= !answer.isDrawn;
            glyph = answer.glyph;
            // An unfinished glyph leaves a gap in the signs and not a question mark, which would
            // flash up until the real one arrives.
            if (!answer.isDrawn)
                continue;
        }
        if (!glyph)
            glyph = this->glyph(U'?');
        // A font without a question mark drops the character. So a null glyph among the signs
        // means a new line and nothing else.
        if (glyph)
            signs.push_back({character, glyph});
    }
    return signs;
}

double BitmapFont::kerning(char32_t first, char32_t second) const
{
    if (mKernings.empty())
        return 0;
    const auto found = mKernings.find(pairOf(first, second));
    return found == mKernings.end() ? 0 : found->second;
}

// Blanks at a line's end take no room, so that centred lines stand in the middle.
std::vector<BitmapFont::Line> BitmapFont::breakLines(const std::vector<Sign>& signs, double width, bool wrap,
                                                     bool& wordBroken) const
{
    // There is one line even for no signs at all; arrange() takes the maximum over the lines,
    // which must not be empty.
    std::vector<Line> lines(1);
    double pen = 0;
    std::size_t afterBlank = 0; // glyphs up to the end of the last blank: where the line can break
    double widthBeforeBlank = 0;
    char32_t previous = 0;
    const auto breakLine = [&] {
        lines.emplace_back();
        pen = widthBeforeBlank = 0;
        afterBlank = 0;
        previous = 0;
    };
    for (const auto& [character, glyph] : signs) {
        if (!glyph) {
            breakLine();
            continue;
        }
        // At the L of "Anna-Lena" the line holds five glyphs and afterBlank is 0, so the line may
        // break after the hyphen. In "-Lena" only the hyphen stands there, 1 > 1 fails, and it
        // stays with its word.
        if (previous == U'-' && isLetter(character) && lines.back().glyphs.size() > afterBlank + 1) { // "Anna-Lena"
            afterBlank = lines.back().glyphs.size();
            widthBeforeBlank = pen;
        }
        pen += kerning(previous, character);
        previous = character;
        if (isBlank(character)) {
            // The line's width doesn't grow with blanks, so after several of them this is still
            // the width up to the last visible glyph.
            if (lines.back().width > 0 || !lines.back().glyphs.empty())
                widthBeforeBlank = lines.back().width;
            lines.back().glyphs.push_back({glyph, pen, 0});
            pen += glyph->advance;
            afterBlank = lines.back().glyphs.size();
            continue;
        }
        // A glyph wider than the whole line is still placed when the line is empty; otherwise it
        // would be moved on without end. arrange() then notices that the line is too wide.
        if (wrap && pen + glyph->advance > width + ROUNDING && !lines.back().glyphs.empty()) {
            // The word that has begun moves to the next line; one that fills the whole line breaks here.
            std::vector<Placed> moved;
            Line& full = lines.back();
            if (afterBlank > 0) {
                moved.assign(full.glyphs.begin() + static_cast<std::ptrdiff_t>(afterBlank), full.glyphs.end());
                full.glyphs.resize(afterBlank);
                full.width = widthBeforeBlank;
            } else
                wordBroken = true;
            // With advances of 10 and a width of 50, "ab cdef" overflows at the e, with the pen at
            // 50. The glyphs c and d move, start is 30 and carried 20, so e lands at 20 on the new
            // line, and the full line keeps the width 20 of "ab". When nothing moves, carried is
            // 0.
            const double start = moved.empty() ? pen : moved.front().x, carried = pen - start;
            breakLine();
            for (Placed& each : moved)
                each.x -= start;
            lines.back().glyphs = std::move(moved);
            pen = lines.back().width = carried;
        }
        lines.back().glyphs.push_back({glyph, pen, 0});
        pen += glyph->advance;
        lines.back().width = pen;
        // Scripts written without blanks may break behind each such character, so the break point
        // follows the pen.
        if (Scripts::needsNoBlanks(character)) {
            afterBlank = lines.back().glyphs.size();
            widthBeforeBlank = pen;
        }
    }
    return lines;
}

// What is lost, below the last line or at a line's end, leaves "…" behind.
void BitmapFont::cut(std::vector<Line>& lines, std::size_t most, double width) const
{
    // A font without this character gives its full stop here, by way of the likenesses, or null
    // when it lacks both.
    const Glyph* dots = glyph(U'…');
    const auto end = [](const Line& line) {
        return line.glyphs.empty() ? 0 : line.glyphs.back().x + line.glyphs.back().glyph->advance;
    };
    const auto shorten = [&](Line& line) {
        const double room = width - (dots ? dots->advance : 0);
        // Blanks go too, so that the dots follow a visible glyph directly. With a width of 50 and
        // advances of 10, also for the dots, "ab cdef" is shortened until it ends at 40, and "ab
        // c" gets the dots at 40. In a very narrow line only the dots remain.
        while (!line.glyphs.empty() && (line.glyphs.back().glyph->area.isEmpty() || end(line) > room))
            line.glyphs.pop_back();
        if (dots)
            line.glyphs.push_back({dots, end(line), 0});
        line.width = end(line);
    };
    // Has to be asked before resizing. The last line kept gets dots even if it fits, because text
    // after it is missing.
    const bool linesLost = lines.size() > most;
    lines.resize(std::min(lines.size(), most));
    for (Line& line : lines)
        if (line.width > width + ROUNDING || (linesLost && &line == &lines.back()))
            shorten(line);
}

// Words of a script that is written to the left follow one another that way, and so do the dots after them.
void BitmapFont::turnToTheLeft(std::vector<Placed>& glyphs) const
{
    const Glyph* dots = glyph(U'…');
    const auto right = [](const Placed& each) { return each.x + each.glyph->advance; };
    for (auto first = glyphs.begin(); first != glyphs.end(); ++first) {
        if (!first->glyph->toTheLeft)
            continue;
        auto last = first;
        // The run reaches over blanks but ends at the next visible glyph of another direction.
        // Since last moves only to glyphs written to the left or to the dots, blanks behind the
        // run stay where they are.
        for (auto each = first; each != glyphs.end(); ++each)
            if (each->glyph->toTheLeft || each->glyph == dots)
                last = each;
            else if (!each->glyph->area.isEmpty())
                break;
        // Mirrors the run within its own extent. Glyphs at 0, 10 and 30 with advances 10, 20 and
        // 10 give sides = 40 and move to 30, 10 and 0. The sum is taken first, as the loop
        // overwrites the positions it comes from.
        const double sides = first->x + right(*last);
        for (; first != last; ++first)
            first->x = sides - right(*first);
        last->x = sides - right(*last);
    }
}

BitmapFont::Layout BitmapFont::arrange(std::string_view text, double width, double height, const Format& format) const
{
    Layout layout;
    const std::vector<Sign> signs = findSigns(utf32(text), layout.waits);
    // A format size of 12 in a font of size 24 gives 0.5; without a size the font's own is used.
    const double wanted = format.size > 0 ? format.size / mSize : 1;
    std::vector<Line> lines;
    double scale = wanted, widest = 0, lineStep = 0, tall = 0;
    // More than a test: each call leaves its scale, lines and measures behind for the code below.
    // So the last call has to be the one whose result is wanted.
    const auto fits = [&](double tried) {
        scale = tried;
        bool wordBroken = false;
        // The glyphs stay at native size and the box is divided instead. An unbounded width turns
        // wrapping off, and only new lines break the text.
        lines = breakLines(signs, width / scale, format.wrap && std::isfinite(width), wordBroken);
        widest = std::ranges::max(lines, {}, &Line::width).width * scale;
        // The leading isn't scaled with the font. A line height of 30 at scale 0.5 and a leading
        // of 2 give a step of 17, and three lines are 3 * 17 - 2 = 49 tall.
        lineStep = mLineHeight * scale + format.leading;
        tall = static_cast<double>(lines.size()) * lineStep - format.leading;
        const bool tooMany = format.maxLines > 0 && lines.size() > static_cast<std::size_t>(format.maxLines);
        // A scale at which a word had to be split doesn't count as fitting, so that automatic
        // scaling prefers smaller text to broken words.
        return !wordBroken && !tooMany && widest <= width + ROUNDING && tall <= height + ROUNDING;
    };
    const auto balance = [&] { // lines of about one length leave no word alone at a paragraph's end
        lines.clear();
        for (auto from = signs.begin();; ++from) {
            const auto to = std::find_if(from, signs.end(), [](const Sign& sign) { return !sign.glyph; });
            const std::vector<Sign> paragraph(from, to);
            const auto within = [&](double room) {
                bool wordBroken = false;
                std::vector<Line> broken = breakLines(paragraph, room, true, wordBroken);
                // No lines at all stand for a broken word. That differs from the wanted count, so
                // leastWidth() won't go so narrow.
                return wordBroken ? std::vector<Line>() : broken;
            };
            const std::size_t count = within(width / scale).size();
            // With advances of 10 and a width of 100, "aaaa bbbb cc" breaks into lines of 90 and
            // 20. The least width that still gives two lines is about 70, and they become 40 and
            // 70. As the number of lines stays, tall remains valid.
            const double room = leastWidth(width / scale, [&](double each) { return within(each).size() == count; });
            std::ranges::move(within(room), std::back_inserter(lines));
            if (to == signs.end())
                break;
            // Stands on the new line now, and the loop's step goes past it. An empty paragraph
            // still yields one empty line.
            from = to;
        }
        widest = std::ranges::max(lines, {}, &Line::width).width * scale;
    };
    const double least = format.leastScale * wanted;
    bool isWhole = fits(wanted);
    // If even the least scale doesn't fit, its lines remain from this call and may be cut below.
    // Without a lower limit there is nothing to try first.
    if (!isWhole && format.autoScale && (least <= 0 || fits(least))) {
        double small = least, large = wanted;
        // small fits, or is an untried 0, and large doesn't fit. Seven halvings bring them within
        // 1/128 of the first distance.
        for (int halvings = 0; halvings < 7; ++halvings)
            (fits((small + large) / 2) ? small : large) = (small + large) / 2;
        // The last try may have been one that failed, so the best scale is laid out once more. If
        // small is still 0, nothing fitted, and the smallest scale tried is used.
        isWhole = fits(small > 0 ? small : large);
    }
    if (isWhole && format.wrap && lines.size() > 1 && std::isfinite(width))
        balance();
    // Text is cut only when the format limits its lines; otherwise it runs over the box in full.
    if (!isWhole && format.maxLines > 0) {
        // A height of 40 with a leading of 2 and a step of 17 gives 42 / 17 = 2.47, so two lines.
        // One line stays however low the box is, and an unbounded height leaves maxLines as the
        // limit.
        const double seen = std::clamp((height + format.leading + ROUNDING) / lineStep, 1.0, double(format.maxLines));
        cut(lines, static_cast<std::size_t>(seen), width / scale);
        widest = std::ranges::max(lines, {}, &Line::width).width * scale;
        tall = static_cast<double>(lines.size()) * lineStep - format.leading;
    }

    // An align of 0 gives no offset, 1 half the room and 2 all of it. Negative room makes centred
    // text stick out equally on both sides. Infinite room has to be caught, since infinity times 0
    // is NaN.
    const auto offset = [](double room, int align) { return std::isfinite(room) ? room * align / 2 : 0; };
    layout.scale = scale;
    // Empty text has one empty line inside but is reported as none, with a height of 0.
    layout.lines = signs.empty() ? 0 : static_cast<int>(lines.size());
    const double top = offset(height - tall, static_cast<int>(format.vAlign));
    // Where nothing bounds the width, the lines are aligned to the widest.
    const double box = std::isfinite(width) ? width : widest;
    layout.bounds = {offset(box - widest, static_cast<int>(format.hAlign)), top, widest, signs.empty() ? 0 : tall};
    for (std::size_t i = 0; i < lines.size(); ++i) {
        const double left = offset(box - lines[i].width * scale, static_cast<int>(format.hAlign));
        // Comes after cutting, so that the dots are turned along with their words. Each run keeps
        // its extent, so the left edge computed above still holds.
        turnToTheLeft(lines[i].glyphs);
        for (const Placed& each : lines[i].glyphs)
            if (!each.glyph->area.isEmpty())
                layout.glyphs.push_back({each.glyph, left + each.x * scale, top + static_cast<double>(i) * lineStep});
    }
    return layout;
}
