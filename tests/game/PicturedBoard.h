// Boards as text that shows them as they lie: columns 1, 3, 5 ... stand half a cell higher than the others.
//
//      R   G        columns 1 and 3 of row 0
//    B   X   Y      columns 0, 2 and 4 of row 0
//      .   g        columns 1 and 3 of row 1 ...
//
// The letters are those of layouts; "." is an empty cell, a small letter a trapped berry. The picture stands in the
// top left corner; the rest of the board lies outside the field.
#pragma once

#include "base/Json.h"
#include "game/rules/BoardGame.h"
#include "game/rules/BoardLayout.h"
#include "game/rules/GameChance.h"

#include <functional>
#include <sstream>

class Picture {
public:
    Picture() : mRows(BoardLogic::NUM_ROWS, std::string(BoardLogic::NUM_COLS, ' ')) {}

    // Several pictures side by side, parted by "|".
    static std::vector<Picture> read(const std::string& text)
    {
        std::vector<Picture> pictures;
        std::istringstream lines(text);
        std::string line;
        std::getline(lines, line); // the rest of the line that opens the text
        for (int half = 0; std::getline(lines, line); ++half) {
            std::istringstream fields(line);
            std::string field;
            for (std::size_t i = 0; std::getline(fields, field, '|'); ++i) {
                if (pictures.size() <= i)
                    pictures.emplace_back();
                for (std::size_t at = 1; at < field.size(); at += 2) // one blank beside the "|"
                    if (const int col = static_cast<int>(at) / 2; col % 2 != half % 2 && field[at] != ' ')
                        pictures[i].at(half / 2, col) = field[at];
            }
        }
        return pictures;
    }

    char& at(int row, int col) { return mRows[static_cast<std::size_t>(row)][static_cast<std::size_t>(col)]; }
    char at(int position) const
    {
        return mRows[static_cast<std::size_t>(position / 9)][static_cast<std::size_t>(position % 9)];
    }

    std::string text() const
    {
        std::string text = "\n";
        for (const std::string& row : mRows)
            for (const int first : {1, 0}) {
                std::string line = "  ";
                for (int col = 0; col < BoardLogic::NUM_COLS; ++col)
                    line += std::string(1, col % 2 == first ? row[static_cast<std::size_t>(col)] : ' ') + " ";
                line.erase(line.find_last_not_of(' ') + 1);
                text += line.empty() ? "" : line + "\n";
            }
        return text;
    }

private:
    std::vector<std::string> mRows;
};

struct Options {
    int counter = 3;          // of every trapped berry
    char newBlocks = 'Y';     // the only colour of new ones
    std::string portals = ""; // "p_en40_p_ex58 ..."
    BoardGame::Level level = {};
};

inline Value layoutOf(const Picture& picture, const Options& options)
{
    Value::List tiles, blocks, portals, weights;
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position) {
        const char cell = picture.at(position);
        const bool isTrapped = cell >= 'a' && cell <= 'z';
        tiles.push_back(cell == ' ' ? "R" : "*");
        blocks.push_back(cell == '.'     ? " "
                             : isTrapped ? std::string(1, static_cast<char>(cell - 'a' + 'A')) + "_C"
                                 + std::to_string(options.counter)
                                         : std::string(1, cell));
    }
    std::istringstream codes(options.portals);
    for (std::string code; codes >> code;)
        portals.push_back(code);
    for (const char color : std::string("BRGPY"))
        weights.push_back(color == options.newBlocks ? "?_100" : "?_0");
    return Value::Record{{"tiles", tiles}, {"blocks", blocks}, {"portals", portals}, {"spawnRates", weights}};
}

inline GameChance sChance;

// The path's match and what falls after it, but nothing that comes when the board has settled.
inline void playMatch(BoardGame& game, const CellList& path)
{
    game.playPath(path);
    Step step;
    game.advance(step, sChance);
    for (BoardGame next = game; next.advance(step, sChance) && !step.falls.empty();)
        game = next;
}

// A game at rest on just this board, whether it has a move or not.
class PicturedGame : public BoardGame {
public:
    explicit PicturedGame(const Picture& picture, const Options& options = {})
        : BoardGame(layoutOf(picture, options), options.level, sChance)
    {
        settle(sChance);
        const Value layout = layoutOf(picture, options);
        for (std::size_t i = 0; i < mBoardLogic.mCells.size(); ++i)
            mBoardLogic.mCells[i] =
                BoardLayout::parseBlock(layout["blocks"][i].text(), mBoardLogic.mTiles[i], mBoardLogic, sChance);
        mScoreLogic = {};
    }
};

inline Picture pictureOf(const BoardLogic& board)
{
    Picture picture;
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position) {
        const Cell& block = board.cell(position);
        if (board.mTiles[static_cast<std::size_t>(position)] == BoardConstants::TILE_INVIS_OBSTACLE)
            continue;
        char letter = block.mRemove ? '.' : BoardLayout::BLOCK_CODES[static_cast<std::size_t>(block.mColor)];
        if (block.isCounterBlock())
            letter = static_cast<char>(letter - 'A' + 'a');
        picture.at(position / 9, position % 9) = letter;
    }
    return picture;
}
