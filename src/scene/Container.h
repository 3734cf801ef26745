// Holds other objects; the later stand in front of the earlier.
#pragma once

#include "scene/DisplayObject.h"

class Container : public DisplayObject {
public:
    ~Container() override;

    // An object that stands elsewhere moves here. It hears "addedToStage" with all it holds, if this is on one.
    template <class T>
    const Ref<T>& addChild(const Ref<T>& child)
    {
        insert(child, numChildren());
        return child;
    }
    template <class T>
    const Ref<T>& addChildAt(const Ref<T>& child, int index) // beyond the ends counts as the nearest end
    {
        insert(child, index);
        return child;
    }
    void removeChild(DisplayObject* child, bool dispose = false);
    void removeChildren(bool dispose = false);
    void setChildIndex(DisplayObject* child, int index);

    int numChildren() const { return static_cast<int>(mChildren.size()); }
    Ref<DisplayObject> childAt(int index) const;      // none beyond the ends
    int childIndex(const DisplayObject* child) const; // -1 when it isn't here
    bool contains(const DisplayObject* object) const; // itself, its children and theirs
    const std::vector<Ref<DisplayObject>>& children() const { return mChildren; }

    // Keeps the picture of all it holds as it is now: drawn at once, and blind to later changes below this object
    // until it is unflattened. Touches meet the objects as ever.
    void flatten();
    void unflatten() { mFlat = nullptr; }

    DisplayObject* hitTest(Point point) override;
    Rectangle area(const Matrix& matrix) const override;

    void collectListeners(std::string_view type, std::vector<Ref<DisplayObject>>& listeners) override;

    HAS_FIELDS(Container)

protected:
    void render(Painter& painter) override;
    void onDispose() override;
    // Children have come, gone or changed their order.
    virtual void onChildrenChange() {}

private:
    void insert(const Ref<DisplayObject>& child, int index);

    std::vector<Ref<DisplayObject>> mChildren;
    Ref<const Drawing> mFlat;
};
