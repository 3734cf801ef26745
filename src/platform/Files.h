// Files as the program's package or the disk holds them.
#pragma once

#include <chrono>
#include <filesystem>
#include <optional>
#include <string>

// The whole file; none when it can't be read. Safe to call from any thread.
std::optional<std::string> readFile(const std::filesystem::path& path);

// Whether files can be made in the folder.
bool isWritable(const std::filesystem::path& folder);

// Keeps other copies of the program out of a folder until this one ends, in whatever way. False when one of them was
// first and doesn't end in time. A folder that can't be locked counts as free.
bool lockFolder(const std::filesystem::path& folder, std::chrono::milliseconds patience = {});
