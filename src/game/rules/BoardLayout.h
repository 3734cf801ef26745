// Level layouts: JSON documents whose lists hold one code for each cell, from the left end of the top row.
//     "tiles"            " " obstacle  "*" field  "H" hole  "R" outside the field
//     "blocks"           a letter of BLOCK_CODES, "?" any berry, " " empty; "_C5" behind traps it with that counter,
//                        a sign of MARK_CODES at the end makes a special berry of it: "R!"
//     "oils"             " " none  "*1" to "*3" layers
//     "portals"          one a pair: "p_en40_p_ex58"
//     "spawnRates"       weights of blue, red, green, purple, yellow: "B_100"
//     "eggsclude_cols"   columns where no new eggs come
#pragma once

#include "base/Value.h"
#include "game/rules/BoardLogic.h"

namespace BoardLayout {

constexpr std::string_view TILE_CODES = " *HR";         // by tile
constexpr std::string_view BLOCK_CODES = "BRGPYX#OHIE"; // by colour code

// The document of a text, or the usual one when it can't be read.
Value parseLevel(std::string_view text, const Value& usual);

BoardLogic generateBoard(const Value& layout, Chance& chance);                             // without "eggsclude_cols"
Cell parseBlock(std::string_view code, int tile, const BoardLogic& board, Chance& chance); // the tile wins
CellList parseEggsExcludedCols(const Value& layout);

// The board as a layout, on one line. Weights and columns without eggs are not in it; these cells are any berry.
std::string stringifyLevel(const BoardLogic& board, const CellList& anyBerry = {});

} // namespace BoardLayout
