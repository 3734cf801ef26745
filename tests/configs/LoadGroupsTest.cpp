/*
 * Checks which atlases and data LoadGroups queues as a player goes from menu to level, back to a
 * menu and on to the map. Game callbacks are put in by setGame, then each screen fills a loader of
 * its own. LoadGroups remembers the background between screens, so the cases depend on their
 * order.
 */
#include "configs/LoadGroups.h"

#include "framework/assets/AnimAtlasConfig.h"

#include <gtest/gtest.h>

namespace {

using Queue = void (*)(AssetLoaderBulk&);

// LEVEL and MAP queue the same two groups in opposite order, and the background expected is that
// of the group queued first.
constexpr auto LEVEL = [](AssetLoaderBulk& loader) {
    LoadGroups::loadMossBoard(loader, Ids::IMG_CORE_BG3_BOARD_BG3_ID);
    LoadGroups::loadMap(loader);
};
constexpr auto MAP = [](AssetLoaderBulk& loader) {
    LoadGroups::loadMap(loader);
    LoadGroups::loadMossBoard(loader);
};
// Names no background, so it takes the one in use, or that of the highest level when there has
// been none.
constexpr auto MENU = [](AssetLoaderBulk& loader) { LoadGroups::loadMossBoard(loader); };

} // namespace

// Each screen is queued after the one before, as the player sees them.
TEST(LoadGroups, KeepTheBackgroundsOfLevelAndMapApart)
{
    // The last digit of a family is its distance from the first pet's id: "1" adds 0 and "2" adds
    // 1. This needs the pets' ids to follow one another.
    LoadGroups::setGame({
        .getPetAnimId = [](std::string_view family) { return AnimAtlasConfig::PET1_REDORU_ID + family.back() - '1'; },
        .getSelectedPetFamilyId = [] { return std::string("2"); },
        .getPetFamilyIds =
            [] {
                return std::vector<std::string>{"1", "2"};
            },
        .getHighestLevelBg = [] { return Ids::IMG_CORE_BG1_BOARD_BG_ID; },
        .addMapImages = [](AssetLoaderBulk& loader) { loader.addAtlasToUrlLoader(Ids::ATLAS_SCREEN_MAP_BG2_ID); },
    });
    struct Case {
        const char* screen;
        Queue queue;
        int background;
    };
    const Case cases[] = {
        {"a menu at first", MENU, Ids::ATLAS_CORE_BG1_ID},
        {"a level", LEVEL, Ids::ATLAS_CORE_BG3_ID},
        {"a menu over it", MENU, Ids::ATLAS_CORE_BG3_ID},
        {"the map", MAP, Ids::ATLAS_SCREEN_MAP_BG2_ID},
    };
    for (const auto& [screen, queue, background] : cases) {
        // A new loader for each screen, so that nothing queued earlier can satisfy the checks.
        const auto loader = create<AssetLoaderBulk>();
        queue(*loader);
        for (const int each : {Ids::ATLAS_CORE_BG1_ID, Ids::ATLAS_CORE_BG2_ID, Ids::ATLAS_CORE_BG3_ID,
                               Ids::ATLAS_CORE_BG4_ID, Ids::ATLAS_SCREEN_MAP_BG2_ID})
            EXPECT_EQ(loader->isQueued(AssetKind::ATLAS, each), each == background) << screen << " " << each;
        // Family 2 is selected and gets its atlas, while family 1 is queued with its data alone.
        EXPECT_TRUE(loader->isQueued(AssetKind::DATA, Ids::DATA_ANIMS_PET1_REDORU_DAT_ID)) << screen;
        EXPECT_FALSE(loader->isQueued(AssetKind::ATLAS, Ids::ATLAS_ANIMS_PET1_REDORU_ID)) << screen;
        EXPECT_TRUE(loader->isQueued(AssetKind::ATLAS, Ids::ATLAS_ANIMS_PET2_VUZOV_ID)) << screen;
    }
    // Takes the callbacks out again, as they would outlast this test.
    LoadGroups::setGame({});
}
