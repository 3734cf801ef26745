// A service that only some devices have: purchases, push messages, advertisements, log-in. Whoever uses one calls its
// functions by name and hears what it reports.
#pragma once

#include "base/Value.h"

#include <mutex>

class NativeExtension : public Object {
public:
    // None when the function gives nothing or the device doesn't know it.
    virtual Value call(std::string_view function, const Value::List& arguments = {}) = 0;

    // Hears a code and what goes with it, on the frame.
    Callback<const std::string&, const std::string&> onStatus;

    // For the service's own side, from any thread.
    void report(std::string_view code, std::string_view level = {});
    void update();

private:
    std::mutex mMutex;
    std::vector<std::pair<std::string, std::string>> mReports;
};
