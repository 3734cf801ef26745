// The dialog before and after a level: its three stars, and its goal or the score. Rewards that have just been won fly
// out of their cans to the counters of the top bar, which then count them. Nobody has to wait for that.
#pragma once

#include "framework/graphics/GameTextHandler.h"
#include "screens/components/RewardParticle.h"
#include "screens/dialogs/MBScreenView.h"
#include "screens/level/PostGameMenuStar.h"

class IPrePostGameScreen;

class PostgameMenuView : public MBScreenView {
public:
    explicit PostgameMenuView(KSScreen& screen);

    void initPreLoading(AssetLoaderBulk& loader) override;
    void initPostLoading() override;
    void addGroup() override;
    void createMainImg() override;
    void createBody() override {}
    void positionObjectsToFinalPosition() override;

    void update() override;
    void onTransitionOnComplete() override;
    CalloutTarget getCalloutTarget(std::string_view targetId, int cell) override;

    bool isPaying() const; // a can is still to open, or a reward flies
    // Once, when no reward is on its way any more.
    void doFoodParticleTransition(Callback<> onComplete) { mCallbackTouchable = std::move(onComplete); }

protected:
    Ref<DisplayObject> makeButton(const std::string& buttonId, const std::string& text) const override;

private:
    enum class ViewType { Pre, PostDefault, PostOutOfTurns };
    struct Flight { // rewards on their way to one counter
        std::vector<Ref<RewardParticle>> particles;
        bool isCounted = false; // the first has arrived

        // Whether none flies any more. Without a counter none does.
        bool update(double seconds, const CurrencyBar* counter);
    };

    IPrePostGameScreen& menu() const;
    ViewType viewType() const;
    void createStars();
    void createGoalBox();
    void createScoreBox();
    void createShareButton();
    void positionMainContainterSpecial();

    void doStarBurst(const Ref<PostGameMenuStar>& star);
    void showReward(const PostGameMenuStar& star, Point start);

    Ref<LayoutGroup> mStarsGroup; // or none
    std::vector<Ref<PostGameMenuStar>> mStars;
    Ref<GameTextHandler> mGameTextHandler; // in front of everything
    std::map<const Currency*, Flight> mFlights;
    int mNumClosedCans = 0; // that will open
    Callback<> mCallbackTouchable;
};
