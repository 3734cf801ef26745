// The ids and types of the shop's items, and the settings of shop and offers.
#pragma once

#include "base/Field.h"

#include <map>

class ShopConfig : public Object {
public:
    // What an item, or a part of an offer, is.
    static constexpr std::string_view ITEM_TYPE_DEFAULT = "default";
    static constexpr std::string_view ITEM_TYPE_FOOD = "food";
    static constexpr std::string_view ITEM_TYPE_LIVES = "lives";
    static constexpr std::string_view ITEM_TYPE_LIVES_SLOT = "lives_slot";
    static constexpr std::string_view ITEM_TYPE_GOLD = "gold";
    static constexpr std::string_view ITEM_TYPE_OFFER = "offer";

    // Items that the game asks for by name.
    static constexpr std::string_view LIFE_SLOT_ID = "life_slot";
    static constexpr std::string_view LIFE_REFILL_ID = "life_refill";
    static constexpr std::string_view LIFE_VID_ID = "life_vid"; // only a server's table may have it
    static constexpr std::string_view MORE_TURNS_ID = "more_turns";
    static constexpr std::string_view GATE_UNLOCK_ID = "gate_unlock";
    static constexpr std::string_view PET_6_UNLOCK_ID = "pet_6_unlock";
    static constexpr std::string_view PET_7_UNLOCK_ID = "pet_7_unlock";

    // The rows of the shops, in their order.
    static inline std::vector<std::string> FOOD_ITEM_IDS = {"food1", "food2", "food3", "food4"};
    static inline std::vector<std::string> GOLD_ITEM_IDS = {"gold1", "gold2", "gold3", "gold4", "gold5"};

    // Videos that pay; their kinds stand in ShopItems.
    static constexpr std::string_view OPT_IN_VIDEO_LIVES = "LIVES";
    static constexpr std::string_view OPT_IN_VIDEO_FOOD = "FOOD";
    static inline int FOOD_PER_VID_WATCH = 20;

    // Offers open by themselves so many times, and so many milliseconds apart.
    static inline int OFFER_SCREEN_POPUP_COUNT = 100;
    static inline double MIN_TIME_DELAY = 6 * 60 * 1000;

    // Catalogue ids by the families of the pets that are for sale.
    static inline Value PET_PREMIUM_UNLOCK_IDS_MAP =
        Value::Record{{"ID_PET_FAMILY_6", PET_6_UNLOCK_ID}, {"ID_PET_FAMILY_7", PET_7_UNLOCK_ID}};

    // The stores' product ids by ids of the catalogue.
    static Value SERVER_TO_ANDROID_STORE_ITEM_IDS;
    static Value SERVER_TO_IOS_STORE_ITEM_IDS;
    // On this device; empty for an item that its store doesn't have.
    static std::string getAppStoreId(std::string_view itemId);

    HAS_FIELDS(ShopConfig)
};
