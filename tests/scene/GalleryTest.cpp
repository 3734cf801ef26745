/*
 * Paints small scenes on a Canvas and reads single points back to see what was really drawn. Each
 * test fills a Stage, hands it to canvas.paint and then asks colorAt about the picture just
 * painted, so a change to an object shows only after another paint. Besides the looks an object
 * can have, the tests cover a lost graphics device and pictures that are very large or shrunk to
 * nothing.
 */
#include "Canvas.h"

#include "scene/NineSliceImage.h"
#include "scene/TextField.h"

#include <gtest/gtest.h>

#include <numbers>

namespace {

// Keeps the object's own type T in what it returns, so that a caller can go straight on to
// settings such as color or brightness. The position counts in the holder's coordinates.
template <class T>
Ref<T> place(Container& holder, const Ref<T>& object, double x, double y)
{
    holder.addChild(object);
    object->setPosition(x, y);
    return object;
}

} // namespace

// Every kind of object on one canvas, with the colours at a few points of each.
TEST(Gallery, ShowsEveryKindOfObject)
{
    Canvas canvas;
    const auto stage = create<Stage>();
    stage->color = 0x202020;
    const auto picture = [&](const char* name) { return create<Image>(canvas.atlas->texture(name)); };

    // Row 1: plain, tinted, turned, mirrored, trimmed.
    place(*stage, create<Quad>(60, 60, 0x4080C0), 20, 20);
    place(*stage, picture("corners"), 100, 20)->setScale(2);
    place(*stage, picture("disc"), 180, 20)->color = 0xFF8000;
    const auto turned = place(*stage, picture("corners"), 270, 50);
    // With the pivot at (16, 16), that point of the picture lands on (270, 50) and the quarter
    // turn goes round it. The red corner, 8 left of and 8 above the pivot, moves to 8 right and 8
    // above: (278, 42) in the list below.
    turned->pivotX = turned->pivotY = 16;
    turned->rotation = std::numbers::pi / 2;
    // Mirroring makes the picture grow to the left of its position, so x 326 shows what lies 6
    // from its left edge and x 305 what lies 27 from it.
    place(*stage, picture("corners"), 332, 20)->scaleX = -1;
    // Lies under the trimmed picture to prove that the cut-off margin stays empty: (352, 22) must
    // still show this grey.
    place(*stage, create<Quad>(32, 32, 0x404040), 350, 20);
    place(*stage, picture("trimmed"), 350, 20)->setScale(2);

    // Row 2: alpha passed on, additive, silhouette, brightened.
    const auto faint = place(*stage, create<Container>(), 20, 100);
    // Set on the container, not on the quad, so the child has to inherit it. White at half
    // strength over 0x20 gives (255 + 32) / 2, about 0x90.
    faint->alpha = 0.5;
    faint->addChild(create<Quad>(60, 60, 0xFFFFFF));
    place(*stage, create<Quad>(60, 60, 0x004000), 100, 100);
    // Adds to the quad below it channel by channel: 0x004000 + 0x800020 = 0x804020.
    place(*stage, create<Quad>(60, 60, 0x800020), 100, 100)->blend = Blend::Add;
    place(*stage, create<Quad>(60, 60, 0xFFFFFF), 180, 100);
    place(*stage, picture("corners"), 190, 110)->brightness = -1;
    // Brightness 1 doubles the colour, 0x402000 to 0x804000, while -1 in the line above leaves
    // only a black shape.
    place(*stage, create<Quad>(60, 60, 0x402000), 260, 100)->brightness = 1;

    // Row 3: nine slices, a clip, a flattened copy of what was there.
    const auto panel =
        place(*stage, create<NineSliceImage>(canvas.atlas->texture("panel"), Rectangle{4, 4, 16, 16}), 20, 180);
    panel->setWidth(200);
    panel->setHeight(60);
    const auto window = place(*stage, create<Container>(), 240, 180);
    window->addChild(create<Quad>(100, 100, 0x00FF00));
    // The clip counts in the window's own coordinates, so of the green quad only x 250 to 290 and
    // y 190 to 230 remain on the stage.
    window->clip = Rectangle{10, 10, 40, 40};
    const auto flat = place(*stage, create<Container>(), 360, 180);
    const auto inside = place(*flat, create<Quad>(20, 20, 0xFF0000), 5, 5);
    // The copy is taken here, with the quad still red. The blue set afterwards must not show, but
    // the scale and alpha of the flattened container itself still apply: half red over 0x20 gives
    // 0x901010.
    flat->flatten();
    inside->color = 0x0000FF;
    flat->setScale(2);
    flat->alpha = 0.5;

    // Text.
    BitmapFont::registerFont("test", canvas.font);
    // The quad goes in first and so lies behind the text, showing the box the field was given.
    const auto write = [&](const char* text, double x, double y, double width, double height) {
        place(*stage, create<Quad>(width, height, 0x303050), x, y);
        return place(*stage, create<TextField>(width, height, text, "test"), x, y);
    };
    write("LEFT TOP", 20, 300, 280, 60)->setHAlign(HAlign::Left);
    write("PATHS OF BERRIES POP", 320, 300, 160, 120)->color = 0xFFC040;
    write("SHRUNK TO FIT THE BOX", 20, 380, 200, 24)->setAutoScale(true);
    write("\xC3\x89T\xC3\x89 \xE2\x98\x85 48", 20, 420, 280, 60)->setFontSize(48); // an accent and a star it lacks

    canvas.paint(stage);
    struct {
        int x, y;
        std::uint32_t color;
    } const POINTS[] = {
        {50, 50, 0x4080C0},   {110, 30, 0xFF0000},  {150, 70, 0xFFFF00},  {196, 36, 0xFF8000},  {181, 21, 0x202020},
        {262, 42, 0x0000FF},  {278, 42, 0xFF0000},  {326, 25, 0xFF0000},  {305, 25, 0x00FF00},  {352, 22, 0x404040},
        {366, 36, 0xFF0000},  {50, 130, 0x909090},  {130, 130, 0x804020}, {185, 105, 0xFFFFFF}, {200, 120, 0x000000},
        {290, 130, 0x804000}, {21, 210, 0x0000FF},  {120, 182, 0x0000FF}, {120, 210, 0xFFFFFF}, {245, 185, 0x202020},
        {255, 195, 0x00FF00}, {295, 195, 0x202020}, {390, 210, 0x901010}, {365, 185, 0x202020},
    };
    for (const auto& point : POINTS) {
        const std::uint32_t color = canvas.colorAt(point.x, point.y);
        // Compares red, green and blue separately, as a blend may round either way: 143.5 can
        // become 0x8F or 0x90.
        for (int shift = 0; shift < 24; shift += 8)
            EXPECT_NEAR(static_cast<int>(color >> shift & 0xFF), static_cast<int>(point.color >> shift & 0xFF), 2)
                << "at " << point.x << ", " << point.y << ": " << std::hex << color;
    }
    // The registry is static and outlives this test, so the name is cleared for those that follow.
    BitmapFont::registerFont("test", nullptr);
}

