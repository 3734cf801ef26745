// The device that the game runs on. Where it has no service that tells of it, everything is as its base class says.
#pragma once

#include "base/Replaceable.h"
#include "framework/services/NativeBinding.h"
#include "framework/services/SuperDeviceController.h"
#include "platform/SoundDevice.h"

#include <limits>

// Answers SuperDeviceController by calling functions of the device's extension by their names.
// NativeBinding makes a missing extension harmless: texts are empty, flags false, and orders do
// nothing. Where that would be the wrong answer, a method tests isThere() itself. The volume isn't
// asked for but kept in mVolume, which setVolume() and the reports to onStatus() fill.
class DeviceController : public SuperDeviceController, public Replaceable<DeviceController>, private NativeBinding {
public:
    explicit DeviceController(Ref<NativeExtension> extension = {}, SoundDevice* sound = nullptr)
        : NativeBinding(std::move(extension)), mSound(sound)
    {
    }
    void init() override;

    void initialise() override { call("initialise"); }
    void initSilentSwitch() override;
    void initVolume() override { call("initVolume"); }
    void initVibration() override { call("initVibration"); }

    std::string getDeviceId(std::string_view salt) const override { return text("getDeviceId", {salt}); }
    std::string getDeviceInformation() const override { return text("getInformation"); }
    std::string getDevicePlatform() const override { return text("getDevicePlatform"); }
    std::string getVersion() const override { return text("getVersion"); }
    std::string getConnectionInformation() const override { return text("connectionInformation"); }
    // Without an extension nobody can tell, and the game counts as connected; flag() alone would
    // say that it is offline.
    bool hasConnection() const override { return !isThere() || flag("hasConnection"); }
    bool canOpenURL(const std::string& address) const override
    {
        // An empty address is turned down here, without asking the device.
        return !address.empty() && flag("canOpenURL", {address});
    }
    void clearCookies() override { call("clearCookies"); }

    // With an extension this is the last known volume, which is not a number before the first
    // report or setVolume().
    double getSystemVolume() const override { return isThere() ? mVolume : SuperDeviceController::getSystemVolume(); }
    void setVolume(double volume) override;
    bool isVibrateSupported() const override { return flag("isVibrateSupported"); }
    void vibrate(double milliseconds) override { call("vibrateDevice", {milliseconds}); }

    void createShortcut(const std::string& appName) override;
    void simulateBackButtonPress() override { call("backButton"); }
    void crashIt() override { call("aCrashyFunction"); }

    std::string getWriteableDir() const override { return text("getWriteableDir"); }
    std::string getFilepath(const std::string& name) const override { return text("getFilepath", {name}); }
    void shareScreenshot(const std::string& name, const std::string& title, const std::string& subject,
                         const std::string& extra) override
    {
        call("shareScreenshot", {name, title, subject, extra});
    }
    void shareMessage(const std::string& message) override { call("shareMessage", {message}); }

private:
    void onStatus(const std::string& code, const std::string& level);

    // Not owned, so it has to outlive the controller. It may be null: initSilentSwitch() then
    // makes its call without playing anything.
    SoundDevice* mSound;
    // Test for the unknown state with std::isnan(), because this value compares unequal even to
    // itself.
    double mVolume = std::numeric_limits<double>::quiet_NaN();
};
