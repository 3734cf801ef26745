// What covers a cell under its block, in one to three layers. Matches through the cell take them off one by one.
#pragma once

#include "game/core/BoardScreen.h"

class Oil : public Container {
public:
    enum State { STATE_ACTIVE, STATE_REMOVED, STATE_FLAGGED_REDUCE_OIL };

    Oil(int position, const BoardScreen& screen) : mPos(position), mScreen(screen) {}
    void init() override;

    void reset(int position); // without oil, but as large as it will be
    void setState(State state, int turns);
    // Flagged oil isn't active: it waits to lose a layer when the block over it has popped.
    bool isActive() const { return mState == STATE_ACTIVE && mTurns > 0; }
    void highlight(); // shines up once

    int mPos;
    State mState = STATE_REMOVED;
    int mTurns = 0;              // layers left
    double mBrightness = 0;      // of the highlight
    double mHighlightDelay = -1; // seconds until it begins; the board's animations count it down

    HAS_FIELDS(Oil)

private:
    void setNewImage(int turns);
    void updateHighlight();

    const BoardScreen& mScreen;
    Ref<Image> mImg, mImgFilter; // the second one shines
    int mImgId = -1;
};
