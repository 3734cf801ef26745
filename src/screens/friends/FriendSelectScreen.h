// Friends to tick, and to send something all at once. What that is, the screens say that derive from it.
#pragma once

#include "screens/dialogs/MBScreen.h"
#include "screens/friends/FriendItem.h"

class FriendSelectScreenView;

class FriendSelectScreen : public MBScreen {
public:
    // Those who play, or else those who may be invited.
    explicit FriendSelectScreen(bool installedFriendsOnly, bool selectedAll = true)
        : mSelectedAll(selectedAll), mInstalledFriendsOnly(installedFriendsOnly)
    {
    }
    void onLoadingComplete() override;
    void handleKeyUp(const KeyboardEvent& event) override;

    // Those whose names hold the text, two in a row. The search stays until the next one.
    Value::List getFriendItemPairs(std::string_view searchText = {});
    std::vector<Ref<FriendItem>> getFriendItems(const std::string& searched = {}) const; // in searchForm()
    int getNumSelected() const;
    std::string getEmptyListText() const;
    static bool isLoggedIn();

    virtual std::string_view getSelectAllId() const = 0;
    bool haveSelectedAll() const { return mSelectedAll; }

protected:
    void onFriendsChanged();
    std::string getFriendSelectedIds() const; // with commas; as many as one request may name
    bool haveFriendsSelected() const { return getNumSelected() > 0; }
    void toggleSelectAll(bool selectAll);
    void invertSelectAll() { toggleSelectAll(!mSelectedAll); }
    void updateToggleSelectAllView();
    static void openFailure(); // nothing was sent

    FriendSelectScreenView& view() const;

    std::vector<Ref<FriendItem>> mFriendItems;
    bool mSelectedAll;
    std::string mSearchStr; // as searchForm() makes it

private:
    void initFriendsList();

    const bool mInstalledFriendsOnly;
};
