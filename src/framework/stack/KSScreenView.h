// The standard dialog: a box in the middle of the canvas with a title, a picture, two texts and a group of buttons, all
// as its screen tells them, over a darkened backdrop. A close button may ride on its corner.
#pragma once

#include "framework/graphics/KSButton.h"
#include "framework/graphics/KSControlButton.h"
#include "framework/stack/KSView.h"
#include "scene/controls/ScrollContainer.h"

#include <map>

class KSScreenView : public KSView {
public:
    static constexpr double BODY_TEXT_WIDTH = 500; // longer lines wrap
    static constexpr double GAP_VERT_BUTTON = 0;
    static constexpr double GAP_HORZ_BUTTON = 10;
    static constexpr double GAP_MAIN_CONTAINTER = 10; // between the parts of the box
    static constexpr double BASIC_BOX_PADDING = 30;

    using KSView::KSView;
    void init() override;

    // Builds the box, then from top to bottom what it holds. What is empty keeps its place.
    void initPostLoading() override;
    virtual void initBg() {} // sets mBg
    virtual void addGroup(); // the empty box
    virtual void createTitle();
    virtual void createMainImg();
    virtual void createBody();
    virtual void createFooter();
    virtual void createButtons(bool resize = true); // all as wide as the widest, if they shall
    virtual void createButton(const std::string& buttonId, Container& parent);
    virtual void createButtonNegative(const std::string& buttonId, Container& parent);
    virtual void createCloseButton();
    virtual void positionMainContainter(double offsetX = 0, double offsetY = 0); // from the canvas's middle
    virtual void setCloseBtnPos();

    // Later changes of the content. The box keeps its place.
    virtual void updateBodyText();
    virtual void updateButtonText(const std::string& buttonId, const std::string& text);
    void refreshButtons() override; // asks the screen anew; what stays is the same object in the same place
    virtual void refreshButton(const std::string& buttonId); // its text, and whether it can be pressed
    virtual void removeAllButtons();

    virtual double getButtonWidth(const std::string& buttonId) const; // 0 for a button that isn't there
    void setButtonStates(bool enabled) override;
    CalloutTarget getCalloutTarget(std::string_view targetId, int cell) override;

    Ref<ScrollContainer> mMainSpriteScrollContainer; // the box
    Ref<DisplayObject> mBg;                          // of the box, or none
    Ref<Label> mTitleLabel, mBodyLabel, mFooterLabel;
    Ref<Container> mMainSprite; // holds the picture
    Ref<LayoutGroup> mButtonsGroup;
    std::map<std::string, Ref<DisplayObject>> mButtons; // each a ButtonId too
    Ref<KSButton> mCloseBtn;                            // or none

protected:
    // The look of the parts is the game's. Views that want another control for one of their ids make it here.
    virtual Ref<Label> makeTitleLabel(const std::string& text) const = 0;
    virtual Ref<Label> makeBodyLabel(const std::string& text, double wrapWidth) const = 0;
    virtual Ref<DisplayObject> makeButton(const std::string& buttonId, const std::string& text) const = 0;
    virtual Ref<DisplayObject> makeNegativeButton(const std::string& buttonId, const std::string& text) const = 0;
    // Gives any control with an id its place, here or elsewhere in the view. The screen hears its presses.
    void place(const Ref<DisplayObject>& button, Container& parent);

    double contentWidth() const; // the most that the box has room for

    // For subclasses to set before the dialog is built.
    double mPaddingHorz = BASIC_BOX_PADDING, mPaddingVert = BASIC_BOX_PADDING;
    double mButtonsGroupHorzGap = GAP_HORZ_BUTTON, mButtonsGroupVertGap = GAP_VERT_BUTTON;
    bool mResizeButtons = true;

private:
    void createButtonsGroup();
    bool isInGroup(const DisplayObject& button) const { return button.parent() == mButtonsGroup.get(); }
    void removeButtonsExcept(const std::vector<std::string>& ids);
    void makeEquallyWide();
};
