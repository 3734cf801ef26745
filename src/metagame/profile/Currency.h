// What the player earns and spends. Whoever pays one, keeps it or shows it takes what differs from its row; the table
// in Currency.cpp has them all.
#pragma once

#include "metagame/profile/GameSave.h"

#include <span>

struct Currency {
    std::string_view name;   // among the shop's goods, in tables of rewards and in analytics: "food"
    std::string_view reward; // of stars, gates and updates: "REWARD_TYPE_FOOD"; longer names do more besides
    int GameSave::*units;    // the player's
    std::string_view given;  // the action that tells analytics of a reward

    // Its counter in the top bar, and which shop that opens.
    int icon;
    double iconSize, counterWidth;
    std::string_view addButton;
    int shop;

    // Pieces of a reward fly there, out of a chest or a can, whose animations have these in their names.
    int piece, unitsInPiece;
    std::string_view chest, can;
    std::uint32_t light;

    // Texts.
    int title, plus, behindGate;

    static const Currency FOOD, GOLD;
    static std::span<const Currency* const> all();
    static const Currency* find(std::string_view type); // by either of its names; or none
};
