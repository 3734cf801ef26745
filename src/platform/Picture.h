// Picture files, read and written. Safe to call from any thread.
#pragma once

#include "platform/Renderer.h"

#include <string>
#include <string_view>

// A PNG or JPEG file's content; none when it is neither or damaged.
std::optional<Pixels> readPicture(std::string_view file);

// The file's content; empty when it can't be written.
std::string writePng(const Pixels& pixels);
std::string writeJpeg(const Pixels& pixels, int quality = 80); // 0 to 100
