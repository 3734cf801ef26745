// The cells of a level's board with all that lies and stands on them, and where each is drawn.
#pragma once

#include "game/core/Block.h"
#include "game/core/Grid.h"
#include "game/core/Oil.h"
#include "game/core/Portal.h"

class BoardCells : public Container {
public:
    static constexpr int NUM_BLOCKS = CellList::MOST;

    explicit BoardCells(BoardScreen screen = {}) : mScreen(std::move(screen)) {}
    void init() override;

    // A level sets the tiles of its grid, shows them, and then adds an oil and a block for each cell in turn.
    void initGridSprite();
    void addOil(int position);
    void addBlock(int position, int color);
    Portal* addPortal(int position, Portal::Type type);

    BoardScreen mScreen;
    Ref<Grid> mGrid;                   // the tiles
    std::vector<Ref<Oil>> mOils;       // one for each cell
    std::vector<Ref<Block>> mBlocks;   // one for each cell
    std::vector<Ref<Portal>> mPortals; // those that exist

    Block& block(int position) const { return *mBlocks[static_cast<std::size_t>(position)]; }
    Oil& oil(int position) const { return *mOils[static_cast<std::size_t>(position)]; }
    Portal* getPortal(int position) const; // none where there is none
    std::uint32_t getPortalColor();        // the next in turn
    void resetPortalColor() { mPortalColorIndex = 0; }

    // Points of a cell on this board.
    Point getBlockInitPosition(int position, bool forDrawing = false) const; // its corner, or where blocks stand
    Point getBlockInitCenterPosition(int position) const;
    void setBlockPosition(Block& block) const { setPositionTo(block, block.mPos); }
    void setPositionTo(Block& block, int position) const; // onto another cell
    void centerBlockX(Block& block) const;
    void setOilPosition(Oil& oil) const;
    void setPortalPosition(Portal& portal) const;

    HAS_FIELDS(BoardCells)

protected:
    void onDispose() override;

private:
    Point gridPlace() const;

    unsigned mPortalColorIndex = 0;
};
