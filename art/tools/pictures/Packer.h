#pragma once

#include "Picture.h"

#include <span>

// Gives each box a place, without overlap, on the smallest page found, and returns the page's size.
// No side of the page exceeds the limit; throws if the boxes cannot fit.
PixelBox pack(std::span<PixelBox> boxes, int limit);
