/*
 * Gives reward pop-ups their counters, their sound and the flight of pieces from a chest to a
 * counter. A subclass calls startFlight, and update then moves the pieces frame by frame. The
 * first arrival lets the counters catch up, and the last one clears the pieces away and calls
 * onAllArrived.
 */
#include "screens/rewards/RewardView.h"

#include "configs/AudioConstants.h"
#include "configs/LoadGroups.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/audio/AudioManager.h"
#include "framework/graphics/KSUtilsDisplay.h"
#include "framework/stack/KSScreen.h"
#include "metagame/currencies/CurrencyController.h"

// Sparks and rockets are pictures of the board, which the map may not have.
void RewardView::initPreLoading(AssetLoaderBulk& loader)
{
    MBScreenView::initPreLoading(loader);
    LoadGroups::loadAlwaysLoaded(loader);
    LoadGroups::loadDailyReward(loader);
    loader.addAtlasToUrlLoader(Ids::ATLAS_CORE_ID);
}

void RewardView::initPostLoading()
{
    MBScreenView::initPostLoading();
    createTopBar(mSceneScreen.mDefinition->mTopBarTouchable, {true, {Currency::all().begin(), Currency::all().end()}});
    positionMainContainter();
}

void RewardView::positionMainContainter(double offsetX, double)
{
    // The vertical offset passed in is ignored: the dialog's place always follows from the top
    // bar.
    MBScreenView::positionMainContainter(offsetX, getOffsetBelowTopBar());
}

void RewardView::playRewardSound()
{
    AudioManager& audio = AudioManager::getInstance();
    if (!audio.isPlaying(AudioConstants::REWARD))
        audio.playSound(AudioConstants::REWARD);
}

Point RewardView::middleOf(const DisplayObject& object) const
{
    // The bounds are taken in this view's coordinates, so the result suits children added directly
    // to the view.
    const Rectangle area = object.bounds(this);
    return {area.x + area.width / 2, area.y + area.height / 2};
}

void RewardView::burst(Point where, int imageId)
{
    constexpr double SECONDS = 0.1;
    if (const Ref<const ParticleDef> particles = AssetManager::getParticleData(Ids::PARTICLE_DAILY_REWARD_ID))
        KSUtils::createParticles(*this, static_cast<int>(where.x), static_cast<int>(where.y), *particles,
                                 AssetManager::getTextureByID(imageId), 1, SECONDS, mSceneScreen.mScreenJuggler);
}

// The flight.

void RewardView::startFlight(const DisplayObject& chest, const Currency& currency, int amount)
{
    const Point start = middleOf(chest);
    // Whole pieces only, 15 at most: at 10 units each, 95 gives 9 pieces, 400 gives 15 and 7 gives
    // none.
    const int count = std::min(amount / currency.unitsInPiece, MAX_PARTICLES);
    for (int i = 0; i < count; ++i) {
        const auto particle = addChild(create<RewardParticle>(i, currency.piece));
        particle->setPosition(start.x - particle->width() / 2, start.y - particle->height() / 2);
        mParticles.push_back(particle);
    }
    // Only the address is kept, so the currency has to outlive the flight.
    mCurrency = &currency;
    mUpdateParticles = true;
}

void RewardView::update()
{
    MBScreenView::update();
    if (mUpdateParticles)
        updateFlight();
}

void RewardView::updateFlight()
{
    // The target is looked up anew each frame, so the pieces still find the icon if it moves.
    const Ref<Image> icon = mTopBar->getBar(*mCurrency)->icon();
    const auto hasArrived = [](const Ref<RewardParticle>& each) {
        return each->mState == RewardParticle::STATE_RECYCLE;
    };
    for (const Ref<RewardParticle>& each : mParticles)
        each->update(mSceneScreen.mElapsedTime, middleOf(*icon));
    // Without pieces the first arrival counts at once, and the check below ends the flight in the
    // same frame. The flag is never reset, so onFirstArrived runs once in the life of the view.
    if ((mParticles.empty() || std::ranges::any_of(mParticles, hasArrived)) && !std::exchange(mHasFirstArrived, true))
        onFirstArrived();
    if (!std::ranges::all_of(mParticles, hasArrived))
        return;
    // The flag and the list are cleared before onAllArrived, so an override can start another
    // flight from there.
    mUpdateParticles = false;
    for (const Ref<RewardParticle>& each : std::exchange(mParticles, {}))
        each->removeFromParent(true);
    onAllArrived();
}
