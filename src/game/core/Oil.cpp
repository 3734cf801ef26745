#include "game/core/Oil.h"

FIELDS(Oil, Container)

void Oil::init()
{
    touchable = false;
    reset(mPos);
}

void Oil::reset(int position)
{
    mPos = position;
    setState(STATE_REMOVED, 0);
}

void Oil::setState(State state, int turns)
{
    mState = state;
    mTurns = turns;
}
