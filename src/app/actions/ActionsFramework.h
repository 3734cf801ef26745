// Does the framework's actions: sound, focus, ways out of an error, configuration.
#pragma once

#include "framework/shell/IActionHandler.h"
#include "platform/HostDevice.h"

class ActionsFramework : public Object, public IActionHandler {
public:
    explicit ActionsFramework(HostDevice& device) : mDevice(device) {}
    bool handleAction(std::string_view action, const Value& data) override;

private:
    void toggleMusic();
    void playMenuMusic(const Value& volume);
    void fadeMenuMusic(const Value& volume);
    void retryBackendCall();
    void reloadApp();
    void reloadConfig();
    void reloadConfigFrom(int document);
    void addDeviceInfo();

    HostDevice& mDevice;
};
