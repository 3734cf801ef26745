// What the save keeps of purchases with money. Everything rests on one rule: an entry and its goods are always written
// together. So each copy of the save tells for itself what it holds, whichever copy wins and whatever dies.
#pragma once

#include "metagame/profile/Goods.h"
#include "metagame/profile/ISaveable.h"

#include <map>

// The goods stand here as they were paid for: when copies meet, the shop's table may have changed or not be there yet.
struct DeliveredPurchase {
    std::string itemId;
    Goods goods; // none: given to another player, who used this device before
};

// By the store's order id. Entries stay for good: another copy may still hold the same purchase.
class DeliveredPurchases : public ISaveable {
public:
    bool has(std::string_view id) const { return mById.contains(id); }
    void add(const std::string& id, DeliveredPurchase purchase) { mById[id] = std::move(purchase); }

    // For the copy that won. Returns what only the loser held: give it to the player before the next save.
    [[nodiscard]] std::vector<DeliveredPurchase> takeOver(const DeliveredPurchases& loser);
    // Another player logs in on this device: what the store still reports of the old ones gives him nothing.
    void forgetGoods();

    const auto& all() const { return mById; }

    // A list for each: item, then type and amount of each of its goods.
    Value toObj() const override;
    void fromObj(const Value& obj) override;

private:
    std::map<std::string, DeliveredPurchase, std::less<>> mById;
};
