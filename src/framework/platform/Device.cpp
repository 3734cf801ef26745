/*
 * Tells platform and device type from one set of facts, which is read at the first question and
 * then kept. setFacts replaces it, and later answers follow the new facts.
 */
#include "framework/platform/Device.h"

#include "base/Log.h"

#include <optional>

namespace {

std::optional<DeviceFacts> sFacts;

} // namespace

const DeviceFacts& Device::facts()
{
    if (!sFacts)
        sFacts = DeviceFacts::read();
    return *sFacts;
}

void Device::setFacts(DeviceFacts facts) { sFacts = std::move(facts); }

int Device::getPlatform()
{
    const std::string& manufacturer = facts().manufacturer;
    // The order decides: Android counts anywhere in the text and is tested first, while Desktop
    // has to stand at its beginning.
    if (manufacturer.find("Android") != manufacturer.npos)
        return PLATFORM_ANDROID;
    if (manufacturer.find("iOS") != manufacturer.npos)
        return PLATFORM_IOS;
    if (manufacturer.starts_with("Desktop"))
        return PLATFORM_DESKTOP;
    trace("Unsupported Platform");
    return -1;
}

int Device::getDeviceType()
{
    if (isAndroid())
        return DEVICE_ANDROID;
    if (isIOS())
        switch (getScreenResolutionX()) {
        case DEVICE_WIDTH_IPHONE_RETINA:
            return DEVICE_IPHONE_RETINA;
        case DEVICE_WIDTH_IPAD:
            return DEVICE_IPAD;
        case DEVICE_WIDTH_IPAD_RETINA:
            return DEVICE_IPAD_RETINA;
        // Any other width on iOS counts as a plain iPhone.
        default:
            return DEVICE_IPHONE;
        }
    trace("Device Unsupported Device Type");
    return -1;
}
