// Files as the program's package or the disk holds them.
#pragma once

#include <filesystem>
#include <optional>
#include <string>

// The whole file; none when it can't be read. Safe to call from any thread.
std::optional<std::string> readFile(const std::filesystem::path& path);
