// Errors that nobody has caught. Whoever calls many others one after another (listeners, timers, tweens) guards each
// call, so an error ends what threw it and nothing else.
#pragma once

#include <functional>
#include <stdexcept>

class UncaughtErrors {
public:
    // Hears of each of them. While there is none, errors go on to the caller, as tests want it.
    static inline std::function<void(const std::exception&)> handler;

    // Whether the call came to its end.
    template <std::invocable Call>
    static bool guard(Call&& call)
    {
        if (!handler) {
            call();
            return true;
        }
        try {
            call();
            return true;
        } catch (const std::exception& error) {
            handler(error);
        } catch (...) {
            handler(std::runtime_error("something that is no exception was thrown"));
        }
        return false;
    }
};
