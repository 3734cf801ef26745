// The game's own sources: whoever wants a certain game seeds both of them before.
#pragma once

#include "framework/utils/KSUtils.h"
#include "game/rules/Chance.h"

struct GameChance : Chance {
    int seeded(int count) override { return KSUtils::randInt(count, KSUtils::Chance::Seeded); }
    int free(int count) override { return KSUtils::randInt(count, KSUtils::Chance::Rules); }
};
