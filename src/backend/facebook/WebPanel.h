// Lies over the game while the player is at a page of the web: it takes the touches, says where to go on, and a button
// in its corner gives up.
#pragma once

#include "scene/Container.h"

class WebPanel : public Container {
public:
    explicit WebPanel(Callback<> onClose) : mOnClose(std::move(onClose)) {}
    void init() override;

private:
    void onTouch(Event& event);

    const Callback<> mOnClose;
    Ref<Container> mCloseButton;
};
