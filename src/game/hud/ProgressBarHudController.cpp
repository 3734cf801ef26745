#include "game/hud/ProgressBarHudController.h"

#include "game/hud/ProgressBarHudView.h"
#include "game/hud/RunningValue.h"

void ProgressBarHudController::setScoreTiers(std::vector<double> tiers)
{
    mScoreTiers = std::move(tiers);
    mScoreTiersReached = 0;
    static_cast<ProgressBarHudView&>(*getView()).addStars();
}

void ProgressBarHudController::update(double seconds)
{
    mValueDisplay = runAfter(mValueDisplay, getValue(), VALUE_INC_MAX);
    while (mScoreTiersReached < mScoreTiers.size() && getValue() >= mScoreTiers[mScoreTiersReached])
        static_cast<ProgressBarHudView&>(*getView()).updateStarAtIndex(mScoreTiersReached++);
    HudCompController::update(seconds);
}

double ProgressBarHudController::share(double score) const
{
    return mScoreTiers.empty() || mScoreTiers.back() <= 0 ? 0 : score / mScoreTiers.back();
}
