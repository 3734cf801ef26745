// Asks the player to like the game's pages at Facebook, and pays for each.
#pragma once

#include "metagame/friends/FBLikeItemData.h"
#include "screens/dialogs/MBScreen.h"

class FBLikeScreen : public MBScreen {
public:
    static constexpr std::string_view BTN_ID_FB_LIKE_CLOSE = "BTN_ID_FB_LIKE_CLOSE";

    void onLoadingComplete() override;
    void onNews() override; // another device may have liked one; it closes after the last

    int getMainImgId() const override;
    std::string getTitleText() const override;
    std::string getBodyText() const override;
    std::vector<MenuButton> getButtons() const override;

    static Ref<FBLikeItemData> getFBLikeItemDataFromBtnId(std::string_view buttonId); // or none

private:
    void like(const Ref<FBLikeItemData>& page);
    void close();
};
