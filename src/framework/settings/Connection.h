// Whether the game may ask servers.
#pragma once

namespace KSUtils {

bool hasConnection(); // a desktop always has one; phones tell
// Also when the makers have taken the game offline, so that a document can take that back.
bool mayFetchDocuments();

} // namespace KSUtils
