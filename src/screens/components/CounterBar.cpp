/*
 * Builds a bar from an inset, a text, an icon and an add button, added in that order so that icon
 * and button lie over the inset's two ends. Subclasses supply the style, the text and the way to
 * the shop. init() has to run before update(), which compares the text with the label made there.
 */
#include "screens/components/CounterBar.h"

#include "framework/assets/AssetManager.h"
#include "screens/components/ControlButtonFactory.h"
#include "screens/components/ControlLabelFactory.h"

namespace {

constexpr double INSET_HEIGHT = 40;
constexpr double INSET_START = 26; // the icon covers it up to there and a little more
constexpr double TEXT_START = 56;
constexpr double LEAST_SCALE = 0.4; // room for all that a purse can hold
constexpr double ADD_BUTTON_SIZE = 42;

} // namespace

void CounterBar::init()
{
    const double middle = HEIGHT / 2;
    const double buttonStart = mStyle.width - ADD_BUTTON_SIZE;

    mInset = addChild(AssetManager::getScale9Images(Ids::IMG_ALWAYS_LOADED_HUD_TAB_ID));
    mInset->setPosition(INSET_START, middle - INSET_HEIGHT / 2);
    // The inset ends under the middle of the button. A bar 185 wide gives 185 - 26 - 21 = 138, so
    // the inset runs from 26 to 164 and the button from 143 to 185.
    mInset->setWidth(mStyle.width - INSET_START - ADD_BUTTON_SIZE / 2);
    mInset->setHeight(INSET_HEIGHT);
    mInset->color = INSET_COLOR;

    mText = addChild(ControlLabelFactory::createBodyLabel(text(), HAlign::Center));
    mText->setWidth(buttonStart - TEXT_START);
    mText->setFit(1, LEAST_SCALE);
    mText->validate();
    mText->setPosition(TEXT_START, middle - mText->height() / 2);

    mIcon = addChild(AssetManager::getImageByID(mStyle.icon));
    // One factor for both directions, taken from the longer side, keeps the icon's proportions and
    // stops either side from exceeding iconSize.
    mIcon->setScale(mStyle.iconSize / std::max(mIcon->width(), mIcon->height()));
    mIcon->setPosition(0, middle - mIcon->height() / 2);

    mAddButton = addChild(ControlButtonFactory::createImgButton(
        std::string(mStyle.addButton), Ids::IMG_ALWAYS_LOADED_BTN_ADD_UP_ID, Ids::IMG_ALWAYS_LOADED_BTN_ADD_DOWN_ID));
    mAddButton->validate();
    mAddButton->setScale(ADD_BUTTON_SIZE / mAddButton->height());
    mAddButton->setPosition(buttonStart, middle - ADD_BUTTON_SIZE / 2);

    mSolid = true;
    if (mOpensShop)
        addEventListener(TouchEvent::TOUCH, Listener(this, &CounterBar::onTouch));
}

bool CounterBar::show(Label& label, const std::string& text)
{
    // An unchanged text leaves the label alone, and the result tells update() whether anything is
    // new.
    if (label.text() == text)
        return false;
    label.setText(text);
    return true;
}

void CounterBar::onTouch(Event& event)
{
    // A finger that slides off before it lifts, or a cancelled touch, opens nothing.
    const Touch* ended = static_cast<TouchEvent&>(event).touch(this, TouchPhase::Ended);
    if (ended && !ended->cancelled && hitTest(ended->location(this)))
        openShop();
}
