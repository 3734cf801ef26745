#include "metagame/profile/DeliveredPurchases.h"

std::vector<DeliveredPurchase> DeliveredPurchases::takeOver(const DeliveredPurchases& loser)
{
    std::vector<DeliveredPurchase> missing;
    for (const auto& [id, purchase] : loser.mById)
        if (DeliveredPurchase& mine = mById[id]; mine.goods.empty() && !purchase.goods.empty())
            missing.push_back(mine = purchase);
    return missing;
}

void DeliveredPurchases::forgetGoods()
{
    for (auto& [id, purchase] : mById)
        purchase = {};
}

Value DeliveredPurchases::toObj() const
{
    Value::Record all;
    for (const auto& [id, purchase] : mById) {
        Value::List entry = {purchase.itemId};
        for (const Good& good : purchase.goods)
            entry.insert(entry.end(), {good.type, good.amount});
        all.emplace_back(id, entry);
    }
    return all;
}

void DeliveredPurchases::fromObj(const Value& obj)
{
    mById.clear();
    if (!obj.record())
        return;
    for (const auto& [id, entry] : *obj.record()) {
        DeliveredPurchase& purchase = mById[id]; // a damaged entry still tells that it was delivered
        purchase.itemId = entry[std::size_t(0)].text();
        for (std::size_t i = 1; !entry[i + 1].isNull(); i += 2)
            purchase.goods.push_back({entry[i].text(), entry[i + 1].integer()});
    }
}
