/*
 * Keeps children in an ordered list that owns a share of each, while each child points back to its
 * parent; insert() and removeChild() change both sides together. Listeners run in the midst of
 * these changes and may move objects themselves, so the code holds its own references and looks at
 * the parent again afterwards. Drawing follows the list from the front, touches search it from the
 * back, and a flattened container replays a recorded drawing instead of asking its children.
 */
#include "scene/Container.h"

#include "scene/Stage.h"

#include <algorithm>
#include <stdexcept>

FIELDS(Container, DisplayObject)

namespace {

// The object and all it holds hear that they came or went. Those that a listener takes away meanwhile don't hear
// that they came.
void tellAll(const Ref<DisplayObject>& object, const char* type, const Stage* stage)
{
    // All listeners are gathered and held before the first one runs, so a handler may change the
    // tree without disturbing this loop.
    std::vector<Ref<DisplayObject>> listeners;
    object->collectListeners(type, listeners);
    for (const Ref<DisplayObject>& each : listeners)
        if (each->stage() == stage)
            each->dispatchEventWith(type);
}

// Keeps what is drawn.
class Recorder : public SilentRenderer {
public:
    // Copies the vertices and indices and shares the texture, so that the drawing stays whole
    // after this call.
    void draw(GpuTexture* texture, const std::optional<PixelArea>& clip, std::span<const Vertex> vertices,
              std::span<const int> indices) override
    {
        drawing->pieces.push_back({texture ? texture->shared_from_this() : nullptr,
                                   clip,
                                   {vertices.begin(), vertices.end()},
                                   {indices.begin(), indices.end()}});
    }
    const Ref<Drawing> drawing = std::make_shared<Drawing>();
};

} // namespace

// Children may live on in other hands, and must not point to a parent that is gone.
Container::~Container()
{
    for (const Ref<DisplayObject>& child : mChildren)
        child->mParent = nullptr;
}

void Container::insert(const Ref<DisplayObject>& child, int index)
{
    if (!child)
        throw std::invalid_argument("a container holds no empty child");
    // Looks upwards from this container, so it refuses the container itself as well as anything
    // that holds it. Otherwise walks through the tree would never end.
    if (const auto* container = dynamic_cast<const Container*>(child.get()); container && container->contains(this))
        throw std::invalid_argument("an object can't hold itself");
    if (child->mParent == this)
        return setChildIndex(child.get(), index);

    child->removeFromParent();
    if (child->mParent)
        return; // a listener has already put it elsewhere
    // The index is fitted to the list only now, since the removal may have shortened it: with 3
    // children left, 9 becomes 3, the end.
    mChildren.insert(mChildren.begin() + std::clamp(index, 0, numChildren()), child);
    child->mParent = this;
    onChildrenChange();
    if (const Stage* stage = this->stage())
        tellAll(child, Stage::ADDED_TO_STAGE, stage);
}

void Container::removeChild(DisplayObject* child, bool dispose)
{
    const int index = childIndex(child);
    if (index < 0)
        return;
    // Keeps the child alive through the events and the erasure, even if the list had the last
    // reference. The listeners hear of the removal before the link is cut, while the child still
    // has its stage.
    const Ref<DisplayObject> held = mChildren[static_cast<std::size_t>(index)];
    if (const Stage* stage = this->stage())
        tellAll(held, Stage::REMOVED_FROM_STAGE, stage);
    if (held->mParent == this) { // no listener has moved it meanwhile
        std::erase(mChildren, held);
        held->mParent = nullptr;
        onChildrenChange();
    }
    if (dispose)
        held->dispose();
}

void Container::removeChildren(bool dispose)
{
    while (!mChildren.empty())
        removeChild(mChildren.back().get(), dispose);
}

void Container::setChildIndex(DisplayObject* child, int index)
{
    const int from = childIndex(child);
    if (from < 0)
        return;
    const int to = std::clamp(index, 0, numChildren() - 1);
    const auto first = mChildren.begin();
    // Only the stretch between both places turns, and the others keep their order. In A B C D,
    // moving 0 to 2 gives B C A D, and moving 3 to 1 gives A D B C.
    if (from < to)
        std::rotate(first + from, first + from + 1, first + to + 1);
    else
        std::rotate(first + to, first + from, first + from + 1);
    onChildrenChange();
}

Ref<DisplayObject> Container::childAt(int index) const
{
    return index >= 0 && index < numChildren() ? mChildren[static_cast<std::size_t>(index)] : nullptr;
}

int Container::childIndex(const DisplayObject* child) const
{
    const auto found = std::ranges::find(mChildren, child, &Ref<DisplayObject>::get);
    return found == mChildren.end() ? -1 : static_cast<int>(found - mChildren.begin());
}

bool Container::contains(const DisplayObject* object) const
{
    while (object && object != this)
        object = object->parent();
    return object == this;
}

DisplayObject* Container::hitTest(Point point)
{
    if (!visible || !touchable)
        return nullptr;
    // From the back, as the last child stands in front. A scale of 0 is passed over because such a
    // matrix has no inverse. The clip is compared in the child's own coordinates.
    for (auto child = mChildren.rbegin(); child != mChildren.rend(); ++child) {
        DisplayObject& each = **child;
        if (!each.visible || !each.touchable || each.scaleX == 0 || each.scaleY == 0)
            continue;
        const Point inner = each.matrix().inverted().apply(point);
        if (!each.clip || each.clip->contains(inner))
            if (DisplayObject* hit = each.hitTest(inner))
                return hit;
    }
    return nullptr;
}

Rectangle Container::area(const Matrix& matrix) const
{
    std::optional<Rectangle> all;
    for (const Ref<DisplayObject>& child : mChildren) {
        const Rectangle area = child->area(matrix * child->matrix());
        all = all ? all->united(area) : area;
    }
    // Without children the area is an empty rectangle where the container's origin falls.
    const Point origin = matrix.apply(Point());
    return all.value_or(Rectangle{origin.x, origin.y, 0, 0});
}

void Container::flatten()
{
    mFlat = nullptr;
    Recorder recorder;
    Painter painter(recorder);
    for (const Ref<DisplayObject>& child : mChildren)
        child->draw(painter);
    painter.end();
    mFlat = recorder.drawing;
}

void Container::render(Painter& painter)
{
    if (mFlat)
        return painter.draw(*mFlat);
    for (const Ref<DisplayObject>& child : mChildren)
        child->draw(painter);
}

void Container::collectListeners(std::string_view type, std::vector<Ref<DisplayObject>>& listeners)
{
    DisplayObject::collectListeners(type, listeners);
    for (const Ref<DisplayObject>& child : mChildren)
        child->collectListeners(type, listeners);
}

void Container::onDispose()
{
    // Goes through a copy, since disposing of a child may change the list. The children are
    // disposed of while still in place, so the removal after it needn't do so again.
    for (const Ref<DisplayObject>& child : std::vector(mChildren))
        child->dispose();
    removeChildren();
    DisplayObject::onDispose();
}
