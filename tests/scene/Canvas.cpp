/*
 * Draws a stage into memory and reads single colours back, so that tests can compare what is seen.
 * The constructor opens an off-screen window, then sends a small page of pictures and a dot font
 * through that window's renderer. paint() runs one frame and keeps its pixels in mPainted;
 * colorAt() looks into them, so a paint has to come first.
 */
#include "Canvas.h"

#include "platform/Picture.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>

// The graphics driver and the finder of fonts leak inside themselves. Names are known only as long as nothing is
// unloaded.
extern "C" int dlclose(void*) { return 0; }
extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions()
{
    // LeakSanitizer calls this hook for its rules, one to a line: a leak with a matching name in
    // its stack goes unreported.
    return "leak:libSDL2\nleak:libEGL\nleak:libGLX\nleak:libGL\nleak:libgallium\nleak:_dri.so\nleak:libX11\n"
           "leak:libfontconfig\n";
}

namespace {

constexpr std::uint32_t WHITE = 0xFFFFFFFF, RED = 0xFF0000FF, GREEN = 0xFF00FF00, BLUE = 0xFFFF0000,
                        YELLOW = 0xFF00FFFF; // bytes in the order red, green, blue, alpha

class Page {
public:
    // The vector starts at zero, so whatever is not filled stays transparent.
    Page(int width, int height)
        : pixels{width, height, std::vector<std::uint32_t>(static_cast<std::size_t>(width * height))}
    {
    }
    void fill(int left, int top, int width, int height, std::uint32_t color)
    {
        for (int y = top; y < top + height; ++y)
            for (int x = left; x < left + width; ++x)
                pixels.colors[static_cast<std::size_t>(y * pixels.width + x)] = color;
    }
    Pixels pixels;
};

Pixels atlasPage()
{
    Page page(128, 64);
    for (int y = 0; y < 32; ++y)
        for (int x = 0; x < 32; ++x) {
            // How much of the pixel the disc covers, with an edge one pixel soft. At x = 0, y = 15
            // the distance is 15.51, which leaves 0.49, or 125 of 255. The product then copies
            // that byte into all four channels, giving white already multiplied by its alpha.
            const double inside = std::clamp(16.0 - std::hypot(x - 15.5, y - 15.5), 0.0, 1.0);
            page.fill(x, y, 1, 1, static_cast<std::uint32_t>(inside * 255) * 0x01010101u);
        }
    page.fill(40, 0, 16, 16, RED);
    page.fill(56, 0, 16, 16, GREEN);
    page.fill(40, 16, 16, 16, BLUE);
    page.fill(56, 16, 16, 16, YELLOW);
    page.fill(80, 0, 8, 8, RED);
    page.fill(96, 0, 24, 24, BLUE);
    // Has to follow the blue, whose middle it covers.
    page.fill(100, 4, 16, 16, WHITE);
    return page.pixels;
}

// These rectangles repeat the places filled in atlasPage(), so the two change together. The
// negative frameX and frameY put the stored 8 x 8 four units inside its frame.
constexpr std::string_view ATLAS = R"(<TextureAtlas scale="1">
    <SubTexture name="disc" x="0" y="0" width="32" height="32"/>
    <SubTexture name="corners" x="40" y="0" width="32" height="32"/>
    <SubTexture name="trimmed" x="80" y="0" width="8" height="8" frameX="-4" frameY="-4" frameWidth="16" frameHeight="16"/>
    <SubTexture name="panel" x="96" y="0" width="24" height="24"/>
</TextureAtlas>)";

