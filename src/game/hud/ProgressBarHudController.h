// The score. What is shown runs after it, so that a large match counts up.
#pragma once

#include "game/hud/HudCompController.h"

class ProgressBarHudController : public HudCompController {
public:
    static constexpr double VALUE_INC_MAX = 100; // points behind from which the shown score runs fastest

    using HudCompController::HudCompController;

    void setScoreTiers(std::vector<double> tiers); // for the stars, ascending
    const std::vector<double>& getScoreTiers() const { return mScoreTiers; }

    // One step a frame; lights the stars that the score itself has reached.
    void update(double seconds) override;
    void setValueDisplay(double value) { mValueDisplay = value; }
    int getValueDisplay() const { return static_cast<int>(mValueDisplay); }

    // As shares of the last tier; 0 without one.
    double getBarValue() const { return share(getValue()); }
    double getBarDisplayValue() const { return share(mValueDisplay); }

private:
    double share(double score) const;

    double mValueDisplay = 0;
    std::vector<double> mScoreTiers;
    std::size_t mScoreTiersReached = 0;
};
