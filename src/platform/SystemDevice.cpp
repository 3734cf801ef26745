/*
 * Answers the game's questions about the machine through SDL and a few POSIX calls, and passes
 * message boxes, the clipboard and web addresses on to the system. Texts that SDL allocates go
 * through takeText(), which copies and frees them. Where the system gives no answer, the fields of
 * DeviceInfo keep their defaults and texts come back empty.
 */
#include "platform/SystemDevice.h"

#include "platform/Files.h"

#include <SDL.h>

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <sstream>
#include <sys/utsname.h>
#include <unistd.h>

namespace {

struct Platform {
    std::string_view name; // as SDL calls it
    const char* manufacturer;
    const char* code;
};
constexpr Platform PLATFORMS[] = {
    {"Linux", "Desktop Linux", "LNX"},
    {"Mac OS X", "Desktop Macintosh", "MAC"},
    {"Windows", "Desktop Windows", "WIN"},
    {"Android", "Android Linux", "AND"},
    {"iOS", "iOS", "IOS"},
};

std::string takeText(char* text)
{
    // SDL's texts must go back through SDL_free, not delete. The holder does so after the copy is
    // made, also if copying throws; null becomes an empty text.
    const std::unique_ptr<char, decltype(&SDL_free)> held(text, SDL_free);
    return held ? held.get() : "";
}

} // namespace

void SystemDevice::showMessage(const std::string& title, const std::string& text)
{
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
}

DeviceInfo SystemDevice::info() const
{
    DeviceInfo info;
    utsname system{};
    uname(&system);
    info.operatingSystem = std::string(system.sysname) + " " + system.release;
    // On Linux with release 6.1.0 the version becomes "LNX 6.1.0". For a platform outside the
    // table, manufacturer and version stay as they were.
    const auto* platform = std::ranges::find(PLATFORMS, std::string_view(SDL_GetPlatform()), &Platform::name);
    if (platform != std::end(PLATFORMS)) {
        info.manufacturer = platform->manufacturer;
        info.version = std::string(platform->code) + " " + system.release;
    }
    // Display 0 is the first one. SDL returns 0 for success, and only then are the values taken
    // over.
    if (SDL_DisplayMode mode; SDL_GetDesktopDisplayMode(0, &mode) == 0) {
        info.screenWidth = mode.w;
        info.screenHeight = mode.h;
    }
    if (float dpi = 0; SDL_GetDisplayDPI(0, &dpi, nullptr, nullptr) == 0)
        info.dpi = dpi;
#ifndef NDEBUG
    info.isDebugging = true;
#endif
    return info;
}

std::string SystemDevice::machineId() const { return readFile("/etc/machine-id").value_or(""); } // Linux only

std::filesystem::path SystemDevice::dataFolder() const { return takeText(SDL_GetPrefPath("", mApplication.c_str())); }

std::filesystem::path SystemDevice::programFolder() const { return takeText(SDL_GetBasePath()); }

void SystemDevice::bringGameToFront()
{
    // SDL numbers windows from 1 in the order they are made.
    constexpr int FIRST = 1; // the game has one window only
    if (SDL_Window* window = SDL_GetWindowFromID(FIRST))
        SDL_RaiseWindow(window);
}

std::string SystemDevice::clipboard() const { return takeText(SDL_GetClipboardText()); }

void SystemDevice::setClipboard(std::string_view text) { SDL_SetClipboardText(std::string(text).c_str()); }

// On Linux SDL starts this program, and doesn't notice when it is missing.
bool SystemDevice::open(const std::string& address)
{
#ifdef __linux__
    // The search stops at the first folder of PATH that holds an xdg-open this process may
    // execute. Without one the answer is false, and SDL isn't asked.
    const char* path = std::getenv("PATH");
    std::istringstream folders(path ? path : "");
    bool isThere = false;
    for (std::string folder; !isThere && std::getline(folders, folder, ':');)
        isThere = access((folder + "/xdg-open").c_str(), X_OK) == 0;
    if (!isThere)
        return false;
#endif
    return SDL_OpenURL(address.c_str()) == 0; // starts the browser itself, not a shell
}
