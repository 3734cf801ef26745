#include "platform/Files.h"

#include <SDL_rwops.h>
#include <SDL_stdinc.h>

#include <cerrno>
#include <fcntl.h>
#include <memory>
#include <sys/file.h>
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

bool lockFolder(const std::filesystem::path& folder)
{
    const int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (handle < 0 || flock(handle, LOCK_EX | LOCK_NB) == 0)
        return true; // the handle stays open: it is the lock
    const bool isTaken = errno == EWOULDBLOCK;
    close(handle);
    return !isTaken;
}
