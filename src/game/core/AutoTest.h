// The automatic player: values every path that it could draw, picks the best and draws it like a finger.
#pragma once

#include "game/core/BoardGame.h"
#include "scene/TouchEvent.h"

// The board on the screen, as far as the player needs it.
class TouchedBoard {
public:
    virtual ~TouchedBoard() = default;
    virtual bool canAcceptMatches() const = 0;
    virtual void touchBoard(TouchPhase phase, Point where) = 0; // in the board's own units
};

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

    explicit AutoTest(BoardGame& board) : mBoard(board) {}

    // One touch a frame while the board takes a path; nothing while there is no move.
    void update(TouchedBoard& board);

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
    int numEggsAbove(int position) const;

    int nextCell() const; // of the chosen path; -1 when all of it is drawn

    BoardGame& mBoard;
    TouchPhase mPhase = TouchPhase::Ended;
    Point mTouch;
    std::vector<CellList> mGroups;
    CellList mBestPath;
};
