// What a turn takes off the board, and what took each cell. It is handed through the turn: bombs, the pet's power and
// the cells beside it join; trapped berries that hold leave.
#pragma once

#include "game/rules/CellList.h"

enum class Cause : std::int8_t { Path, Bomb, Power, Beside, Egg, Bonus };

struct Match {
    CellList cells; // in the order in which they pop
    std::array<Cause, CellList::MOST> causes{};

    void add(const CellList& more, Cause cause) // a cell keeps the cause that came first
    {
        for (const int position : more)
            if (cells.add(position))
                causes[static_cast<std::size_t>(position)] = cause;
    }
    Cause cause(int position) const { return causes[static_cast<std::size_t>(position)]; }
    int count(Cause cause) const
    {
        return static_cast<int>(
            std::ranges::count_if(cells, [&](int position) { return this->cause(position) == cause; }));
    }
};
