#include "metagame/shop/ShopConfig.h"

#include "framework/settings/ConfigFramework.h"
#include "metagame/catalogue/ShopItems.h"

namespace {

constexpr Check IDS{[](const Value& value) { return value.record() != nullptr; }};

} // namespace

FIELDS(ShopConfig, Object, Field("OPT_IN_VIDEO_TYPES", &ShopItems::OPT_IN_VIDEO_TYPES),
       FIELD(FOOD_PER_VID_WATCH, Within{0, 100'000}), FIELD(PET_PREMIUM_UNLOCK_IDS_MAP, IDS),
       FIELD(SERVER_TO_ANDROID_STORE_ITEM_IDS, IDS), FIELD(SERVER_TO_IOS_STORE_ITEM_IDS, IDS),
       FIELD(OFFER_SCREEN_POPUP_COUNT, Within{0, 1000}), FIELD(MIN_TIME_DELAY, Within{0, 3.2e10}),
       FIELD_EACH(FOOD_ITEM_IDS, GOLD_ITEM_IDS))

namespace {

constexpr std::string_view FOR_MONEY[] = {"gold1", "gold2", "gold3", "gold4", "gold5", "offer1", "offer2", "offer3"};
constexpr std::string_view FOR_GOLD[] = {"food1",       "food2",        "food3",       "food4",
                                         "life_refill", "life_slot",    "life_vid",    "more_turns",
                                         "gate_unlock", "pet_6_unlock", "pet_7_unlock"};

std::string withPackage(std::string_view itemId) { return "com.kestrune.mossbud." + std::string(itemId); }

Value storeIds(bool packageForAll)
{
    Value::Record ids;
    for (const std::string_view id : FOR_MONEY)
        ids.emplace_back(id, withPackage(id));
    for (const std::string_view id : FOR_GOLD)
        ids.emplace_back(id, packageForAll ? withPackage(id) : std::string(id));
    return ids;
}

} // namespace

Value ShopConfig::SERVER_TO_ANDROID_STORE_ITEM_IDS = storeIds(false);
Value ShopConfig::SERVER_TO_IOS_STORE_ITEM_IDS = storeIds(true);

std::string ShopConfig::getAppStoreId(std::string_view itemId)
{
    if (ConfigFramework::isAndroid())
        return SERVER_TO_ANDROID_STORE_ITEM_IDS[itemId].text();
    if (ConfigFramework::isIos())
        return SERVER_TO_IOS_STORE_ITEM_IDS[itemId].text();
    return std::string(itemId);
}
