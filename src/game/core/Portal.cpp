#include "game/core/Portal.h"

#include "game/core/BoardAnimConstants.h"

FIELDS(Portal, Container)

void Portal::init()
{
    touchable = false;
    reset(mPos, mType);
}

void Portal::reset(int position, Type type)
{
    mPos = position;
    mColor = NO_COLOR;
    setType(type);
    mResolveRowsToFall = mResolveHolesToFall = 0;
    mResolveOccupiedPositionsInCol.clear();
    setLink(nullptr);
}

void Portal::setType(Type type)
{
    mType = type;
    visible = isActive();
    if (isActive())
        resetAnim();
}

void Portal::resetAnim()
{
    if (mAnim)
        mAnim->dispose();
    const auto frames = mScreen.frames(BoardAnimConstants::PORTAL_ANIM_STR);
    if (frames.empty())
        return;
    mAnim = addChild(
        create<GameSprite>(frames, BoardAnimConstants::PORTAL_IDLE_FPS, Listener(), KSFrameClip::ANIM_STATE_LOOP));
    mAnim->scaleY = isExit() ? -1 : 1;
    mScreen.run(mAnim);
}

bool Portal::isLinked() const
{
    return isActive() && mLink && mLink->mLink == this && mLink->isActive() && mLink->mType != mType;
}

void Portal::setColor(std::uint32_t color)
{
    const bool hasPartners = mLink && mLink->mColor != NO_COLOR;
    if (color == 0 && !hasPartners)
        return;
    mColor = hasPartners ? mLink->mColor : color;
    if (mAnim)
        mAnim->color = mColor;
}
