#include "configs/LoadGroups.h"

#include "configs/AudioConstants.h"
#include "configs/Config.h"
#include "configs/FontDeclarations.h"
#include "framework/assets/AnimAtlasConfig.h"
#include "framework/assets/PathData.h"

namespace {

// All sounds but the tunes: they are small, and any screen may play one. A tune belongs to the screen that plays it.
void addEffects(AssetLoaderBulk& alb)
{
    for (int sound = 0; const std::string& path : PathData::AUDIO_IDS_TO_PATH) {
        if (!path.starts_with("audio/music/"))
            alb.addAudioToUrlLoader(sound);
        ++sound;
    }
}

void addParticles(AssetLoaderBulk& alb, std::span<const int> particles)
{
    for (const int each : particles)
        alb.addParticleDataToUrlLoader(each);
}

void loadAnim(AssetLoaderBulk& alb, int animId)
{
    if (const AnimDataAtlasPair* files = AnimAtlasConfig::getAnimDataAtlasById(animId)) {
        alb.addAtlasToUrlLoader(files->mAnimAtlas);
        alb.addDataFileToUrlLoader(files->mAnimData);
    }
}

// For later: whoever shows it asks for all of it.
void loadSkeleton(AssetLoaderBulk& alb, int animId)
{
    if (const AnimDataAtlasPair* files = AnimAtlasConfig::getAnimDataAtlasById(animId))
        alb.addDataFileToUrlLoader(files->mAnimData, false);
}

bool isAnyQueued(const AssetLoaderBulk& alb, int firstAtlas, int lastAtlas)
{
    for (int atlas = firstAtlas; atlas <= lastAtlas; ++atlas)
        if (alb.isQueued(AssetKind::ATLAS, atlas))
            return true;
    return false;
}

} // namespace

void LoadGroups::setGame(Game game)
{
    sGame = std::move(game);
    mLastLevelBg = -1;
}

void LoadGroups::loadLoadingScreen(AssetLoaderBulk& alb)
{
    alb.addAtlasToUrlLoader(Ids::ATLAS_SCREEN_LOADING_ID);
    alb.addTextureToUrlLoader(Ids::IMG_SCREEN_LOADING_BG_ID);
    if (Config::INIT_LEVELS_FROM_JSON_FILE)
        alb.addDataFileToUrlLoader(Ids::DATA_LEVELS_JSON_ID);
    for (const int table : {Ids::DATA_STORE_JSON_ID, Ids::DATA_DAILY_REWARDS_JSON_ID, Ids::DATA_FB_LIKE_ITEMS_JSON_ID,
                            Ids::DATA_INVITE_REWARDS_JSON_ID})
        alb.addDataFileToUrlLoader(table);
}

void LoadGroups::loadMossBoard(AssetLoaderBulk& alb, int backgroundImageId)
{
    if (backgroundImageId >= 0)
        mLastLevelBg = backgroundImageId;
    else if (mLastLevelBg < 0 && sGame.getHighestLevelBg)
        mLastLevelBg = sGame.getHighestLevelBg();

    alb.addAtlasToUrlLoader(Ids::ATLAS_CORE_ID);
    loadAlwaysLoaded(alb);
    if (!alb.isQueued(AssetKind::ATLAS, Ids::ATLAS_SCREEN_MAP_ID))
        alb.addAtlasToUrlLoaderFromChild(mLastLevelBg);

    alb.addAudioToUrlLoader(AudioConstants::CORE_MUSIC_ID);
    alb.addAudioToUrlLoader(AudioConstants::CORE_MUSIC_BLITZ_ID);
    addParticles(alb,
                 std::array{Ids::PARTICLE_SMALL_TRAIL_ID, Ids::PARTICLE_BLOCK_BURST_ID, Ids::PARTICLE_PET_ACTIVATION_ID,
                            Ids::PARTICLE_PROGRESS_STAR_BURST_ID, Ids::PARTICLE_BAD_BLOCK_BURST_ID,
                            Ids::PARTICLE_BAD_BLOCK_PUFF_ID, Ids::PARTICLE_TRAPPED_BURST_ID,
                            Ids::PARTICLE_FOOD_CAN_STAR_BURST_ID, Ids::PARTICLE_DESTRUCTABLE_BLOCK_BURST_ID,
                            Ids::PARTICLE_EGG_TL_ID, Ids::PARTICLE_POWER_ACTIVATE_ID, Ids::PARTICLE_POWER_SUCK_ID,
                            Ids::PARTICLE_DAILY_REWARD_ID, Ids::PARTICLE_PORTAL_IN_ID, Ids::PARTICLE_PORTAL_OUT_ID});
}

