// What the game runs on, in the words by which settings and services know it.
#pragma once

#include <string>

struct DeviceFacts {
    std::string manufacturer; // names "Android" or "iOS", or begins with "Desktop"
    std::string version; // begins with three letters for the platform: AND, IOS, MAC, WIN, LNX
    std::string system; // the operating system
    int screenWidth = 0, screenHeight = 0; // pixels
    bool isDebugBuild = false;

    static DeviceFacts read(); // the screen's size only once a window was opened
};
