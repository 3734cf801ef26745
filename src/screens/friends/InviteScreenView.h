// The rewards for invitations, a bar towards the next one, and the friends to invite.
#pragma once

#include "framework/graphics/ProgressBarWithImages.h"
#include "screens/friends/FriendSelectScreenView.h"
#include "screens/friends/InviteRewardWidget.h"

class InviteScreenView : public FriendSelectScreenView {
public:
    explicit InviteScreenView(KSScreen& screen);

    void initPreLoading(AssetLoaderBulk& loader) override;
    void createMainImg() override;
    void updateToggleSelectAllView() override;
    void onTransitionOnComplete() override;

    void updateProgressBar(); // as if those who are ticked were invited

protected:
    Ref<DisplayObject> makeButton(const std::string& buttonId, const std::string& text) const override;
    void onFriendItemSelected(Event& event) override;

private:
    void createRewards();
    void celebrate(std::string_view rewardId);

    std::vector<Ref<InviteRewardWidget>> mRewards;
    Ref<ProgressBarWithImages> mBar;
    Ref<Label> mBarText;
};
