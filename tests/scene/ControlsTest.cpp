/*
 * Drives the controls of the scene as a player would, with touches, keys and passing frames, and
 * checks sizes, states and events. The Controls fixture holds a stage, a font of fixed widths and
 * a count of pressed buttons, so expected sizes can be worked out by hand; Scrolling and Lists add
 * a filled container to it. Sizes are read after validate(), and motion needs frames, which drag()
 * and pass() supply. The gallery at the end paints instead and compares colours through Canvas.
 */
#include "Canvas.h"

#include "scene/NineSliceImage.h"
#include "scene/controls/CalloutBubble.h"
#include "scene/controls/CheckBox.h"
#include "scene/controls/ImageLoader.h"
#include "scene/controls/List.h"
#include "scene/controls/TextInput.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

// A font whose characters are 10 wide and 20 high.
void registerFont()
{
    // Covers the codes 32 to 126, the printable part of ASCII.
    std::string font = "<font><info size='20'/><common lineHeight='20' base='16'/><chars>";
    for (int id = 32; id < 127; ++id)
        font += "<char id='" + std::to_string(id)
            + "' x='0' y='0' width='8' height='16' xoffset='1' yoffset='2' xadvance='10'/>";
    // Only the size of the picture is set; these tests measure and never paint, so no renderer is
    // needed.
    const auto picture = std::make_shared<GpuTexture>();
    picture->width = picture->height = 64;
    BitmapFont::registerFont("plain", BitmapFont::read(create<Texture>(picture), font + "</chars></font>"));
}

class Controls : public testing::Test {
protected:
    void SetUp() override { registerFont(); }
    // Fonts are registered by name outside the fixture, so the name is cleared again, after the
    // stage that used it has gone.
    void TearDown() override
    {
        stage->dispose();
        BitmapFont::registerFont("plain", nullptr);
    }

    void touch(TouchPhase phase, double x, double y) { stage->touch(0, phase, {x, y}); }
    void tap(double x, double y)
    {
        touch(TouchPhase::Began, x, y);
        touch(TouchPhase::Ended, x, y);
    }
    // One frame a step, as a finger does it.
    void drag(Point from, Point to, int frames = 10)
    {
        // The speed comes from the number of frames: 60 units in 4 frames are 15 a frame. The
        // finger lifts where it last moved to, with no frame between.
        touch(TouchPhase::Began, from.x, from.y);
        for (int i = 1; i <= frames; ++i) {
            const Point where = from + (to - from) * (static_cast<double>(i) / frames);
            touch(TouchPhase::Moved, where.x, where.y);
            stage->enterFrame();
        }
        touch(TouchPhase::Ended, to.x, to.y);
    }
    void pass(double seconds)
    {
        // Counts in sixtieths of a second and rounds a part of a frame up: pass(0.02) runs two
        // frames.
        for (; seconds > 0; seconds -= 1.0 / 60)
            stage->enterFrame();
    }

    // The skin alone gives the button its size. All buttons made here add to the same count, so a
    // test can also show that none was pressed.
    Ref<PushButton> button(double width = 100, double height = 50)
    {
        const auto button = create<PushButton>();
        button->setSkin(PushButton::Up, create<Quad>(width, height));
        button->addEventListener(PushButton::TRIGGERED, Listener([this](Event&) { ++triggered; }));
        return button;
    }

    const Ref<Stage> stage = create<Stage>();
    const TextFormat format{"plain"};
    int triggered = 0;
};

// With nullptr the result is in coordinates of the stage, whatever the object is nested in.
Rectangle boundsOf(const Ref<DisplayObject>& object) { return object->bounds(nullptr); }

} // namespace

TEST_F(Controls, ALayoutMeasuresAtOnceAndFollowsChanges)
{
    const auto box = stage->addChild(create<LayoutGroup>(
        Layout{.kind = Layout::Column, .gap = 10, .padding = Insets::even(30), .horizontal = HAlign::Center}));
    const auto title = box->addChild(create<Label>("Title", format));
    const auto empty = box->addChild(create<Label>("", format));
    const auto picture = box->addChild(create<Quad>(100, 40)); // a plain object, turned about its middle
    picture->pivotX = 50, picture->pivotY = 20;
    const auto row = box->addChild(create<LayoutGroup>(Layout{.kind = Layout::Row, .gap = 5}));
    row->addChild(button());
    row->addChild(button());

    box->validate();
    // The row is widest with 100 + 5 + 100, and 30 of padding on both sides makes 265. The empty
    // label has no height but still counts for a gap, hence three gaps of 10.
    EXPECT_EQ(boundsOf(box), (Rectangle{0, 0, 205 + 60, 20 + 0 + 40 + 50 + 30 + 60}));
    // Centred: 30 + (205 - 100) / 2 = 82.5. The layout places the visible edges, so the pivot in
    // the middle does not shift the picture.
    EXPECT_EQ(boundsOf(picture), (Rectangle{82.5, 70, 100, 40}));
    EXPECT_EQ(boundsOf(empty).y, 60);

    // 31 characters of 10 make 310, and the padding makes 370.
    title->setText("A much longer title than before"); // wider than the row
    box->validate();
    EXPECT_EQ(box->width(), 370);
    // With the row and the title both empty, the picture is the widest: 100 + 60.
    row->removeChildren(true);
    title->setText("");
    box->validate();
    EXPECT_EQ(box->width(), 160);
}

