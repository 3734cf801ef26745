// Level layouts, drawn by hand: in builds for the makers of levels it changes the running board by keys.
#pragma once

#include "game/rules/BoardGame.h"
#include "game/rules/GameChance.h"
#include "game/view/BoardCells.h"

class Editor {
public:
    // Without cells it is edited unseen.
    explicit Editor(BoardGame& board, Ref<BoardCells> cells = nullptr)
        : mBoard(board.mBoardLogic), mCells(std::move(cells))
    {
    }

    std::string stringifyLevel() const; // the board as a layout, on one line

    // A cursor shows the cell that the keys change.
    void toggleEditorMode();
    bool isEditorMode() const { return mEditorMode; }
    void handleKeyUp(int keyCode);
    void setCursorPos(int position);
    int cursorPos() const { return mCursorPos; }

private:
    Cell& cell() { return mBoard.cell(mCursorPos); }
    int tile() const { return mBoard.mTiles[static_cast<std::size_t>(mCursorPos)]; }
    void handleKey(int keyCode);
    void refresh();

    void setBlock(int color, int tile = BoardConstants::TILE_EXISTS);
    void setRandom(int position, bool random);
    void stepBlock();
    void stepTile();
    void stepCounter(int by);
    void stepMark();
    void togglePortal();
    void fillBoard(bool keepSpecialCells);
    void drawColors();
    bool setByTile(int position);

    BoardLogic& mBoard;
    const Ref<BoardCells> mCells;
    GameChance mChance;
    bool mEditorMode = false;
    int mCursorPos = 0;
    CellList mRandomCells; // that the layout leaves open: any berry
    Ref<Image> mCursor;
    int mCursorPortalLink = -1; // an entry that waits for its exit
};
