/*
 * Puts a bubble on the stage beside an object and keeps it there. show() adds and places it once;
 * after that ENTER_FRAME fades it in and places it again, or disposes it when the object is gone
 * or no longer on the same stage. follow() works in stage units: it finds the spot on the wanted
 * side, pushes it back inside the stage, then moves the arrow toward the object. The object is
 * held weakly, so the bubble doesn't keep it alive.
 */
#include "scene/controls/CalloutBubble.h"

#include "scene/Quad.h"
#include "scene/Stage.h"

#include <algorithm>
#include <numbers>

namespace {

constexpr double EDGE = 8;    // kept free along the stage's edges
constexpr double FADE = 0.12; // seconds in which it appears
constexpr std::uint32_t PLAIN_COLOR = 0xFFCB3F;

Ref<DisplayObject> plainArrow()
{
    auto holder = create<Container>(); // its bounds are those of the turned square
    const auto square = holder->addChild(create<Quad>(14, 14, PLAIN_COLOR));
    square->rotation = std::numbers::pi / 4;
    // Turned by 45 degrees about its corner, a square of 14 reaches 7√2, about 9.9, to the left;
    // the shift makes its bounds start at 0.
    square->x = 7 * std::numbers::sqrt2;
    return holder;
}

} // namespace

Side sideNamed(std::string_view name)
{
    return name == "left" ? Side::Left : name == "up" ? Side::Above : name == "right" ? Side::Right : Side::Below;
}

Ref<CalloutBubble> CalloutBubble::show(const Ref<DisplayObject>& content, const Ref<DisplayObject>& origin, Side side,
                                       BubbleSkin skin)
{
    Stage* stage = origin->stage();
    if (!stage)
        return nullptr;
    const auto bubble = create<CalloutBubble>(content, origin, side, std::move(skin));
    // Must come before follow(), which reads the stage's size.
    stage->addChild(bubble);
    bubble->follow(*origin);
    return bubble;
}

CalloutBubble::CalloutBubble(Ref<DisplayObject> content, WeakRef<DisplayObject> origin, Side side, BubbleSkin skin)
    : mContent(std::move(content)), mOrigin(std::move(origin)), mSide(side), mSkin(std::move(skin))
{
    touchable = false;
    alpha = 0;
    // Arrows given without a background are dropped. The plain one is about 19.8 across, so a gap
    // of -10 sinks half of it into the box and leaves a triangle showing.
    if (!mSkin.background) {
        mSkin.background = create<Quad>(1, 1, PLAIN_COLOR);
        mSkin.arrows = {};
        mSkin.arrowGap = -10;
    }
}

void CalloutBubble::init()
{
    setBackground(mSkin.background);
    // The arrow sits on the edge that faces the object.
    const std::size_t edge = (static_cast<std::size_t>(mSide) + 2) % 4;
    // Side::Above is 1, and (1 + 2) % 4 is 3, the bottom edge.
    mArrow = mSkin.arrows[edge] ? mSkin.arrows[edge] : plainArrow();
    addChild(mArrow);
    addChild(mContent);
    addEventListener(Stage::ENTER_FRAME, Listener(this, &CalloutBubble::onFrame));
}

Point CalloutBubble::measure()
{
    // The content's area is final only after its own layout.
    validateAll(*mContent);
    const Rectangle content = mContent->area(mContent->matrix());
    // Moved by the difference, because the area needn't begin at the content's x: if it begins at
    // -5 and the margin is 16, x grows by 21. Measuring again then moves nothing.
    mContent->x += mSkin.margin.left - content.x;
    mContent->y += mSkin.margin.top - content.y;
    return {content.width + mSkin.margin.across(), content.height + mSkin.margin.down()};
}

void CalloutBubble::onFrame(Event& event)
{
    const Ref<DisplayObject> origin = mOrigin.lock();
    if (!origin || origin->stage() != stage())
        return dispose();
    // The event carries seconds, so at 60 frames a second the bubble is opaque after 8 frames.
    alpha = std::min(1.0, alpha + event.data().number() / FADE);
    follow(*origin);
}

void CalloutBubble::follow(const DisplayObject& origin)
{
    // size() and the arrow's place are read below and must be up to date.
    validate();
    const Rectangle target = origin.bounds(nullptr);
    const Rectangle arrow = mArrow->area(mArrow->matrix());
    const Point middle = {target.x + target.width / 2, target.y + target.height / 2};
    const bool beside = mSide == Side::Left || mSide == Side::Right;
    const double reach = (beside ? arrow.width : arrow.height) + mSkin.arrowGap;

    Point place = {middle.x - size().x / 2, middle.y - size().y / 2};
    if (mSide == Side::Left)
        place.x = target.x - reach - size().x;
    if (mSide == Side::Right)
        place.x = target.right() + reach;
    if (mSide == Side::Above)
        place.y = target.y - reach - size().y;
    if (mSide == Side::Below)
        place.y = target.bottom() + reach;
    // On a stage 640 wide, a bubble of 200 wanted at 500 goes to 432. The outer max wins where the
    // bubble is too large, so it then starts at EDGE and runs over the far side.
    x = std::max(EDGE, std::min(place.x, stage()->stageWidth() - EDGE - size().x));
    y = std::max(EDGE, std::min(place.y, stage()->stageHeight() - EDGE - size().y));

    // It points at the object even where the stage's edge has moved the bubble.
    const auto along = [](double middle, double length, double room) {
        // Centres the arrow on the object but keeps it within the bubble's length; an arrow longer
        // than the bubble starts at 0.
        return std::max(0.0, std::min(middle - length / 2, room - length));
    };
    Point tip = {along(middle.x - x, arrow.width, size().x), along(middle.y - y, arrow.height, size().y)};
    // Across the edge the arrow lies outside the bubble, apart from what a negative gap overlaps.
    if (beside)
        tip.x = mSide == Side::Left ? size().x + mSkin.arrowGap : -reach;
    else
        tip.y = mSide == Side::Above ? size().y + mSkin.arrowGap : -reach;
    mArrow->x += tip.x - arrow.x;
    mArrow->y += tip.y - arrow.y;
}
