/*
 * Offers a button for each page still to like, pays when one is pressed and closes after the last.
 * getButtons() ties each button to its page, and like() notes the page, pays for it and opens its
 * address. The pages come from FBLikeConfigManager at each call, so the screen keeps no list that
 * could grow stale.
 */
#include "screens/friends/FBLikeScreen.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "framework/shell/Actions.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/currencies/CurrencyController.h"
#include "metagame/friends/FBLikeConfigManager.h"
#include "metagame/profile/ProfileMossbud.h"

#include <algorithm>

namespace {

FBLikeConfigManager& pages() { return FBLikeConfigManager::getInstance(); }

} // namespace

void FBLikeScreen::onLoadingComplete()
{
    MBScreen::onLoadingComplete();
    send(Actions::SWRVE_FB_LIKE_POPUP_SHOWN);
}

void FBLikeScreen::onNews()
{
    if (pages().haveLikedAllFBPages())
        AppStateManager::getInstance().popScreen(ScreenData::ID_FB_LIKE);
    else
        refreshScreen();
}

int FBLikeScreen::getMainImgId() const { return Ids::IMG_SCREEN_RATE_CHARACTERS_ID; }
std::string FBLikeScreen::getTitleText() const { return AssetManager::getTextFromId(TextIds::MB_LIMITED_OFFER); }
std::string FBLikeScreen::getBodyText() const { return AssetManager::getTextFromId(TextIds::MB_FB_LIKE_BODY); }

std::vector<MenuButton> FBLikeScreen::getButtons() const
{
    std::vector<MenuButton> buttons = {{BTN_ID_FB_LIKE_CLOSE, -1, &FBLikeScreen::close}};
    for (const Ref<FBLikeItemData>& page : pages().getItemsToLike()) {
        MenuButton row{page->mButtonId, TextIds::MB_LIKE, &FBLikeScreen::close};
        // Replaces the close() that the row was made with, since like() needs to know its page.
        // The lambda shares ownership of the page, which therefore lives as long as the button's
        // action does.
        row.press.run = [page](MBScreen& screen) { static_cast<FBLikeScreen&>(screen).like(page); };
        buttons.push_back(row);
    }
    return buttons;
}

// An id that belongs to no page, such as that of the close button, gives null. FBLikeScreenView
// tells page rows from plain buttons by this.
Ref<FBLikeItemData> FBLikeScreen::getFBLikeItemDataFromBtnId(std::string_view buttonId)
{
    for (const Ref<FBLikeItemData>& page : pages().getItemsToLike())
        if (page->mButtonId == buttonId)
            return page;
    return nullptr;
}

// Nobody tells whether he likes it there.
void FBLikeScreen::like(const Ref<FBLikeItemData>& page)
{
    const std::string address = page->getPageUrl();
    // Noted before haveLikedAllFBPages() is asked below, so that this page counts in the answer.
    profile().addLikedFBPage(page->mId);
    send(Actions::SWRVE_FB_LIKE_POPUP_ACCEPTED, page);
    CurrencyController::payReward(page->mType, page->mAmount, page->mId);
    send(Actions::PUSH_TO_STORE, address);
    // While pages are left, only the buttons are refreshed. After the last one the screen leaves
    // as close() does, but without the event for a dismissal.
    if (!pages().haveLikedAllFBPages())
        return mView->refreshButtons();
    pages().setFBLikeShown();
    send(Actions::GOTO_PREVIOUS_POP_CURRENT);
}

void FBLikeScreen::close()
{
    pages().setFBLikeShown();
    send(Actions::SWRVE_FB_LIKE_POPUP_DISMISSED);
    send(Actions::GOTO_PREVIOUS_POP_CURRENT);
}
