// Those texts that this floor names, by the numbers that they have everywhere.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace TextIds {

// The numbers follow no order, so none can be worked out from its neighbours. They are what
// getText below takes, and until a real lookup is assigned to it, it returns an empty string for
// each of them.
constexpr std::int32_t MB_LEVEL1_TITLE = 261;
constexpr std::int32_t MB_LEVEL2_TITLE = 277;
constexpr std::int32_t MB_LEVEL3_TITLE = 53;
constexpr std::int32_t MB_LEVEL4_TITLE = 385;
// The titles skip from 4 to 6, so a title can't be assumed for each level number.
constexpr std::int32_t MB_LEVEL6_TITLE = 230;
constexpr std::int32_t MB_LEVEL1_DESC = 184;
constexpr std::int32_t MB_LEVEL2_DESC = 182;
constexpr std::int32_t MB_LEVEL3_DESC = 112;
constexpr std::int32_t MB_LEVEL4_DESC = 55;
constexpr std::int32_t MB_LEVEL6_DESC = 103;
// This level has a description here but no title.
constexpr std::int32_t MB_LEVEL8_DESC = 364;
// From here on the descriptions go by the kind of goal and no longer by the number of a level.
constexpr std::int32_t MB_LEVEL_DESC_OIL = 117;
constexpr std::int32_t MB_LEVEL_DESC_DESCTRUCTABLE = 292;
constexpr std::int32_t MB_LEVEL_DESC_CRAB = 78;
constexpr std::int32_t MB_LEVEL_DESC_TRAPPED_BERRIES = 233;
constexpr std::int32_t MB_LEVEL_DESC_EGGS = 345;
constexpr std::int32_t MB_LEVEL_DESC_SCORE = 254;
// Has no partner ending in _PL, and neither does the score below; the other kinds of goals have
// two texts each.
constexpr std::int32_t MB_LEVEL_FAIL_PROGRESS_OIL = 312;
constexpr std::int32_t MB_LEVEL_FAIL_PROGRESS_DESCTRUCTABLE = 40;
// The rows in GoalKind.cpp use such pairs of names: the plain one for oneLeft and the one with _PL
// for severalLeft. The two numbers of a pair are unrelated, here 40 and 92, so both have to be
// named.
constexpr std::int32_t MB_LEVEL_FAIL_PROGRESS_DESCTRUCTABLE_PL = 92;
constexpr std::int32_t MB_LEVEL_FAIL_PROGRESS_CRAB = 335;
constexpr std::int32_t MB_LEVEL_FAIL_PROGRESS_CRAB_PL = 121;
constexpr std::int32_t MB_LEVEL_FAIL_PROGRESS_TRAPPED_BERRIES = 197;
constexpr std::int32_t MB_LEVEL_FAIL_PROGRESS_TRAPPED_BERRIES_PL = 110;
constexpr std::int32_t MB_LEVEL_FAIL_PROGRESS_EGGS = 193;
constexpr std::int32_t MB_LEVEL_FAIL_PROGRESS_EGGS_PL = 222;
constexpr std::int32_t MB_LEVEL_FAIL_PROGRESS_SCORE = 89;
constexpr std::int32_t MB_PETS_LVL_MAX = 69;
constexpr std::int32_t MB_PETS_LVL = 356;
constexpr std::int32_t MB_PETS_BLOCKS_TO_ACTIVATE = 278;
constexpr std::int32_t MB_PET_GATE_UNLOCK = 257;
constexpr std::int32_t MB_LIVES_FULL = 75;
constexpr std::int32_t MB_CONNECT = 140;
// These run from 0 to 7, while the powers further down begin at 1, so 0 has a description but no
// power.
constexpr std::int32_t MB_PET_0_DESC = 39;
constexpr std::int32_t MB_PET_1_DESC = 94;
constexpr std::int32_t MB_PET_2_DESC = 243;
constexpr std::int32_t MB_PET_3_DESC = 293;
constexpr std::int32_t MB_PET_4_DESC = 95;
constexpr std::int32_t MB_PET_5_DESC = 344;
constexpr std::int32_t MB_PET_6_DESC = 338;
constexpr std::int32_t MB_PET_7_DESC = 323;
// The only name whose second number is 0. The other names go from 1 to 3 for each first number, so
// a loop over them has to treat this one apart.
constexpr std::int32_t MB_PET_1_0_NAME = 139;
constexpr std::int32_t MB_PET_1_1_NAME = 334;
constexpr std::int32_t MB_PET_1_2_NAME = 302;
constexpr std::int32_t MB_PET_1_3_NAME = 85;
// Going from one name to the next by adding 1 to the id fails: 2_1 is 109, 2_2 is 57 and 2_3 is
// 84.
constexpr std::int32_t MB_PET_2_1_NAME = 109;
constexpr std::int32_t MB_PET_2_2_NAME = 57;
constexpr std::int32_t MB_PET_2_3_NAME = 84;
constexpr std::int32_t MB_PET_3_1_NAME = 289;
constexpr std::int32_t MB_PET_3_2_NAME = 305;
constexpr std::int32_t MB_PET_3_3_NAME = 324;
constexpr std::int32_t MB_PET_4_1_NAME = 151;
constexpr std::int32_t MB_PET_4_2_NAME = 167;
constexpr std::int32_t MB_PET_4_3_NAME = 281;
constexpr std::int32_t MB_PET_5_1_NAME = 118;
constexpr std::int32_t MB_PET_5_2_NAME = 178;
constexpr std::int32_t MB_PET_5_3_NAME = 219;
constexpr std::int32_t MB_PET_6_1_NAME = 96;
constexpr std::int32_t MB_PET_6_2_NAME = 263;
constexpr std::int32_t MB_PET_6_3_NAME = 188;
constexpr std::int32_t MB_PET_7_1_NAME = 179;
constexpr std::int32_t MB_PET_7_2_NAME = 86;
constexpr std::int32_t MB_PET_7_3_NAME = 52;
// One text for each first number from 1 to 7, whatever the second number is.
constexpr std::int32_t MB_PET_1_POWER = 298;
constexpr std::int32_t MB_PET_2_POWER = 67;
constexpr std::int32_t MB_PET_3_POWER = 68;
constexpr std::int32_t MB_PET_4_POWER = 187;
constexpr std::int32_t MB_PET_5_POWER = 173;
constexpr std::int32_t MB_PET_6_POWER = 71;
constexpr std::int32_t MB_PET_7_POWER = 48;
// One text for each pair from 1_1 to 7_3, matching the names above except for 1_0, which has none
// here. As with the names, each id must be looked up by its constant: 5_1 is 65 but 5_2 is 275.
constexpr std::int32_t MB_PET_1_1_POWER_DESC = 189;
constexpr std::int32_t MB_PET_1_2_POWER_DESC = 383;
constexpr std::int32_t MB_PET_1_3_POWER_DESC = 209;
constexpr std::int32_t MB_PET_2_1_POWER_DESC = 46;
constexpr std::int32_t MB_PET_2_2_POWER_DESC = 172;
constexpr std::int32_t MB_PET_2_3_POWER_DESC = 115;
constexpr std::int32_t MB_PET_3_1_POWER_DESC = 169;
constexpr std::int32_t MB_PET_3_2_POWER_DESC = 374;
constexpr std::int32_t MB_PET_3_3_POWER_DESC = 239;
constexpr std::int32_t MB_PET_4_1_POWER_DESC = 190;
constexpr std::int32_t MB_PET_4_2_POWER_DESC = 191;
constexpr std::int32_t MB_PET_4_3_POWER_DESC = 320;
constexpr std::int32_t MB_PET_5_1_POWER_DESC = 65;
constexpr std::int32_t MB_PET_5_2_POWER_DESC = 275;
constexpr std::int32_t MB_PET_5_3_POWER_DESC = 343;
constexpr std::int32_t MB_PET_6_1_POWER_DESC = 49;
constexpr std::int32_t MB_PET_6_2_POWER_DESC = 156;
constexpr std::int32_t MB_PET_6_3_POWER_DESC = 234;
constexpr std::int32_t MB_PET_7_1_POWER_DESC = 70;
constexpr std::int32_t MB_PET_7_2_POWER_DESC = 359;
constexpr std::int32_t MB_PET_7_3_POWER_DESC = 192;

// The text of an id, as the table of texts has it now. Whoever loads that table puts it here.
inline std::function<std::string(std::int32_t id)> getText = [](std::int32_t) { return std::string(); };

} // namespace TextIds
