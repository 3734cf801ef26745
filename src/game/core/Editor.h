// Level layouts: reads their codes into the cells of a board and writes the board back as one. In builds for the
// makers of levels it also changes the running board by keys.
//
// A layout is a JSON document; its lists hold one code for each cell, from the left end of the top row:
//     "tiles"            " " obstacle  "*" field  "H" hole  "R" outside the field
//     "blocks"           a letter of BLOCK_CODES, "?" any berry, " " empty; "_C5" behind traps it with that counter
//     "oils"             " " none  "*1" to "*3" layers
//     "portals"          one a pair: "p_en40_p_ex58"
//     "spawnRates"       weights of blue, red, green, purple, yellow: "B_100"
//     "eggsclude_cols"   columns where no new eggs come
#pragma once

#include "game/core/BoardLogic.h"

class BoardGame;

class Editor {
public:
    static constexpr std::string_view TILE_CODES = " *HR";         // by tile
    static constexpr std::string_view BLOCK_CODES = "BRGPYX#OHIE"; // by colour code

    explicit Editor(BoardGame& board) : mBoard(board) {}

    // The document of a layout; that of the default one when the text can't be read.
    static Value parseLevel(std::string_view text, std::string_view defaultText);
    static BoardLogic::SpawnWeights parseSpawnRates(const Value& codes); // 100 for each that is missing

    // Each sets one thing on the board's own cells. The tile wins over the code of the block.
    static int parseTile(std::string_view code);
    void parseBlock(std::string_view code, int position);
    void parseOil(std::string_view code, int position);
    void parsePortal(std::string_view code);
    void parseEggsExcludedCols(const Value& columns);

    // The board as a layout, on one line. Weights and columns without eggs are not in it.
    std::string stringifyLevel() const;

    // Editing by keys; see EditorKeys.cpp for what each does. A cursor shows the cell that they change.
    void toggleEditorMode();
    bool isEditorMode() const { return mEditorMode; }
    void handleKeyUp(int keyCode);
    void setCursorPos(int position);
    int cursorPos() const { return mCursorPos; }

private:
    void setObstacleBlockAndTile(int position);
    Portal* setPortal(Portal::Type type, int position);

    void setBlock(int color, int tile = BoardConstants::TILE_EXISTS);
    void setRandom(Block& block, bool random);
    void setEmpty();
    void stepBlock();
    void stepTile();
    void stepOil();
    void togglePortal();
    void makeHexBomb();
    void fillBoard(bool keepSpecialCells);
    void drawColors();
    bool setByTile(int position);

    BoardGame& mBoard;
    bool mEditorMode = false;
    int mCursorPos = 0;
    Ref<Image> mCursor;
    Portal* mCursorPortalLink = nullptr; // an entry that waits for its exit
};
