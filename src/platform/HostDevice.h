// The device that the game runs on: what it is, and what it does for the player outside of the game.
#pragma once

#include <filesystem>
#include <string>
#include <string_view>

struct DeviceInfo {
    std::string manufacturer; // begins with "Desktop", "Android" or "iOS"
    std::string version;      // begins with three letters for the platform: "LNX", "MAC", "WIN", "AND", "IOS"
    std::string operatingSystem;
    int screenWidth = 0, screenHeight = 0; // pixels; 0 without a screen
    double dpi = 0;
    bool isDebugging = false;
};

class HostDevice {
public:
    virtual ~HostDevice() = default;

    virtual DeviceInfo info() const = 0;
    // No other machine has the same. Empty when nobody can tell. It is for nobody outside: keep a fingerprint at most.
    virtual std::string machineId() const { return {}; }
    // Where the player's own files belong; empty when nothing can be kept.
    virtual std::filesystem::path dataFolder() const = 0;
    // Where the program itself lies; empty when nobody can tell.
    virtual std::filesystem::path programFolder() const { return {}; }

    // Shows a web page or begins a letter, outside of the game. False when the address is neither or nobody opens it.
    bool openAddress(std::string_view address);

    virtual void bringGameToFront() {} // from behind what the player has been to

    virtual std::string clipboard() const = 0;
    virtual void setClipboard(std::string_view text) = 0;

private:
    virtual bool open(const std::string& address) = 0;
};