TEST_F(Controls, AnchorsHoldObjectsAtTheEdges)
{
    const auto group = stage->addChild(create<LayoutGroup>(Layout{.kind = Layout::Anchored}));
    // Has no anchor and so gives the group its size, while the anchored objects are placed against
    // that.
    const auto frame = group->addChild(create<Quad>(100, 80));
    const auto badge = group->addChild(create<Quad>(20, 20));
    const auto middle = group->addChild(create<Quad>(40, 40));
    const auto bar = group->addChild(create<Quad>(10, 10));
    // A negative distance hangs the badge over the edge: 100 + 10 - 20 = 90 across and 80 + 10 -
    // 20 = 70 down. The group does not grow for it.
    group->anchor(badge.get(), {.right = -10, .bottom = -10});
    group->anchor(middle.get(), {.middleX = 0, .middleY = 5});
    // Held on both sides, the bar is stretched from 10 to 100 - 20 = 80 wide.
    group->anchor(bar.get(), {.left = 10, .right = 10, .bottom = 0});
    group->validate();
    EXPECT_EQ(boundsOf(group), (Rectangle{0, 0, 100, 80}));
    EXPECT_EQ(boundsOf(badge), (Rectangle{90, 70, 20, 20}));
    EXPECT_EQ(boundsOf(middle), (Rectangle{30, 25, 40, 40}));
    EXPECT_EQ(boundsOf(bar), (Rectangle{10, 70, 80, 10}));
}

TEST_F(Controls, LabelsWrapAtTheirWidthAndKeepIt)
{
    const auto label = create<Label>("four words of text", format);
    label->validate();
    EXPECT_EQ(label->width(), 180);
    EXPECT_EQ(label->height(), 20);
    label->setWrap(true);
    // Of the 18 characters, "four words" just fits into 100 and "of text" goes to the second line.
    label->setLimits({.maxWidth = 100});
    label->validate();
    EXPECT_EQ(label->numLines(), 2);
    EXPECT_LE(label->width(), 100);
    // A maximum is no fixed width: the shorter text shrinks the label to 50.
    label->setText("short");
    label->validate();
    EXPECT_EQ(label->width(), 50);
    // A width that was set wins over the 50 the text needs, until NATURAL gives it back.
    label->setWidth(100);
    label->validate();
    EXPECT_EQ(label->width(), 100);
    label->setWidth(Control::NATURAL);
    // Half the font's size of 20 makes each character 5 wide, so five of them take 25.
    label->setFormat({.font = "plain", .size = 10});
    label->validate();
    EXPECT_EQ(label->width(), 25);
}

TEST_F(Controls, AButtonAnswersAtOnceAndLetsGoOfAFingerThatWandersOff)
{
    const auto button = stage->addChild(this->button());
    button->setPosition(200, 200);
    touch(TouchPhase::Hover, 210, 210);
    EXPECT_EQ(button->state(), PushButton::Hover);
    touch(TouchPhase::Hover, 10, 10);
    EXPECT_EQ(button->state(), PushButton::Up);

    touch(TouchPhase::Began, 210, 210);
    EXPECT_EQ(button->state(), PushButton::Down);
    // The button ends at 300, and a finger already on it may stray up to 50 beyond: 349 still
    // holds it, 351 below does not.
    touch(TouchPhase::Moved, 349, 210);
    EXPECT_EQ(button->state(), PushButton::Down);
    touch(TouchPhase::Ended, 349, 210);
    EXPECT_EQ(triggered, 1);

    touch(TouchPhase::Began, 210, 210);
    touch(TouchPhase::Moved, 351, 210);
    EXPECT_EQ(button->state(), PushButton::Up);
    // Once let go, the touch is lost to the button; coming back does not press it again.
    touch(TouchPhase::Moved, 210, 210);
    touch(TouchPhase::Ended, 210, 210);
    EXPECT_EQ(triggered, 1);

    touch(TouchPhase::Began, 210, 210); // the system takes the finger away
    stage->cancelTouches();
    EXPECT_EQ(button->state(), PushButton::Up);
    // Neither the touch that was already down nor a fresh tap may trigger a disabled button.
    touch(TouchPhase::Began, 210, 210); // disabled under the finger
    button->setEnabled(false);
    touch(TouchPhase::Ended, 210, 210);
    tap(210, 210);
    EXPECT_EQ(triggered, 1);
    button->setEnabled(true);
    tap(210, 210);
    EXPECT_EQ(triggered, 2);
}