// Five rows of three dots.
struct Letter {
    char character;
    // Bit 4 is the left dot and bit 1 the right one: 5 sets the outer two.
    int rows[5];
};
constexpr Letter LETTERS[] = {
    {'A', {2, 5, 7, 5, 5}}, {'B', {6, 5, 6, 5, 6}}, {'C', {3, 4, 4, 4, 3}}, {'D', {6, 5, 5, 5, 6}},
    {'E', {7, 4, 6, 4, 7}}, {'F', {7, 4, 6, 4, 4}}, {'G', {3, 4, 5, 5, 3}}, {'H', {5, 5, 7, 5, 5}},
    {'I', {7, 2, 2, 2, 7}}, {'J', {1, 1, 1, 5, 2}}, {'K', {5, 5, 6, 5, 5}}, {'L', {4, 4, 4, 4, 7}},
    {'M', {5, 7, 7, 5, 5}}, {'N', {6, 5, 5, 5, 5}}, {'O', {2, 5, 5, 5, 2}}, {'P', {6, 5, 6, 4, 4}},
    {'Q', {2, 5, 5, 2, 1}}, {'R', {6, 5, 6, 5, 5}}, {'S', {3, 4, 2, 1, 6}}, {'T', {7, 2, 2, 2, 2}},
    {'U', {5, 5, 5, 5, 7}}, {'V', {5, 5, 5, 5, 2}}, {'W', {5, 5, 7, 7, 5}}, {'X', {5, 5, 2, 5, 5}},
    {'Y', {5, 5, 2, 2, 2}}, {'Z', {7, 1, 2, 4, 7}}, {'0', {7, 5, 5, 5, 7}}, {'1', {2, 6, 2, 2, 7}},
    {'2', {6, 1, 2, 4, 7}}, {'3', {6, 1, 2, 1, 6}}, {'4', {5, 5, 7, 1, 1}}, {'5', {7, 4, 6, 1, 6}},
    {'6', {3, 4, 7, 5, 7}}, {'7', {7, 1, 2, 2, 2}}, {'8', {7, 5, 7, 5, 7}}, {'9', {7, 5, 7, 1, 6}},
    {'?', {6, 1, 2, 0, 2}}, {' ', {0, 0, 0, 0, 0}},
};

Ref<BitmapFont> makeFont(Renderer& renderer)
{
    Page page(16 * static_cast<int>(std::size(LETTERS)), 24);
    std::string chars;
    int left = 0;
    for (const Letter& letter : LETTERS) {
        for (int row = 0; row < 5; ++row)
            for (int column = 0; column < 3; ++column)
                if (letter.rows[row] & (4 >> column))
                    page.fill(left + column * 4, row * 4, 4, 4, WHITE);
        // A space draws nothing but still advances by 16 like the others.
        const int width = letter.character == ' ' ? 0 : 12;
        // Offset 2 centres the 12 of a glyph in its advance of 16; offset 4 and height 20 end
        // exactly on the base of 24.
        chars += "<char id=\"" + std::to_string(int{letter.character}) + "\" x=\"" + std::to_string(left)
            + "\" y=\"0\" width=\"" + std::to_string(width)
            + "\" height=\"20\" xoffset=\"2\" yoffset=\"4\" xadvance=\"16\"/>";
        left += 16;
    }
    // The one kerning pair draws a V 4 units closer to an A before it.
    const std::string description = "<font><info size=\"24\"/><common lineHeight=\"28\" base=\"24\"/><pages><page "
                                    "id=\"0\" file=\"0\"/></pages><chars>"
        + chars + "</chars><kernings><kerning first=\"65\" second=\"86\" amount=\"-4\"/></kernings></font>";
    return BitmapFont::read(create<Texture>(renderer.createTexture(page.pixels)), description);
}

} // namespace

Canvas::Canvas() : mWindow(Window::open({.kind = Window::Options::Kind::OffScreen}))
{
    if (!mWindow)
        throw std::runtime_error("no off-screen drawing here");
    atlas = TextureAtlas::read(renderer().createTexture(atlasPage()), ATLAS);
    font = makeFont(renderer());
}

const Pixels& Canvas::paint(const Ref<Stage>& stage)
{
    renderer().begin(stage->color);
    stage->drawFrame(renderer());
    // Taken while the frame is still open, between begin() and end().
    mPainted = renderer().capture();
    renderer().end();
    // The folder has to exist, since a stream creates none. The name leaves out the suite, so
    // tests of the same name in two suites would write the same picture.
    if (const char* folder = std::getenv("PICTURES")) {
        const std::string name = testing::UnitTest::GetInstance()->current_test_info()->name();
        std::ofstream(std::string(folder) + "/" + name + ".png", std::ios::binary) << writePng(mPainted);
    }
    return mPainted;
}

std::uint32_t Canvas::colorAt(int x, int y) const
{
    const std::uint32_t color = mPainted.colors.at(static_cast<std::size_t>(y * mPainted.width + x));
    // Swaps red and blue and drops alpha: stored 0xFF40C0FF comes out as 0xFFC040.
    return (color & 0xFF) << 16 | (color & 0xFF00) | (color >> 16 & 0xFF);
}
