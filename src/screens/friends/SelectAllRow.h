// What stands below a list to tick: a box for all of it, and on the right the button for those that are ticked.
// Together they are as wide as the list's rows.
#pragma once

#include "framework/graphics/KSControlButton.h"

namespace SelectAllRow {

Ref<KSCheckbox> createSelectAll(const std::string& id, const std::string& text, bool selected);
Ref<KSControlButton> createButton(const std::string& id, const std::string& text);

} // namespace SelectAllRow