TEST_F(Controls, AButtonIsAsLargeAsItsPartsAndNeverSmallerThanItsSkin)
{
    const auto button = stage->addChild(this->button());
    button->setLabelFormat(format);
    button->setLabel("A rather long label");
    button->setArrangement({.padding = Insets::sides(24, 0), .gap = 6, .iconOnRight = true, .iconOffset = {5, -5}});
    const auto icon = create<Quad>(30, 30);
    icon->pivotX = icon->pivotY = 15;
    button->setIcon(icon);
    button->validate();
    // The label takes 190, the gap 6, the icon 30 and the padding 48. The height stays at the
    // skin's 50 because the parts need less.
    EXPECT_EQ(boundsOf(button), (Rectangle{0, 0, 190 + 6 + 30 + 48, 50}));
    // The icon follows the label and is centred at (50 - 30) / 2 = 10, then moved by its offset.
    // Its pivot makes no difference.
    EXPECT_EQ(boundsOf(icon), (Rectangle{24 + 190 + 6 + 5, 10 - 5, 30, 30}));
    // The icon and padding alone need less than 100, so the skin decides.
    button->setLabel("");
    button->validate();
    EXPECT_EQ(button->width(), 100);
}

TEST_F(Controls, ACheckBoxReportsWhatThePlayerDoesOnly)
{
    const auto box = stage->addChild(create<CheckBox>("Music"));
    const auto clear = create<Quad>(20, 20), ticked = create<Quad>(20, 20);
    box->setLabelFormat(format);
    box->setIcon(clear, ticked);
    int changes = 0;
    box->addEventListener(PushButton::CHANGE, Listener([&](Event&) { ++changes; }));
    // Selecting from code changes the icons but sends no CHANGE; only the tap further down does.
    box->setSelected(true);
    box->validate();
    // Icon, a gap of 10 that the check box brings itself, and five letters.
    EXPECT_EQ(box->width(), 20 + 10 + 50);
    EXPECT_TRUE(ticked->visible && !clear->visible);
    EXPECT_EQ(changes, 0);
    tap(5, 5);
    box->validate();
    EXPECT_TRUE(!box->isSelected() && clear->visible);
    EXPECT_EQ(changes, 1);
}

class Scrolling : public Controls {
protected:
    void SetUp() override
    {
        Controls::SetUp();
        stage->addChild(box);
        box->setPosition(100, 100);
        // Ten buttons of 50 make 500 in a view of 200, which leaves 300 to scroll. On the stage
        // the view reaches from 100 to 300.
        box->setLimits({.maxWidth = 300, .maxHeight = 200});
        for (int i = 0; i < 10; ++i)
            box->addChild(button());
        box->addEventListener(ScrollContainer::SCROLL_COMPLETE, Listener([this](Event&) { ++completed; }));
        box->validate();
    }

    const Ref<ScrollContainer> box = create<ScrollContainer>(Layout{.kind = Layout::Column});
    int completed = 0;
};

TEST_F(Scrolling, AFingerThatScrollsPressesNothing)
{
    EXPECT_EQ(box->height(), 200);
    tap(150, 120);
    EXPECT_EQ(triggered, 1);

    const auto second = std::static_pointer_cast<PushButton>(box->childAt(1));
    // The second button lies between 150 and 200 on the stage.
    touch(TouchPhase::Began, 150, 170);
    EXPECT_EQ(second->state(), PushButton::Down);
    // After 20 units the touch belongs to the container, and the button under it is released
    // without a trigger.
    touch(TouchPhase::Moved, 150, 150);
    EXPECT_EQ(second->state(), PushButton::Up);
    touch(TouchPhase::Moved, 150, 140);
    // Of the 30 units moved, the first 20 went into starting the scroll and do not count.
    EXPECT_EQ(box->scrollPosition().y, 10); // from where it began to scroll: nothing jumps
    EXPECT_EQ(boundsOf(second).y, 140);
    touch(TouchPhase::Ended, 150, 140);
    EXPECT_EQ(triggered, 1);

    pass(1);
    EXPECT_EQ(completed, 1);
    tap(150, 145); // the same button at its new place
    EXPECT_EQ(triggered, 2);
    // The fifth button would lie from 290 to 340 here, but the view ends at 300.
    tap(150, 320); // clipped away
    EXPECT_EQ(triggered, 2);

    // Taking the container off the stage in the middle of a scroll has to end the scroll: the
    // later moves leave the position as it was.
    touch(TouchPhase::Began, 150, 170);
    touch(TouchPhase::Moved, 150, 150);
    box->removeFromParent();
    touch(TouchPhase::Moved, 150, 140);
    touch(TouchPhase::Ended, 150, 140);
    EXPECT_EQ(box->scrollPosition().y, 10);
}

