// The game's check box: a box, ticked or not, and the text beside it if there is one.
#pragma once

#include "framework/graphics/KSControlButton.h"

namespace ControlCheckboxFactory {

Ref<KSCheckbox> createDefaultCheckbox(const std::string& id = {}, const std::string& text = {});

}
