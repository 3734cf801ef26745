/*
 * Places an object within its parent, carries points and areas between the spaces of one tree, and
 * draws the object. The matrices are worked out from the fields at each call, so a changed field
 * needs no notice. draw() multiplies the object's matrix, alpha and colours into the painter's
 * state, lets render() use them and then puts the outer state back.
 */
#include "scene/DisplayObject.h"

#include "base/UncaughtErrors.h"
#include "scene/Stage.h"

#include <algorithm>

FIELDS(DisplayObject, Object, FIELD(x), FIELD(y), FIELD(pivotX), FIELD(pivotY), FIELD(scaleX), FIELD(scaleY),
       FIELD(rotation), FIELD(alpha), FIELD(brightness), FIELD(visible), FIELD(touchable))

double DisplayObject::width() const { return area(matrix()).width; }
double DisplayObject::height() const { return area(matrix()).height; }

void DisplayObject::setWidth(double width)
{
    // Measured at scale 1, so the earlier scale doesn't count, even 0: an unturned object 50 wide
    // gets scaleX 4 for a width of 200. Without a width of its own it stays at 1.
    scaleX = 1;
    if (const double natural = this->width(); natural != 0)
        scaleX = width / natural;
}

void DisplayObject::setHeight(double height)
{
    scaleY = 1;
    if (const double natural = this->height(); natural != 0)
        scaleY = height / natural;
}

Stage* DisplayObject::stage() const { return dynamic_cast<Stage*>(const_cast<DisplayObject*>(this)->root()); }

DisplayObject* DisplayObject::root()
{
    DisplayObject* top = this;
    while (top->mParent)
        top = top->mParent;
    return top;
}

void DisplayObject::removeFromParent(bool dispose)
{
    // Holds the object to the end of the call, should removeChild() let go of the last other
    // reference.
    const Ref<Object> self = weak_from_this().lock();
    if (mParent)
        mParent->removeChild(this);
    if (dispose)
        this->dispose();
}

Matrix DisplayObject::matrix() const
{
    if (rotation == 0)
        return {scaleX, 0, 0, scaleY, x - pivotX * scaleX, y - pivotY * scaleY};
    const double cosine = std::cos(rotation), sine = std::sin(rotation);
    const double a = scaleX * cosine, b = scaleX * sine, c = -scaleY * sine, d = scaleY * cosine;
    // Shifted so that the pivot lands on x, y: at scale 1, a quarter turn and pivot (10, 0), the
    // shift is (x, y - 10), and the turn carries the pivot to (0, 10).
    return {a, b, c, d, x - pivotX * a - pivotY * c, y - pivotX * b - pivotY * d};
}

Matrix DisplayObject::matrixTo(const DisplayObject* space) const
{
    Matrix up;
    const DisplayObject* each = this;
    for (; each->mParent && each != space; each = each->mParent)
        up = each->matrix() * up;
    // When the climb didn't meet the space, it ended at the root, and the way leads down again
    // through the inverse: from x 10 to a sibling at x 30 makes -20.
    return space && each != space ? space->matrixTo(nullptr).inverted() * up : up;
}

Rectangle DisplayObject::bounds(const DisplayObject* space) const { return area(matrixTo(space)); }

DisplayObject* DisplayObject::hitTest(Point point)
{
    return visible && touchable && area(Matrix()).contains(point) ? this : nullptr;
}

void DisplayObject::draw(Painter& painter)
{
    if (!visible || alpha <= 0 || scaleX == 0 || scaleY == 0)
        return;
    UncaughtErrors::guard([this] { prepare(); });
    const Painter::State outer = painter.state();
    Painter::State& state = painter.state();
    state.matrix = state.matrix * matrix();
    state.alpha *= std::min(alpha, 1.0);
    if (blend)
        state.blend = *blend;
    if (brightness < 0) {
        const double left = std::max(0.0, 1 + brightness);
        state.red *= left, state.green *= left, state.blue *= left;
    }
    UncaughtErrors::guard([&] {
        // Leaves only the lambda, so the outer state is still put back below.
        if (clip && !painter.clipTo(*clip))
            return;
        render(painter);
        if (brightness > 0) { // its own light once more on top
            painter.state().blend = Blend::Add;
            painter.state().alpha *= std::min(brightness, 1.0);
            render(painter);
        }
    });
    painter.state() = outer;
}

void DisplayObject::collectListeners(std::string_view type, std::vector<Ref<DisplayObject>>& listeners)
{
    if (hasEventListener(type))
        listeners.push_back(std::static_pointer_cast<DisplayObject>(shared_from_this()));
}

void DisplayObject::onDispose()
{
    removeFromParent();
    EventDispatcher::onDispose();
}

EventDispatcher* DisplayObject::eventParent() const { return mParent; }
