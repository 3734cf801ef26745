// What covers a cell under its block, in one to three layers. Matches through the cell take them off one by one.
#pragma once

#include "scene/Container.h"

class Oil : public Container {
public:
    enum State { STATE_ACTIVE, STATE_REMOVED, STATE_FLAGGED_REDUCE_OIL };

    explicit Oil(int position) : mPos(position) {}
    void init() override;

    void reset(int position); // without oil
    void setState(State state, int turns);
    // Flagged oil isn't active: it waits to lose a layer when the block over it has popped.
    bool isActive() const { return mState == STATE_ACTIVE && mTurns > 0; }

    int mPos;
    State mState = STATE_REMOVED;
    int mTurns = 0; // layers left

    HAS_FIELDS(Oil)
};
