// What the display list costs beside the drawing itself: the same triangles are handed straight to SDL in turn.
#include "Allocations.h"
#include "CpuTime.h"
#include "Figure.h"
#include "platform/Window.h"
#include "scene/NineSliceImage.h"
#include "scene/Stage.h"
#include "scene/TextField.h"

#include <SDL.h>

#include <algorithm>

namespace {

// Passes everything on and keeps it, to be drawn once more without the display list.
class Tap : public Renderer {
public:
    explicit Tap(Renderer& renderer) : mRenderer(renderer) {}
    Ref<GpuTexture> createTexture(Pixels pixels, Source source) override
    {
        return mRenderer.createTexture(std::move(pixels), std::move(source));
    }
    PixelArea size() const override { return mRenderer.size(); }
    void begin(std::uint32_t color) override { mRenderer.begin(color); }
    void draw(GpuTexture* texture, const std::optional<PixelArea>& clip, std::span<const Vertex> vertices,
              std::span<const int> indices) override
    {
        // The spans belong to the caller, so their contents are copied. The call is only kept here
        // and doesn't reach the wrapped renderer.
        calls.push_back({texture, clip, {vertices.begin(), vertices.end()}, {indices.begin(), indices.end()}});
    }
    void end() override { mRenderer.end(); }
    Pixels capture() override { return mRenderer.capture(); }

