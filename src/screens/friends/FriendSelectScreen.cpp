/*
 * Keeps the friends that can be ticked, and works out search results, counts and the ids to send
 * from that one list. initFriendsList() fills it when loading is complete and again whenever the
 * friends change. A search goes through getFriendItemPairs(), which stores its text so that
 * toggleSelectAll() can later tick just those who were found.
 */
#include "screens/friends/FriendSelectScreen.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/services/FacebookUsers.h"
#include "framework/shell/Actions.h"
#include "framework/shell/AppManager.h"
#include "framework/shell/Events.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/friends/SendLivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "screens/friends/FriendSelectScreenView.h"

#include <algorithm>

// The cast is unchecked, so a screen of this kind must be given a FriendSelectScreenView, and not
// call this before it has one.
FriendSelectScreenView& FriendSelectScreen::view() const { return static_cast<FriendSelectScreenView&>(*mView); }

bool FriendSelectScreen::isLoggedIn() { return FacebookUsers::getInstance().isLoggedIn(); }

void FriendSelectScreen::onLoadingComplete()
{
    initFriendsList();
    for (const std::string_view change : {Events::FRIENDS_LIST_LOADED, Events::FACEBOOK_FRIENDS_UPDATED})
        AppManager::getInstance().addEventListener(change, Listener(this, &FriendSelectScreen::onFriendsChanged));
    MBScreen::onLoadingComplete();
}

void FriendSelectScreen::onFriendsChanged()
{
    initFriendsList();
    refreshScreen();
}

// Letters that are typed into the search mean nothing else.
void FriendSelectScreen::handleKeyUp(const KeyboardEvent& event)
{
    if (!view().isSearching())
        MBScreen::handleKeyUp(event);
}

// The friends

void FriendSelectScreen::initFriendsList()
{
    const FacebookUsers& friends = FacebookUsers::getInstance();
    // Only the list of those who don't play yet leaves out the invited, and it looks them up by
    // name.
    const auto& invited = profile().getInvitedFriendsData();
    const std::vector<Ref<FriendItem>> before = std::exchange(mFriendItems, {}); // the open list still ticks these
    for (const FacebookUsers::Friend& each :
         mInstalledFriendsOnly ? friends.getInstalledFriends() : friends.getNonInstalledFriends())
        if (mInstalledFriendsOnly || !invited.has(each.name)) {
            // A friend already known keeps his FriendItem, and with it his tick and the cell that
            // listens to it. A new one starts as mSelectedAll says.
            const auto known = std::ranges::find(before, each.id, [](const auto& item) { return item->getFbid(); });
            mFriendItems.push_back(known == before.end() ? create<FriendItem>(each.id, each.name, mSelectedAll)
                                                         : *known);
        }
}

std::vector<Ref<FriendItem>> FriendSelectScreen::getFriendItems(const std::string& searched) const
{
    std::vector<Ref<FriendItem>> found;
    // An empty text is found in every name, so it gives the whole list.
    std::ranges::copy_if(mFriendItems, std::back_inserter(found),
                         [&](const Ref<FriendItem>& each) { return each->matches(searched); });
    return found;
}

// Who was invited may be asked again some day.
std::string FriendSelectScreen::getEmptyListText() const
{
    // initFriendsList() leaves out the invited, so if there are any, they explain why nobody is
    // left to invite.
    const bool areAllInvited = !mInstalledFriendsOnly && !profile().getInvitedFriendsData().empty();
    return AssetManager::getTextFromId(areAllInvited ? TextIds::MB_INVITES_SENT_POPUP_CONTENT
                                                     : TextIds::MB_INVITE_SCREEN_NO_INVITABLE_FRIENDS);
}

Value::List FriendSelectScreen::getFriendItemPairs(std::string_view searchText)
{
    mSearchStr = searchForm(searchText);
    Value::List pairs;
    // True when the last pair takes no more friends, and at the start, so that the first friend
    // opens a pair. A, B and C become [A, B] and [C].
    bool isFull = true;
    for (const Ref<FriendItem>& each : getFriendItems(mSearchStr)) {
        if (isFull)
            pairs.emplace_back(Value::List{each});
        else
            pairs.back().list()->emplace_back(each);
        isFull = !isFull;
    }
    return pairs;
}

// Ticks

int FriendSelectScreen::getNumSelected() const
{
    // Counts the whole list, so ticks that a search hides at the moment are included.
    return static_cast<int>(std::ranges::count_if(mFriendItems, &FriendItem::isSelected));
}

std::string FriendSelectScreen::getFriendSelectedIds() const
{
    std::string ids;
    // The tick is tested first, so only ticked friends use up room. With room for 2 and A, B and C
    // ticked, the result is "A,B", and C is left out.
    int room = SendLivesController::MAX_FB_REQUESTS;
    for (const Ref<FriendItem>& each : mFriendItems)
        if (each->isSelected() && room-- > 0)
            ids += (ids.empty() ? "" : ",") + each->getFbid();
    return ids;
}

// Ticks those who are found, but clears all.
void FriendSelectScreen::toggleSelectAll(bool selectAll)
{
    // A guest has no list to tick, and mSelectedAll stays as it is.
    if (!isLoggedIn())
        return;
    mSelectedAll = selectAll;
    for (const Ref<FriendItem>& each : selectAll ? getFriendItems(mSearchStr) : mFriendItems)
        each->setSelected(selectAll);
    // The ticks have reached their cells through each FriendItem by now, and this brings the
    // select-all button into line.
    updateToggleSelectAllView();
}

void FriendSelectScreen::updateToggleSelectAllView() { view().updateToggleSelectAllView(); }

void FriendSelectScreen::openFailure()
{
    send(Actions::GOTO_SCREEN_DEFINITION, AppStateManager::getNotice(ScreenData::ID_SEND_LIVES_FAIL));
}
