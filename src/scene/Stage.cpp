/*
 * Takes touches, wheel, keys and frames from outside and sends them as events to the objects of
 * the tree, and draws that tree into its viewport. mTouches holds one record for each id, hovering
 * ones included. A pressed touch keeps the target found at its beginning until it ends or
 * takeTouch() gives it to another, while hovering looks for its target anew each time.
 */
#include "scene/Stage.h"

#include <algorithm>

void Stage::setView(double width, double height, const PixelArea& viewport)
{
    mWidth = width;
    mHeight = height;
    mViewport = viewport;
}

Point Stage::toStage(double pixelX, double pixelY) const
{
    // The floor keeps the division finite at a content scale of 0. With the viewport at 100 and
    // scale 2, pixel 300 is 100 on the stage.
    const double scale = std::max(contentScale(), 1e-6);
    return {(pixelX - mViewport.x) / scale, (pixelY - mViewport.y) / scale};
}

void Stage::touch(int id, TouchPhase phase, Point where)
{
    auto known = std::ranges::find(mTouches, id, &Touch::id);
    const bool isDown = known != mTouches.end() && known->phase != TouchPhase::Hover;
    const bool isNew = phase == TouchPhase::Began || phase == TouchPhase::Hover;
    // Two cases don't fit: a move or end for a touch that isn't down is dropped, and a beginning
    // or hover for one still down first ends the old touch.
    if (isNew == isDown) {
        if (!isDown)
            return;                                // it began before there was anything to touch
        this->touch(id, TouchPhase::Ended, where); // its end was never told
        // Searched again, as the inner call changed the list and the old iterator no longer holds.
        known = std::ranges::find(mTouches, id, &Touch::id);
    }
    Touch touch;
    if (known != mTouches.end())
        touch = *known;
    touch.id = id;
    // A first contact has no earlier place and takes its own, so it shows no movement.
    touch.previousGlobal = known != mTouches.end() ? touch.global : where;
    touch.global = where;
    if (isNew)
        touch.target = std::static_pointer_cast<DisplayObject>(hitTest(where)->shared_from_this());
    touch.phase = phase;
    if (phase != TouchPhase::Hover)
        mSecondsUntouched = 0;

    // Only the touch reported now carries a fresh phase; the others, unless hovering, count as
    // stationary.
    for (Touch& each : mTouches)
        each.phase = each.phase == TouchPhase::Hover ? TouchPhase::Hover : TouchPhase::Stationary;
    std::erase_if(mTouches, [&](const Touch& each) { return each.id == id; });
    if (phase != TouchPhase::Ended)
        mTouches.push_back(touch);
    // Sent last, from a copy, when the list is already up to date; an ended touch is no longer in
    // it.
    send(touch);
}

void Stage::send(const Touch& changed)
{
    std::vector<Touch> all = {changed};
    std::ranges::copy_if(mTouches, std::back_inserter(all), [&](const Touch& each) { return each.id != changed.id; });
    // Keeps the object that was left alive while it hears of it. It is told only if still on this
    // stage, and sees in the event that the touch now has another target.
    const Ref<DisplayObject> left = mHovered;
    if (changed.phase == TouchPhase::Hover) {
        mHovered = changed.target;
        if (left && left != mHovered && left->stage() == this) {
            TouchEvent event(all);
            left->dispatchEvent(event);
        }
    }
    TouchEvent event(std::move(all));
    changed.target->dispatchEvent(event);
}

void Stage::cancelTouches()
{
    // Walks a copy, since listeners may change the list. Each touch is taken out before its end is
    // sent, and hovering ones go without an event.
    for (Touch each : std::vector(mTouches)) {
        std::erase_if(mTouches, [&](const Touch& other) { return other.id == each.id; });
        if (each.phase == TouchPhase::Hover)
            continue;
        each.phase = TouchPhase::Ended;
        each.cancelled = true;
        send(each);
    }
}

void Stage::takeTouch(int id, const Ref<DisplayObject>& taker)
{
    const auto known = std::ranges::find(mTouches, id, &Touch::id);
    if (known == mTouches.end() || known->target == taker)
        return;
    // Copied before the target changes: the old target gets the cancelled end, while the record
    // lives on with the taker.
    Touch lost = *known;
    known->target = taker;
    lost.phase = TouchPhase::Ended;
    lost.cancelled = true;
    send(lost);
}

void Stage::wheel(double distance)
{
    if (const Ref<DisplayObject> hovered = mHovered; hovered && hovered->stage() == this)
        hovered->dispatchEventWith(WHEEL, true, distance);
}

void Stage::key(std::string_view type, int charCode, int keyCode, bool shift)
{
    KeyboardEvent event(type, charCode, keyCode, shift);
    dispatchEvent(event);
}

bool Stage::isTouched() const
{
    return std::ranges::any_of(mTouches, [](const Touch& each) { return each.phase != TouchPhase::Hover; });
}

bool Stage::isOverHandCursor() const
{
    // The hovered object may have left the stage since the last hover, so the one found is checked
    // below.
    const DisplayObject* each = mHovered.get();
    while (each && !each->handCursor)
        each = each->parent();
    return each && each->stage() == this;
}

void Stage::enterFrame(double seconds)
{
    mSecondsUntouched += seconds;
    // Collected before any is called, so handlers may change the tree; whoever has left the stage
    // by its turn is passed over. The list goes back empty to reuse its memory.
    std::vector<Ref<DisplayObject>> listeners = std::move(mFrameListeners);
    collectListeners(ENTER_FRAME, listeners);
    for (const Ref<DisplayObject>& each : listeners)
        if (each->stage() == this)
            each->dispatchEventWith(ENTER_FRAME, false, seconds);
    listeners.clear();
    mFrameListeners = std::move(listeners);
}

void Stage::drawFrame(Renderer& renderer)
{
    Painter::State state;
    const double scale = contentScale();
    state.matrix = {scale, 0, 0, scale, static_cast<double>(mViewport.x), static_cast<double>(mViewport.y)};
    state.clip = mViewport;
    // Kept from frame to frame with its buffers, and made anew only for another renderer.
    if (!mPainter || &mPainter->renderer() != &renderer)
        mPainter = std::make_unique<Painter>(renderer);
    mPainter->begin(state);
    draw(*mPainter);
    mPainter->end();
}

DisplayObject* Stage::hitTest(Point point)
{
    DisplayObject* hit = Container::hitTest(point);
    // Never null: touch() uses the result at once, so a touch beside all objects belongs to the
    // stage.
    return hit ? hit : this;
}

void Stage::onDispose()
{
    // Drops the references to touched and hovered objects; no ends are sent.
    mTouches.clear();
    mHovered = nullptr;
    Container::onDispose();
}