TEST_F(Scrolling, GlidesOnAndComesBackFromTheEdges)
{
    // An upward drag at 15 units a frame, fast enough to go on by more than 50 in the next tenth
    // of a second.
    drag({150, 280}, {150, 220}, 4);
    const double released = box->scrollPosition().y;
    pass(0.1);
    EXPECT_GT(box->scrollPosition().y, released + 50);
    // While the finger rests, the position has to stay exactly where it was caught, and lifting it
    // must not count as a tap on the button beneath.
    touch(TouchPhase::Began, 150, 150); // a finger stops it and presses nothing
    const double caught = box->scrollPosition().y;
    pass(0.1);
    touch(TouchPhase::Ended, 150, 150);
    EXPECT_EQ(box->scrollPosition().y, caught);
    EXPECT_EQ(triggered, 0);

    box->scrollTo({});
    // Pulls 160 past the top. The content follows more slowly than the finger, so it stays short
    // of -120, and springs back to 0 once released.
    drag({150, 120}, {150, 280});
    EXPECT_LT(box->scrollPosition().y, -20);
    EXPECT_GT(box->scrollPosition().y, -120);
    pass(1);
    EXPECT_EQ(box->scrollPosition().y, 0);

    // The target is cut to the 300 there is to scroll.
    box->scrollTo({0, 1000}, 0.5); // no further than there is something
    pass(0.6);
    EXPECT_EQ(box->scrollPosition().y, 300);
    // wheel() takes no position, so the pointer is first put over the container.
    touch(TouchPhase::Hover, 150, 150);
    // Steps that arrive without a frame between them add up, instead of each starting from where
    // the content is at that moment: 300 - 100 - 40 + 20 = 180.
    for (const double step : {-100, -40, 20})
        stage->wheel(step);
    pass(0.3);
    EXPECT_EQ(box->scrollPosition().y, 180);
    // With nothing left to scroll, the position falls back to the start.
    box->removeChildren(true);
    box->validate();
    EXPECT_EQ(box->scrollPosition().y, 0);
}

TEST_F(Scrolling, TheSameWhateverTheLengthOfTheFrames)
{
    // Both motions get the same drag and release, then run a quarter of a second: 60 steps of
    // 1/240 against 5 of 1/20. The glide must depend on time alone, not on how it is cut up.
    ScrollMotion fine, coarse;
    for (ScrollMotion* each : {&fine, &coarse}) {
        each->fit(200, 1000);
        each->hold();
        each->drag(30);
        each->advance(1.0 / 60);
        each->release();
    }
    for (int i = 0; i < 60; ++i)
        fine.advance(1.0 / 240);
    for (int i = 0; i < 5; ++i)
        coarse.advance(1.0 / 20);
    EXPECT_NEAR(fine.position(), coarse.position(), 1e-6);
    // Only 30 were dragged; the rest is the glide, so the comparison above is not between two
    // motions at rest.
    EXPECT_GT(fine.position(), 100);
}

TEST_F(Controls, ACarouselRestsOnItsPages)
{
    // 130 + 115 + 130 is the width of 375, so the padding lets even the first and the last button
    // stand in the middle. A button and its gap make a page of 125.
    const auto carousel = stage->addChild(
        create<ScrollContainer>(Layout{.kind = Layout::Row, .gap = 10, .padding = Insets::sides(130, 16)}));
    carousel->setWidth(375);
    carousel->setPageWidth(125);
    carousel->setScrolling(true, false);
    for (int i = 0; i < 7; ++i)
        carousel->addChild(button(115, 115));
    std::vector<int> pages;
    carousel->addEventListener(ScrollContainer::SCROLL_COMPLETE,
                               Listener([&](Event&) { pages.push_back(carousel->page()); }));

    // Without a duration it jumps at once and reports nothing. The third button stands at 130 + 2
    // * 125 = 380, less the 250 scrolled.
    carousel->scrollToPage(2, 0);
    EXPECT_EQ(carousel->numPages(), 7);
    EXPECT_EQ(boundsOf(carousel->childAt(2)).x, 130);
    EXPECT_TRUE(pages.empty());
    carousel->scrollToPage(4);
    // Checks the default duration from both sides: unfinished after 0.45 seconds, reported by
    // 0.55.
    pass(0.45);
    EXPECT_TRUE(pages.empty());
    pass(0.1);
    // 4 units a frame is no flick, so the distance decides: 80 is more than half of 125, and the
    // next page wins.
    drag({200, 50}, {120, 50}, 20); // slowly, further than half a page
    pass(1);
    // Only 25 units, far less than half a page, but the speed is enough to turn back one page.
    drag({200, 50}, {225, 50}, 3); // a flick back
    pass(1);
    // Starts from page 4 and may pass several pages, yet has to stop at 0.
    drag({100, 50}, {300, 50}, 3); // far, but no further than the first
    pass(2);
    EXPECT_EQ(pages, (std::vector{4, 5, 4, 0}));
    // Shuts out fingers only; scrollToPage() below goes on working.
    carousel->setDraggable(false);
    drag({200, 50}, {20, 50}, 3);
    pass(1);
    EXPECT_EQ(carousel->page(), 0);
    carousel->scrollToPage(1, 0);
    EXPECT_EQ(carousel->page(), 1);
    EXPECT_EQ(triggered, 0);
}

