// A button that shows by its icon whether it is ticked, with the label beside it.
#pragma once

#include "scene/controls/PushButton.h"

class CheckBox : public PushButton {
public:
    explicit CheckBox(std::string label = {}) : PushButton(std::move(label))
    {
        setToggle(true);
        setArrangement({.gap = 10, .horizontal = HAlign::Left});
    }
};
