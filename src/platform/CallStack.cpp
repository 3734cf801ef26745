#include "platform/CallStack.h"

#include <cstdlib>
#include <memory>

#if __has_include(<dlfcn.h>) && __has_include(<unwind.h>) && __has_include(<cxxabi.h>)
    #include <cxxabi.h>
    #include <dlfcn.h>
    #include <unwind.h>

std::vector<std::string> callStack(int skip)
{
    struct Walk {
        int skip;
        std::vector<std::string> names;
    } walk{skip + 1, {}};

    const auto visit = [](_Unwind_Context* context, void* data) {
        Walk& to = *static_cast<Walk*>(data);
        const auto address = reinterpret_cast<void*>(_Unwind_GetIP(context));
        if (!address || to.names.size() == 64)
            return _URC_END_OF_STACK;
        Dl_info info;
        if (to.skip-- <= 0)
            to.names.push_back(dladdr(address, &info) && info.dli_sname ? readableName(info.dli_sname) : "unknown");
        return _URC_NO_REASON;
    };
    _Unwind_Backtrace(visit, &walk);
    return std::move(walk.names);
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

std::string readableName(const char* name) { return name; }

#endif
