// Players of phones can send a picture of their game to friends.
#pragma once

#include "base/Value.h"

bool canShareScreenshot();
// What "SHARE_SCREENSHOT" takes.
Value screenshotToShare(int subjectId, std::string_view screenId);
