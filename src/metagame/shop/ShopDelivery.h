// What the shop's goods are to the player at this moment, and how he gets them.
#pragma once

#include "base/Singleton.h"
#include "metagame/shop/ShopItemData.h"

#include <map>

class ShopDelivery : public Object, public Singleton<ShopDelivery> {
public:
    void init() override;

    // What the item would give him now. Rows, and each press, ask it: when that is nothing, nothing is sold.
    Goods getGoodsNow(const ShopItemData& item) const;
    // For what is paid with money already: a good that he has no use for any more comes as its price in gold.
    Goods getPaidGoodsNow(const Goods& goods) const;
    // Whether there can be a use for each of the goods, if not now then later.
    bool isUseful(const Goods& goods) const;

    // Whether the item is sold for gold and of use now, and the sale: goods, price and count are one change of the save.
    bool isForGold(const ShopItemData& item) const;
    void sellForGold(const ShopItemData& item, bool sendSwrveEvents = true) const;

    // In memory, and on their way to the disk by the end of the frame.
    void deliver(const Goods& goods, bool sendSwrveEvents = true) const;

    struct Kind {
        std::function<int()> getRoom; // how many he can use now
        std::function<void(int amount, bool sendSwrveEvents)> give;
        bool comesBack = false; // there can be room again once there is none
    };
    // By their types. Goods that only a screen can give are added by whoever knows it.
    std::map<std::string, Kind, std::less<>> mKinds;

private:
    bool sellAgain(const std::string& itemId) const;
    int getRoom(const Good& good) const;
    static int getPriceInGold(const Good& good);
};
