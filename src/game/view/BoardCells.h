// Shows the cells of a level's board with all that lies and stands on them, and knows where each is drawn.
#pragma once

#include "game/view/Block.h"
#include "game/view/Grid.h"
#include "game/view/Oil.h"
#include "game/view/Portal.h"

class BoardCells : public Container {
public:
    BoardCells(const BoardLogic& logic, BoardScreen screen) : mScreen(std::move(screen)), mLogic(logic) {}
    void init() override;
    void refresh(); // all of it, as it is now

    BoardScreen mScreen;
    Ref<Grid> mGrid;                   // the tiles
    std::vector<Ref<Oil>> mOils;       // one for each cell
    std::vector<Ref<Block>> mBlocks;   // one for each cell
    std::vector<Ref<Portal>> mPortals; // both ends of each

    Block& block(int position) const { return *mBlocks[static_cast<std::size_t>(position)]; }
    Oil& oil(int position) const { return *mOils[static_cast<std::size_t>(position)]; }
    void showOil(int position, int layers); // on the cell, and over its berry

    // Points of a cell on this board.
    Point gridPlace() const { return {mGrid->x, mGrid->y}; }
    Point getBlockInitPosition(int position, bool forDrawing = false) const; // its corner, or where blocks stand
    Point getBlockInitCenterPosition(int position) const;
    Point standingPlace(const Block& block, int position) const; // of this block on any cell
    void setBlockPosition(Block& block) const;

    HAS_FIELDS(BoardCells)

protected:
    void onDispose() override;

private:
    void showPortals();
    void addPortal(int position, bool isExit, std::uint32_t color);

    const BoardLogic& mLogic;
    BoardLogic::PerCell<std::uint32_t> mPortalColors{}; // of each entry; a pair keeps its own
    std::size_t mNumPortalColors = 0;                   // given so far
};
