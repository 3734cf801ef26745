// The days in a column. When the player collects, it gets dark, a chest slides in and opens, and what was in it flies
// to its counter.
#pragma once

#include "scene/Quad.h"
#include "screens/dialogs/MBScreenTransition.h"
#include "screens/rewards/RewardView.h"

class DailyRewardScreen;

class DailyRewardScreenView : public RewardView {
public:
    static constexpr double OVERLAY_ALPHA = 0.5;

    explicit DailyRewardScreenView(KSScreen& screen);

    void initPreLoading(AssetLoaderBulk& loader) override;
    void addGroup() override;
    void createFooter() override {} // it stands below the rows
    void createButtons(bool resize) override;
    void positionObjectsToFinalPosition() override;

    void doRewardAnimTransition();

    // None before the player collects; the last comes at the end.
    Ref<Quad> mAlphaOverlay;
    Ref<RewardAnim> mAnim;
    Ref<Image> mSunRay;
    Ref<KSControlButton> mContinueBtn;

protected:
    Ref<DisplayObject> makeButton(const std::string& buttonId, const std::string& text) const override;
    void onFirstArrived() override;
    void onAllArrived() override;

private:
    DailyRewardScreen& reward() const;
    void placeReward(); // all that has come in front of the dialog
    void startRewardAnim();
    void startRewardSunRay();
    void turnSunRay();
    void startRewardParticles();
};

// What came in front of the dialog leaves with it.
class DailyRewardScreenTransition : public MBScreenTransition {
public:
    using MBScreenTransition::MBScreenTransition;
    void animateOffScreen(const Callback<>& onComplete) override;
};
