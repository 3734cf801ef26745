// A row of the inbox.
#pragma once

#include "scene/controls/ItemRenderer.h"
#include "screens/friends/MessageItemView.h"

// Makes the row's view from the MessageItem that the list holds as its value.
class MessagesItemRenderer : public ItemRenderer {
    Ref<DisplayObject> createView(const Value& message) override
    {
        return create<MessageItemView>(message.object<MessageItem>());
    }
};
