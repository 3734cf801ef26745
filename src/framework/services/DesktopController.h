// A desktop has no back key that leaves the game to the system: there the window closes.
#pragma once

#include "framework/services/DeviceController.h"
#include "platform/Window.h"

class DesktopController : public DeviceController {
public:
    explicit DesktopController(Ref<Window> window) : mWindow(std::move(window)) {}
    void simulateBackButtonPress() override { mWindow->close(); }

private:
    Ref<Window> mWindow;
};