TEST_F(Controls, NestedContainersScrollEachItsOwnWay)
{
    // The inner row has 400 of buttons in a view of 200, and the outer column is 550 high in 200,
    // so each has room in one direction only.
    const auto outer = stage->addChild(create<ScrollContainer>(Layout{.kind = Layout::Column}));
    outer->setLimits({.maxWidth = 200, .maxHeight = 200});
    const auto inner = outer->addChild(create<ScrollContainer>(Layout{.kind = Layout::Row}));
    inner->setLimits({.maxWidth = 200});
    for (int i = 0; i < 4; ++i)
        inner->addChild(button());
    outer->addChild(create<Quad>(200, 500));

    // 40 across and 2 up: the main direction picks the inner container, and the outer one must not
    // take the small part left over.
    drag({50, 40}, {10, 38});
    EXPECT_GT(inner->scrollPosition().x, 0);
    EXPECT_EQ(outer->scrollPosition().y, 0);
    // Lets the glide run out, so that the position noted next can be compared exactly.
    pass(2);
    const double across = inner->scrollPosition().x;
    // Begins on the inner container, but moves mostly upwards and so has to reach the outer one.
    drag({50, 40}, {52, 10});
    EXPECT_EQ(inner->scrollPosition().x, across);
    EXPECT_GT(outer->scrollPosition().y, 0);
    EXPECT_EQ(triggered, 0);
}

namespace {

// Counts the views made by all rows, to show how often the list builds one anew. Shared by the
// whole file, so Lists sets it back to zero.
int sViews = 0;

class Row : public ItemRenderer {
public:
    Ref<DisplayObject> createView(const Value& data) override
    {
        ++sViews;
        auto view = create<Quad>(200, 40);
        // The item itself is the alpha, which lets the gallery tell an item of 0.5 from the others
        // by its colour.
        view->alpha = data.number();
        return view;
    }
};

} // namespace

class Lists : public Controls {
protected:
    void SetUp() override
    {
        Controls::SetUp();
        sViews = 0;
        for (int i = 1; i <= 1000; ++i)
            items.list()->push_back(i);
        stage->addChild(list);
        // Laid out once before a height is set and again at 300. The counter is cleared last, so
        // tests count only the views they cause themselves.
        list->setItems(items);
        list->validate();
        list->setHeight(300);
        list->addEventListener(ItemRenderer::TRIGGERED, Listener([this](Event& event) {
                                   // Notes the item, not its index: index 500 gives 501. onTap
                                   // runs inside the event, which is how tests change or dispose
                                   // the list while a row is still handling its tap.
                                   taps.push_back(event.data().integer());
                                   if (onTap)
                                       onTap();
                               }));
        list->validate();
        sViews = 0;
    }
    int visibleRows()
    {
        list->validate();
        // Rows that are not needed stay children of the list but invisible, so counting children
        // would not show what is in view.
        return static_cast<int>(std::ranges::count_if(list->children(), &DisplayObject::visible));
    }

    Value items = Value::List();
    const Ref<List> list = create<List>(Layout{.kind = Layout::Column, .gap = 10, .padding = Insets::even(10)},
                                        [] { return create<Row>(); });
    std::vector<int> taps;
    std::function<void()> onTap;
};

TEST_F(Lists, MakesRowsForWhatIsInViewAndUsesThemAgain)
{
    // 1000 rows of 40 with 999 gaps of 10, and 10 of padding at both ends, less the view of 300.
    EXPECT_EQ(list->scrollRoom().y, 1000 * 50 - 10 + 20 - 300);
    const int made = list->numChildren();
    EXPECT_LE(made, 25);
    // Jumps far away: at most six full rows' worth of 50 and one cut row show, and no further row
    // objects are made.
    list->revealItem(500);
    EXPECT_LE(visibleRows(), 7);
    EXPECT_EQ(list->numChildren(), made);
    tap(50, 280);
    EXPECT_EQ(taps, std::vector{501});
    EXPECT_EQ(list->selectedIndex(), 500);
    // A drag of 50 moves by one row, so most views have to be kept. It must not count as a tap
    // either.
    const int views = sViews;
    drag({50, 200}, {50, 150});
    EXPECT_EQ(taps.size(), 1u);
    EXPECT_LE(sViews, views + 2); // only those that came into view
}

