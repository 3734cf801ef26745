// The board of a level before the game begins: a stack of drawings, and the layout that comes of it.
#pragma once

#include "base/Value.h"
#include "configs/HexGeometry.h"

#include <map>

// The drawings of drawings.txt, a sign a cell; the file tells what the signs mean.
class Drawings {
public:
    static constexpr int NUM_CELLS = HexGeometry::ROWS * HexGeometry::COLS;
    using Drawing = std::array<char, NUM_CELLS>;

    explicit Drawings(const std::string& file);

    // With "~" behind its name it is mirrored, with "*2" it has twice the layers of oil. Throws when there is none.
    Drawing get(std::string_view name) const;

private:
    std::map<std::string, Drawing, std::less<>> mDrawings;
};

class BoardPlan {
public:
    struct Cell {
        enum Ground { Berry, Rock, Gap, Open, Closed } ground = Berry; // the last three are no part of the field
        char block = '?';                                              // the sign of what stands on it
        char mark = 0;                                                 // the sign of what is special about a berry
        int trap = 0;                                                  // what it asks for when it is trapped
        int oil = 0;                                                   // layers
        char portal = 0;                                               // its sign, if there is one

        bool isField() const { return ground == Berry || ground == Rock; }
    };

    void draw(const Drawings::Drawing& drawing); // over what is there

    std::array<Cell, Drawings::NUM_CELLS> mCells;

    // Without the last colours when there are fewer. Eggs that fall in later take the columns that stand higher.
    Value layout(const std::string& name, int numColors) const;

private:
    bool isOpenToSky(int position) const;
    std::string tileCode(int position) const;
    static std::string blockCode(const Cell& cell);
    Value::List portalCodes() const;
};
