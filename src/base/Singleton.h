// The one object of a class that the whole game shares, made when it is first asked for:
//
//     class LivesController : public EventDispatcher, public Singleton<LivesController> { ... };
//     LivesController::getInstance().getLivesRemaining();
#pragma once

#include "base/Object.h"

#include <functional>
#include <stdexcept>
#include <vector>

class Singletons {
public:
    // Disposes all of them, the youngest first. The game ends with it, and every test that used one.
    static void clear();

private:
    template <class T>
    friend class Singleton;
    static void remember(std::function<void()> forget);
};

template <class T>
class Singleton {
public:
    static T& getInstance()
    {
        if (!sInstance) {
            if constexpr (std::is_default_constructible_v<T>)
                use(std::make_shared<T>());
            else
                throw std::logic_error("there is none yet: it needs arguments, so use() comes first");
        }
        return *sInstance;
    }
    static bool hasInstance() { return sInstance != nullptr; }

    // Sets the object itself, where it needs arguments or is of a subclass. Its init() runs here.
    static void use(Ref<T> instance)
    {
        if (sInstance)
            throw std::logic_error("there is one already: use getInstance()");
        sInstance = std::move(instance);
        Singletons::remember([] {
            sInstance->dispose();
            sInstance.reset();
        });
        sInstance->init();
    }

private:
    static inline Ref<T> sInstance;
};
