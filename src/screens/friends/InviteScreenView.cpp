/*
 * Puts the reward tiles and a progress bar ahead of the friend list. createRewards() makes a tile
 * for each configured reward and keeps them in mRewards in the order of the configuration, which
 * updateProgressBar() relies on. The overrides that hear of changed ticks let the base do its part
 * and then update the bar. When the transition has ended, the rewards just earned get their
 * particles and a sound.
 */
#include "screens/friends/InviteScreenView.h"

#include "configs/AudioConstants.h"
#include "configs/LoadGroups.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "framework/audio/AudioManager.h"
#include "framework/utils/KSString.h"
#include "framework/utils/KSUtils.h"
#include "metagame/friends/InviteRewardsConfigManager.h"
#include "metagame/profile/ProfileMossbud.h"
#include "screens/components/ControlButtonFactory.h"
#include "screens/components/ControlLabelFactory.h"
#include "screens/friends/InviteScreen.h"

namespace {

constexpr double LARGEST_BOX = 874; // a fourth row looks out below
constexpr double PANEL_WIDTH = 546, PANEL_PAD = 11, PANEL_GAP = 10;
constexpr double BAR_WIDTH = 380, BAR_HEIGHT = 48;

} // namespace

InviteScreenView::InviteScreenView(KSScreen& screen) : FriendSelectScreenView(screen) { mBoxMaxHeight = LARGEST_BOX; }

void InviteScreenView::initPreLoading(AssetLoaderBulk& loader)
{
    FriendSelectScreenView::initPreLoading(loader);
    LoadGroups::loadShop(loader);
    loader.addAtlasToUrlLoader(Ids::ATLAS_SCREEN_MAP_ID); // the bar's pictures
    loader.addParticleDataToUrlLoader(Ids::PARTICLE_DAILY_REWARD_ID);
}

void InviteScreenView::createMainImg()
{
    // updateProgressBar() uses mBar and mBarText unchecked, so they must exist before the base
    // builds the list, whose changes can reach it through the overrides below.
    createRewards();
    FriendSelectScreenView::createMainImg();
}

void InviteScreenView::createRewards()
{
    const auto panel = mMainSpriteScrollContainer->addChild(create<LayoutGroup>(Layout{
        .kind = Layout::Column, .gap = PANEL_GAP, .padding = Insets::even(PANEL_PAD), .horizontal = HAlign::Center}));
    panel->setBackground(AssetManager::getScale9Images(Ids::IMG_ALWAYS_LOADED_MENU_COMPONENT_INLAY_ID));
    panel->setWidth(PANEL_WIDTH);
    const auto row = panel->addChild(create<LayoutGroup>(Layout{.kind = Layout::Row, .gap = PANEL_GAP}));
    const InviteRewardsConfigManager& rewards = InviteRewardsConfigManager::getInstance();
    // The state is read once, here; a tile keeps it for good, so a newly collected reward shows
    // only in newly built tiles.
    for (const Ref<RewardItemData>& each : rewards.getItems())
        mRewards.push_back(row->addChild(create<InviteRewardWidget>(each, rewards.getRewardState(each->mId))));

    const auto progress = panel->addChild(create<LayoutGroup>(Layout{.kind = Layout::Anchored}));
    mBar = progress->addChild(create<ProgressBarWithImages>(
        AssetManager::getTextureByID(Ids::IMG_SCREEN_MAP_PROGRESS_BAR_EMPTY_ID),
        GameSprite::Frames{AssetManager::getTextureByID(Ids::IMG_SCREEN_MAP_PROGRESS_BAR_FULL_ID)}, 0, 0, BAR_WIDTH,
        BAR_HEIGHT));
    mBarText = progress->addChild(ControlLabelFactory::createBodyLabel("", HAlign::Center, BAR_WIDTH));
    // Anchored to the bar's middle, so the text stays centred when updateProgressBar() changes its
    // length.
    progress->anchor(mBarText.get(), {.middleX = 0, .middleY = 0});
    updateProgressBar();
}

// Towards the active reward, or full at the last one.
void InviteScreenView::updateProgressBar()
{
    const int invites = profile().getNumInvitesSent() + mPicker.getNumSelected();
    int target = 0;
    // The target is the requirement of the active tile or, without one, of the last collected.
    // With 5 collected, 10 active and 20 upcoming it is 10, and 7 invites fill 0.7 of the bar.
    // This needs the tiles in rising order.
    for (const Ref<InviteRewardWidget>& tile : mRewards) {
        if (tile->mState != ProfileMossbud::INVITE_REWARD_UPCOMING)
            target = tile->mRewardItemData->mReq;
        if (tile->mState == ProfileMossbud::INVITE_REWARD_ACTIVE)
            break;
    }
    // The cast keeps the fraction. The target is still 0 if each tile is upcoming or there are
    // none, and then nothing may be divided by it. With all collected, 25 invites of 20 give 1.25,
    // which min() cuts to 1; the text below gets the uncut 25.
    mBar->setValue(target > 0 ? std::min(1.0, static_cast<double>(invites) / target) : 0);
    mBarText->setText(
        KSString::format(AssetManager::getTextFromId(TextIds::MB_FRIEND_INVITE_PROGRESS), invites, target));
}

void InviteScreenView::onTransitionOnComplete()
{
    FriendSelectScreenView::onTransitionOnComplete();
    // std::exchange empties the screen's list while handing it over, so another view of the same
    // screen doesn't celebrate the same rewards again. The cast needs this view to be used with an
    // InviteScreen only.
    for (const std::string& id : std::exchange(static_cast<InviteScreen&>(mPicker).mNewRewards, {}))
        celebrate(id);
}

void InviteScreenView::celebrate(std::string_view rewardId)
{
    constexpr double SECONDS = 0.1;
    const Ref<const ParticleDef> particles = AssetManager::getParticleData(Ids::PARTICLE_DAILY_REWARD_ID);
    // An id without a tile, or particles that aren't there, cost only the effect; the sound below
    // doesn't depend on them.
    for (const Ref<InviteRewardWidget>& tile : mRewards)
        if (tile->mRewardItemData->mId == rewardId && particles) {
            // Measured relative to this view, as the particles are created in it and not in the
            // tile.
            const Rectangle area = tile->bounds(this);
            KSUtils::createParticles(*this, static_cast<int>(area.x + area.width / 2),
                                     static_cast<int>(area.y + area.height / 2), *particles,
                                     AssetManager::getTextureByID(Ids::IMG_ALWAYS_LOADED_PARTICLE_DAILY_REWARD_ID), 1,
                                     SECONDS, mSceneScreen.mScreenJuggler);
        }
    AudioManager& audio = AudioManager::getInstance();
    // Several rewards can be celebrated in one go; the check keeps their sounds from piling up.
    if (!audio.isPlaying(AudioConstants::REWARD))
        audio.playSound(AudioConstants::REWARD);
}

void InviteScreenView::onFriendItemSelected(Event& event)
{
    FriendSelectScreenView::onFriendItemSelected(event);
    // After the base, so that the count of selected friends includes the tap it has just handled.
    updateProgressBar();
}

void InviteScreenView::updateToggleSelectAllView()
{
    FriendSelectScreenView::updateToggleSelectAllView();
    updateProgressBar();
}

Ref<DisplayObject> InviteScreenView::makeButton(const std::string& buttonId, const std::string& text) const
{
    return buttonId == InviteScreen::BTN_ID_INVITE_FACEBOOK_LOGIN
        ? ControlButtonFactory::createFacebookButton(buttonId, text)
        : FriendSelectScreenView::makeButton(buttonId, text);
}
