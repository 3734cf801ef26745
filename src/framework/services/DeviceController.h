// What only the device itself can tell or do. As it stands it knows nothing and does nothing, as a desktop.
#pragma once

#include "base/Service.h"

#include <string>

class DeviceController : public Object, public Service<DeviceController> {
public:
    virtual void initialise() {}
    // Begin to watch: the game hears no sound while a phone's silent switch is on.
    virtual void initSilentSwitch() {}
    virtual void initVolume() {}
    virtual void initVibration() {}

    virtual std::string getDeviceId(std::string_view /*salt*/) const { return {}; }
    virtual std::string getDeviceInformation() const { return {}; }
    virtual std::string getConnectionInformation() const { return {}; }
    virtual bool hasConnection() const { return true; }

    virtual void simulateBackButtonPress() {} // leaves the game to the system
};
