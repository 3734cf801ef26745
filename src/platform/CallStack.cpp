#include "platform/CallStack.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <memory>

#if __has_include(<dlfcn.h>) && __has_include(<unwind.h>) && __has_include(<cxxabi.h>)
    #include <cxxabi.h>
    #include <dlfcn.h>
    #include <unwind.h>

namespace {

// Addresses of the running functions, cheap enough to be noted with every exception.
struct Frames {
    std::array<void*, 64> addresses;
    std::size_t count = 0;

    void note()
    {
        count = 0;
        const auto visit = [](_Unwind_Context* context, void* data) {
            Frames& to = *static_cast<Frames*>(data);
            const auto address = reinterpret_cast<void*>(_Unwind_GetIP(context));
            if (!address || to.count == to.addresses.size())
                return _URC_END_OF_STACK;
            to.addresses[to.count++] = address;
            return _URC_NO_REASON;
        };
        _Unwind_Backtrace(visit, this);
    }
    std::vector<std::string> names(std::size_t skip) const
    {
        std::vector<std::string> names;
        for (Dl_info info; skip < count; ++skip)
            names.push_back(dladdr(addresses[skip], &info) && info.dli_sname ? readableName(info.dli_sname)
                                                                             : "unknown");
        return names;
    }
};
thread_local Frames sThrown;

} // namespace

std::vector<std::string> callStack(int skip)
{
    Frames frames;
    frames.note();
    return frames.names(static_cast<std::size_t>(skip) + 2);
}

CallPlace CallPlace::here()
{
    Frames frames;
    frames.note();
    CallPlace place;
    place.mAddresses.assign(frames.addresses.begin(), frames.addresses.begin() + static_cast<long>(frames.count));
    return place;
}

std::vector<std::string> CallPlace::names() const
{
    Frames frames;
    frames.count = mAddresses.size();
    std::ranges::copy(mAddresses, frames.addresses.begin());
    return frames.names(2);
}

std::vector<std::string> thrownFrom() { return sThrown.names(2); }

    #ifdef __clang__
using ThrownType = std::type_info;
    #else
using ThrownType = void; // GCC itself declares the function so
    #endif

// Stands before the runtime's own function of this name, which every "throw" calls.
extern "C" void __cxa_throw(void* exception, ThrownType* type, void (*destroy)(void*))
{
    sThrown.note();
    using Throw = void (*)(void*, ThrownType*, void (*)(void*));
    static const auto next = reinterpret_cast<Throw>(dlsym(RTLD_NEXT, "__cxa_throw"));
    next(exception, type, destroy);
    std::abort(); // it never returns
}

std::string readableName(const char* name)
{
    int status = 0;
    const std::unique_ptr<char, void (*)(void*)> readable(abi::__cxa_demangle(name, nullptr, nullptr, &status),
                                                          std::free);
    return status == 0 ? readable.get() : name;
}

#else

std::vector<std::string> callStack(int) { return {}; }

CallPlace CallPlace::here() { return {}; }

std::vector<std::string> CallPlace::names() const { return {}; }

std::vector<std::string> thrownFrom() { return {}; }

std::string readableName(const char* name) { return name; }

#endif