TEST_F(Lists, MayBeRefilledWhileARowHandlesItsTap)
{
    // Replaces a thousand items by three while the tapped row is still in its handler, far beyond
    // the new end. The list has to return to the top.
    onTap = [this] {
        items.list()->assign({7, 8, 9});
        list->setItems(items);
        list->validate();
    };
    list->revealItem(500);
    tap(50, 280);
    EXPECT_EQ(visibleRows(), 3);
    EXPECT_EQ(list->scrollPosition().y, 0);
    // Rows stand at 10 and 60, so 80 falls on the second one, whose item is 8.
    tap(50, 80);
    EXPECT_EQ(taps, (std::vector{501, 8}));

    onTap = nullptr;
    // The tap comes before refresh() and may meet a row whose item has gone; it only has to be
    // survived.
    items.list()->clear(); // without a word
    tap(50, 80);
    list->refresh();
    EXPECT_EQ(visibleRows(), 0);
    onTap = [this] { list->dispose(); };
    // No validate() before the tap: the touch has to find the new rows by itself, and the list
    // then disposes itself inside its own event.
    list->setItems(Value::List{1, 2});
    tap(50, 80);
    EXPECT_EQ(stage->numChildren(), 0);
}

TEST_F(Controls, EverythingMayEndInsideItsOwnEvent)
{
    const auto box = stage->addChild(create<ScrollContainer>(Layout{.kind = Layout::Column}));
    box->setHeight(100);
    const auto toggle = box->addChild(button());
    toggle->setToggle(true);
    // CHANGE comes before TRIGGERED, so a toggle that ends here never sends the second event.
    toggle->addEventListener(PushButton::CHANGE, Listener([&](Event&) { toggle->dispose(); }));
    const auto input = box->addChild(create<TextInput>("abc", format));
    box->addChild(create<Quad>(10, 500));
    input->addEventListener(TextInput::CHANGE, Listener([&](Event&) { input->dispose(); }));
    box->addEventListener(ScrollContainer::SCROLL_START, Listener([&](Event&) { box->removeFromParent(true); }));

    tap(5, 5);
    EXPECT_EQ(triggered, 0); // it was gone before it could tell
    // With the toggle gone, the input has moved up to the same place.
    tap(5, 5);
    EXPECT_TRUE(input->hasFocus());
    stage->dispatchEventWith(TextInput::TEXT_INPUT, false, "x");
    // Disposing a focused input also has to take its key listener off the stage, or later keys
    // would reach a dead object.
    EXPECT_TRUE(input->isDisposed() && !stage->hasEventListener(KeyboardEvent::KEY_DOWN));
    // The container goes at the first scroll event; the remaining moves and the end of the touch
    // arrive without it.
    drag({5, 80}, {5, 10});
    EXPECT_EQ(stage->numChildren(), 0);
}

TEST_F(Controls, ATextInputEditsWhereTheCaretStands)
{
    const auto input = stage->addChild(create<TextInput>("Search...", format));
    input->setWidth(100);
    input->setPadding(Insets::sides(20, 0));
    std::vector<std::string> heard;
    // Listening on the stage shows that the focus events bubble up from the input.
    for (const char* type : {TextInput::FOCUS_IN, TextInput::FOCUS_OUT})
        stage->addEventListener(type, Listener([&](Event& event) { heard.push_back(event.type()); }));
    input->addEventListener(TextInput::CHANGE, Listener([&](Event&) { heard.push_back(input->text()); }));
    // Clears the text when the focus arrives. The list at the end holds no empty string, so
    // setText() sends no CHANGE.
    input->addEventListener(TextInput::FOCUS_IN, Listener([&](Event&) { input->setText(""); }));
    const auto key = [&](int code) { stage->key(KeyboardEvent::KEY_DOWN, 0, code, false); };

    key(8); // nobody listens yet
    tap(50, 10);
    // The literal is split because a b right after \xB6 would be read as another hex digit. The
    // line break at the end is dropped from the text.
    stage->dispatchEventWith(TextInput::TEXT_INPUT, false,
                             "b\xC3\xB6"
                             "b\n");
    // One step left puts the caret before the last b. Key 8 then removes the letter before it,
    // both of its bytes at once, and the o goes in at the same place.
    key(37);
    key(8);
    stage->dispatchEventWith(TextInput::TEXT_INPUT, false, "o");
    EXPECT_EQ(input->text(), "bob");
    // 12 into the text is nearest to the end of the first letter, at 10. Key 46 removes what
    // follows the caret, the o.
    tap(20 + 12, 10); // after the first letter
    key(46);
    // A tap elsewhere takes the focus away, and the key after it changes nothing.
    tap(300, 300);
    key(8);
    EXPECT_EQ(heard,
              (std::vector<std::string>{"focusIn",
                                        "b\xC3\xB6"
                                        "b",
                                        "bb", "bob", "bb", "focusOut"}));
}