TEST(Gallery, PicturesComeBackAfterTheGraphicsDeviceWasLost)
{
    Canvas canvas;
    const auto stage = create<Stage>();
    stage->addChild(create<Image>(canvas.atlas->texture("corners")));
    Pixels pixels{1, 1, {0xFFFFFFFF}};
    int readAgain = 0;
    // The texture gets a function that supplies its pixels anew. It captures pixels and readAgain
    // by reference, so both have to live as long as the texture may ask.
    const Ref<GpuTexture> file = canvas.renderer().createTexture(pixels, [&] {
        ++readAgain;
        return std::optional(pixels);
    });
    place(*stage, create<Image>(create<Texture>(file)), 50, 0)->setScale(20);

    canvas.paint(stage);
    canvas.window().dropContext();
    // Painting without a device must yield an empty picture and must not fail.
    EXPECT_TRUE(canvas.paint(stage).colors.empty());
    canvas.window().restoreContext();
    canvas.paint(stage);
    EXPECT_EQ(canvas.colorAt(5, 5), 0xFF0000u);
    EXPECT_EQ(canvas.colorAt(60, 10), 0xFFFFFFu);
    // Exactly one call: none when the texture was made, one after the device came back.
    EXPECT_EQ(readAgain, 1);
}

// They reach the graphics processor piece by piece, but never show half.
TEST(Gallery, LargePicturesAreWholeWhenTheyAreDrawn)
{
    Canvas canvas;
    constexpr int SIZE = 2048;
    Pixels pixels{SIZE, SIZE, std::vector<std::uint32_t>(SIZE * SIZE, 0xFFFFFFFF)};
    // Paints the last 64 rows red. In Pixels red is the lowest byte, whereas colorAt puts it
    // highest, hence 0xFF0000 below.
    std::fill(pixels.colors.end() - SIZE * 64, pixels.colors.end(), 0xFF0000FF);
    const auto stage = create<Stage>();
    // A scale of 2048 / 320 = 6.4 pixels to the point makes the picture 320 points high, and the
    // 64 red rows fill its last 10, from y 310 on. An upload that stopped early would miss y 315.
    stage->addChild(create<Image>(create<Texture>(canvas.renderer().createTexture(std::move(pixels)), SIZE / 320.)));
    canvas.paint(stage);
    EXPECT_EQ(canvas.colorAt(100, 300), 0xFFFFFFu);
    EXPECT_EQ(canvas.colorAt(100, 315), 0xFF0000u);
}

// Large ones are halved as long as they are far larger than what is seen of them.
TEST(Gallery, APictureMayShrinkToNothing)
{
    Canvas canvas;
    const auto stage = create<Stage>();
    const auto image = stage->addChild(create<Image>(canvas.atlas->texture("corners")));
    // Only at full scale does the picture reach (4, 4). The last step, 0, leaves it no area at all
    // and must still paint without trouble.
    for (const double scale : {1., 0.1, 0.001, 0.}) {
        image->setScale(scale);
        canvas.paint(stage);
        EXPECT_EQ(canvas.colorAt(4, 4) != canvas.colorAt(300, 300), scale == 1) << scale;
    }
}
