/*
 * Plays the reward sound and starts an endless shower of particles once the dialog has finished
 * coming in. The particle data is asked for in initPreLoading(), so that startShower() can fetch
 * it later by the same id.
 */
#include "screens/shop/ShopPurchaseScreenView.h"

#include "configs/AudioConstants.h"
#include "framework/assets/AssetLoaderBulk.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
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
    // A reward sound that is still playing is left to finish and not doubled.
    if (!audio.isPlaying(AudioConstants::REWARD))
        audio.playSound(AudioConstants::REWARD);
}

// Behind the dialog.
void ShopPurchaseScreenView::startShower()
{
    constexpr int ABOVE_THE_EDGE = 50;
    const int type = dynamic_cast<ShopPurchaseScreen&>(mSceneScreen).definition().mPurchasedItemType;
    // Gold pieces serve for gold and also for whatever is neither food nor lives, such as moves.
    const int piece = type == ShopScreenDefinition::TYPE_FOOD ? Ids::IMG_ALWAYS_LOADED_FOOD_PARTICLE_ID
        : type == ShopScreenDefinition::TYPE_LIVES            ? Ids::IMG_ALWAYS_LOADED_HEART_PARTICLE_ID
                                                              : Ids::IMG_ALWAYS_LOADED_GOLD_PARTICLE_ID;
    const Ref<const ParticleDef> particles = AssetManager::getParticleData(Ids::PARTICLE_GOLDENSHOWER_ID);
    // With a stage offset of 30 the shower starts at y = -80, out of sight above the edge. Taking
    // the container's own child index puts the particles beneath it.
    if (particles && !GameSettings::NO_PARTICLES)
        KSUtils::createParticles(*this, GameSettings::CENTER_X,
                                 static_cast<int>(-GameSettings::sStageOffsetY) - ABOVE_THE_EDGE, *particles,
                                 AssetManager::getTextureByID(piece), 1, ParticleSystem::ENDLESS,
                                 mSceneScreen.mScreenJuggler, childIndex(mMainSpriteScrollContainer.get()));
}
