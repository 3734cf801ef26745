// A small text bubble that hangs below an object and points up at it. It takes no touches; whoever shows it disposes
// it.
#pragma once

#include "scene/controls/CalloutBubble.h"

namespace ControlCalloutFactory {

constexpr double TEXT_MAX_WIDTH = 300; // longer texts wrap

// None when the target isn't on the stage.
Ref<CalloutBubble> createDetaultTextCallout(const std::string& text, const Ref<DisplayObject>& target);

} // namespace ControlCalloutFactory
