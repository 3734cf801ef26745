// What the controls cost: a dialog at rest, one that is laid out again, and a long list under the finger.
#include "Allocations.h"
#include "Figure.h"
#include "scene/Quad.h"
#include "scene/Stage.h"
#include "scene/controls/List.h"
#include "scene/controls/PushButton.h"

#include <chrono>

namespace {

// Runs controls on a stage without a window and reports the mean time of a frame over 600 frames.
// Every measurement goes through frameTime, which lets the caller change something, then advances
// the stage and draws it into a silent renderer. The dialog is measured first, at rest and with a
// changing text, and is removed before the list takes its place.
constexpr int FRAMES = 600;
const TextFormat FORMAT = {.font = "plain"};

void registerFont()
{
    // Covers the printable ASCII characters, 32 to 126, all with the same advance of 10, so
    // "Title" is 50 wide at this size.
    std::string font = "<font><info size='20'/><common lineHeight='20' base='16'/><chars>";
    for (int id = 32; id < 127; ++id)
        font += "<char id='" + std::to_string(id) + "' width='8' height='16' xadvance='10'/>";
    // Only a size and no pixels: nothing is really drawn from it.
    const auto picture = std::make_shared<GpuTexture>();
    picture->width = picture->height = 64;
    BitmapFont::registerFont("plain", BitmapFont::read(create<Texture>(picture), font + "</chars></font>"));
}

// Milliseconds a frame, with what the program does in each of them.
template <class Work>
double frameTime(Stage& stage, Work work)
{
    SilentRenderer renderer;
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < FRAMES; ++i) {
        work(i);
        stage.enterFrame();
        stage.drawFrame(renderer);
    }
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count() / FRAMES;
}

class Row : public ItemRenderer {
    Ref<DisplayObject> createView(const Value& data) override
    {
        const auto view = create<LayoutGroup>(Layout{.kind = Layout::Row, .gap = 10, .vertical = VAlign::Center});
        view->addChild(create<Quad>(60, 60));
        view->addChild(create<Label>("Friend number " + data.text(), FORMAT));
        return view;
    }
};

} // namespace

int main()
{
    registerFont();
    const auto stage = create<Stage>();
    const auto dialog = stage->addChild(create<ScrollContainer>(Layout{.kind = Layout::Column, .gap = 10}));
    Ref<Label> title = dialog->addChild(create<Label>("Title", FORMAT));
    for (int i = 0; i < 40; ++i) {
        const auto row = dialog->addChild(create<LayoutGroup>(Layout{.kind = Layout::Row, .gap = 5}));
        for (int j = 0; j < 2; ++j) {
            const auto button = row->addChild(create<PushButton>("Button"));
            button->setLabelFormat(FORMAT);
            button->setSkin(PushButton::Up, create<Quad>(100, 50));
            button->setIcon(create<Quad>(20, 20));
        }
    }
    // These frames are not reported. They take the first layout of the dialog out of the figures
    // that follow.
    frameTime(*stage, [](int) {});
    // Read after the warm-up and just before the measured frames, so the difference belongs to
    // those frames alone. A single allocation in 600 frames gives 0.0017 and misses the goal of
    // zero.
    const long before = sAllocations;
    atMost("dialog of 80 buttons, at rest", frameTime(*stage, [](int) {}), "ms/frame", 0.5);
    atMost("allocations meanwhile", static_cast<double>(sAllocations - before) / FRAMES, "/frame", 0);
    atMost("the same, with a text that changes", frameTime(*stage, [&](int i) { title->setText(std::to_string(i)); }),
           "ms/frame", 1);
    // Otherwise the list would also be charged for the dialog's 80 buttons.
    stage->removeChildren(true);

    const auto list =
        stage->addChild(create<List>(Layout{.kind = Layout::Column, .gap = 8}, [] { return create<Row>(); }));
    Value items = Value::List();
    for (int i = 0; i < 2000; ++i)
        items.list()->push_back(i);
    list->setItems(items);
    list->setHeight(520);
    atMost("list of 2000 rows, half a row a frame",
           frameTime(*stage,
                     [&](int i) {
                         // A row of 60 and its gap of 8 make 68, so 34 is half a row. The last
                         // frame scrolls to 20366, about row 300 of 2000, so the end is never
                         // reached.
                         list->scrollTo({0, i * 34.0});
                     }),
           "ms/frame", 0.5);
}
