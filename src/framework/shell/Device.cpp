/*
 * Keeps one record of the device, read from the system at the first need or put there by
 * setInfo(), and derives the rest from it at each call. The platform comes from the manufacturer's
 * text, the device type from the platform and, on iOS, from the screen's width.
 */
#include "framework/shell/Device.h"

#include "base/Log.h"
#include "platform/SystemDevice.h"

#include <optional>

namespace {

std::optional<DeviceInfo> sInfo;

} // namespace

const DeviceInfo& Device::info()
{
    if (!sInfo)
        sInfo = SystemDevice("").info();
    return *sInfo;
}

void Device::setInfo(DeviceInfo info) { sInfo = std::move(info); }

int Device::getPlatform()
{
    const std::string& manufacturer = info().manufacturer;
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
        // Any width not listed ends here, 320 as well as 750.
        default:
            return DEVICE_IPHONE;
        }
    trace("Device Unsupported Device Type");
    return -1;
}