namespace {

// Keeps the requests instead of answering them, so the test decides when a picture arrives and can
// count how often one was asked for.
struct Pictures : PictureSource {
    std::vector<Callback<const Ref<Texture>&>> asked;
    void load(const std::string&, Callback<const Ref<Texture>&> arrived) override { asked.push_back(arrived); }
};

Ref<Texture> texture(int width, int height)
{
    const auto picture = std::make_shared<GpuTexture>();
    picture->width = width, picture->height = height;
    return create<Texture>(picture);
}

} // namespace

TEST_F(Controls, CopiesOfAPictureShareItsDownload)
{
    const auto pictures = std::make_shared<Pictures>();
    const auto first = create<ImageLoader>(pictures, "https://pictures.example/1.png");
    // Copied before anything is loaded and never told to load; it has to be served by the request
    // of the first.
    const auto early = first->clone();
    const auto group = stage->addChild(create<LayoutGroup>(Layout{.kind = Layout::Row}));
    group->addChild(first);
    group->addChild(early);
    first->load();
    group->validate();
    EXPECT_EQ(pictures->asked.size(), 1u);
    EXPECT_EQ(group->width(), 0);

    // The loader that asked is gone before the answer comes, yet the answer must still reach the
    // copy.
    first->dispose(); // its copies live on
    pictures->asked[0](texture(200, 100));
    early->setWidth(50);
    // Copied after the arrival: loaded at once, with no second request. It does not take over the
    // width of 50, so the row is 50 + 200 wide.
    const auto late = group->addChild(early->clone());
    group->validate();
    EXPECT_TRUE(late->isLoaded());
    EXPECT_EQ(boundsOf(group), (Rectangle{0, 0, 250, 100}));
    // Only the width was set; the height follows the picture's 2 to 1.
    EXPECT_EQ(early->height(), 25);
    EXPECT_EQ(pictures->asked.size(), 1u);
}

TEST_F(Controls, ABubblePointsAtItsObjectAndEndsWithIt)
{
    const auto target = stage->addChild(create<Quad>(40, 40));
    target->setPosition(600, 200);
    const auto arrow = create<Quad>(20, 10);
    const auto bubble = CalloutBubble::show(create<Label>("Buy Food", format), target, Side::Below,
                                            {create<Quad>(48, 48), {nullptr, arrow}, -5});
    // 80 of text and 16 on each side make 112. Centred under the object it would reach 676, so it
    // is pushed back to end 8 before 640. Vertically: 240 + 10 of arrow - 5 of overlap.
    EXPECT_EQ(boundsOf(bubble), (Rectangle{640 - 8 - 112, 245, 112, 52}));
    // The arrow stays on the object's middle, 620, even though the bubble has been pushed aside.
    EXPECT_EQ(boundsOf(arrow), (Rectangle{610, 240, 20, 10}));
    target->setPosition(300, 400);
    // The bubble follows its object as frames pass, and has finished fading in by now.
    pass(0.2);
    EXPECT_EQ(boundsOf(arrow).x, 310);
    EXPECT_EQ(bubble->alpha, 1);
    target->removeFromParent();
    pass(0.02);
    EXPECT_TRUE(bubble->isDisposed());
    EXPECT_EQ(stage->numChildren(), 0);
}

