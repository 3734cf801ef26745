// Which assets each kind of screen needs. The groups overlap; a loader fetches everything once.
#pragma once

#include "framework/assets/AssetLoaderBulk.h"

#include <array>

class LoadGroups {
public:
    // What only the rest of the game knows. Whatever is missing is left out.
    struct Game {
        std::function<int(std::string_view familyId)> getPetAnimId; // of the family's present pet
        std::function<std::string()> getSelectedPetFamilyId;
        std::function<std::vector<std::string>()> getPetFamilyIds;
        std::function<int()> getHighestLevelBg;             // an image id; -1 when there is no such level
        std::function<void(AssetLoaderBulk&)> addMapImages; // the tiles around what the map shows
    };
    static void setGame(Game game);

    // Screens.
    static void loadLoadingScreen(AssetLoaderBulk& alb); // with the game's tables
    // A level and the map never share their large backgrounds: of the next two, the first that is queued on a loader
    // brings its own. Without a background the level keeps the one before.
    static void loadMossBoard(AssetLoaderBulk& alb, int backgroundImageId = -1);
    static void loadMap(AssetLoaderBulk& alb);

    // Parts of screens.
    static void loadDialog(AssetLoaderBulk& alb); // what a plain dialog shows
    static void loadAlwaysLoaded(AssetLoaderBulk& alb);
    static void loadPets(AssetLoaderBulk& alb);
    static void loadCurrentPet(AssetLoaderBulk& alb);
    static void loadPet(AssetLoaderBulk& alb, std::string_view petFamilyId);
    static void loadDailyReward(AssetLoaderBulk& alb);
    static void loadShop(AssetLoaderBulk& alb);
    static void loadRateGame(AssetLoaderBulk& alb);

private:
    static inline Game sGame;
    static inline int mLastLevelBg = -1;
};
