/*
 * Draws a button from a skin, an icon and a label and turns touches into presses. ButtonPress
 * follows the finger; its state selects the look through show(), and its outcome calls trigger().
 * measure() gathers the visible parts as items of a row, and arrange() places them and then shifts
 * them by the offsets of the arrangement and the current skin.
 */
#include "scene/controls/PushButton.h"

#include "scene/Stage.h"

#include <cmath>

void PushButton::init()
{
    addChild(mLabel);
    mLabel->setFit(1);
    addEventListener(TouchEvent::TOUCH, Listener(this, &PushButton::onTouch));
    addEventListener(Stage::REMOVED_FROM_STAGE, Listener(this, &PushButton::onRemoved));
}

void PushButton::setLabel(std::string_view text)
{
    mLabel->setText(text);
    invalidate();
}

void PushButton::setArrangement(const Arrangement& arrangement)
{
    mArrangement = arrangement;
    invalidate();
}

void PushButton::setSkin(State state, Ref<DisplayObject> skin, Point shift)
{
    // The skin of Up is the control's regular background; the others come in through
    // shownBackground(). It is copied here because it is moved away below.
    if (state == Up)
        setBackground(skin);
    mSkins[state] = {std::move(skin), shift};
    invalidate();
}

const PushButton::Skin& PushButton::shownSkin() const
{
    // The selected look replaces only that of Up; a selected button that is pressed or disabled
    // shows the skin of that state. Without one, Up lends both its object and its shift.
    const Skin& skin = mSkins[mState == Up && mSelected ? Selected : mState];
    return skin.object ? skin : mSkins[Up];
}

void PushButton::setIcon(Ref<DisplayObject> icon, Ref<DisplayObject> selectedIcon)
{
    // An icon that is handed in again, in either role, stays where it is.
    for (Ref<DisplayObject>* each : {&mIcon, &mSelectedIcon})
        if (const Ref<DisplayObject> old = std::exchange(*each, nullptr); old && old != icon && old != selectedIcon)
            old->removeFromParent(true);
    mIcon = std::move(icon);
    mSelectedIcon = std::move(selectedIcon);
    for (const Ref<DisplayObject>& each : {mIcon, mSelectedIcon})
        if (each)
            addChild(each);
    invalidate();
}

void PushButton::setEnabled(bool enabled)
{
    if (enabled == isEnabled())
        return;
    // A press under way is dropped, so a finger lifted after the button is enabled again doesn't
    // trigger it.
    mPress.forget();
    Control::setEnabled(enabled);
    show(enabled ? Up : Disabled);
}

void PushButton::setSelected(bool selected)
{
    if (selected != std::exchange(mSelected, selected))
        invalidate();
}

Point PushButton::measure()
{
    mItems.clear();
    const DisplayObject* icon = shownIcon();
    // Both icons remain children; only the one that fits the selection is visible and measured.
    for (const Ref<DisplayObject>& each : {mIcon, mSelectedIcon})
        if (each)
            each->visible = each.get() == icon;
    if (icon)
        validateAll(*shownIcon());
    SizeLimits room; // the label gets smaller when it doesn't fit into the width that is set
    // With a width of 200, paddings of 20 in all, an icon of 40 and a gap of 10, the label may
    // take 130.
    if (!std::isnan(givenWidth()))
        room.maxWidth = givenWidth() - mArrangement.padding.across() - (icon ? icon->width() + mArrangement.gap : 0);
    mLabel->setLimits(room);
    // A missing icon or an empty label is no item at all, so it costs no gap either.
    for (DisplayObject* part : {shownIcon(), static_cast<DisplayObject*>(label().empty() ? nullptr : mLabel.get())})
        if (part) {
            validateAll(*part);
            mItems.push_back({part, part->area(part->matrix()), {}});
        }
    if (mArrangement.iconOnRight && mItems.size() == 2)
        std::swap(mItems[0], mItems[1]);
    return ::measure(rowLayout(), mItems);
}

void PushButton::arrange()
{
    ::arrange(rowLayout(), mItems, size());
    // Added after the placing, so the offsets don't count in the button's size.
    for (const LayoutItem& each : mItems) {
        const Point offset =
            shownSkin().shift + (each.object == mLabel.get() ? mArrangement.labelOffset : mArrangement.iconOffset);
        each.object->x += offset.x;
        each.object->y += offset.y;
    }
}

Layout PushButton::rowLayout() const
{
    return {.kind = Layout::Row,
            .gap = mArrangement.gap,
            .padding = mArrangement.padding,
            .horizontal = mArrangement.horizontal,
            .vertical = mArrangement.vertical};
}

void PushButton::show(State state)
{
    if (std::exchange(mState, state) != state)
        invalidate();
}

DisplayObject* PushButton::hitTest(Point point)
{
    // The frame must be up to date before the point is tested against it.
    validate();
    return visible && touchable && frame().contains(point) ? this : nullptr;
}

void PushButton::onTouch(Event& event)
{
    if (!isEnabled())
        return;
    const ButtonPress::Outcome outcome = mPress.follow(static_cast<const TouchEvent&>(event), *this);
    show(mPress.state() == ButtonPress::Down ? Down : mPress.state() == ButtonPress::Hover ? Hover : Up);
    // Comes last, so listeners find the button already out of its pressed look.
    if (outcome == ButtonPress::Done)
        trigger();
}

void PushButton::onRemoved()
{
    mPress.forget();
    // A disabled button keeps its look when it leaves the stage.
    if (isEnabled())
        show(Up);
}

void PushButton::trigger()
{
    if (mToggle) {
        // Switched before either event is sent, so listeners of both read the new state from
        // isSelected().
        setSelected(!mSelected);
        dispatchEventWith(CHANGE);
    }
    dispatchEventWith(TRIGGERED, true);
}

void PushButton::onDispose()
{
    // Every skin ends with the button, shown or not, so a skin object can't be shared with another
    // button.
    for (const Skin& each : mSkins)
        if (each.object)
            each.object->dispose();
    Control::onDispose();
}