    struct Call {
        // Doesn't own the texture: the stage that was drawn has to keep it alive until the last
        // replay.
        GpuTexture* texture;
        std::optional<PixelArea> clip;
        std::vector<Vertex> vertices;
        std::vector<int> indices;
    };
    std::vector<Call> calls;

private:
    // Has to outlive the tap.
    Renderer& mRenderer;
};

Ref<GpuTexture> makePage(Renderer& renderer)
{
    Pixels pixels{512, 512, std::vector<std::uint32_t>(512 * 512, 0xFFC0E0FF)};
    return renderer.createTexture(std::move(pixels));
}

// Ten layers that take turns between two atlases.
void addSprites(Container& stage, Renderer& renderer, int count)
{
    const Ref<GpuTexture> pages[] = {makePage(renderer), makePage(renderer)};
    for (int i = 0; i < count; ++i) {
        // The page is a grid of 16 by 16 cells of 32 pixels. Sprite 300 takes column 12 and row 18
        // % 16 = 2, which is the cell at 384, 64.
        const double column = i % 16, row = i / 16 % 16;
        // With 5000 sprites, the first 500 use page 0, the next 500 page 1, and so on, so the
        // texture changes nine times from back to front.
        const auto sprite = stage.addChild(
            create<Image>(create<Texture>(pages[i * 10 / count % 2], 1, Rectangle{column * 32, row * 32, 32, 32})));
        // Half of 32, so that each sprite turns about its own middle.
        sprite->pivotX = sprite->pivotY = 16;
        sprite->setScale(0.3);
        // Scatters the sprites over 640 by 960: number 20 lands at 740 % 640 = 100 and 1060 % 960
        // = 100.
        sprite->setPosition(i * 37 % 640, i * 53 % 960);
    }
}

void moveSprites(Container& stage, int frame)
{
    int i = 0;
    for (const Ref<DisplayObject>& child : stage.children()) {
        // Every sprite changes in every frame, in place, angle and colour. The step goes back and
        // forth so that none drifts away, and the colour varies only in its lowest six bits.
        child->x += frame % 2 ? 1 : -1;
        child->rotation += 0.01;
        // The cast relies on addSprites having put nothing but images on this stage.
        static_cast<Image&>(*child).color = 0xFF8040u + static_cast<std::uint32_t>(++i + frame) % 64;
    }
}

// Ten panels, each with a background, rows of icons in groups of their own, and four texts: 400 objects in all.
void addScreen(Container& stage, Renderer& renderer)
{
    const Ref<GpuTexture> page = makePage(renderer);
    const auto font = BitmapFont::read(create<Texture>(page), [] {
        std::string chars;
        // Covers the printable ASCII characters. Codes 32 apart share a cell, as 33, 65 and 97 do
        // at x = 16, which doesn't matter on a page of one colour.
        for (int id = 32; id < 127; ++id)
            chars += "<char id=\"" + std::to_string(id) + "\" x=\"" + std::to_string(id % 32 * 16)
                + "\" y=\"400\" width=\"14\" height=\"20\" xoffset=\"1\" yoffset=\"2\" xadvance=\"15\"/>";
        return "<font><info size=\"24\"/><common lineHeight=\"28\" base=\"22\"/><chars>" + chars + "</chars></font>";
    }());
    const auto texture = create<Texture>(page, 1, Rectangle{0, 0, 48, 48});
    // Each panel comes to 40 objects: itself, its background, 6 rows, 24 icons, 4 texts and 4
    // bars.
    for (int i = 0; i < 10; ++i) {
        const auto panel = stage.addChild(create<Container>());
        panel->setPosition(20, i * 94);
        const auto back = panel->addChild(create<NineSliceImage>(texture));
        back->setWidth(600);
        back->setHeight(90);
        for (int group = 0; group < 6; ++group) {
            const auto row = panel->addChild(create<Container>());
            row->setPosition(group * 100, 8);
            for (int icon = 0; icon < 4; ++icon) {
                const auto image = row->addChild(create<Image>(texture));
                image->setScale(0.4);
                image->x = icon * 22;
            }
        }
        for (int line = 0; line < 4; ++line) {
            const auto text = panel->addChild(create<TextField>(140, 28, "Level 123", "", -1, 0x311644));
            text->setFont(font);
            text->setPosition(line * 146, 50);
        }
        // This i hides the panel's own: the bars stand at 0, 146, 292 and 438, in line with the
        // texts.
        for (int i = 0; i < 4; ++i)
            panel->addChild(create<Quad>(10, 4, 0xFFC83D))->setPosition(i * 146, 82);
    }
}

// The median over many frames of whole frames and of bare drawing, taken in turn.
template <class Move>
void measure(const std::string& name, Window& window, Stage& stage, Move move)
{
    Renderer& renderer = window.renderer();
    Tap tap(renderer);
    // Records the stage once as it stands before anything moves; each bare drawing below repeats
    // these same triangles.
    stage.drawFrame(tap);

    constexpr int FRAMES = 200;
    std::vector<double> whole, bare;
    long allocations = 0;
    for (int frame = 0; frame < FRAMES; ++frame) {
        const long before = sAllocations;
        double start = cpuTime();
        renderer.begin(0);
        // Moving the objects counts as part of the whole frame, as does preparing them.
        move(frame);
        stage.enterFrame();
        stage.drawFrame(renderer);
        renderer.end();
        const double wholeTime = cpuTime() - start;
        // The first ten frames are left out, hence the division by FRAMES - 10 below. The count is
        // taken before the lists of times grow, so their own allocations stay out of it.
        if (frame >= 10)
            allocations += sAllocations - before;

        // The bare drawing follows directly in the same round, so a slow spell of the machine
        // tends to hit both figures.
        start = cpuTime();
        renderer.begin(0);
        for (const Tap::Call& call : tap.calls)
            renderer.draw(call.texture, call.clip, call.vertices, call.indices);
        renderer.end();
        whole.push_back(wholeTime);
        bare.push_back(cpuTime() - start);
    }
    // Reorders the list it is given, so the times are no longer in frame order afterwards.
    const auto median = [](std::vector<double>& times) {
        std::ranges::nth_element(times, times.begin() + FRAMES / 2);
        return times[FRAMES / 2];
    };
    const double wholeTime = median(whole), bareTime = median(bare);
    noGoal((name + ": frame").c_str(), wholeTime, "ms");
    noGoal((name + ": the same triangles alone").c_str(), bareTime, "ms");
    // A frame of 3 ms against 2 ms for its triangles alone is just at the limit.
    atMost((name + ": frame to triangles").c_str(), wholeTime / bareTime, "times", 1.5);
    atMost((name + ": heap allocations in a frame").c_str(), static_cast<double>(allocations) / (FRAMES - 10), "", 0);
}

} // namespace

int main()
{
    const Ref<Window> window = Window::open({.kind = Window::Options::Kind::OffScreen});
    if (!window) {
        std::puts("scene: no off-screen drawing here");
        return 1;
    }
    const auto sprites = create<Stage>();
    addSprites(*sprites, window->renderer(), 5000);
    measure("scene: 5000 sprites", *window, *sprites, [&](int frame) { moveSprites(*sprites, frame); });

    const auto screen = create<Stage>();
    addScreen(*screen, window->renderer());
    // Moves one panel a frame, in turn. Since 10 % 3 is 1, a panel gets another place at each
    // return: the first goes to 20, 21, 22 and back to 20.
    measure("scene: screen of 400 objects", *window, *screen,
            [&](int frame) { screen->childAt(frame % 10)->x = 20 + frame % 3; });
}
