#include "metagame/shop/ShopConfigManager.h"

#include "base/Log.h"
#include "base/Text.h"
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/services/StoreIAP.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/Connection.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/Events.h"
#include "framework/utils/KSUtils.h"
#include "metagame/catalogue/ShopItems.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/shop/ShopConfig.h"
#include "metagame/shop/ShopDelivery.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double HOUR = 3600 * 1000;

class ItemsForTheSave : public ShopItems {
public:
    std::vector<Offer> getOffers() const override
    {
        std::vector<Offer> offers;
        for (const auto& [id, item] : ShopConfigManager::getInstance().getShopItemDatas())
            if (item->mType == ShopConfig::ITEM_TYPE_OFFER)
                offers.push_back({id, item->mTimeHrs});
        return offers;
    }
    std::string getType(std::string_view itemId) const override
    {
        return ShopConfigManager::getInstance().getType(itemId);
    }
};

// -- What an offer may ask for before it shows --

std::vector<std::string> split(const std::string& text)
{
    std::vector<std::string> parts(1);
    for (const char sign : text)
        if (sign == '|')
            parts.emplace_back();
        else
            parts.back() += sign;
    return parts;
}

bool isWithin(const Value& range, double value)
{
    const auto limits = split(range.text());
    const auto limit = [&](std::size_t i) { return i < limits.size() ? Value(textNumber(limits[i])).integer() : 0; };
    return limit(0) <= value && value <= limit(1);
}

double countPurchases()
{
    double all = 0;
    for (const auto& [id, count] : profile().getPurchases())
        all += count;
    return all;
}

bool hasFailedOften(const Value& times)
{
    const std::string level = profile().getHighestLevelId();
    return profile().getLevelsSaveData().contains(level) && profile().getNumTimeCompleted(level) == 0
        && profile().getNumAttempts(level) >= times.integer();
}

constexpr struct {
    std::string_view name;
    bool (*holds)(const Value& asked);
} TRIGGERS[] = {
    {"lives", [](const Value& range) { return isWithin(range, LivesController::getInstance().getLivesRemaining()); }},
    {"food", [](const Value& range) { return isWithin(range, profile().getFoodUnits()); }},
    {"level", [](const Value& range) { return isWithin(range, profile().getHighestLevelIndex()); }},
    {"num_purchases", [](const Value& range) { return isWithin(range, countPurchases()); }},
    {"purchase_id",
     [](const Value& ids) {
         return std::ranges::all_of(split(ids.text()), [](const auto& id) { return profile().hasPurchasedItem(id); });
     }},
    {"purchase_ex",
     [](const Value& ids) {
         return std::ranges::none_of(split(ids.text()),
                                     [](const auto& id) { return profile().getPurchases().has(id); });
     }},
    {"num_launches", [](const Value& range) { return isWithin(range, profile().mNumLaunches); }},
    {"fails_current_level", hasFailedOften},
};

// For makers who wonder why it doesn't show.
void traceTimes(const ShopItemData& offer, const OfferProfileData& state)
{
    const auto text = [](double time) { return KSUtils::getTimeFromMillisecs(static_cast<std::int64_t>(time)); };
    const auto ago = [&](std::string_view key) {
        const double time = state.getKeyVal(key);
        return time == 0 ? "no" : text(profile().now() - time) + " ago";
    };
    trace("OFFER:", offer.mId, "started:", ago(OfferProfileData::TIME_STAMP_START_KEY), "of",
          text(offer.mTimeHrs * HOUR), "finished:", ago(OfferProfileData::TIME_STAMP_FINISH_KEY), "of",
          text(offer.mCooldownHrs * HOUR));
}

} // namespace

ShopConfigManager::ShopConfigManager()
    : KSConfigManager(Config::SHOP_CONFIG_NAME, Config::SHOP_CONFIG_SAVE_NAME, ConfigFramework::STORE_URL),
      mAppStoreItemsLoaded(ConfigFramework::isDesktop()) // which has no store
{
}

void ShopConfigManager::init()
{
    KSConfigManager::init();
    ShopItems::use(create<ItemsForTheSave>());
}

void ShopConfigManager::setConfigUrl(const std::string& url)
{
    KSConfigManager::setConfigUrl(url);
    ConfigFramework::STORE_URL = url;
}

