// Functions that can be found again: timers and listeners are cancelled by the function they were given.
#pragma once

#include "base/Object.h"

#include <array>
#include <concepts>
#include <cstdint>
#include <cstring>
#include <functional>
#include <stdexcept>

// Formatted by hand: older versions of clang-format tear "requires" apart.
// clang-format off

// Which method of which object, whatever arguments it takes.
class CallbackId {
public:
    CallbackId() = default;

    template <class T, class Method>
        requires std::is_member_function_pointer_v<Method>
    CallbackId(const T* object, Method method) : mOwner(static_cast<const Object*>(object))
    {
        static_assert(sizeof(method) <= sizeof(mMethod));
        std::memcpy(mMethod.data(), &method, sizeof(method));
    }

    // Equal to its copies only.
    static CallbackId unique()
    {
        static std::uint64_t made = 0;
        CallbackId id;
        ++made;
        std::memcpy(id.mMethod.data(), &made, sizeof(made));
        return id;
    }

    friend bool operator==(const CallbackId&, const CallbackId&) = default;

private:
    const void* mOwner = nullptr;
    std::array<unsigned char, 16> mMethod{};
};

template <class... Args>
class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    // A method of an object. Arguments that the caller won't pass can be given here and come last:
    //     Callback<>(this, &Board::drop, cell)
    template <class T, class Method, class... Given>
        requires std::is_member_function_pointer_v<Method> && std::invocable<Method, T*, Args..., Given...>
    Callback(T* object, Method method, Given... given)
        : mId(object, method),
          mHeld(hold(object, [=](Args... args) { std::invoke(method, object, args..., given...); }))
    {
    }

    // A method that leaves out what the caller passes.
    template <class T, class Method, class... Given>
        requires std::is_member_function_pointer_v<Method> && (sizeof...(Args) > 0)
                 && (!std::invocable<Method, T*, Args..., Given...>) && std::invocable<Method, T*, Given...>
    Callback(T* object, Method method, Given... given)
        : mId(object, method), mHeld(hold(object, [=](Args...) { std::invoke(method, object, given...); }))
    {
    }

    // A function that ends with its owner. Equal to its copies only.
    template <class T, std::invocable<Args...> Function>
        requires(!std::is_member_function_pointer_v<Function>)
    Callback(T* owner, Function function) : mId(CallbackId::unique()), mHeld(hold(owner, std::move(function)))
    {
    }

    // A function that belongs to nobody. Equal to its copies only.
    template <std::invocable<Args...> Function>
        requires(!std::same_as<Function, Callback>)
    Callback(Function function)
        : mId(CallbackId::unique()), mHeld(std::make_shared<Held>(Held{std::move(function), {}, false}))
    {
    }

    explicit operator bool() const { return mHeld != nullptr; }
    // Whether its owner has ended: it will never do anything again.
    bool isOver() const
    {
        if (!mHeld || !mHeld->owned)
            return false;
        const Ref<Object> owner = mHeld->owner.lock();
        return !owner || owner->isDisposed();
    }
    const CallbackId& id() const { return mId; }
    friend bool operator==(const Callback& a, const Callback& b) { return a.mId == b.mId; }

    void operator()(Args... args) const
    {
        // Function and owner stay alive until the call returns, even if it removes this very callback.
        const Ref<const Held> held = mHeld;
        if (!held)
            return;
        const Ref<Object> owner = held->owner.lock();
        if (!held->owned || (owner && !owner->isDisposed()))
            held->call(args...);
    }

private:
    struct Held {
        std::function<void(Args...)> call;
        WeakRef<Object> owner;
        bool owned;
    };

    static Ref<const Held> hold(Object* owner, std::function<void(Args...)> call)
    {
        if (owner->weak_from_this().expired())
            throw std::logic_error(
                "a callback needs an owner made with create(): take it in init(), not in a constructor");
        return std::make_shared<Held>(Held{std::move(call), owner->weak_from_this(), true});
    }

    CallbackId mId;
    Ref<const Held> mHeld;
};
