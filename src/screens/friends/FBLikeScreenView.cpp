/*
 * Draws each page's button as a shop row with the page's picture and description, and other
 * buttons as the base class does. makeButton() tells them apart by asking FBLikeScreen which page
 * a button's id belongs to.
 */
#include "screens/friends/FBLikeScreenView.h"

#include "configs/LoadGroups.h"
#include "framework/assets/Ids.h"
#include "screens/components/ShopButton.h"
#include "screens/friends/FBLikeScreen.h"

FBLikeScreenView::FBLikeScreenView(KSScreen& screen) : MBScreenView(screen)
{
    mBoxWidth = 600;
    mResizeButtons = false;
}

void FBLikeScreenView::initPreLoading(AssetLoaderBulk& loader)
{
    MBScreenView::initPreLoading(loader);
    LoadGroups::loadShop(loader);
    LoadGroups::loadRateGame(loader);
}

Ref<DisplayObject> FBLikeScreenView::makeButton(const std::string& buttonId, const std::string& text) const
{
    // Only an id and a text arrive here, so the page has to be looked up again for its picture and
    // description.
    const Ref<FBLikeItemData> page = FBLikeScreen::getFBLikeItemDataFromBtnId(buttonId);
    if (!page)
        return MBScreenView::makeButton(buttonId, text);
    return create<ShopButton>(buttonId,
                              ShopButton::Content{.icon = page->getImg(),
                                                  .text = page->mDesc,
                                                  .buttonText = text,
                                                  .buttonIcon = Ids::IMG_ALWAYS_LOADED_FACEBOOK_ICON_ID,
                                                  .isFacebook = true});
}