void LoadGroups::loadMap(AssetLoaderBulk& alb)
{
    loadAlwaysLoaded(alb);
    alb.addAtlasToUrlLoader(Ids::ATLAS_SCREEN_MAP_ID);
    loadAnim(alb, AnimAtlasConfig::GATE_ID);
    if (sGame.addMapImages && !isAnyQueued(alb, Ids::ATLAS_CORE_BG1_ID, Ids::ATLAS_CORE_BG4_ID))
        sGame.addMapImages(alb);
    alb.addAudioToUrlLoader(AudioConstants::MENU_MUSIC_ID);
}

void LoadGroups::loadDialog(AssetLoaderBulk& alb)
{
    alb.addAtlasToUrlLoader(Ids::ATLAS_ALWAYS_LOADED_ID);
    for (const int font :
         {FontDeclarations::FONT_SMALL_ID, FontDeclarations::FONT_PAPER_ID, FontDeclarations::FONT_MEDIUM_DECORATIVE_ID,
          FontDeclarations::FONT_MEDIUM_ID, FontDeclarations::FONT_BIG_DECORATIVE_ID, FontDeclarations::FONT_BIG_ID})
        alb.addFontToUrlLoader(font);
}

void LoadGroups::loadAlwaysLoaded(AssetLoaderBulk& alb)
{
    loadDialog(alb);
    addEffects(alb);
    addParticles(alb,
                 std::array{Ids::PARTICLE_HEART_BURST_ID, Ids::PARTICLE_SMALL_TRAIL_ID, Ids::PARTICLE_PET_SPARKLE_ID,
                            Ids::PARTICLE_LARGE_TRAIL_ID, Ids::PARTICLE_FIREWORK_EXPLOSION_ID});
    loadAnim(alb, AnimAtlasConfig::FOOD_ID);
    loadPets(alb);
    if (sGame.getPetFamilyIds && sGame.getPetAnimId) // of the other pets only the skeletons: their pictures are large
        for (const std::string& family : sGame.getPetFamilyIds())
            loadSkeleton(alb, sGame.getPetAnimId(family));
}

void LoadGroups::loadPets(AssetLoaderBulk& alb)
{
    loadCurrentPet(alb);
    loadAnim(alb, AnimAtlasConfig::POWER_ICON_ID);
}

void LoadGroups::loadCurrentPet(AssetLoaderBulk& alb)
{
    if (sGame.getSelectedPetFamilyId)
        loadPet(alb, sGame.getSelectedPetFamilyId());
}

void LoadGroups::loadPet(AssetLoaderBulk& alb, std::string_view petFamilyId)
{
    if (sGame.getPetAnimId)
        loadAnim(alb, sGame.getPetAnimId(petFamilyId));
}

void LoadGroups::loadDailyReward(AssetLoaderBulk& alb)
{
    loadAnim(alb, AnimAtlasConfig::DAILY_REWARD_ID);
    alb.addParticleDataToUrlLoader(Ids::PARTICLE_DAILY_REWARD_ID);
}

void LoadGroups::loadShop(AssetLoaderBulk& alb)
{
    alb.addAtlasToUrlLoader(Ids::ATLAS_SCREEN_SHOP_ID);
    alb.addParticleDataToUrlLoader(Ids::PARTICLE_GOLDENSHOWER_ID);
}

void LoadGroups::loadRateGame(AssetLoaderBulk& alb) { alb.addAtlasToUrlLoader(Ids::ATLAS_SCREEN_RATE_ID); }
