// What the bonus run takes with one turn: a cell with its neighbours, a column, a row, or cells of one colour. Empty
// when there is nothing left to take.
#pragma once

#include "game/rules/BoardLogic.h"

CellList getBlitzMatchBlocks(const BoardLogic& board, Chance& chance);
