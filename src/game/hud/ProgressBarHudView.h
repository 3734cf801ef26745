// A bar that fills with the score, and on it a star for each tier.
#pragma once

#include "framework/graphics/ProgressBarAnim.h"
#include "game/hud/ProgressBarHudController.h"
#include "scene/TextField.h"

class ProgressBarHudView : public HudCompView {
public:
    static constexpr double PROGRESS_BAR_SCORE_FILL_PERCENTAGE = 0.85; // the share of the bar where the last tier lies

    explicit ProgressBarHudView(const ProgressBarHudController& controller) : mController(controller) {}
    void init() override;

    void update(double seconds) override;
    void addStars(); // one for each tier, in place of those before
    void updateStarAtIndex(std::size_t index);

private:
    // Both are shares, of the last tier's score and of the bar. Stars of nearly the same score keep apart, and the bar
    // fills slower or faster between them, so that it meets each of them in time.
    struct Tier {
        double score = 0, place = 0;
    };
    void placeTiers();
    double placeOf(double score) const;
    void updateFill(double seconds);

    const ProgressBarHudController& mController;
    Ref<Image> mBar, mSheen;
    Ref<ProgressBarAnim> mFill;
    Ref<TextField> mScore;
    std::vector<Tier> mTiers;
    std::vector<Ref<Image>> mStarImgs; // one for each
    double mSecondsSinceScore = 0;
};
