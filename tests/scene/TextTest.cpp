/*
 * Measures how text is laid out, with a made-up font whose widths are round numbers that can be
 * added up by hand. Most tests call BitmapFont::arrange and look at lines, bounds, scale and
 * glyphs without drawing anything. The fonts registered by name and the renderer that letters are
 * borrowed from are shared by the whole program, so the tests that set them clear them at the end.
 * The last test reads a texture atlas.
 */
#include "scene/TextField.h"
#include "scene/TextureAtlas.h"

#include <gtest/gtest.h>

#include <chrono>
#include <limits>
#include <thread>

namespace {

// Letters 10 wide, "W" 20, blanks 5; 24 to a line; "A" before "V" moves 3 closer.
Ref<BitmapFont> makeFont()
{
    std::string chars =
        R"(<char id="32" width="1" height="1" xadvance="5"/><char id="87" width="18" height="18" xadvance="20"/>
        <char id="8230" width="8" height="18" xadvance="10"/>)";
    for (const char each : std::string("ABCDEFV?'-"))
        chars += "<char id=\"" + std::to_string(int{each}) + R"(" width="8" height="18" xadvance="10"/>)";
    return BitmapFont::read(
        nullptr,
        R"(<font><info size="20"/><common lineHeight="24" base="18"/><chars>)" + chars
            + R"(</chars><kernings><kerning first="65" second="86" amount="-3"/></kernings></font>)");
}

// A box without limits, in which the text is neither wrapped nor moved from 0.
constexpr double UNBOUNDED = std::numeric_limits<double>::infinity();

} // namespace

TEST(Text, ArrangesLinesInItsBox)
{
    const auto font = makeFont();
    struct {
        const char* text;
        double width, height;
        BitmapFont::Format format;
        int lines;
        Rectangle bounds;
    } const CASES[] = {
        {"ABC", UNBOUNDED, UNBOUNDED, {}, 1, {0, 0, 30, 24}},
        {"AV", UNBOUNDED, UNBOUNDED, {}, 1, {0, 0, 17, 24}},
        {"ABC", 100, 44, {}, 1, {35, 10, 30, 24}},
        {"ABC", 100, 44, {.hAlign = HAlign::Right, .vAlign = VAlign::Bottom}, 1, {70, 20, 30, 24}},
        {"ABC", 100, 100, {.size = 40}, 1, {20, 26, 60, 48}},
        {"ABC ABC", 60, 48, {.hAlign = HAlign::Left}, 2, {0, 0, 30, 48}},
        {"ABC ABC", 60, 48, {.wrap = false}, 1, {-2.5, 12, 65, 24}},
        {"ABCDEF", 35, 48, {}, 2, {2.5, 0, 30, 48}},
        {"ABC-ABC", 65, 48, {}, 2, {12.5, 0, 40, 48}},
        {"A\nB\n", UNBOUNDED, UNBOUNDED, {.leading = 6}, 3, {0, 0, 10, 84}},
        {"", 100, 48, {}, 0, {50, 12, 0, 0}},
        {"\xC3\x84\xE2\x80\x99\xE7\x8C\xAB", UNBOUNDED, UNBOUNDED, {}, 1, {0, 0, 30, 24}}, // as A'?
        {"\xFF\xC3", UNBOUNDED, UNBOUNDED, {}, 1, {0, 0, 20, 24}},                         // no text at all
    };
    for (const auto& each : CASES) {
        const BitmapFont::Layout layout = font->arrange(each.text, each.width, each.height, each.format);
        EXPECT_EQ(layout.lines, each.lines) << each.text;
        EXPECT_NEAR(layout.bounds.x, each.bounds.x, 1e-6) << each.text;
        EXPECT_NEAR(layout.bounds.y, each.bounds.y, 1e-6) << each.text;
        EXPECT_NEAR(layout.bounds.width, each.bounds.width, 1e-6) << each.text;
        EXPECT_NEAR(layout.bounds.height, each.bounds.height, 1e-6) << each.text;
    }

    // No word stands alone at a paragraph's end.
    const auto balanced = font->arrange("AB AB AB AB\nABCDEFG", 90, 72, {.hAlign = HAlign::Left});
    EXPECT_EQ(balanced.lines, 3);
    EXPECT_NEAR(balanced.bounds.width, 70, 1e-6); // the first line has two words, though three would fit

    // Shrinks as little as it must, and rather than break a word.
    const auto shrunk = font->arrange("ABCDEF AB", 30, 48, {.autoScale = true});
    EXPECT_EQ(shrunk.lines, 2);
    EXPECT_LE(shrunk.bounds.width, 30 + 1e-3);
    EXPECT_GT(shrunk.bounds.width, 28);
}

TEST(Text, GetsSmallerDownToALimitThenEndsInDots)
{
    const auto font = makeFont();
    struct {
        const char* text;
        double width;
        int maxLines;
        double scale;
        int lines;
        std::size_t seen; // letters, the dots among them
    } const CASES[] = {
        {"ABC", 30, 1, 1, 1, 3},
        {"ABCDE", 40, 1, 0.8, 1, 5},
        {"ABCDEFABCDEF", 40, 1, 0.5, 1, 8},
        {"AB\nAB", 40, 1, 0.5, 1, 3},
        {"ABCD ABCD", 40, 2, 1, 2, 8},
        {"ABCDE ABCD", 40, 2, 0.8, 2, 9},
        {"ABCDEF ABCDEF ABCDEF", 30, 2, 0.5, 2, 12},
        {"ABCDEFABCDEF ABCDEF", 30, 2, 0.5, 2, 12},
        {"A", 2, 1, 0.5, 1, 1},
    };
    for (const auto& each : CASES) {
        const auto layout =
            font->arrange(each.text, each.width, 48,
                          {.wrap = each.maxLines > 1, .autoScale = true, .leastScale = 0.5, .maxLines = each.maxLines});
        EXPECT_NEAR(layout.scale, each.scale, 0.01) << each.text;
        EXPECT_EQ(layout.lines, each.lines) << each.text;
        EXPECT_EQ(layout.glyphs.size(), each.seen) << each.text;
    }
}

