// A row of the shop: what there is, perhaps with a badge, and a button to get it. Only the button reacts to touches;
// its press counts as the row's.
#pragma once

#include "framework/graphics/KSControlButton.h"

class ShopButton : public KSRow {
public:
    static constexpr double WIDTH = 516, HEIGHT = 120, BTN_WIDTH = 180;
    static constexpr int NO_ICON = -1;

    struct Content {
        Ref<DisplayObject> icon;
        std::string text;       // in up to two lines
        std::string buttonText; // mostly a price
        std::string discount;   // on the badge; empty: none
        int buttonIcon = NO_ICON;
        double width = WIDTH, buttonWidth = BTN_WIDTH;
        bool isFacebook = false; // the button is blue
    };
    ShopButton(const std::string& id, Content content);
    void init() override;

    void setEnabled(bool enabled) override; // the button alone looks so
    void setLabel(std::string_view text) override { mButton->setLabel(text); }
    const std::string& label() const { return mButton->label(); }

private:
    void addBadge();

    const Content mContent;
    Ref<KSControlButton> mButton;
};
