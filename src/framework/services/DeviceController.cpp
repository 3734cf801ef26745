/*
 * Takes in the device's reports and sends out the requests that need some care first. init()
 * connects onStatus(), which keeps a reported volume and passes it on as an event. The requests go
 * to the extension by name.
 */
#include "framework/services/DeviceController.h"

#include "base/Log.h"
#include "base/Text.h"
#include "framework/services/VolumeEvent.h"

#include <algorithm>
#include <cmath>

void DeviceController::init()
{
    if (mExtension)
        mExtension->onStatus = {this, &DeviceController::onStatus};
}

void DeviceController::onStatus(const std::string& code, const std::string& level)
{
    trace("DEVICE:", code, level);
    if (code == "VOLUME_CHANGED") {
        // Kept before the event goes out, so a listener that asks getSystemVolume() gets the new
        // value.
        mVolume = textNumber(level);
        VolumeEvent event(mVolume);
        dispatchEvent(event);
    } else if (code == "ERROR")
        trace("DEVICE:", text("getStackTrace"));
}

// A phone tells of its switch only to those who play something.
void DeviceController::initSilentSwitch()
{
    if (!isThere())
        return;
    const Ref<SoundChannel> silence = mSound ? mSound->play(Sound::silence()) : nullptr;
    call("initSilentSwitch");
    if (silence)
        silence->stop();
}

void DeviceController::setVolume(double volume)
{
    if (!isThere())
        return;
    // Not a number would pass through std::clamp unchanged, so it becomes full volume here; 1.7
    // becomes 1, and -0.2 becomes 0.
    mVolume = std::isnan(volume) ? 1 : std::clamp(volume, 0.0, 1.0);
    call("setVolume", {mVolume});
}

void DeviceController::createShortcut(const std::string& appName)
{
    try {
        call("createShortcut", {appName});
    } catch (const std::exception& error) {
        trace("DEVICE: no shortcut:", error.what());
    }
}
