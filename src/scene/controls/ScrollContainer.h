// A layout group that may be smaller than its content, which then scrolls under the finger. A touch that scrolls is
// taken from the button under it.
#pragma once

#include "scene/TouchEvent.h"
#include "scene/controls/LayoutGroup.h"
#include "scene/controls/ScrollMotion.h"

class ScrollContainer : public LayoutGroup {
public:
    static constexpr auto SCROLL_START = "scrollStart";       // by the finger
    static constexpr auto SCROLL_COMPLETE = "scrollComplete"; // at rest again, after a finger or a journey

    explicit ScrollContainer(const Layout& layout = {}) : LayoutGroup(layout) { mSolid = true; }
    void init() override;

    // Which ways the content may be larger than what is seen; both at first.
    void setScrolling(bool horizontal, bool vertical);
    void setDraggable(bool draggable) { mDraggable = draggable; } // else only the program scrolls it
    // From its first movement on the finger moves the content, though it may still mean a button. Else only from where
    // it is clear.
    void setFollowsAtOnce(bool followsAtOnce) { mFollowsAtOnce = followsAtOnce; }

    Point scrollPosition() const { return {mAcross.position(), mDown.position()}; }
    Point scrollRoom() const { return {mAcross.room(), mDown.room()}; } // the furthest position
    void scrollTo(Point position, double seconds = 0);
    // No further than it takes to see the area, in own units.
    void reveal(const Rectangle& area, double seconds = 0);

    // Pages side by side: it comes to rest on one of them. A width of 0 ends that.
    void setPageWidth(double width);
    int page() const { return pageAt(mAcross.position()); }
    int goalPage() const { return pageAt(mAcross.goal()); } // where it will rest
    int numPages() const;
    void scrollToPage(int page, double seconds = 0.5); // without a journey and an event after 0 seconds

protected:
    Point measure() override { return mNeeded = measureContent(); }
    void arrange() override;
    Point contentSize() const override { return mContent; }
    Rectangle frame() const override { return {mShown.x, mShown.y, size().x, size().y}; }

    // For content that isn't just laid out: the room it needs, its placing, and what it does when it has moved.
    virtual Point measureContent() { return LayoutGroup::measure(); }
    virtual void arrangeContent() { LayoutGroup::arrange(); }
    virtual void onScroll() {}
    void fitContent(Point needed); // it has turned out larger or smaller than measured

private:
    static constexpr int NO_TOUCH = -1;

    int pageAt(double position) const;
    void onTouch(Event& event);
    void onWheel(Event& event);
    void onFrame(Event& event);
    void begin(const Touch& touch);
    void move(const Touch& touch);
    void drag(Point way);
    void end();
    void take();
    void movePivot();
    void showPosition();
    bool canDrag() const { return isEnabled() && mDraggable && (mAcross.room() > 0 || mDown.room() > 0); }

    ScrollMotion mAcross, mDown;
    bool mScrollsAcross = true, mScrollsDown = true, mDraggable = true, mFollowsAtOnce = false;
    Point mNeeded, mContent;
    Point mShown; // the position that the pivot accounts for

    int mTouch = NO_TOUCH;
    Point mFinger;        // where it was last, in the parent's units; at first where it began
    Point mFollowed;      // so far before the touch was taken
    bool mTaken = false;  // the touch scrolls
    bool mMoving = false; // an event is due when it rests
};
