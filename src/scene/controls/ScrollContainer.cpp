/*
 * Scrolls a layout group's content along two axes, each a ScrollMotion that keeps its own position
 * and speed. A touch goes through begin() and move() and, once its direction is clear, take();
 * from then on it drags the axes until end() releases them, and onFrame() advances them until both
 * rest. New positions reach the screen through movePivot(), which shifts the pivot by the
 * difference from mShown.
 */
#include "scene/controls/ScrollContainer.h"

#include "scene/Stage.h"

#include <algorithm>

namespace {

constexpr double SLOP = 12;        // how far a finger may tremble before it scrolls
constexpr double WHEEL_TIME = 0.2; // seconds for a step of the mouse's wheel
constexpr double CATCH = 60;       // a touch on content that moves faster than this only stops it

} // namespace

void ScrollContainer::init()
{
    addEventListener(TouchEvent::TOUCH, Listener(this, &ScrollContainer::onTouch));
    addEventListener(Stage::REMOVED_FROM_STAGE, Listener(this, &ScrollContainer::end));
    addEventListener(Stage::WHEEL, Listener(this, &ScrollContainer::onWheel));
    addEventListener(Stage::ENTER_FRAME, Listener(this, &ScrollContainer::onFrame));
}

void ScrollContainer::setScrolling(bool horizontal, bool vertical)
{
    mScrollsAcross = horizontal;
    mScrollsDown = vertical;
    invalidate();
}

void ScrollContainer::setPageWidth(double width) { mAcross.page = width; }

int ScrollContainer::pageAt(double position) const
{
    // Rounds to the nearest page: with pages of 300, position 449 gives page 1 and 451 gives page
    // 2. The clamp keeps a position stretched beyond an edge on the first or last page.
    return mAcross.page > 0 ? std::clamp(static_cast<int>(std::lround(position / mAcross.page)), 0, numPages() - 1) : 0;
}

int ScrollContainer::numPages() const
{
    // One page is added for the one seen at position 0: content of 900 in a view of 300 leaves
    // room for 600, and 600 / 300 + 1 = 3.
    return mAcross.page > 0 ? static_cast<int>(std::lround(mAcross.room() / mAcross.page)) + 1 : 1;
}

void ScrollContainer::scrollToPage(int page, double seconds)
{
    validate();
    scrollTo({page * mAcross.page, mDown.position()}, seconds);
}

void ScrollContainer::scrollTo(Point position, double seconds)
{
    validate();
    mAcross.scrollTo(position.x, seconds);
    mDown.scrollTo(position.y, seconds);
    // After 0 seconds the axes already rest, so no event is due, not even one left from an earlier
    // journey.
    mMoving = seconds > 0;
    showPosition();
}

void ScrollContainer::reveal(const Rectangle& area, double seconds)
{
    validate();
    // Moves only as far as needed. With a view of 100 at position 0, an area from 150 to 180 gives
    // min(150, max(0, 80)) = 80, so its end just shows. One from 150 to 300 is larger than the
    // view and gives min(150, 200) = 150: its start wins.
    const auto nearest = [](double position, double view, double start, double end) {
        return std::min(start, std::max(position, end - view));
    };
    scrollTo({nearest(mAcross.position(), size().x, area.x, area.right()),
              nearest(mDown.position(), size().y, area.y, area.bottom())},
             seconds);
}

void ScrollContainer::fitContent(Point needed)
{
    // Where it can't scroll, the content has to do with what there is.
    mNeeded = needed;
    mContent = {mScrollsAcross ? std::max(size().x, mNeeded.x) : size().x,
                mScrollsDown ? std::max(size().y, mNeeded.y) : size().y};
    mAcross.fit(size().x, mContent.x - size().x);
    mDown.fit(size().y, mContent.y - size().y);
}

void ScrollContainer::arrange()
{
    fitContent(mNeeded);
    // Arranging may read frame(), which depends on mShown, and may fit the content anew, which can
    // change the position; hence once before and once after.
    movePivot();
    arrangeContent();
    movePivot();
}

// The pivot carries the content, so that every child's place on the stage is right without being moved.
void ScrollContainer::movePivot()
{
    const Point position = scrollPosition();
    pivotX += position.x - mShown.x;
    pivotY += position.y - mShown.y;
    mShown = position;
    const bool isWhole = mAcross.room() <= 0 && mDown.room() <= 0;
    // Read after mShown has been updated, because frame() begins there.
    clip = isWhole ? std::nullopt : std::optional(frame());
}

void ScrollContainer::showPosition()
{
    if (scrollPosition() == mShown)
        return;
    movePivot();
    onScroll();
    movePivot();
}

