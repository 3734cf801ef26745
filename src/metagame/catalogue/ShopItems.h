// What the player's save needs of the shop's table. As it stands nothing is for sale.
#pragma once

#include "base/Replaceable.h"

#include <string>
#include <vector>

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
