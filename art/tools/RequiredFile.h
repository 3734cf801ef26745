#pragma once

#include "platform/Files.h"

#include <stdexcept>

// The whole file; a tool stops and names it when it can't be read.
inline std::string requiredFile(const std::filesystem::path& path)
{
    std::optional<std::string> content = readFile(path);
    if (!content)
        throw std::runtime_error(path.string() + ": can't be read");
    return std::move(*content);
}
