/*
 * Exercises the display tree without a window: positions and bounds, the way touches find their
 * target, release during an event, and errors thrown while drawing. Touches go straight into
 * Stage::touch, and a SilentRenderer stands in where a frame is drawn. The last test cuts textures
 * from a page that has a size but no picture.
 */
#include "scene/Stage.h"

#include "base/UncaughtErrors.h"
#include "scene/Quad.h"

#include <gtest/gtest.h>

#include <numbers>

namespace {

// Writes down the phase of each touch event it hears. An event without a touch for this button is
// noted as Stationary, a phase the test never sends, so it would show up as a difference.
class Button : public Quad {
public:
    Button() : Quad(10, 10) {}
    std::vector<TouchPhase> heard;
    void init() override { addEventListener(TouchEvent::TOUCH, Listener(this, &Button::onTouch)); }
    void onTouch(Event& event)
    {
        const Touch* touch = static_cast<TouchEvent&>(event).touch(this);
        heard.push_back(touch ? touch->phase : TouchPhase::Stationary);
    }
};

} // namespace

TEST(Display, PlacesTurnsAndMeasuresObjects)
{
    const auto stage = create<Stage>();
    const auto holder = stage->addChild(create<Container>());
    holder->setPosition(100, 50);
    holder->setScale(2);
    const auto quad = holder->addChild(create<Quad>(10, 20));
    quad->pivotX = 5, quad->pivotY = 10;
    quad->rotation = std::numbers::pi / 2;

    // Turned about its middle, the quad reaches 10 to each side and 5 up and down. Doubled and
    // moved by the holder, that is x 80 to 120 and a height of 20.
    const Rectangle bounds = quad->bounds(stage.get());
    EXPECT_NEAR(bounds.x, 80, 1e-9);
    EXPECT_NEAR(bounds.width, 40, 1e-9);
    EXPECT_NEAR(bounds.height, 20, 1e-9);
    EXPECT_NEAR(holder->width(), 40, 1e-9);
    // Works through the scale: twice the width of 40 turns scaleX from 2 into 4 and leaves scaleY
    // alone. The round trip below therefore runs through an uneven scale.
    holder->setWidth(80);
    EXPECT_NEAR(holder->scaleX, 4, 1e-9);
    EXPECT_NEAR(quad->globalToLocal(quad->localToGlobal({3, 4})).x, 3, 1e-9);
}

TEST(Display, TouchesKeepTheirTargetAndPassThroughTheUntouchable)
{
    const auto stage = create<Stage>();
    const auto button = stage->addChild(create<Button>());
    // Lies above the button and covers the stage; as long as it is untouchable, touches have to
    // find what is beneath.
    const auto veil = stage->addChild(create<Quad>(640, 960));
    veil->touchable = false;

    stage->touch(1, TouchPhase::Began, {5, 5});
    // Outside the button, yet still its own: the target is settled when the touch begins.
    stage->touch(1, TouchPhase::Moved, {50, 50});
    stage->touch(1, TouchPhase::Ended, {50, 50});
    // This finger is already up, so nothing may be heard.
    stage->touch(1, TouchPhase::Ended, {5, 5});
    EXPECT_EQ(button->heard, (std::vector{TouchPhase::Began, TouchPhase::Moved, TouchPhase::Ended}));

    veil->touchable = true;
    stage->touch(1, TouchPhase::Began, {5, 5});
    EXPECT_EQ(button->heard.size(), 3u);
}

TEST(Display, DisposingAParentFromItsOwnEventEndsTheSubtree)
{
    const auto stage = create<Stage>();
    const auto holder = stage->addChild(create<Container>());
    const auto quad = holder->addChild(create<Quad>(10, 10));
    int removed = 0;
    quad->addEventListener(Stage::REMOVED_FROM_STAGE, Listener([&](Event&) { ++removed; }));
    // Disposes of the parent of the object whose listener is running. The quad must still hear of
    // its removal, and only once.
    quad->addEventListener(TouchEvent::TOUCH, Listener([&](Event&) { holder->dispose(); }));
    stage->touch(1, TouchPhase::Began, {5, 5});
    EXPECT_TRUE(quad->isDisposed());
    EXPECT_EQ(stage->numChildren(), 0);
    EXPECT_EQ(removed, 1);
}

TEST(Display, AnErrorEndsWhatThrewItAndNothingElse)
{
    struct Broken : Quad {
        Broken() : Quad(10, 10) { brightness = 1; }
        void render(Painter&) override { throw std::runtime_error("broken"); }
    };
    const auto stage = create<Stage>();
    // Added first and therefore drawn first, so its error comes before the good quad has had its
    // turn.
    stage->addChild(create<Broken>());
    stage->addChild(create<Quad>(10, 10));
    int errors = 0;
    UncaughtErrors::handler = [&](const std::exception&) { ++errors; };
    SilentRenderer renderer;
    stage->drawFrame(renderer);
    // The handler is static and refers to the local counter, so it must not stay behind.
    UncaughtErrors::handler = nullptr;
    EXPECT_EQ(errors, 1);
    // The one call is the second quad, drawn in the same frame in spite of the error.
    EXPECT_EQ(stage->drawCalls(), 1);
}

TEST(Texture, APieceOutsideIsEmpty)
{
    const auto page = std::make_shared<GpuTexture>();
    page->width = page->height = 100;
    const Texture texture(page, 1, Rectangle{10, 10, 2, 20});
    // Taking 1 off each side of a piece 2 wide leaves nothing, and the width must not fall below
    // 0.
    EXPECT_EQ(texture.cutIn(1)->width(), 0);
    // Starts at x 5 of a piece only 2 wide. There would be height enough, but a piece without
    // width has no height either.
    EXPECT_EQ(texture.piece({5, 5, 10, 10})->height(), 0);
}
