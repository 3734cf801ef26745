// Writes sounds as Ogg Vorbis. The file plays exactly as many samples as it was given.
#pragma once

#include "Effects.h"

#include <filesystem>

void writeOgg(const std::filesystem::path& path, const Stereo& sound);
