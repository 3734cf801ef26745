// The game's field for a line that the player writes.
#pragma once

#include "framework/graphics/KSControlButton.h"

namespace ControlTextInputFactory {

Ref<KSTextInput> createDefaultTextInput(const std::string& text = {}, const std::string& id = {});

}
