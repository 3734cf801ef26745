// The animated figures: each has a file with its skeleton and an atlas with its parts.
#pragma once

#include "framework/assets/Ids.h"

#include <array>

struct AnimDataAtlasPair {
    int mAnimData;
    int mAnimAtlas;
};

class AnimAtlasConfig {
public:
    static constexpr int FOOD_ID = 0, GATE_ID = 1, POWER_ICON_ID = 2, DAILY_REWARD_ID = 3, PET1_REDORU_ID = 4,
                         PET2_VUZOV_ID = 5, PET3_FELINE_ID = 6, PET4_BUMBLE_B_ID = 7, PET5_ID = 8, PET6_ID = 9,
                         PET7_ID = 10;

    // None for an id that isn't above.
    static constexpr const AnimDataAtlasPair* getAnimDataAtlasById(int id)
    {
        return id >= 0 && id < static_cast<int>(PAIRS.size()) ? &PAIRS[static_cast<std::size_t>(id)] : nullptr;
    }

private:
    static constexpr std::array<AnimDataAtlasPair, 11> PAIRS = {{
        {Ids::DATA_ANIMS_FOOD_DAT_ID, Ids::ATLAS_ANIMS_FOOD_ID},
        {Ids::DATA_ANIMS_GATE_DAT_ID, Ids::ATLAS_ANIMS_GATE_ID},
        {Ids::DATA_ANIMS_POWER_ICON_DAT_ID, Ids::ATLAS_ANIMS_POWER_ICON_ID},
        {Ids::DATA_ANIMS_DAILY_REWARD_DAT_ID, Ids::ATLAS_ANIMS_DAILY_REWARD_ID},
        {Ids::DATA_ANIMS_PET1_REDORU_DAT_ID, Ids::ATLAS_ANIMS_PET1_REDORU_ID},
        {Ids::DATA_ANIMS_PET2_VUZOV_DAT_ID, Ids::ATLAS_ANIMS_PET2_VUZOV_ID},
        {Ids::DATA_ANIMS_PET3_FELINE_DAT_ID, Ids::ATLAS_ANIMS_PET3_FELINE_ID},
        {Ids::DATA_ANIMS_PET4_BUMBLE_B_DAT_ID, Ids::ATLAS_ANIMS_PET4_BUMBLE_B_ID},
        {Ids::DATA_ANIMS_PET5_UNICORN_DAT_ID, Ids::ATLAS_ANIMS_PET5_UNICORN_ID},
        {Ids::DATA_ANIMS_PET6_FISH_DAT_ID, Ids::ATLAS_ANIMS_PET6_FISH_ID},
        {Ids::DATA_ANIMS_PET7_DOG_DAT_ID, Ids::ATLAS_ANIMS_PET7_DOG_ID},
    }};
};
