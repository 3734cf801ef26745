#include "scene/Container.h"

#include "scene/Stage.h"

#include <algorithm>
#include <stdexcept>

FIELDS(Container, DisplayObject)

namespace {

// The object and all it holds hear of it, as they stand now.
void tellAll(const Ref<DisplayObject>& object, const char* type)
{
    object->dispatchEventWith(type);
    if (const auto* container = dynamic_cast<const Container*>(object.get()))
        for (const Ref<DisplayObject>& child : std::vector(container->children()))
            tellAll(child, type);
}

} // namespace

Container::~Container()
{
    for (const Ref<DisplayObject>& child : mChildren)
        child->mParent = nullptr;
}

void Container::insert(const Ref<DisplayObject>& child, int index)
{
    if (!child)
        throw std::invalid_argument("a container holds no empty child");
    if (const auto* container = dynamic_cast<const Container*>(child.get()); container && container->contains(this))
        throw std::invalid_argument("an object can't hold itself");
    if (child->mParent == this)
        return setChildIndex(child.get(), index);

    child->removeFromParent();
    mChildren.insert(mChildren.begin() + std::clamp(index, 0, numChildren()), child);
    child->mParent = this;
    onChildrenChange();
    if (stage())
        tellAll(child, Stage::ADDED_TO_STAGE);
}

void Container::removeChild(DisplayObject* child, bool dispose)
{
    const int index = childIndex(child);
    if (index < 0)
        return;
    const Ref<DisplayObject> held = mChildren[static_cast<std::size_t>(index)];
    if (stage())
        tellAll(held, Stage::REMOVED_FROM_STAGE);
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
    for (auto child = mChildren.rbegin(); child != mChildren.rend(); ++child)
        if (DisplayObject* hit = (*child)->hitTest((*child)->matrix().inverted().apply(point)))
            return hit;
    return nullptr;
}

Rectangle Container::area(const Matrix& matrix) const
{
    std::optional<Rectangle> all;
    for (const Ref<DisplayObject>& child : mChildren) {
        const Rectangle area = child->area(matrix * child->matrix());
        all = all ? all->united(area) : area;
    }
    const Point origin = matrix.apply(Point());
    return all.value_or(Rectangle{origin.x, origin.y, 0, 0});
}

void Container::render(Painter& painter)
{
    for (const Ref<DisplayObject>& child : mChildren)
        child->draw(painter);
}

void Container::onDispose()
{
    for (const Ref<DisplayObject>& child : std::vector(mChildren))
        child->dispose();
    removeChildren();
    DisplayObject::onDispose();
}
