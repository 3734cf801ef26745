// What every benchmark of the game itself needs: its assets, and frames as long as its window is open.
#pragma once

#include "platform/Window.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>

// A game that lacks them would report it with every frame, for ever.
inline std::filesystem::path assets()
{
    if (std::filesystem::exists(ASSETS_DIR "/res"))
        return ASSETS_DIR;
    std::puts("The game's assets are missing: build the target \"assets\" first.");
    std::exit(1);
}

inline void step(Window& window)
{
    if (window.step())
        return;
    std::puts("The window was closed.");
    std::exit(1);
}
