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
class Frames {
public:
    // Begins with the function that the given address lies in, which is where the noting one returns to: an optimised
    // build makes one function of several, so nobody could say how many to leave out.
    void note(const void* returnAddress)
    {
        mEnd = mAddresses.begin();
        const auto visit = [](_Unwind_Context* context, void* data) {
            Frames& frames = *static_cast<Frames*>(data);
            const auto address = reinterpret_cast<const void*>(_Unwind_GetIP(context));
            if (!address || frames.mEnd == frames.mAddresses.end())
                return _URC_END_OF_STACK;
            *frames.mEnd++ = address;
            return _URC_NO_REASON;
        };
        _Unwind_Backtrace(visit, this);
        mBegin = std::find(mAddresses.begin(), mEnd, returnAddress);
        if (mBegin == mEnd)
            mBegin = mAddresses.begin();
    }
    std::vector<const void*> addresses() const { return std::vector<const void*>(mBegin, mEnd); }

private:
    std::array<const void*, 64> mAddresses;
    std::array<const void*, 64>::iterator mBegin = mAddresses.begin(), mEnd = mAddresses.begin();
};
thread_local Frames sThrown;

std::string functionAt(const void* returnAddress)
{
    // The call stands before it: after the last one of a function another function may begin.
    Dl_info info;
    const bool isKnown = dladdr(static_cast<const char*>(returnAddress) - 1, &info) && info.dli_sname;
    return isKnown ? readableName(info.dli_sname) : "unknown";
}

} // namespace

[[gnu::noinline]] CallPlace CallPlace::here()
{
    Frames frames;
    frames.note(__builtin_return_address(0));
    CallPlace place;
    place.mAddresses = frames.addresses();
    return place;
}

CallPlace CallPlace::thrown()
{
    CallPlace place;
    place.mAddresses = sThrown.addresses();
    return place;
}

std::vector<std::string> CallPlace::names(std::size_t skip) const
{
    std::vector<std::string> names;
    for (std::size_t i = skip; i < mAddresses.size(); ++i)
        names.push_back(functionAt(mAddresses[i]));
    return names;
}

    #ifdef __clang__
using ThrownType = std::type_info;
    #else
using ThrownType = void; // GCC itself declares the function so
    #endif

// Stands before the runtime's own function of this name, which every "throw" calls.
extern "C" [[gnu::noinline]] void __cxa_throw(void* exception, ThrownType* type, void (*destroy)(void*))
{
    sThrown.note(__builtin_return_address(0));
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

CallPlace CallPlace::here() { return {}; }

CallPlace CallPlace::thrown() { return {}; }

std::vector<std::string> CallPlace::names(std::size_t) const { return {}; }

std::string readableName(const char* name) { return name; }

#endif
