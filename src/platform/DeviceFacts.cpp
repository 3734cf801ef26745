/*
 * Gathers the facts from SDL's name for the platform, its first display and the kind of build.
 */
#include "platform/DeviceFacts.h"

#include <SDL.h>

DeviceFacts DeviceFacts::read()
{
    static constexpr struct {
        std::string_view system, manufacturer, version;
    } PLATFORMS[] = {
        {"Android", "Android", "AND"},
        {"iOS", "iOS", "IOS"},
        {"Mac OS X", "Desktop Macintosh", "MAC"},
        {"Windows", "Desktop Windows", "WIN"},
    };
    DeviceFacts facts;
    facts.system = SDL_GetPlatform();
    // These two stay when no row below matches: "Linux" becomes "Desktop Linux" with LNX.
    facts.manufacturer = "Desktop " + facts.system;
    facts.version = "LNX";
    for (const auto& each : PLATFORMS)
        if (each.system == facts.system) {
            facts.manufacturer = each.manufacturer;
            facts.version = each.version;
        }
    SDL_DisplayMode mode;
    // Without a started video system the size stays 0 by 0.
    if (SDL_WasInit(SDL_INIT_VIDEO) && SDL_GetDesktopDisplayMode(0, &mode) == 0) {
        facts.screenWidth = mode.w;
        facts.screenHeight = mode.h;
    }
#ifndef NDEBUG
    facts.isDebugBuild = true;
#endif
    return facts;
}
