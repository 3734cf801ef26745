// Tells listeners of events, in the order in which they were added.
#pragma once

#include "base/Event.h"

using Listener = Callback<Event&>;

class EventDispatcher : public Object {
public:
    // The same listener counts once for a type, however often it is added.
    void addEventListener(std::string_view type, Listener listener);
    void removeEventListener(std::string_view type, const Listener& listener);
    void removeEventListeners(std::string_view type = {}); // of every type when none is given
    bool hasEventListener(std::string_view type) const;

    // Listeners may add, remove and dispose anything meanwhile: those are told that were there at the start.
    virtual void dispatchEvent(Event& event);
    void dispatchEventWith(std::string_view type, bool bubbles = false, Value data = {});

protected:
    // Who hears an event that bubbles after this object.
    virtual EventDispatcher* eventParent() const { return nullptr; }
    void onDispose() override { removeEventListeners(); }

private:
    struct Listeners {
        std::string type;
        Ref<const std::vector<Listener>> all; // replaced, never changed: a dispatch may be walking it
    };

    Listeners* find(std::string_view type);
    void tell(Event& event);

    std::vector<Listeners> mListeners;
};
