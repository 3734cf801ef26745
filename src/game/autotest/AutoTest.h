// The automatic player: values every path that it could draw, picks the best and draws it like a finger.
#pragma once

#include "game/rules/BoardGame.h"
#include "scene/TouchEvent.h"

class Board;

class AutoTest {
public:
    static constexpr double WEIGHT_SIZE = 1;
    static constexpr double WEIGHT_POWER = 1;
    static constexpr double WEIGHT_OIL = 20;
    static constexpr double WEIGHT_CLAW = 20;
    static constexpr double WEIGHT_DESTRUCTABLE = 20;
    static constexpr double WEIGHT_TRAPPED = 5;
    static constexpr double WEIGHT_ADJACENT_MOD = 0.5; // for what lies only next to the path

    double mWeightBelowEgg = 0; // for each cell that an egg would come down by

    explicit AutoTest(const BoardGame& game) : mGame(game) {}

    // One touch a frame while the board takes a path, or counts up the score; nothing while there is no move.
    void update(Board& board);

    // The path worth most, the first of equals; empty when there is no move.
    const CellList& findBestMatch();
    // What a path clears, with all that the armed power and the cells next to it add.
    double chooseHighestValuePath(const CellList& path) const;

private:
    struct Special { // what a cell adds beside being one
        double worth = 0;
        int numBlocks = 0; // ways in which its block is special; each replaces the worth of a plain cell
    };

    std::vector<CellList> findGroups() const;
    static CellList walk(int start, const CellList& group); // on to the first free neighbour until there is none
    Special specialAt(int position, int numCells) const;
    int numEggsAbove(int position) const;

    const BoardGame& mGame;
    CellList mBestPath;
    int mNumDrawn = 0; // of the best path's cells
};
