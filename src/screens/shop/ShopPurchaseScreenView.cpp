#include "screens/shop/ShopPurchaseScreenView.h"

#include "configs/AudioConstants.h"
#include "framework/assets/AssetLoaderBulk.h"
#include "framework/assets/AssetManager.h"
#include "framework/audio/AudioManager.h"
#include "framework/graphics/KSUtilsDisplay.h"
#include "framework/settings/GameSettings.h"
#include "screens/shop/ShopPurchaseScreen.h"

void ShopPurchaseScreenView::initPreLoading(AssetLoaderBulk& loader)
{
    MBScreenView::initPreLoading(loader);
    loader.addParticleDataToUrlLoader(Ids::PARTICLE_GOLDENSHOWER_ID);
}

void ShopPurchaseScreenView::onTransitionOnComplete()
{
    MBScreenView::onTransitionOnComplete();
    startShower();
    AudioManager& audio = AudioManager::getInstance();
    if (!audio.isPlaying(AudioConstants::REWARD))
        audio.playSound(AudioConstants::REWARD);
}

void ShopPurchaseScreenView::startShower()
{
    constexpr int ABOVE_THE_EDGE = 50;
    const auto& popup = dynamic_cast<ShopPurchaseScreen&>(mSceneScreen).definition();
    const Ref<const ParticleDef> particles = AssetManager::getParticleData(popup.mParticleId);
    if (particles && !GameSettings::NO_PARTICLES)
        KSUtils::createParticles(
            *this, GameSettings::CENTER_X, static_cast<int>(-GameSettings::sStageOffsetY) - ABOVE_THE_EDGE, *particles,
            AssetManager::getTextureByID(popup.mParticleTextureId), 1, ParticleSystem::ENDLESS,
            mSceneScreen.mScreenJuggler, childIndex(mMainSpriteScrollContainer.get())); // behind the dialog
}
