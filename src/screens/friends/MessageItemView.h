// A message: a tick, who it is from, and what he gives or wants.
#pragma once

#include "framework/graphics/KSControlButton.h"
#include "metagame/friends/MessageItem.h"
#include "scene/controls/LayoutGroup.h"

// Shows a message whose tick is kept in the MessageItem itself. mCheckbox is created in init(), so
// setSelected() must not be called before that.
class MessageItemView : public LayoutGroup {
public:
    static constexpr double BG_WIDTH = 500, BG_HEIGHT = 100;

    explicit MessageItemView(Ref<MessageItem> message)
        : LayoutGroup({.kind = Layout::Anchored}), mMessage(std::move(message))
    {
    }
    void init() override;

    // Changes only the box; whoever wants to tick the message does so on the message.
    void setSelected(bool selected) { mCheckbox->setSelected(selected); }

private:
    void addCheckbox();
    void addPortrait();
    void addText(int textId);
    void addPicture(const Ref<DisplayObject>& picture, double middle, double size);

    const Ref<MessageItem> mMessage;
    Ref<KSCheckbox> mCheckbox;
};
