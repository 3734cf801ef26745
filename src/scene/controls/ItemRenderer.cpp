/*
 * Gives a list row a fresh view for each entry and turns a touch that begins and ends on it into a
 * selection and a TRIGGERED event. show() always passes through clear(), so nothing of the former
 * entry is left when the new view is made.
 */
#include "scene/controls/ItemRenderer.h"

#include "scene/Stage.h"
#include "scene/controls/List.h"

void ItemRenderer::init()
{
    addEventListener(TouchEvent::TOUCH, Listener(this, &ItemRenderer::onTouch));
    addEventListener(Stage::REMOVED_FROM_STAGE, Listener(this, &ItemRenderer::onRemoved));
}

List* ItemRenderer::owner() const { return dynamic_cast<List*>(parent()); }

void ItemRenderer::show(const Value& data, int index)
{
    clear();
    mData = data;
    mIndex = index;
    mView = createView(data);
    if (mView)
        addChild(mView);
}

void ItemRenderer::clear()
{
    // mView is already empty while the old view is being disposed of.
    if (const Ref<DisplayObject> old = std::exchange(mView, nullptr))
        old->dispose();
    mData = {};
    mIndex = -1;
    // A finger put down on the former entry must not trigger the next one.
    mTouch = NO_TOUCH;
}

Point ItemRenderer::measure()
{
    if (!mView)
        return {};
    validateAll(*mView);
    return {mView->width(), mView->height()};
}

void ItemRenderer::onTouch(Event& event)
{
    const auto& touches = static_cast<const TouchEvent&>(event);
    if (!isEnabled() || (owner() && !owner()->isEnabled()))
        return;
    if (const Touch* began = touches.touch(this, TouchPhase::Began))
        mTouch = began->id;
    const Touch* ended = touches.touch(this, TouchPhase::Ended);
    // Only the touch that began here counts, not one that slid in from elsewhere.
    if (!ended || ended->id != mTouch)
        return;
    mTouch = NO_TOUCH;
    const Point where = ended->location(this);
    if (ended->cancelled || !frame().contains(where))
        return;
    const Value data = tapData(where); // the list may be refilled meanwhile
    if (List* list = owner())
        list->select(mIndex);
    if (!data.isNull())
        dispatchEventWith(TRIGGERED, true, data);
}
