// The powers that pets lend to a match, by number: three levels of each kind. The pets' table says whose is which, the
// board what each does.
#pragma once

struct PowerTypes {
    static constexpr int NUM_LEVELS = 3;
    static constexpr int TYPE_NONE = -1;
    static constexpr int TYPE_BOMB_0 = 0;
    static constexpr int TYPE_COLOR_REMOVE_0 = 3;
    static constexpr int TYPE_LINE_0 = 6;
    static constexpr int TYPE_PAINTER_0 = 9;
    static constexpr int TYPE_SCORE_MULT_0 = 12;
    static constexpr int TYPE_BAD_REMOVE_0 = 15;
    static constexpr int TYPE_HEX_BOMB_0 = 18;
    static constexpr int TYPE_CROSS_0 = 21;
    static constexpr int TYPE_VERTICAL_0 = 24;
    static constexpr int NUM_TYPES = 27;
};
