// The controls kit's button and check box with an id. Their presses are reported after all listeners have heard them.
#pragma once

#include "framework/graphics/ButtonId.h"
#include "scene/controls/CheckBox.h"

template <class Control>
class ControlWithId : public Control, public ButtonId {
public:
    explicit ControlWithId(std::string id = {}) : ButtonId(std::move(id)) {}

    void setEnabled(bool enabled) override { Control::setEnabled(enabled); }
    void setLabel(std::string_view text) override { Control::setLabel(text); }

    void dispatchEvent(Event& event) override
    {
        Control::dispatchEvent(event);
        if (event.type() == PushButton::TRIGGERED)
            reportPress();
    }
};

using KSControlButton = ControlWithId<PushButton>;
using KSCheckbox = ControlWithId<CheckBox>;
