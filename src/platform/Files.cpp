#include "platform/Files.h"

#include <SDL_rwops.h>
#include <SDL_stdinc.h>

#include <memory>

std::optional<std::string> readFile(const std::filesystem::path& path)
{
    std::size_t length = 0;
    const std::unique_ptr<void, decltype(&SDL_free)> data(SDL_LoadFile(path.string().c_str(), &length), SDL_free);
    if (!data)
        return std::nullopt;
    return std::string(static_cast<const char*>(data.get()), length);
}
