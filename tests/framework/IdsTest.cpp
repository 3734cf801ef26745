/*
 * Pins the numbers, names and paths of the game's assets with samples from each table. An id is
 * also the index into the path tables, so an asset added or removed in the middle would shift the
 * ones behind it and fail here.
 */
#include "framework/assets/Ids.h"
#include "framework/assets/PathData.h"

#include <gtest/gtest.h>

namespace {

struct Region {
    int id;
    int atlas;
    const char* name;
};

// Documents know these numbers.
TEST(Ids, NumberAndNameOfAnAssetFollowFromItsFile)
{
    // Each kind counts for itself from 0, which is why an atlas and a sound can both be 42.
    EXPECT_EQ(Ids::IMG_SCREEN_LOADING_BG_ID, 0);
    EXPECT_EQ(Ids::IMG_ALWAYS_LOADED_GOOGLEPLAY_CONTROLLER__ID, 53);
    EXPECT_EQ(Ids::IMG_SCREEN_MAP_SMALLSTAR_ID, 1180);
    EXPECT_EQ(Ids::ATLAS_SCREEN_SHOP_ID, 42);
    EXPECT_EQ(Ids::FONT_MOSSROUNDSTROKE70_ID, 4);
    EXPECT_EQ(Ids::AUDIO_CORE_REWARD_ID, 42);
    EXPECT_EQ(Ids::PARTICLE_GOLDENSHOWER_ID, 9);
    EXPECT_EQ(Ids::DATA_STORE_JSON_ID, 16);
}

TEST(Ids, EveryImageOfAnAtlasHasItsRegion)
{
    constexpr Region REGIONS[] = {
        {Ids::IMG_ALWAYS_LOADED_BANNER_ID, 0, "banner"},
        {Ids::IMG_CORE_BG4_BOARD_BG4_ID, 16, "board_bg4"},
        {346, Ids::ATLAS_ANIMS_PET3_FELINE_ID, "redoru folder-orbit1"},
        {1159, Ids::ATLAS_ANIMS_PET7_DOG_ID, "redoru folder-orbit1"},
        {Ids::IMG_ANIMS_PET7_DOG_PARTS_TWEEN_1_ID, 10, "parts-Tween 1"},
    };
    for (const auto& [id, atlas, name] : REGIONS) {
        EXPECT_EQ(Ids::ATLAS_TEXTURE_DATA.at(id).mAtlasId, atlas) << name;
        EXPECT_EQ(Ids::ATLAS_TEXTURE_DATA.at(id).mAtlasXmlId, name);
    }
    EXPECT_GE(Ids::ATLAS_TEXTURE_DATA.size(), 1180U);
    // Id 0 is a valid image, but one with a file of its own and so without a region.
    for (int missing : {-1, 0})
        EXPECT_FALSE(Ids::ATLAS_TEXTURE_DATA.contains(missing)) << missing;
}

TEST(Ids, FindsConstantsByName)
{
    // The name is put together at run time, as no constant could be. Only the presence of a result
    // is checked, not its value.
    for (const char* colour : {"TEAL", "GREEN", "ORANGE", "PINK", "PURPLE", "YELLOW"})
        EXPECT_TRUE(Ids::find(std::string("IMG_CORE_BOLT_M_") + colour + "_ID")) << colour;
    EXPECT_EQ(Ids::find("IMG_SCREEN_SHOP_GOLD2_ID"), Ids::IMG_SCREEN_SHOP_GOLD2_ID);
    // An unknown name gives no value and not 0, which would be a real id.
    EXPECT_EQ(Ids::find("IMG_SCREEN_CORE_MORE_TURNS_ID"), std::nullopt);
}

TEST(PathData, ListsTheFilesOfEachKind)
{
    // The whole list is compared: the loading background is the only image outside an atlas.
    EXPECT_EQ(PathData::IMG_IDS_TO_PATH, std::vector<std::string>{"640x960/images/640x960/screen/loading/bg.png"});
    EXPECT_EQ(PathData::ATLAS_PATH_DATA.at(4).atlasID, "640x960/atlas/640x960/anims/pet1_Redoru.png");
    EXPECT_EQ(PathData::ATLAS_PATH_DATA.at(20).xmlString, "640x960/compressedAtlas/640x960/screen/map/bg10.xml");
    EXPECT_EQ(PathData::ATLAS_PATH_DATA.at(40).atlasID, "640x960/atlas/640x960/screen/map/bg_coming_soon.png");
    EXPECT_EQ(PathData::FONT_PATH_DATA.at(0).mImageName, "640x960/fonts/640x960/MossRound144_texture.png");
    EXPECT_EQ(PathData::FONT_PATH_DATA.at(4).mDataName, "640x960/fonts/640x960/MossRoundStroke70.fnt");
    // Ties the two tables together: the constant has to lead to the file it is named after.
    EXPECT_EQ(PathData::AUDIO_IDS_TO_PATH.at(Ids::AUDIO_CORE_REWARD_ID), "audio/core/reward.mp3");
    EXPECT_EQ(PathData::DATA_IDS_TO_PATH.at(3), "data/anims_pet1_Redoru.dat");
    EXPECT_EQ(PathData::PARTICLE_IDS_TO_PATH.at(9), "particles/goldenShower.pex");
}

} // namespace
