// All extensions of the device by name.
#pragma once

#include "platform/NativeExtension.h"

#include <map>

class NativeExtensions {
public:
    // Every name opens. Where the device has no such service, the extension is a neutral one.
    Ref<NativeExtension> open(std::string_view name);
    void add(std::string_view name, Ref<NativeExtension> extension); // before it is opened
    // Hands out what the services have reported; once a frame.
    void update();

private:
    std::map<std::string, Ref<NativeExtension>, std::less<>> mExtensions;
};
