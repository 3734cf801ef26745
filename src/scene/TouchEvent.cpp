/*
 * Picks from an event the touches that concern one object, by climbing from a touch's target
 * through its parents.
 */
#include "scene/TouchEvent.h"

#include "scene/Container.h"

#include <algorithm>

namespace {

// An object counts as holding itself; a null target is held by nothing.
bool holds(const DisplayObject* object, const DisplayObject* target)
{
    while (target && target != object)
        target = target->parent();
    return target != nullptr;
}

} // namespace

const Touch* TouchEvent::touch(const DisplayObject* object, std::optional<TouchPhase> phase) const
{
    // The result points into the event's own list and must not be kept longer than the event.
    for (const Touch& each : mTouches)
        if ((!phase || each.phase == *phase) && holds(object, each.target.get()))
            return &each;
    return nullptr;
}

std::vector<Touch> TouchEvent::touches(const DisplayObject* object, std::optional<TouchPhase> phase) const
{
    std::vector<Touch> found;
    std::ranges::copy_if(mTouches, std::back_inserter(found), [&](const Touch& each) {
        return (!phase || each.phase == *phase) && holds(object, each.target.get());
    });
    return found;
}
