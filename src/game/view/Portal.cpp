#include "game/view/Portal.h"

#include "game/view/BoardAnimConstants.h"

FIELDS(Portal, Container)

void Portal::init()
{
    touchable = false;
    const auto frames = BoardScreen::frames(BoardAnimConstants::PORTAL_ANIM_STR);
    if (frames.empty())
        return;
    const auto clip = mScreen.addClip(*this, frames, BoardAnimConstants::PORTAL_IDLE_FPS);
    clip->scaleY = mIsExit ? -1 : 1;
    clip->color = mColor;
}