void ScrollContainer::onTouch(Event& event)
{
    const auto& touches = static_cast<const TouchEvent&>(event);
    if (const Touch* began = touches.touch(this, TouchPhase::Began); began && !mTaken && canDrag())
        return begin(*began);
    for (const Touch& touch : touches.touches())
        if (touch.id == mTouch && touch.phase == TouchPhase::Moved)
            return move(touch);
        else if (touch.id == mTouch && touch.phase == TouchPhase::Ended)
            return end();
}

void ScrollContainer::begin(const Touch& touch)
{
    // Has to be read before hold(), which sets both speeds to 0.
    const bool caught = std::max(mAcross.speed(), mDown.speed()) > CATCH;
    mTouch = touch.id;
    // In the parent's units, since the container's own units move under the finger as the pivot
    // changes.
    mFinger = touch.location(parent());
    mFollowed = {};
    mAcross.hold();
    mDown.hold();
    if (caught)
        take();
}

void ScrollContainer::move(const Touch& touch)
{
    const Point finger = touch.location(parent());
    // From 200 to 170 at a scale of 1.5 is (200 - 170) / 1.5 = 20 toward the content's end. A
    // scale of 0 counts as no movement instead of dividing by it.
    Point way = {mScrollsAcross && scaleX != 0 ? (mFinger.x - finger.x) / scaleX : 0,
                 mScrollsDown && scaleY != 0 ? (mFinger.y - finger.y) / scaleY : 0};
    if (!mTaken) {
        // A finger that goes the other way may mean a container around this one.
        const Point whole = mFinger - finger;
        const bool across = mAcross.room() > 0 && std::fabs(way.x) > SLOP && std::fabs(whole.x) >= std::fabs(whole.y);
        const bool down = mDown.room() > 0 && std::fabs(way.y) > SLOP && std::fabs(whole.y) >= std::fabs(whole.x);
        // Until the touch is taken, way is measured from where it began, so only what is new may
        // be dragged: at 5 and then 8 the second call drags 3.
        if (mFollowsAtOnce)
            drag(way - std::exchange(mFollowed, way));
        if (!across && !down)
            return;
        mFinger = finger; // begins here, so nothing jumps
        return take();
    }
    mFinger = finger;
    drag(way);
}

void ScrollContainer::drag(Point way)
{
    // Without room an axis must stay still, or it would stretch beyond its edge.
    if (mAcross.room() > 0)
        mAcross.drag(way.x);
    if (mDown.room() > 0)
        mDown.drag(way.y);
    showPosition();
}

void ScrollContainer::take()
{
    mTaken = mMoving = true;
    const int id = std::exchange(mTouch, NO_TOUCH); // the touch's former target hears of its end, and so does this
    if (Stage* stage = this->stage())
        stage->takeTouch(id, std::static_pointer_cast<DisplayObject>(shared_from_this()));
    mTouch = id;
    dispatchEventWith(SCROLL_START);
}

// Also runs when the container leaves the stage. An axis that isn't held ignores release(), and
// mMoving stays set, since the glide that follows still owes its event.
void ScrollContainer::end()
{
    mTouch = NO_TOUCH;
    mTaken = false;
    mAcross.release();
    mDown.release();
}

void ScrollContainer::onWheel(Event& event)
{
    ScrollMotion& motion = mDown.room() > 0 ? mDown : mAcross;
    double step = event.data().number();
    // With pages a step goes one whole page, whatever its size: -40 with pages of 300 becomes
    // -300.
    if (motion.page > 0)
        step = std::copysign(motion.page, step);
    // Counted from the goal and not from the position, so that quick steps add up.
    const double goal = std::clamp(motion.goal() + step, 0.0, motion.room());
    if (!canDrag() || mTaken || goal == motion.goal())
        return;
    event.stopPropagation(); // a container around this one moves only when this one can't
    motion.scrollTo(goal, WHEEL_TIME);
    mMoving = true;
}

void ScrollContainer::onFrame(Event& event)
{
    // A held axis doesn't count as resting, so it is advanced too; that is how it learns the
    // finger's speed.
    if (mAcross.isResting() && mDown.isResting())
        return;
    const double seconds = event.data().number();
    mAcross.advance(seconds);
    mDown.advance(seconds);
    showPosition();
    if (mMoving && mAcross.isResting() && mDown.isResting()) {
        // Cleared before the event, so that a listener can start another journey and have its end
        // reported.
        mMoving = false;
        dispatchEventWith(SCROLL_COMPLETE);
    }
}
