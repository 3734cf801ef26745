/*
 * Holds a pet and a loading wheel that are switched independently: the caller shows and hides the
 * wheel around the loading. The wheel is made once in init() and afterwards only hidden, while
 * each new pet replaces the last.
 */
#include "screens/components/PetAnimScreenComponant.h"

#include "screens/components/LoadingScreenAssetAnim.h"

void PetAnimScreenComponant::init()
{
    setWidth(WIDTH);
    setHeight(HEIGHT);
    mLoadingAnim = addChild(LoadingScreenAssetAnim::createSpinner(*mJuggler));
    mLoadingAnim->setPosition(WIDTH / 2, HEIGHT / 2);
    removeLoadingAnim();
}

// Mostly the pet is there before anything is seen of it.
void PetAnimScreenComponant::addLoadingAnim()
{
    constexpr double DELAY = 0.15, SECONDS = 0.4, ALPHA = 0.7;
    mLoadingAnim->visible = true;
    // Invisible for 0.15 seconds, then up to 0.7 by 0.55 seconds; a pet that comes sooner never
    // lets the wheel flash up.
    mLoadingAnim->alpha = 0;
    mFade = mJuggler->tween(mLoadingAnim, SECONDS, {{"alpha", ALPHA}});
    mFade->delay = DELAY;
}

void PetAnimScreenComponant::removeLoadingAnim()
{
    mLoadingAnim->visible = false;
    // A fade left running would go on changing a hidden wheel, and could disturb the next one.
    if (mFade)
        mJuggler->remove(std::exchange(mFade, nullptr));
}

void PetAnimScreenComponant::removePetAnim()
{
    if (mPetAnim)
        std::exchange(mPetAnim, nullptr)->removeFromParent(true);
}

void PetAnimScreenComponant::createPetAnim(std::string_view familyId, const Ref<SkeletonClock>& clock, bool locked)
{
    removePetAnim();
    mPetAnim = addChild(PetAnimController::getPetAnim(familyId, clock, locked));
    mPetAnim->setPosition(WIDTH / 2, FEET_Y);
}
