// Does the framework's actions: sound, focus, ways out of an error, configuration.
#pragma once

#include "framework/shell/ActionTable.h"
#include "framework/shell/IActionHandler.h"
#include "platform/HostDevice.h"

// Passes an action and its data straight to mActions and hands back the table's answer as its own.
// The constructor keeps a reference to the device instead of a copy, so the HostDevice has to
// outlive this object. A handler that needs mDevice can't be static like its neighbours.
class ActionsFramework : public Object, public IActionHandler {
public:
    explicit ActionsFramework(HostDevice& device) : mDevice(device) {}
    void init() override;
    bool handleAction(std::string_view action, const Value& data) override
    {
        return mActions.handleAction(action, data);
    }

private:
    static void toggleMusic();
    static void playMenuMusic(const Value& volume);
    static void fadeMenuMusic(const Value& volume);
    static void suspendApp();
    static void retryBackendCall();
    static void reloadApp();
    void pushToStore(const Value& address);
    void reloadConfig();
    void reloadConfigFrom(int document);
    static void addDeviceInfo();
    static void togglePushNotifications();

    ActionTable mActions;
    HostDevice& mDevice;
};
