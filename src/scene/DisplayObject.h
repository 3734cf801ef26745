// Anything that stands on the stage.
#pragma once

#include "base/EventDispatcher.h"
#include "base/Field.h"
#include "scene/Geometry.h"
#include "scene/Painter.h"

class Container;
class Stage;

class DisplayObject : public EventDispatcher {
public:
    // Where and how it stands in its parent. Angles in radians, clockwise; the pivot is the own point that
    // comes to stand at x, y and about which the object turns and scales.
    double x = 0, y = 0;
    double pivotX = 0, pivotY = 0;
    double scaleX = 1, scaleY = 1;
    double rotation = 0;
    double alpha = 1;           // multiplies down the tree; below 0 counts as 0
    double brightness = 0;      // with all it holds: -1 is a black silhouette, above 0 shines
    bool visible = true;        // what is hidden isn't touched either
    bool touchable = true;      // else touches go through it and all it holds
    bool handCursor = false;    // the mouse shows a hand over it and all it holds
    std::optional<Blend> blend; // none: that of its parent
    // In own units: what lies outside is neither seen nor touched, though it counts for the size. Drawn upright, also
    // when turned.
    std::optional<Rectangle> clip;

    // Size in the parent's units; setting it scales the object.
    virtual double width() const;
    virtual double height() const;
    virtual void setWidth(double width);
    virtual void setHeight(double height);
    void setScale(double scale) { scaleX = scaleY = scale; }
    void setPosition(double left, double top) { x = left, y = top; }

    Container* parent() const { return mParent; }
    Stage* stage() const;  // none while it isn't on one
    DisplayObject* root(); // the topmost object that holds it, or itself
    void removeFromParent(bool dispose = false);

    Matrix matrix() const;                              // own units to the parent's
    Matrix matrixTo(const DisplayObject* space) const;  // to those of any object of the same tree; none: of the root
    Rectangle bounds(const DisplayObject* space) const; // none: in the root's units
    Point localToGlobal(Point point) const { return matrixTo(nullptr).apply(point); }
    Point globalToLocal(Point point) const { return matrixTo(nullptr).inverted().apply(point); }

    // The topmost object that a touch at this own point meets; none when it passes through.
    virtual DisplayObject* hitTest(Point point);
    // The rectangle around all it shows, carried by the matrix.
    virtual Rectangle area(const Matrix& matrix) const = 0;

    // Draws it with all that it inherits and passes on.
    void draw(Painter& painter);

    // Adds itself and what it holds, as far as they listen to events of this type.
    virtual void collectListeners(std::string_view type, std::vector<Ref<DisplayObject>>& listeners);

    HAS_FIELDS(DisplayObject)

protected:
    virtual void prepare() {}                  // right before it is drawn
    virtual void render(Painter& painter) = 0; // in own units
    void onDispose() override;
    EventDispatcher* eventParent() const override;

private:
    friend class Container;
    Container* mParent = nullptr;
};
