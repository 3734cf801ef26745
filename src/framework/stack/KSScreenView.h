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
    static constexpr double LARGEST_WIDTH = 576, LARGEST_HEIGHT = 864; // of the box, unless a view says otherwise

    using KSView::KSView;
    void init() override;

    // Builds the box, then from top to bottom what it holds. What is empty keeps its place.
    void initPostLoading() override;
    void continueFrom(const KSView& before) override;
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
    virtual void setCloseBtnPos();                                               // and all else that rides on the box
    void positionObjectsToFinalPosition() override;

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
    Ref<Container> mBg;    // of the box, or none; what is added to it lies beneath the content
    Ref<Container> mFront; // rides on the box in front of its content: a ribbon, a lock
    Ref<Label> mTitleLabel, mBodyLabel, mFooterLabel;
    Ref<Container> mMainSprite; // holds the picture
    Ref<LayoutGroup> mButtonsGroup;
    std::map<std::string, Ref<DisplayObject>> mButtons; // all that the player works with; each is a ButtonId too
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
    // The part that may be long, such as a list, or none. Where the dialog gets too high this one is cut, and scrolls
    // in itself.
    Ref<ScrollContainer> mLongPart;

    // For subclasses to set before the dialog is built. Without a width it is as wide as its content.
    double mBoxWidth = Control::NATURAL, mBoxMaxHeight = LARGEST_HEIGHT;
    double mPaddingHorz = BASIC_BOX_PADDING, mPaddingVert = BASIC_BOX_PADDING;
    double mButtonsGroupHorzGap = GAP_HORZ_BUTTON, mButtonsGroupVertGap = GAP_VERT_BUTTON;
    bool mResizeButtons = true;

private:
    double largestWidth() const;
    void layOut();
    void createButtonsGroup();
    bool isInGroup(const DisplayObject& button) const { return button.parent() == mButtonsGroup.get(); }
    void removeButtonsExcept(const std::vector<std::string>& ids);
    void makeEquallyWide();

    Point mBoxOffset;
};
