// A player who has just begun: of all groups he sees a few, and draws through them as it comes.
#pragma once

#include "game/autotest/AutoTest.h"
#include "platform/Random.h"

class Beginner {
public:
    Beginner(const BoardGame& board, std::uint64_t seed) : mBoard(board), mPractised(board), mRandom(seed) {}

    CellList findMatch();

private:
    static constexpr int NUM_GROUPS_SEEN = 4;

    CellList draw(const CellList& group);

    const BoardGame& mBoard;
    AutoTest mPractised; // knows what a path is worth
    Random mRandom;
};
