// One end of a pair: blocks that fall into the entry come out of the exit. Both have the pair's colour.
#pragma once

#include "game/view/BoardScreen.h"

class Portal : public Container {
public:
    Portal(int position, bool isExit, std::uint32_t color, const BoardScreen& screen)
        : mPos(position), mIsExit(isExit), mColor(color), mScreen(screen)
    {
    }
    void init() override;

    const int mPos;
    const bool mIsExit;
    const std::uint32_t mColor;

    HAS_FIELDS(Portal)

private:
    const BoardScreen& mScreen;
};
