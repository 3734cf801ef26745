// What only the device itself can tell or do. As it stands it knows nothing and does nothing, as a desktop.
#pragma once

#include "base/EventDispatcher.h"

class SuperDeviceController : public EventDispatcher {
public:
    virtual void initialise() {}
    // Begin to watch: the game hears no sound while a phone's silent switch is on.
    virtual void initSilentSwitch() {}
    virtual void initVolume() {} // each change is told as a VolumeEvent
    virtual void initVibration() {}

    // Texts are empty when nobody can tell.
    virtual std::string getDeviceId(std::string_view /*salt*/) const { return {}; } // the same with every start
    // The system, " : sdk" and more of it, a new line with a tab, the model.
    virtual std::string getDeviceInformation() const { return {}; }
    virtual std::string getDevicePlatform() const { return {}; } // "iPhone 4"
    virtual std::string getVersion() const { return {}; }
    virtual std::string getConnectionInformation() const { return {}; }
    virtual bool hasConnection() const { return true; }
    virtual bool canOpenURL(const std::string& /*address*/) const { return false; } // in an installed app
    virtual void clearCookies() {}

    // From 0 to 1; not-a-number before the device has told it.
    virtual double getSystemVolume() const { return 0; }
    virtual void setVolume(double) {}
    virtual bool isVibrateSupported() const { return false; }
    virtual void vibrate(double /*milliseconds*/) {}

    virtual void createShortcut(const std::string& /*appName*/) {} // on the home screen
    virtual void simulateBackButtonPress() {}                      // leaves the game to the system
    virtual void crashIt() {}                                      // to see what becomes of a crash

    // The system's share sheet. A picture is written to its path first.
    virtual std::string getWriteableDir() const { return {}; }
    bool canWrite() const
    {
        const std::string folder = getWriteableDir();
        return !folder.empty() && folder != "null";
    }
    virtual std::string getFilepath(const std::string& /*name*/) const { return {}; }
    virtual void shareScreenshot(const std::string& /*name*/, const std::string& /*title*/,
                                 const std::string& /*subject*/, const std::string& /*text*/)
    {
    }
    virtual void shareMessage(const std::string&) {}
};
