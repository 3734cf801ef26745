// One row of a list. It is used again for other entries as the list scrolls; each entry gets a view of its own.
#pragma once

#include "scene/TouchEvent.h"
#include "scene/controls/Control.h"

class List;

class ItemRenderer : public Control {
public:
    // Bubbles when a touch has begun and ended on the row; its data is tapData().
    static constexpr auto TRIGGERED = "triggered";

    ItemRenderer() { mSolid = true; }
    void init() override;

    const Value& data() const { return mData; }
    int index() const { return mIndex; } // -1 while it shows nothing
    List* owner() const;                 // none while it is in no list
    bool isSelected() const { return mSelected; }
    virtual void setSelected(bool selected) { mSelected = selected; }

    // The old view ends and a new one is made; a touch in progress is forgotten.
    void show(const Value& data, int index);
    void clear();

protected:
    // What the row shows, at its origin; its size is the row's, unless one is set.
    virtual Ref<DisplayObject> createView(const Value& data) = 0;
    // What a tap at this own point means; nothing is sent for none.
    virtual Value tapData(Point) const { return mData; }

    Point measure() override;

private:
    static constexpr int NO_TOUCH = -1;

    void onTouch(Event& event);
    void onRemoved() { mTouch = NO_TOUCH; }

    Value mData;
    int mIndex = -1;
    bool mSelected = false;
    Ref<DisplayObject> mView;
    int mTouch = NO_TOUCH;
};
