#include "game/core/Portal.h"

FIELDS(Portal, Container)

void Portal::init()
{
    touchable = false;
    reset(mPos, mType, mLink);
}

void Portal::reset(int position, Type type, Portal* link)
{
    mPos = position;
    mColor = NO_COLOR;
    setType(type);
    mResolveRowsToFall = mResolveHolesToFall = 0;
    mResolveOccupiedPositionsInCol.clear();
    setLink(link);
}

void Portal::setType(Type type)
{
    mType = type;
    visible = isActive();
}

bool Portal::isLinked() const
{
    return isActive() && mLink && mLink->mLink == this && mLink->isActive() && mLink->mType != mType;
}

void Portal::setColor(std::uint32_t color)
{
    if (color != 0)
        mColor = color;
    if (mLink && mLink->mColor != NO_COLOR)
        mColor = mLink->mColor;
}
