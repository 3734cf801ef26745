/*
 * Reads whole files through SDL, and asks the operating system whether a folder can be written to
 * or locked.
 */
#include "platform/Files.h"

#include <SDL_rwops.h>
#include <SDL_stdinc.h>

#include <cerrno>
#include <fcntl.h>
#include <memory>
#include <sys/file.h>
#include <thread>
#include <unistd.h>

std::optional<std::string> readFile(const std::filesystem::path& path)
{
    std::size_t length = 0;
    const std::unique_ptr<void, decltype(&SDL_free)> data(SDL_LoadFile(path.string().c_str(), &length), SDL_free);
    if (!data)
        return std::nullopt;
    return std::string(static_cast<const char*>(data.get()), length);
}

bool isWritable(const std::filesystem::path& folder) { return access(folder.c_str(), W_OK | X_OK) == 0; }

bool lockFolder(const std::filesystem::path& folder, std::chrono::milliseconds patience)
{
    using namespace std::chrono;
    const auto end = steady_clock::now() + patience;
    const int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    // Only a lock held elsewhere counts as taken; any other failure ends the waiting as if the
    // folder were free.
    const auto isTaken = [handle] { return flock(handle, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; };
    while (handle >= 0 && isTaken()) {
        // Looked at after the first try, so a patience of zero still tries once.
        if (steady_clock::now() >= end) {
            close(handle);
            return false;
        }
        std::this_thread::sleep_for(20ms);
    }
    return true; // the handle stays open: it is the lock
}
