// A pet as the player sees it: the present stage of its family, and all that it can do.
#pragma once

#include "framework/graphics/SkeletonAnim.h"
#include "metagame/catalogue/PetFamily.h"
#include "scene/Image.h"

class PetAnim : public Container {
public:
    // It moves with this clock. A locked pet is a black shape with a lock on it.
    PetAnim(std::string_view familyId, Ref<SkeletonClock> clock, bool locked = false);
    void init() override; // idle

    // What it does at once. Most of it leads back to idling.
    void doIdleAnim(bool forceStart = false); // else when it has done the rest
    void doFeedAnim();                        // pressing again doesn't begin it again
    void doLevelUpAnim(Callback<> onComplete = {});
    void doTouchAnim(); // only while it idles
    void doEnterAnim(Callback<> onComplete = {});
    void doExitAnim(Callback<> onComplete = {}) { mAnim->playAnim(mPet->getAnimExitId(), std::move(onComplete)); }
    void doWinAnim() { mAnim->playAnim(mPet->getAnimWinId()); }
    void doLoseAnim() { mAnim->playAnim(mPet->getAnimLoseId()); }

    // It lends its power: gets ready, then jumps and works. The callback of the latter comes when the jump is over.
    void doChargedAnim() { mAnim->playAnim(mPet->getAnimChargedId()); }
    void doPowerActivatePreAnim(Callback<> onComplete = {});
    void doPowerActivateAnim(Callback<> onJumped = {});

    // Becomes the next stage. getPet() is that one already when the first callback comes.
    void doEvolvePetAnim(std::string nextPetId, Callback<> onChanged, Callback<> onComplete);

    void setLockedImg(bool visible);
    void scaleAnim(double factor);                          // of the stage's own size
    void fit(double width, double height);                  // as large as there is room for
    Point getPowerCenter(const DisplayObject* space) const; // where its bolts start at this moment
    void addAnimEvent(const Listener& listener);            // hears PetConfig::EVENT_JUMP and EVENT_LAND

    const Ref<Pet>& getPet() const { return mPet; }
    const Ref<SkeletonAnim>& getAnim() const { return mAnim; }
    const std::string& getPetFamilyId() const { return mPetFamily->mId; }

private:
    void placeLock();
    void onEvolveFinish(std::string nextPetId, Callback<> onChanged);

    const Ref<PetFamily> mPetFamily;
    Ref<Pet> mPet;
    const Ref<SkeletonClock> mSkeletonClock;
    const bool mLocked;
    Ref<SkeletonAnim> mAnim;
    Ref<Image> mLockImg;
};

// Makes the pets of all screens. Only the latest lives: a screen that gets back to the player asks again.
class PetAnimController {
public:
    static Ref<PetAnim> getPetAnim(std::string_view familyId, const Ref<SkeletonClock>& clock, bool locked = false);

private:
    static inline WeakRef<PetAnim> sPetAnim;
};
