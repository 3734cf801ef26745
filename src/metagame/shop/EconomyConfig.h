// What analytics calls the game's currencies.
#pragma once

#include "base/Field.h"

class EconomyConfig : public Object {
public:
    static inline std::string CURRENCY_GOLD = "gold";
    static inline std::string CURRENCY_FOOD = "food";
    static inline std::string CURRENCY_MOVES = "moves";
    static inline std::string CURRENCY_GATE_UNLOCKS = "gate_unlocks";
    static inline std::string CURRENCY_LIVES = "lives";
    static inline std::string CURRENCY_LIFE_SLOTS = "life_slots";
    static inline std::string CURRENCY_PETS = "pets";
    static inline std::string USD = "USD"; // of prices in money

    HAS_FIELDS(EconomyConfig)
};
