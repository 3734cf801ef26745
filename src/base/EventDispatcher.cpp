#include "base/EventDispatcher.h"

#include "base/UncaughtErrors.h"

#include <algorithm>

namespace {

// Those whose owners have ended are left out too: nobody else would ever remove them.
std::vector<Listener> othersThan(const Listener& listener, const std::vector<Listener>& all)
{
    std::vector<Listener> others;
    others.reserve(all.size() + 1);
    std::ranges::copy_if(all, std::back_inserter(others),
                         [&](const Listener& each) { return !(each == listener) && !each.isOver(); });
    return others;
}

} // namespace

EventDispatcher::Listeners* EventDispatcher::find(std::string_view type)
{
    const auto found = std::ranges::find(mListeners, type, &Listeners::type);
    return found == mListeners.end() ? nullptr : &*found;
}

void EventDispatcher::addEventListener(std::string_view type, Listener listener)
{
    Listeners* listeners = find(type);
    if (!listeners)
        listeners = &mListeners.emplace_back(Listeners{std::string(type), std::make_shared<std::vector<Listener>>()});
    if (std::ranges::find(*listeners->all, listener) != listeners->all->end())
        return;
    std::vector<Listener> all = othersThan(listener, *listeners->all);
    all.push_back(std::move(listener));
    listeners->all = std::make_shared<const std::vector<Listener>>(std::move(all));
}

void EventDispatcher::removeEventListener(std::string_view type, const Listener& listener)
{
    if (Listeners* listeners = find(type))
        listeners->all = std::make_shared<const std::vector<Listener>>(othersThan(listener, *listeners->all));
}

void EventDispatcher::removeEventListeners(std::string_view type)
{
    std::erase_if(mListeners, [&](const Listeners& each) { return type.empty() || each.type == type; });
}

bool EventDispatcher::hasEventListener(std::string_view type) const
{
    return std::ranges::any_of(mListeners,
                               [&](const Listeners& each) { return each.type == type && !each.all->empty(); });
}

void EventDispatcher::dispatchEvent(Event& event)
{
    event.mTarget = this;
    // A listener may take this object out of its tree or let go of the last reference to it.
    std::vector<Ref<Object>> way;
    if (event.mBubbles)
        for (EventDispatcher* each = eventParent(); each; each = each->eventParent())
            way.push_back(each->weak_from_this().lock());
    const Ref<Object> self = weak_from_this().lock();

    tell(event);
    for (const Ref<Object>& each : way) {
        if (event.mStopped)
            break;
        static_cast<EventDispatcher*>(each.get())->tell(event);
    }
}

void EventDispatcher::dispatchEventWith(std::string_view type, bool bubbles, Value data)
{
    if (!bubbles && !hasEventListener(type))
        return;
    Event event(type, bubbles, std::move(data));
    dispatchEvent(event);
}

void EventDispatcher::tell(Event& event)
{
    const Listeners* listeners = find(event.type());
    if (!listeners)
        return;
    const Ref<const std::vector<Listener>> all = listeners->all;
    for (const Listener& listener : *all) {
        if (event.mStoppedAtOnce)
            break;
        UncaughtErrors::guard([&] { listener(event); });
    }
}