// Every control on one canvas, with the colours at a few points of each.
TEST(ControlGallery, ShowsEveryControl)
{
    Canvas canvas;
    BitmapFont::registerFont("test", canvas.font);
    const auto stage = create<Stage>();
    stage->color = 0x202020;
    const auto panel = [&](std::uint32_t color) {
        // The colour is multiplied in: the white middle takes it as it is, while the blue border
        // keeps only its blue part.
        auto image = create<NineSliceImage>(canvas.atlas->texture("panel"), Rectangle{4, 4, 16, 16});
        image->color = color;
        return image;
    };
    const auto button = [&](const char* text) {
        auto button = create<PushButton>(text);
        button->setLabelFormat({"test", -1, 0x000000});
        button->setSkin(PushButton::Up, panel(0xFFC040));
        button->setSkin(PushButton::Down, panel(0xC08000), {0, 4});
        button->setSkin(PushButton::Disabled, panel(0x808080));
        button->setArrangement({.padding = Insets::sides(12, 8), .gap = 8});
        return button;
    };

    const auto box = stage->addChild(create<ScrollContainer>(
        Layout{.kind = Layout::Column, .gap = 10, .padding = Insets::even(20), .horizontal = HAlign::Center}));
    box->setPosition(20, 20);
    box->setWidth(600);
    box->setBackground(panel(0xFFFFFF));
    const auto title = box->addChild(
        create<Label>("A TITLE THAT WRAPS WITHIN ITS WIDTH", TextFormat{"test", 48, 0x302050, HAlign::Center}));
    title->setWrap(true);
    title->setWidth(500);

    const auto row = box->addChild(create<LayoutGroup>(Layout{.kind = Layout::Row, .gap = 10}));
    row->addChild(button("UP"));
    const auto down = row->addChild(button("DOWN"));
    row->addChild(button("DISABLED"))->setEnabled(false);
    row->addChild(button("ICON"))->setIcon(create<Quad>(20, 20, 0xFF0000));

    const auto check = box->addChild(create<CheckBox>("TICKED"));
    check->setLabelFormat({"test", -1, 0x000000});
    check->setIcon(create<Quad>(28, 28, 0xFF0000), create<Quad>(28, 28, 0x00FF00));
    check->setSelected(true);

    const auto input = box->addChild(create<TextInput>("A TEXT TOO LONG FOR THE BOX", TextFormat{"test", -1, 0}));
    input->setBackground(panel(0xC0E0FF));
    input->setPadding(Insets::sides(20, 10));
    input->setWidth(300);

    const auto picture = box->addChild(create<ImageLoader>(canvas.atlas->texture("corners")));
    // The square picture is fitted into 100 x 50 without distortion, so it covers 50 x 50 in the
    // middle. That is why the point at 280, 400 expects the white behind it.
    picture->setWidth(100);
    picture->setHeight(50);

    const auto list = box->addChild(create<List>(Layout{.kind = Layout::Column, .gap = 10, .padding = Insets::even(10)},
                                                 [] { return create<Row>(); }));
    list->setBackground(panel(0x6080C0));
    list->setItems(Value::List{1, 0.5, 1, 1, 1});
    list->setHeight(120);
    // Cuts into the first row, so the points below also check the clipping at both ends of the
    // list.
    list->scrollTo({0, 30});

    stage->hitTest({0, 0}); // lays out all
    CalloutBubble::show(create<Label>("PLAIN", TextFormat{"test", -1, 0}), check, Side::Right);
    CalloutBubble::show(create<Label>("SKINNED", TextFormat{"test", -1, 0xFFFFFF}), picture, Side::Left,
                        {panel(0x404040), {nullptr, nullptr, create<Quad>(10, 20, 0xFF00FF)}, 0, Insets::even(10)});
    // One long frame, so the bubbles are past their fading in when painted.
    stage->enterFrame(1);
    const auto touch = [&](int id, TouchPhase phase, const Ref<DisplayObject>& object) {
        const Rectangle area = object->bounds(nullptr);
        // Near the upper right corner, 5 units in from both edges.
        stage->touch(id, phase, {area.right() - 5, area.y + 5});
    };
    // The first finger stays down to show the pressed skin; the second has its own id, so its tap
    // on the input does not release the button.
    touch(0, TouchPhase::Began, down);
    touch(1, TouchPhase::Began, input);
    touch(1, TouchPhase::Ended, input);

    canvas.paint(stage);
    // Points lie inside flat areas, away from edges. For example, 0xB0C0E0 at 320, 480 is the row
    // of alpha 0.5: halfway between the white quad and the list's 0x6080C0.
    struct {
        int x, y;
        std::uint32_t color;
    } const POINTS[] = {
        {10, 10, 0x202020},   {21, 300, 0x0000FF},  {30, 300, 0xFFFFFF},  {106, 225, 0xFFC040}, {172, 225, 0xC08000},
        {270, 225, 0x808080}, {446, 240, 0xFF0000}, {266, 286, 0x00FF00}, {440, 310, 0xFFCB3F}, {392, 286, 0xFFCB3F},
        {180, 320, 0xC0E0FF}, {448, 334, 0x000000}, {135, 376, 0x404040}, {265, 392, 0xFF00FF}, {300, 375, 0xFF0000},
        {340, 410, 0xFFFF00}, {280, 400, 0xFFFFFF}, {320, 440, 0xFFFFFF}, {320, 453, 0x6080C0}, {320, 480, 0xB0C0E0},
        {320, 540, 0xFFFFFF}, {320, 555, 0xFFFFFF},
    };
    for (const auto& point : POINTS)
        EXPECT_EQ(canvas.colorAt(point.x, point.y), point.color) << "at " << point.x << ", " << point.y;
    stage->dispose();
    BitmapFont::registerFont("test", nullptr);
}

TEST_F(Controls, ALayoutThatFailedOnceIsDoneAgain)
{
    // Throws in the middle of a layout, until told otherwise.
    struct Fragile : Control {
        bool fails = true;
        Point measure() override { return fails ? throw std::runtime_error("no size") : Point{30, 20}; }
    };
    const auto control = stage->addChild(create<Fragile>());
    EXPECT_THROW(control->validate(), std::runtime_error);
    control->fails = false;
    // The failed attempt must not leave the control marked as done or busy, or this would have no
    // effect and the width would not become 30.
    control->invalidate();
    control->validate();
    EXPECT_EQ(control->width(), 30);
}
