// What covers a cell under its block, in one to three layers. Matches through the cell take them off one by one.
#pragma once

#include "game/view/BoardScreen.h"

class Oil : public Container {
public:
    Oil(int position, const BoardScreen& screen) : mPos(position), mScreen(screen) {}
    void init() override;

    void setTurns(int turns); // layers; 0: none
    int getTurns() const { return mTurns; }
    void highlight(double delay); // shines up once

    const int mPos;
    double mBrightness = 0; // of the highlight

    HAS_FIELDS(Oil)

private:
    void updateHighlight();

    const BoardScreen& mScreen;
    int mTurns = 0;
    Ref<Image> mImg, mImgFilter; // the second one shines
    int mImgId = -1;
};
