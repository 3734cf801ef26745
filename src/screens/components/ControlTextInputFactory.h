// The game's field for a line that the player writes.
#pragma once

#include "scene/controls/TextInput.h"

namespace ControlTextInputFactory {

Ref<TextInput> createDefaultTextInput(const std::string& text = {});

}
