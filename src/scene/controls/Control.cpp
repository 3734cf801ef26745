/*
 * Gives controls their size and draws their backgrounds. invalidate() marks a control and the
 * controls above it; validate(), reached through prepare() and hitTest(), measures the content,
 * settles the size and then arranges. While that runs mLayingOut is set, so that moving its own
 * content doesn't mark the control again.
 */
#include "scene/controls/Control.h"

#include <algorithm>
#include <cmath>

namespace {

// A given size wins over the need, and the least wins over the most. With nothing given, a need of
// 80 and a least of 100 make 100.
double fit(double given, double needed, double least, double most)
{
    return std::max(least, std::min(std::isnan(given) ? needed : given, most));
}

} // namespace

void Control::validate()
{
    if (!mChanged || mLayingOut || isDisposed())
        return;
    mChanged = false; // a layout that fails waits for the next change
    quietly([this] {
        const Point needed = measure();
        mSize.x = fit(mGivenWidth, std::max(needed.x, mBackgroundSize.x), mLimits.minWidth, mLimits.maxWidth);
        mSize.y = fit(mGivenHeight, std::max(needed.y, mBackgroundSize.y), mLimits.minHeight, mLimits.maxHeight);
        arrange();
    });
}

void Control::invalidate()
{
    for (DisplayObject* each = this; each; each = each->parent())
        if (auto* control = dynamic_cast<Control*>(each)) {
            // Stops the climb as well: controls further up stay unmarked by a change that a layout
            // makes itself.
            if (control->mLayingOut)
                return;
            control->mChanged = true;
        }
}

// Doesn't descend into a control; what that holds is left to its own layout.
void Control::validateAll(DisplayObject& object)
{
    if (auto* control = dynamic_cast<Control*>(&object))
        control->validate();
    else if (const auto* container = dynamic_cast<const Container*>(&object))
        for (const Ref<DisplayObject>& child : container->children())
            validateAll(*child);
}

void Control::setWidth(double width)
{
    // Not-a-number survives the division, so NATURAL works at any scale.
    mGivenWidth = scaleX != 0 ? width / std::fabs(scaleX) : width;
    invalidate();
}

void Control::setHeight(double height)
{
    mGivenHeight = scaleY != 0 ? height / std::fabs(scaleY) : height;
    invalidate();
}

void Control::setLimits(const SizeLimits& limits)
{
    mLimits = limits;
    invalidate();
}

void Control::setEnabled(bool enabled)
{
    mEnabled = enabled;
    invalidate();
}

void Control::setBackground(Ref<DisplayObject> background)
{
    mBackground = std::move(background);
    // Measured now, because drawBackground() stretches the background later; its size then would
    // keep the control from ever shrinking again.
    mBackgroundSize = mBackground ? Point{mBackground->width(), mBackground->height()} : Point();
    invalidate();
}

DisplayObject* Control::hitTest(Point point)
{
    // frame() below depends on the size that this settles.
    validate();
    if (DisplayObject* hit = Container::hitTest(point))
        return hit;
    return (mSolid || mBackground) && visible && touchable && frame().contains(point) ? this : nullptr;
}

void Control::drawBackground(Painter& painter)
{
    const Ref<DisplayObject>& background = shownBackground();
    if (!background)
        return;
    const Rectangle frame = this->frame();
    // The background isn't a child, so it is placed, sized and drawn by hand, before the children
    // so that it lies behind them.
    background->setPosition(frame.x, frame.y);
    background->setWidth(frame.width);
    background->setHeight(frame.height);
    background->draw(painter);
}

void Control::render(Painter& painter)
{
    drawBackground(painter);
    Container::render(painter);
}

void Control::onDispose()
{
    // For the same reason the container's own disposal wouldn't reach it.
    if (mBackground)
        mBackground->dispose();
    Container::onDispose();
}
