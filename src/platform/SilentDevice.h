// Keeps nothing, opens nothing, and notes what it was asked for.
#pragma once

#include "platform/HostDevice.h"

#include <vector>

// Answers from memory: the clipboard is a string of its own, info() returns facts that a test may
// change, and open() puts the address on a public list and reports success.
class SilentDevice : public HostDevice {
public:
    DeviceInfo facts{.manufacturer = "Desktop", .version = "LNX", .operatingSystem = "Linux"};
    std::vector<std::string> opened;

    DeviceInfo info() const override { return facts; }
    std::filesystem::path dataFolder() const override { return {}; }
    std::string clipboard() const override { return mClipboard; }
    void setClipboard(std::string_view text) override { mClipboard = text; }

private:
    bool open(const std::string& address) override
    {
        opened.push_back(address);
        return true;
    }

    std::string mClipboard;
};
