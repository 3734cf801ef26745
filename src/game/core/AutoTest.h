// The automatic player: values every path that it could draw and picks the best.
#pragma once

#include "game/core/BoardGame.h"

class AutoTest {
public:
    static constexpr double WEIGHT_SIZE = 1;
    static constexpr double WEIGHT_POWER = 1;
    static constexpr double WEIGHT_OIL = 20;
    static constexpr double WEIGHT_CLAW = 20;
    static constexpr double WEIGHT_DESTRUCTABLE = 20;
    static constexpr double WEIGHT_TRAPPED = 5;
    static constexpr double WEIGHT_ADJACENT_MOD = 0.5; // for what lies only next to the path

    explicit AutoTest(BoardGame& board) : mBoard(board) {}

    // The path worth most, the first of equals; empty when there is no move.
    const CellList& findBestMatch();
    // What a path clears, with all that the armed power and the cells next to it add.
    double chooseHighestValuePath(const CellList& path) const;

private:
    static constexpr int MIN_PATH = 3;
    struct Special { // what a cell adds beside being one
        double worth = 0;
        int numBlocks = 0; // ways in which its block is special; each replaces the worth of a plain cell
    };

    void findGroups();
    const Power* armedPower() const;
    CellList walk(int start, const CellList& group) const; // on to the first free neighbour until there is none
    Special specialAt(int position, int numCells) const;

    BoardGame& mBoard;
    std::vector<CellList> mGroups;
    CellList mBestPath;
};
