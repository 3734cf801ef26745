// What the counters of the top bar have in common: an icon on the edge of an inset, the text in it, a button to add
// more. A touch anywhere on it leads to the shop; one that isn't touchable only shows how its button sinks.
#pragma once

#include "scene/Image.h"
#include "scene/TouchEvent.h"
#include "scene/controls/Label.h"
#include "scene/controls/PushButton.h"

class CounterBar : public Control {
public:
    static constexpr double HEIGHT = 58;

    void init() override;

    // Whether a text has changed.
    virtual bool update() { return show(*mText, text()); }

    const Ref<Image>& icon() const { return mIcon; } // rewards fly to it

protected:
    struct Style {
        int icon;
        double iconSize, width;
        std::string_view addButton; // its id
    };
    CounterBar(const Style& style, bool touchable) : mStyle(style), mOpensShop(touchable) {}

    virtual std::string text() const = 0;
    virtual void openShop() = 0;

    static bool show(Label& label, const std::string& text);
    Point measure() override { return {mStyle.width, HEIGHT}; }

    static constexpr std::uint32_t INSET_COLOR = 0xAA6EDA;

    Ref<Image> mInset, mIcon;
    Ref<PushButton> mAddButton;

private:
    void onTouch(Event& event);

    const Style mStyle;
    const bool mOpensShop;
    Ref<Label> mText;
};
