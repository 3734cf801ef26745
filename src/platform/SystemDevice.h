// The real device, by way of SDL; screen and clipboard need its video to be on.
#pragma once

#include "platform/HostDevice.h"

class SystemDevice : public HostDevice {
public:
    // The application's name names its folder.
    explicit SystemDevice(std::string application) : mApplication(std::move(application)) {}

    // A message of the system's own, for when the game can't open its window. Returns when the player has read it.
    static void showMessage(const std::string& title, const std::string& text);

    DeviceInfo info() const override;
    std::string machineId() const override;
    std::filesystem::path dataFolder() const override;
    std::filesystem::path programFolder() const override;
    void bringGameToFront() override;
    std::string clipboard() const override;
    void setClipboard(std::string_view text) override;

private:
    bool open(const std::string& address) override;

    std::string mApplication;
};
