// What a purchase with money gave the player, for analytics.
#pragma once

#include <string>

struct SwrveRewardObj {
    static constexpr const char* TYPE_ITEM = "item";
    static constexpr const char* TYPE_CURRENCY = "currency";

    std::string mName, mType;
    int mAmount = 0;
};
