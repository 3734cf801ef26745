// Classes as values: a table names them, and the object is made later.
//     mClass = CLASS(MapScreen);
//     Ref<KSScreen> screen = mClass.make();
#pragma once

#include "base/Object.h"

#include <string_view>

template <class Base, class... Args>
struct ClassOf {
    std::string_view name;
    Ref<Base> (*make)(Args...) = nullptr; // none: no class

    explicit operator bool() const { return make != nullptr; }
    friend bool operator==(const ClassOf& a, const ClassOf& b) { return a.make == b.make; }
};

template <class T>
struct NamedClass {
    std::string_view name;

    template <class Base, class... Args>
    operator ClassOf<Base, Args...>() const
    {
        return {name, [](Args... args) -> Ref<Base> { return create<T>(args...); }};
    }
};
#define CLASS(type) (NamedClass<type>{#type})
