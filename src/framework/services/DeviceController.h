// What only the device itself can tell or do. As it stands it knows nothing and does nothing, as a desktop.
#pragma once

#include "base/EventDispatcher.h"
#include "base/Replaceable.h"

class DeviceController : public EventDispatcher, public Replaceable<DeviceController> {
public:
    static constexpr std::string_view VOLUME_CHANGED = "volumeChanged"; // with the new one, 0 to 1

    virtual void initialise() {}
    // Begin to watch: the game hears no sound while a phone's silent switch is on.
    virtual void initSilentSwitch() {}
    virtual void initVolume() {}
    virtual void initVibration() {}

    // Texts are empty when nobody can tell.
    virtual std::string getDeviceId(std::string_view /*salt*/) const { return {}; }
    virtual std::string getDeviceInformation() const { return {}; }
    virtual std::string getDevicePlatform() const { return {}; } // "iPhone 4"
    virtual std::string getConnectionInformation() const { return {}; }
    virtual bool hasConnection() const { return true; }
    virtual bool canOpenURL(const std::string& /*address*/) const { return false; } // in an installed app

    virtual void createShortcut(const std::string& /*appName*/) {} // on the home screen
    virtual void simulateBackButtonPress() {}                      // leaves the game to the system

    // The system's share sheet. A picture is written to its path first.
    virtual bool canWrite() const { return false; }
    virtual std::string getFilepath(const std::string& /*name*/) const { return {}; }
    virtual void shareScreenshot(const std::string& /*name*/, const std::string& /*title*/,
                                 const std::string& /*subject*/, const std::string& /*text*/)
    {
    }
    virtual void shareMessage(const std::string&) {}
};
