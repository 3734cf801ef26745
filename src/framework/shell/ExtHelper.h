// Calls of a phone's own services wait a moment: many take their time, or cover the game, and whoever asks for one is
// often in the middle of something.
#pragma once

#include "framework/shell/AppManager.h"

namespace ExtHelper {

// In the order in which they were asked for.
inline void RunExtFunction(Callback<> function)
{
    AppManager::getInstance().getStage()->timer().after(1, std::move(function));
}

} // namespace ExtHelper
