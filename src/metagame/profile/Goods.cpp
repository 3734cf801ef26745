#include "metagame/profile/Goods.h"

#include <algorithm>

Goods getGoodsNow(const Goods& goods, const std::function<int(const Good&)>& hasUseFor,
                  const std::function<int(const Good&)>& priceInGold)
{
    Goods now;
    for (const Good& good : goods)
        if (const int amount = std::min(good.amount, hasUseFor(good)); amount > 0)
            now.push_back({good.type, amount});
        else if (good.amount > 0 && priceInGold)
            now.push_back({"gold", priceInGold(good)});
    return now;
}
