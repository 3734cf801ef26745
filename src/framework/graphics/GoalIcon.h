// A square tile with the picture of a level's goal.
#pragma once

#include "scene/Container.h"

namespace GoalIcon {

constexpr double BORDER = 0.15; // of the tile's width, on each side

// Added to the parent. Without a picture (-1) the tile stays empty.
Ref<Container> createIcon(Container& parent, int imageId, int width);

} // namespace GoalIcon
