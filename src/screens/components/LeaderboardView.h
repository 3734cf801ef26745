// The strip of friends and their best scores at the bottom edge of a menu: a row of cards to scroll through. It shows
// the scores that the leaderboards' controller has, now and whenever there are new ones.
#pragma once

#include "scene/controls/Label.h"
#include "scene/controls/LayoutGroup.h"
#include "scene/controls/List.h"

class LeaderboardView : public Container {
public:
    static constexpr std::string_view BTN_ID_LEADERBOARD_FACEBOOK_LOGIN = "BTN_ID_LEADERBOARD_FACEBOOK_LOGIN";
    static constexpr double WIDTH = 576, BG_HEIGHT = 260, LB_LIST_HEIGHT = 140, VERT_PAD = 15, HORZ_PAD = 35;

    void init() override;

    void createLeaderboardEntries(); // from the controller's
    void refreshDescText();
    int getOnscreenHeight() const; // the rest of it lies below the edge

private:
    void createStatus();
    void createList();

    Ref<LayoutGroup> mStatus; // the text in place of the cards, and the way to log in
    Ref<Label> mDescText;
    Ref<DisplayObject> mLoginButton; // or none
    Ref<List> mList;
};
