// An object with a measured size: the one that is set, else what its content needs, always within its limits.
// A change only marks the control; it is laid out before the next draw or touch, or at once by validate().
#pragma once

#include "scene/Container.h"

#include <limits>

struct Insets {
    double left = 0, top = 0, right = 0, bottom = 0;

    static constexpr Insets even(double all) { return {all, all, all, all}; }
    static constexpr Insets sides(double horizontal, double vertical)
    {
        return {horizontal, vertical, horizontal, vertical};
    }
    double across() const { return left + right; }
    double down() const { return top + bottom; }
};

struct SizeLimits {
    double minWidth = 0, minHeight = 0;
    double maxWidth = std::numeric_limits<double>::infinity();
    double maxHeight = std::numeric_limits<double>::infinity();
};

class Control : public Container {
public:
    static constexpr double NATURAL = std::numeric_limits<double>::quiet_NaN();

    // Lays out now what has changed: width and height are final after it.
    void validate();
    // Marks it, and all that hold it, to be laid out again.
    void invalidate();

    // The size itself, not the scale; NATURAL lets the content decide again.
    void setWidth(double width) override;
    void setHeight(double height) override;
    const SizeLimits& limits() const { return mLimits; }
    void setLimits(const SizeLimits& limits);

    // What can't be used doesn't answer to touches.
    bool isEnabled() const { return mEnabled; }
    virtual void setEnabled(bool enabled);

    // Drawn behind all it holds, as large as the control and never smaller than it came. It isn't a child.
    void setBackground(Ref<DisplayObject> background);
    const Ref<DisplayObject>& background() const { return mBackground; }

    DisplayObject* hitTest(Point point) override;
    Rectangle area(const Matrix& matrix) const override { return matrix.apply(frame()); }

    // Lays out the controls that plain containers hold; no more than that for other objects.
    static void validateAll(DisplayObject& object);

protected:
    // The room that the content needs; called when something has changed, before arrange().
    virtual Point measure() { return {}; }
    // Places the content in the size that the control has got.
    virtual void arrange() {}
    // What it covers, in own units.
    virtual Rectangle frame() const { return {0, 0, mSize.x, mSize.y}; }

    Point size() const { return mSize; }
    // What is set, else not-a-number.
    double givenWidth() const { return mGivenWidth; }
    double givenHeight() const { return mGivenHeight; }
    virtual const Ref<DisplayObject>& shownBackground() const { return mBackground; }
    void drawBackground(Painter& painter);

    // Changes of the content that come from the control's own layout mark nothing.
    template <class Function>
    void quietly(Function change)
    {
        struct Quiet {
            bool& isOn;
            const bool before = std::exchange(isOn, true);
            ~Quiet() { isOn = before; }
        } const quiet{mLayingOut};
        change();
    }

    bool mSolid = false; // touches meet it where nothing in it is; so they do where it has a background

    void prepare() override { validate(); }
    void render(Painter& painter) override;
    void onChildrenChange() override { invalidate(); }
    void onDispose() override;

private:
    SizeLimits mLimits;
    double mGivenWidth = NATURAL, mGivenHeight = NATURAL;
    Point mSize;
    bool mEnabled = true;
    bool mChanged = true;
    bool mLayingOut = false;
    Ref<DisplayObject> mBackground;
    Point mBackgroundSize;
};
