// A friend to choose, ticked or not.
#pragma once

#include "base/Callback.h"
#include "base/Text.h"

// Holds a friend's id, name and tick, and calls its one listener at every setSelected(), even if
// the tick stays as it was. matches() compares with the name's searchForm(), so its argument must
// have been through searchForm() too.
class FriendItem : public Object {
public:
    FriendItem(std::string fbid, std::string name, bool selected)
        : mFbid(std::move(fbid)), mNameStr(std::move(name)), mSearchForm(searchForm(mNameStr)), mSelected(selected)
    {
    }

    const std::string& getFbid() const { return mFbid; }
    const std::string& getName() const { return mNameStr; }
    bool matches(const std::string& searched) const { return mSearchForm.find(searched) != std::string::npos; }

    bool isSelected() const { return mSelected; }
    void setSelected(bool selected)
    {
        mSelected = selected;
        mOnSelected(selected);
    }
    // Whoever shows the friend hears whether he is ticked.
    void setFriendItemView(Callback<bool> onSelected) { mOnSelected = std::move(onSelected); }

private:
    // mSearchForm is made from mNameStr, so it has to be declared after it.
    const std::string mFbid, mNameStr, mSearchForm;
    bool mSelected;
    Callback<bool> mOnSelected;
};
