/*
 * Lays out the offer of a log-in: the base class's body, then a panel with the list, then buttons
 * in three styles. makeButton() picks the style by the button's id and by whether the player has
 * logged in with Facebook before. The gold is shown only to those who have not.
 */
#include "screens/friends/FBBonusScreenView.h"

#include "configs/Config.h"
#include "configs/LoadGroups.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "framework/graphics/KSImageLoader.h"
#include "framework/utils/KSString.h"
#include "screens/components/ControlButtonFactory.h"
#include "screens/components/ControlLabelFactory.h"
#include "screens/components/ShopButton.h"
#include "screens/friends/FBBonusScreen.h"

namespace {

constexpr double BOX_WIDTH = 600, BOX_PAD = 35, PARTS_GAP = 10, PAD = 12, LOGIN_BUTTON_WIDTH = 200;

}

FBBonusScreenView::FBBonusScreenView(KSScreen& screen) : MBScreenView(screen)
{
    mBoxWidth = BOX_WIDTH;
    mPaddingHorz = BOX_PAD;
    mResizeButtons = false;
}

void FBBonusScreenView::addGroup()
{
    MBScreenView::addGroup();
    // This is a local copy, so the new gap counts only once setLayout() has handed it back.
    Layout layout = mMainSpriteScrollContainer->layout();
    layout.gap = PARTS_GAP;
    mMainSpriteScrollContainer->setLayout(layout);
}

void FBBonusScreenView::initPreLoading(AssetLoaderBulk& loader)
{
    MBScreenView::initPreLoading(loader);
    // The log-in button may be a ShopButton, so the shop's assets are loaded along with the
    // dialog's own.
    LoadGroups::loadShop(loader);
}

void FBBonusScreenView::createBody()
{
    MBScreenView::createBody();
    const Ref<LayoutGroup> panel = mMainSpriteScrollContainer->addChild(
        makePanel({.kind = Layout::Column, .padding = Insets::even(PAD), .horizontal = HAlign::Center}));
    // The label gets 24 less than the content width, for the panel's padding of 12 on either side.
    // The cast throws unless the screen is an FBBonusScreen, so this view can serve no other.
    panel->addChild(ControlLabelFactory::createBodyLabel(dynamic_cast<FBBonusScreen&>(mSceneScreen).getListText(),
                                                         HAlign::Center, contentWidth() - 2 * PAD));
}

Ref<DisplayObject> FBBonusScreenView::makeButton(const std::string& buttonId, const std::string& text) const
{
    if (buttonId == FBBonusScreen::BTN_ID_FB_BONUS_NO)
        return ControlButtonFactory::createNegativeButton(buttonId, text);
    // From here on the button is the one that logs in, as the refusal has returned above.
    if (FBBonusScreen::havePrevLoggedInWithFB())
        return ControlButtonFactory::createFacebookButton(buttonId, text);
    return create<ShopButton>(
        buttonId,
        ShopButton::Content{.icon = create<KSImageLoader>("", Config::FB_LOGIN_GOLD_IMG_KEY),
                            .text = KSString::format(AssetManager::getTextFromId(TextIds::MB_FB_BONUS_CONNECT_BTN),
                                                     Config::FB_LOGIN_GOLD_AMOUNT),
                            .buttonText = text,
                            .buttonIcon = Ids::IMG_ALWAYS_LOADED_FACEBOOK_ICON_ID,
                            .buttonWidth = LOGIN_BUTTON_WIDTH,
                            .isFacebook = true});
}
