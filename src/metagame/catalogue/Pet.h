// One stage of a family: its looks, and its levels.
#pragma once

#include "metagame/catalogue/PetLevel.h"

#include <vector>

struct Pet : Object {
    std::string mId;
    int mAnimId = -1;        // the family's skeleton
    std::string mAnimSuffix; // ends the names of this stage's tracks
    int mImgId = -1;
    int mIconId = -1;
    int mIconBigId = -1;
    int mIconBigGlowId = -1; // behind the big icon when it is selected
    int mNameTextId = -1;
    int mDescTextId = -1;
    std::vector<Ref<PetLevel>> mPetLevels; // the lowest first
    std::string mNextPetEvolveId;          // empty for the last stage
    double mScale = 1;

    // The tracks of the skeleton.
    std::string getAnimIdleId() const { return "idle" + mAnimSuffix; }
    std::string getAnimFeedId() const { return "eat" + mAnimSuffix; }
    std::string getAnimLevelUpId() const { return "level_up" + mAnimSuffix; }
    std::string getAnimEvolveStartId() const { return "evolve_start" + mAnimSuffix; }
    std::string getAnimEvolveEndId() const { return "evolve_end" + mAnimSuffix; }
    std::string getAnimChargedId() const { return "power_ready" + mAnimSuffix; }
    std::string getAnimPowerSlideOnId() const { return getAnimChargedId(); }
    std::string getAnimWinId() const { return getAnimChargedId(); }
    std::string getAnimLoseId() const { return "lose" + mAnimSuffix; }
    std::string getAnimActivatePreId() const { return "power_pre_activate" + mAnimSuffix; }
    std::string getAnimActivateJumpId() const { return "power_activate" + mAnimSuffix; }
    std::string getAnimActivateMainId() const { return "power_activate_loop" + mAnimSuffix; }
    std::string getAnimActivatePostId() const { return "power_activate_end" + mAnimSuffix; }
    std::string getAnimEnterId() const { return "enter" + mAnimSuffix; }
    std::string getAnimExitId() const { return "exit" + mAnimSuffix; }
};
