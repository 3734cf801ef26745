// A button with a label, an icon and a look for each state. It shows the press at once and sends "triggered" when the
// finger leaves it over the button or not far from it. As a toggle it stays selected until the next press.
#pragma once

#include "scene/controls/ButtonPress.h"
#include "scene/controls/Label.h"
#include "scene/controls/Layout.h"

#include <array>

class PushButton : public Control {
public:
    static constexpr auto TRIGGERED = "triggered"; // bubbles
    static constexpr auto CHANGE = "change";       // selected or not any more, by the finger

    enum State { Up, Hover, Down, Disabled, Selected, NUM_STATES };

    // Where label and icon stand. The offsets move them without changing the button's size.
    struct Arrangement {
        Insets padding;
        double gap = 0; // between icon and label
        bool iconOnRight = false;
        Point labelOffset, iconOffset;
        HAlign horizontal = HAlign::Center;
        VAlign vertical = VAlign::Center;
    };

    explicit PushButton(std::string label = {}) : mLabel(create<Label>(std::move(label))) { mSolid = true; }
    void init() override;

    const std::string& label() const { return mLabel->text(); }
    void setLabel(std::string_view text);
    void setLabelFormat(const TextFormat& format) { mLabel->setFormat(format); }
    void setArrangement(const Arrangement& arrangement);
    const Arrangement& arrangement() const { return mArrangement; }

    // Any object that can change its size. A state without a skin borrows that of Up; the button is never smaller than
    // the latter came. The shift moves label and icon along with a face that sinks.
    void setSkin(State state, Ref<DisplayObject> skin, Point shift = {});
    // Any object; a selected button may show another one. None takes it away.
    void setIcon(Ref<DisplayObject> icon, Ref<DisplayObject> selectedIcon = nullptr);

    State state() const { return mState; }
    void setEnabled(bool enabled) override;

    void setToggle(bool toggle) { mToggle = toggle; }
    bool isSelected() const { return mSelected; }
    void setSelected(bool selected); // sends nothing

    // The button itself, never its parts: those change while a finger is on them.
    DisplayObject* hitTest(Point point) override;

protected:
    Point measure() override;
    void arrange() override;
    const Ref<DisplayObject>& shownBackground() const override { return shownSkin().object; }
    void onDispose() override;

private:
    struct Skin {
        Ref<DisplayObject> object;
        Point shift;
    };

    void onTouch(Event& event);
    void onRemoved();
    void trigger();
    void show(State state);
    const Skin& shownSkin() const;
    DisplayObject* shownIcon() const { return (mSelected && mSelectedIcon ? mSelectedIcon : mIcon).get(); }
    Layout rowLayout() const;

    Ref<Label> mLabel;
    Ref<DisplayObject> mIcon, mSelectedIcon;
    std::array<Skin, NUM_STATES> mSkins;
    Arrangement mArrangement;
    std::vector<LayoutItem> mItems; // icon and label as measured last
    State mState = Up;
    ButtonPress mPress;
    bool mToggle = false, mSelected = false;
};
