/*
 * Lays out the credits: a scrolling column for the text, and two small buttons that open the way
 * to the diagnostics. One is fully transparent and stays on the dialog's frame; the other is added
 * to the view by addOtherButton() and taken away by a timer.
 */
#include "screens/options/CreditsScreenView.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/settings/GameSettings.h"
#include "framework/stack/KSScreen.h"
#include "screens/options/CreditsScreen.h"

namespace {

constexpr double HIDDEN_BUTTON_SIZE = 40;

}

void CreditsScreenView::createBody()
{
    mLongPart = mMainSpriteScrollContainer->addChild(create<ScrollContainer>(Layout{.kind = Layout::Column}));
    mBodyLabel = mLongPart->addChild(makeBodyLabel(mSceneScreen.getBodyText(), contentWidth()));
}

Ref<KSButton> CreditsScreenView::makeHiddenButton(std::string_view id, double alpha) const
{
    const auto button =
        create<KSButton>(std::string(id), AssetManager::getTextureByID(Ids::IMG_ALWAYS_LOADED_ROUNDED_RECT_ID));
    button->setWidth(HIDDEN_BUTTON_SIZE);
    button->setHeight(HIDDEN_BUTTON_SIZE);
    button->alpha = alpha;
    return button;
}

void CreditsScreenView::createButton(const std::string& buttonId, Container&)
{
    // The parent is ignored: the button goes to mFront, so it doesn't scroll with the text.
    place(makeHiddenButton(buttonId, 0), *mFront);
}

// The hidden button lies on the frame beneath the text.
void CreditsScreenView::setCloseBtnPos()
{
    MBScreenView::setCloseBtnPos();
    const ScrollContainer& box = *mMainSpriteScrollContainer;
    // The button may not have been made, so it is looked up. In a box 500 wide and 300 high it
    // lies at 230, 260.
    if (const auto hidden = mButtons.find(std::string(CreditsScreen::BTN_ID_CREDITS_INFO_BTN));
        hidden != mButtons.end())
        hidden->second->setPosition((box.width() - HIDDEN_BUTTON_SIZE) / 2, box.height() - HIDDEN_BUTTON_SIZE);
}

void CreditsScreenView::addOtherButton()
{
    constexpr double ALPHA = 0.1, MILLISECONDS = 1000;
    // A second press would otherwise leave the earlier button on the view with nothing pointing to
    // it.
    removeOtherButton();
    mOtherButton = makeHiddenButton(CreditsScreen::BTN_ID_CREDITS_INFO_SHOW, ALPHA);
    place(mOtherButton, *this);
    // The stage's offsets are taken off to reach the window's corner: with a width of 800 and an
    // offset of 20, x is 740.
    mOtherButton->setPosition(GameSettings::sGameWidthScreen - GameSettings::sStageOffsetX - HIDDEN_BUTTON_SIZE,
                              -GameSettings::sStageOffsetY);
    mSceneScreen.setTimer(Callback<>(this, &CreditsScreenView::removeOtherButton), MILLISECONDS);
}

void CreditsScreenView::removeOtherButton()
{
    if (!mOtherButton)
        return;
    // The entry goes first, while the button can still be asked for its id.
    mButtons.erase(mOtherButton->getId());
    std::exchange(mOtherButton, nullptr)->removeFromParent(true);
}
