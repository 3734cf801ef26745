#include "metagame/shop/ShopDelivery.h"

#include "metagame/currencies/CurrencyController.h"
#include "metagame/currencies/GoldController.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"
#include "metagame/shop/ShopConfig.h"
#include "metagame/shop/ShopConfigManager.h"

#include <algorithm>

namespace {

constexpr int MOST = std::numeric_limits<int>::max();

ShopDelivery::Kind pet(const std::string& family)
{
    return {[family] { return PetController::getInstance().isPetFamilyLocked(family) ? 1 : 0; },
            [family](int, bool) { PetController::getInstance().unlockPetFamily(family); }};
}

// A gate in front of which the player stands, unless it is paid for.
int roomForGate()
{
    const std::string gate = levels().getCurrentGateId();
    return levels().getHighestLevelOrGateId() == gate && profile().getSave().mGatePaid != gate ? 1 : 0;
}

} // namespace

void ShopDelivery::init()
{
    mKinds = {
        {"lives",
         {[] { return lives().getMaxLives() - lives().getLivesRemaining(); },
          [](int amount, bool sendSwrveEvents) { lives().buyLives(amount, sendSwrveEvents); }, true}},
        {"lives_slot",
         {[] { return lives().haveMaxLifeSlots() ? 0 : 1; },
          [](int, bool sendSwrveEvents) { lives().buyLifeSlot(sendSwrveEvents); }}},
        // The map opens it: see GameSave.
        {std::string(ShopConfig::GATE_UNLOCK_ID),
         {roomForGate,
          [](int, bool) { profile().change([](GameSave& save) { save.mGatePaid = levels().getCurrentGateId(); }); }}},
    };
    for (const Currency* currency : Currency::all())
        mKinds[std::string(currency->name)] = {
            [currency] { return MOST - std::max(profile().getUnits(*currency), 0); },
            [currency](int amount, bool) { CurrencyController::pay(currency->name, amount); }, true};
    for (const auto& [family, itemId] : *ShopConfig::PET_PREMIUM_UNLOCK_IDS_MAP.record())
        mKinds[itemId.text()] = pet(family);
    profile().sBuyAgain = [](const std::string& itemId) { return getInstance().sellAgain(itemId); };
}

Goods ShopDelivery::getGoodsNow(const ShopItemData& item) const
{
    return ::getGoodsNow(item.getGoods(), [this](const Good& good) { return getRoom(good); });
}

Goods ShopDelivery::getPaidGoodsNow(const Goods& goods) const
{
    return ::getGoodsNow(
        goods, [this](const Good& good) { return getRoom(good); }, getPriceInGold);
}

bool ShopDelivery::isUseful(const Goods& goods) const
{
    return !goods.empty() && std::ranges::all_of(goods, [this](const Good& good) {
        const auto kind = mKinds.find(good.type);
        return kind != mKinds.end() && good.amount > 0 && (kind->second.comesBack || kind->second.getRoom() > 0);
    });
}

bool ShopDelivery::isForGold(const ShopItemData& item) const
{
    const Goods goods = getGoodsNow(item);
    return item.mPriceInHardCurrency > 0 && !goods.empty()
        && std::ranges::none_of(goods, [](const Good& good) { return good.type == "gold"; });
}

void ShopDelivery::sellForGold(const ShopItemData& item, bool sendSwrveEvents) const
{
    deliver(getGoodsNow(item), sendSwrveEvents);
    GoldController::getInstance().setGoldUnits(-item.mPriceInHardCurrency, true);
    profile().incPurchases(item.mId, 1, false);
}

// When copies of the save meet. Gates come with the road, and turns are over.
bool ShopDelivery::sellAgain(const std::string& itemId) const
{
    const Ref<ShopItemData> item = ShopConfigManager::getInstance().getShopItemById(itemId);
    if (!item || item->mType == ShopConfig::ITEM_TYPE_DEFAULT || !isForGold(*item)
        || profile().getGold() < item->mPriceInHardCurrency)
        return false;
    sellForGold(*item, false);
    return true;
}

void ShopDelivery::deliver(const Goods& goods, bool sendSwrveEvents) const
{
    for (const Good& good : goods)
        mKinds.at(good.type).give(good.amount, sendSwrveEvents);
}

int ShopDelivery::getRoom(const Good& good) const
{
    const auto kind = mKinds.find(good.type);
    return kind == mKinds.end() ? 0 : kind->second.getRoom();
}

int ShopDelivery::getPriceInGold(const Good& good)
{
    for (const auto& [id, item] : ShopConfigManager::getInstance().getShopItemDatas())
        if (const Goods goods = item->getGoods(); goods.size() == 1 && goods.front().type == good.type)
            return item->mPriceInHardCurrency;
    return 0;
}
