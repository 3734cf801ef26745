// The six fonts that all texts are drawn with.
#pragma once

#include "framework/assets/Ids.h"

class FontDeclarations {
public:
    static constexpr int FONT_BIG_ID = Ids::FONT_MOSSROUND144_ID;
    static constexpr int FONT_SMALL_ID = Ids::FONT_MOSSROUND56_ID;     // outlined: for coloured and dark grounds
    static constexpr int FONT_PAPER_ID = Ids::FONT_MOSSROUNDTEXT56_ID; // as small, to be tinted dark
    static constexpr int FONT_MEDIUM_ID = Ids::FONT_MOSSROUND70_ID;
    static constexpr int FONT_BIG_DECORATIVE_ID = Ids::FONT_MOSSROUNDSTROKE144_ID;   // outlined
    static constexpr int FONT_MEDIUM_DECORATIVE_ID = Ids::FONT_MOSSROUNDSTROKE70_ID; // outlined
};
