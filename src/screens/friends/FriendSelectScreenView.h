// A dialog with friends to tick: a search, the list, and below it a box that ticks all of them.
#pragma once

#include "screens/dialogs/MBScreenView.h"
#include "screens/friends/FriendSelectScreen.h"

class FriendSelectScreenView : public MBScreenView {
public:
    static constexpr std::string_view SEARCH_ID = "FRIEND_SEARCH";

    explicit FriendSelectScreenView(KSScreen& screen);

    void initPostLoading() override;
    void continueFrom(const KSView& before) override;
    void addGroup() override;
    void createMainImg() override;
    void createBody() override;
    void refreshButton(const std::string& buttonId) override;

    void populateFriendsList();
    virtual void updateToggleSelectAllView(); // after changes of the ticks or the friends
    bool isSearching() const { return mSearch && mSearch->hasFocus(); }
    List& list() const { return *mList; }

protected:
    Ref<DisplayObject> makeButton(const std::string& buttonId, const std::string& text) const override;
    void createSearchBar();
    void createFriendsList();
    void checkToAddEmptyFriendsListText();
    virtual void onFriendItemSelected(Event& event);

    FriendSelectScreen& mPicker;

private:
    void showPlaceholder() { mPlaceholder->visible = mSearch->text().empty() && !mSearch->hasFocus(); }
    void endSearch() { mSearch->setFocus(false); }

    Ref<KSTextInput> mSearch; // none for who isn't logged in, as the next
    Ref<Label> mPlaceholder;
    Ref<List> mList;
};