TEST(Text, BorrowsLettersFromTheDevice)
{
    SilentRenderer renderer;
    BitmapFont::borrowFromDevice(&renderer);
    const auto font = makeFont();
    const auto arrange = [&](const char* text, BitmapFont::Format format = {}) {
        // Taken before arranging, so that letters which arrive in between are not missed.
        const int revision = BitmapFont::registryRevision();
        BitmapFont::Layout layout = font->arrange(text, UNBOUNDED, UNBOUNDED, format);
        // Borrowed letters come later, and the revision changes when they do. The wait is limited
        // to 50,000 rounds of at least a millisecond, so a letter that never comes fails the test
        // instead of hanging it.
        for (int patience = 50'000; layout.waits && patience > 0; --patience) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            if (BitmapFont::registryRevision() != revision)
                layout = font->arrange(text, UNBOUNDED, UNBOUNDED, format);
        }
        return layout;
    };
    EXPECT_FALSE(font->arrange("ABC", UNBOUNDED, UNBOUNDED, {}).waits);
    // Must come before the same letters are asked for below: once they have arrived, there is
    // nothing to wait for.
    EXPECT_TRUE(font->arrange("Ольга", UNBOUNDED, UNBOUNDED, {}).waits);

    const auto letters = arrange("A Ольга"); // one by one, so that they can break and end like the font's own
    // One letter of the font and five borrowed ones; the blank gives no glyph.
    ASSERT_EQ(letters.glyphs.size(), 6u);
    EXPECT_FALSE(letters.glyphs[0].glyph->borrowed);
    for (std::size_t i = 1; i < 6; ++i) {
        EXPECT_TRUE(letters.glyphs[i].glyph->borrowed);
        EXPECT_GT(letters.glyphs[i].x, letters.glyphs[i - 1].x);
    }
    const auto words = arrange("محمد بن علي"); // joined, and the first one stands on the right
    // One glyph for each word, because joined letters cannot be drawn singly. They come in reading
    // order, so x falls from one to the next.
    ASSERT_EQ(words.glyphs.size(), 3u);
    EXPECT_GT(words.glyphs[0].x, words.glyphs[1].x);
    EXPECT_GT(words.glyphs[1].x, words.glyphs[2].x);

    const auto unknown = arrange("\xEE\x80\x80"); // nobody's: a question mark
    ASSERT_EQ(unknown.glyphs.size(), 1u);
    EXPECT_FALSE(unknown.glyphs[0].glyph->borrowed);
    // The renderer is about to go out of scope, and the font code must not keep a pointer to it.
    BitmapFont::borrowFromDevice(nullptr);
}

TEST(Text, FollowsItsFontAndItsText)
{
    const auto field = create<TextField>(100, 50, "ABC", "text test");
    EXPECT_EQ(field->textBounds().width, 0);
    // Registered after the field was made: the field has to notice and arrange its text anew.
    BitmapFont::registerFont("text test", makeFont());
    EXPECT_EQ(field->textBounds().width, 30);
    // Without automatic sizing the width is that of the box, not of the text.
    EXPECT_EQ(field->width(), 100);
    field->setAutoSize(AutoSize::Both);
    EXPECT_EQ(field->width(), 30);
    field->setText("ABCD");
    EXPECT_EQ(field->width(), 40);
    BitmapFont::registerFont("text test", nullptr);
    // With the font gone the text measures nothing, and a field that sizes itself shrinks with it.
    EXPECT_EQ(field->width(), 0);
}

TEST(Atlas, FindsPicturesByNameAndPrefix)
{
    SilentRenderer renderer;
    const auto page = renderer.createTexture({64, 64, {}});
    // Two pixels to the point, so every measure below comes out halved.
    const auto atlas = TextureAtlas::read(page, R"(<TextureAtlas scale="2">
        <SubTexture name="run_2" x="0" y="0" width="16" height="8"/>
        <SubTexture name="run_1" x="16" y="0" width="8" height="8" frameX="-4" frameY="0" frameWidth="16" frameHeight="8"/>
        <SubTexture name="runs" x="0" y="8" width="8" height="8"/>
        <SubTexture name="outside" x="64" y="8" width="8" height="8"/></TextureAtlas>)");
    ASSERT_TRUE(atlas);
    // Sorted by name, though the file has them the other way round. "runs" lacks the underscore of
    // the prefix.
    EXPECT_EQ(atlas->names("run_"), (std::vector<std::string>{"run_1", "run_2"}));
    // The width is that of the frame, 16 / 2, not of the 8 pixels stored on the page.
    EXPECT_EQ(atlas->textures("run_").front()->width(), 8);
    // The frame begins 4 pixels left of the stored piece, so the content starts at 4 / 2 = 2 and
    // is 8 / 2 = 4 wide.
    EXPECT_EQ(atlas->texture("run_1")->content(), (Rectangle{2, 0, 4, 4}));
    // Begins at x 64 on a page 64 wide. Such an entry is left out, but the rest of the atlas stays
    // usable.
    EXPECT_FALSE(atlas->texture("outside"));
    std::string error;
    EXPECT_FALSE(TextureAtlas::read(page, "<TextureAtlas><SubTexture", &error));
    EXPECT_FALSE(error.empty());
}
