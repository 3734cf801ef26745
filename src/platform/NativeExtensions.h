// All extensions of the device by name.
#pragma once

#include "platform/NativeExtension.h"

#include <map>

class NativeExtensions {
public:
    void add(std::string_view name, Ref<NativeExtension> extension);
    Ref<NativeExtension> open(std::string_view name) const; // none where the device has no such service
    // Hands out what the services have reported; once a frame.
    void update();

private:
    std::map<std::string, Ref<NativeExtension>, std::less<>> mExtensions;
};
