// Controls of the kit with an id. Their presses are reported after all listeners have heard them.
#pragma once

#include "framework/graphics/ButtonId.h"
#include "scene/controls/CheckBox.h"
#include "scene/controls/List.h"
#include "scene/controls/TextInput.h"

template <class Control>
class ControlWithId : public Control, public ButtonId {
public:
    template <class... Args>
    explicit ControlWithId(std::string id = {}, Args&&... args)
        : Control(std::forward<Args>(args)...), ButtonId(std::move(id))
    {
    }

    void setEnabled(bool enabled) override { Control::setEnabled(enabled); }
    void setLabel(std::string_view text) override
    {
        if constexpr (requires { Control::setLabel(text); })
            Control::setLabel(text);
    }

    void dispatchEvent(Event& event) override
    {
        Control::dispatchEvent(event);
        if (event.type() == PushButton::TRIGGERED)
            reportPress();
    }
};

using KSControlButton = ControlWithId<PushButton>;
using KSCheckbox = ControlWithId<CheckBox>;
using KSTextInput = ControlWithId<TextInput>;
using KSList = ControlWithId<List>;
using KSItemRenderer = ControlWithId<ItemRenderer>; // sets mId to that of the entry it shows

// A press on anything in it counts as its own.
class KSRow : public ControlWithId<LayoutGroup> {
public:
    using ControlWithId::ControlWithId;
    void init() override
    {
        ControlWithId::init();
        const auto report = [this](const Event& event) {
            if (event.target() != this)
                reportPress();
        };
        addEventListener(PushButton::TRIGGERED, Listener(this, report));
    }
};
