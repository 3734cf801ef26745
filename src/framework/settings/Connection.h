// Whether the game may ask servers.
#pragma once

namespace KSUtils {

bool hasConnection(); // a desktop always has one; phones tell

} // namespace KSUtils