void ShopConfigManager::initFromJsonFile()
{
    const Value& table = AssetManager::getDataFromID(Ids::DATA_STORE_JSON_ID);
    if (!table.record())
        trace("SHOP: there is no table");
    addItems(table);
    addItems(mDocument); // it may have been faster
    mDefaultJsonLoaded = true;
}

void ShopConfigManager::onGetConfigComplete(const Value& data, bool fromServer)
{
    if (!data.record())
        return;
    mDocument = data;
    addItems(data);
    if (fromServer)
        dispatchEventWith(Events::SHOP_ITEMS_LOADED_FROM_SERVER);
}

void ShopConfigManager::addItems(const Value& table)
{
    if (!table.record())
        return;
    for (const auto& [id, entry] : *table.record()) {
        if (!entry.record()) // what the document says of itself
            continue;
        Ref<ShopItemData>& item = mShopItemDatas[id];
        if (!item)
            item = create<ShopItemData>(id);
        item->read(entry);
    }
    profile().initOffers();
}

bool ShopConfigManager::isLoaded(bool checkServerLoaded, bool checkNoDataLoaded) const
{
    const bool canSellForMoney = KSConfigManager::isLoaded(true, false) && mAppStoreItemsLoaded;
    return canSellForMoney || (!checkServerLoaded && KSConfigManager::isLoaded(false, checkNoDataLoaded));
}

Ref<ShopItemData> ShopConfigManager::getShopItemById(std::string_view id) const
{
    const auto found = mShopItemDatas.find(id);
    return found == mShopItemDatas.end() ? nullptr : found->second;
}

Ref<ShopItemData> ShopConfigManager::getServerMoreTurnsShopItem() const
{
    return getShopItemById(ShopConfig::MORE_TURNS_ID);
}

std::string ShopConfigManager::getType(std::string_view id) const
{
    const Ref<ShopItemData> item = getShopItemById(id);
    return item ? item->mType : "";
}

// -- Offers --

Ref<ShopItemData> ShopConfigManager::getCurrentActiveOffer(bool isExplained) const
{
    if (!KSUtils::hasConnection() || (!StoreIAP::getInstance().isSupported() && !Config::CHEAT))
        return nullptr; // nobody could buy it
    isExplained = isExplained && Config::CHEAT;
    profile().checkOffersFinished();
    for (const auto& [id, state] : profile().getOfferData()) {
        const Ref<ShopItemData> offer = getShopItemById(id);
        if (!offer || offer->mType != ShopConfig::ITEM_TYPE_OFFER
            || !ShopDelivery::getInstance().isUseful(offer->getGoods()))
            continue;
        if (isExplained)
            traceTimes(*offer, state);
        // A clock that was set back keeps nobody waiting.
        const double finish = state.getKeyVal(OfferProfileData::TIME_STAMP_FINISH_KEY);
        const bool isReady = !state.isFinished() || std::fabs(profile().now() - finish) > offer->mCooldownHrs * HOUR;
        if (Config::CHEAT_SHOW_OFFERS || (isReady && canShowOffer(*offer, isExplained)))
            return offer;
    }
    return nullptr;
}

bool ShopConfigManager::canShowOffer(const ShopItemData& offer, bool isExplained) const
{
    const auto fails = [&](const auto& trigger) {
        const Value& asked = offer.mTriggers[trigger.name];
        const bool hasFailed = !asked.isNull() && !trigger.holds(asked);
        if (hasFailed && isExplained)
            trace("OFFER:", offer.mId, "waits for", trigger.name, asked);
        return hasFailed;
    };
    return std::ranges::count_if(TRIGGERS, fails) == 0; // all of them, for those who read the log
}

bool ShopConfigManager::canShowOfferPopup() const
{
    return !mOfferPopupShown && profile().getOfferScreenShownCount() < ShopConfig::OFFER_SCREEN_POPUP_COUNT
        && KSUtils::hasPassed(ShopConfig::MIN_TIME_DELAY, profile().getOfferScreenLastShownTimestamp(),
                              profile().now());
}

void ShopConfigManager::showOfferPopup()
{
    mOfferPopupShown = true;
    const Ref<ShopItemData> offer = getCurrentActiveOffer();
    if (!offer)
        return;
    constexpr std::string_view ID_OFFER = "OFFER"; // its screen
    sendAction(ID_OFFER, offer);
    sendAction(Actions::SWRVE_OFFER_POPUP_SHOWN, offer);
}
