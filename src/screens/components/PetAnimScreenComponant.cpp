#include "screens/components/PetAnimScreenComponant.h"

#include "screens/components/LoadingScreenAssetAnim.h"

void PetAnimScreenComponant::init()
{
    setWidth(WIDTH);
    setHeight(HEIGHT);
    mLoadingAnim = addChild(LoadingScreenAssetAnim::createSpinner(*mJuggler));
    mLoadingAnim->setPosition(WIDTH / 2, HEIGHT / 2);
    mLoadingAnim->alpha = 0.7;
    removeLoadingAnim();
}

void PetAnimScreenComponant::createPetAnim(std::string_view familyId, const Ref<SkeletonClock>& clock, bool locked)
{
    constexpr double FEET_FROM_BOTTOM = 20;
    if (mPetAnim)
        mPetAnim->removeFromParent(true);
    mPetAnim = addChild(PetAnimController::getPetAnim(familyId, clock, locked));
    mPetAnim->setPosition(WIDTH / 2, HEIGHT - FEET_FROM_BOTTOM);
}
