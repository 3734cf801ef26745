// Which platform the game runs on, and how large its screen is.
#pragma once

#include "platform/HostDevice.h"

class Device {
public:
    static constexpr int PLATFORM_IOS = 0, PLATFORM_ANDROID = 1, PLATFORM_DESKTOP = 2;
    static constexpr int DEVICE_IPHONE = 0, DEVICE_IPHONE_RETINA = 1, DEVICE_IPAD = 2, DEVICE_IPAD_RETINA = 3,
                         DEVICE_ANDROID = 4;
    static constexpr int DEVICE_WIDTH_IPHONE = 320, DEVICE_WIDTH_IPHONE_RETINA = 640, DEVICE_WIDTH_IPAD = 768,
                         DEVICE_WIDTH_IPAD_RETINA = 1536;

    // Read from the device at the first question, unless it was set.
    static const DeviceInfo& info();
    static void setInfo(DeviceInfo info);

    static int getPlatform(); // -1 for one that the game doesn't know
    static bool isAndroid() { return getPlatform() == PLATFORM_ANDROID; }
    static bool isIOS() { return getPlatform() == PLATFORM_IOS; }
    static int getDeviceType(); // -1 for a desktop
    static int getScreenResolutionX() { return info().screenWidth; }
    static int getScreenResolutionY() { return info().screenHeight; }
};
