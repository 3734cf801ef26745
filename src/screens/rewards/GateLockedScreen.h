// A gate that the player has reached: what lies behind it, how many stars it takes, and what opens it sooner: three
// friends, or gold. The map opens it.
#pragma once

#include "metagame/catalogue/ObjectivesDef.h"
#include "metagame/friends/FriendRequestObj.h"
#include "metagame/shop/ShopItemData.h"
#include "screens/dialogs/MBScreen.h"
#include "screens/rewards/GateLockedScreenDefinition.h"

class GateLockedScreen : public MBScreen {
public:
    static constexpr std::size_t NUM_FRIEND_REQS = 3;

    void setDefinition(const Ref<KSScreenDef>& definition) override;
    void onNews() override; // it closes when the gate has been opened elsewhere, or opens now by itself

    std::string getTitleText() const override;
    std::string getBodyText() const override;
    std::vector<MenuButton> getButtons() const override;

    int getCurrentStars() const;
    int getNeededStars() const;
    const std::string& getRewardType() const { return mObjectiveDef->mGateReward; }
    std::vector<FriendRequestObj> getFriendReqObjs() const; // first those who have helped
    static Ref<ShopItemData> getUnlockItem();               // none while there is no shop

private:
    void buyUnlock();
    void askFriends();
    void onFriendsAsked(const Value& reply);

    Ref<ObjectivesDef> mObjectiveDef;
};
