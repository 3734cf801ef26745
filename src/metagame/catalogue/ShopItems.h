// What others need to know of the shop: its types, and for the player's save its table.
#pragma once

#include "base/Replaceable.h"

#include <string>
#include <vector>

// The shops, and what was bought, for the pop-up after it. GOTO_SHOP opens one by its type.
struct ShopTypes {
    static constexpr int TYPE_DEFAULT = 0;
    static constexpr int TYPE_LIVES = 1;
    static constexpr int TYPE_FOOD = 2;
    static constexpr int TYPE_PET = 3;
    static constexpr int TYPE_MOVES = 4;
    static constexpr int TYPE_GOLD = 5;
};

// As it stands nothing is for sale.
class ShopItems : public Object, public Replaceable<ShopItems> {
public:
    struct Offer {
        std::string id;
        double timeHrs; // how long it runs
    };
    virtual std::vector<Offer> getOffers() const { return {}; }
    virtual std::string getType(std::string_view /*itemId*/) const { return {}; } // "gold", "offer" ...; empty for none

    static inline std::vector<std::string> OPT_IN_VIDEO_TYPES = {"LIVES", "FOOD"}; // what videos are watched for
};
