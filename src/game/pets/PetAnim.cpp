#include "game/pets/PetAnim.h"

#include "framework/assets/AssetManager.h"
#include "metagame/progression/PetController.h"

PetAnim::PetAnim(std::string_view familyId, Ref<SkeletonClock> clock, bool locked)
    : mPetFamily(PetController::getInstance().getPetFamily(familyId)),
      mPet(PetController::getInstance().getCurPet(familyId)), mSkeletonClock(std::move(clock)), mLocked(locked)
{
}

void PetAnim::init()
{
    mAnim = addChild(create<SkeletonAnim>(mPet->mAnimId));
    mAnim->setSkeletonClock(mSkeletonClock.get());
    mAnim->playAnim(mPet->getAnimIdleId());
    if (mLocked)
        setLockedImg(true);
    scaleAnim(1);
}

void PetAnim::doIdleAnim(bool forceStart) { mAnim->queueAnim(mPet->getAnimIdleId(), {}, forceStart); }

void PetAnim::doFeedAnim()
{
    if (mAnim->getCurrentAnimTrackId() == mPet->getAnimFeedId())
        return;
    mAnim->playAnim(mPet->getAnimFeedId());
    doIdleAnim();
}

void PetAnim::doLevelUpAnim(Callback<> onComplete)
{
    mAnim->playAnim(mPet->getAnimLevelUpId(), std::move(onComplete));
    doIdleAnim();
}

void PetAnim::doTouchAnim()
{
    if (mAnim->getCurrentAnimTrackId() != mPet->getAnimIdleId())
        return;
    mAnim->queueAnim(mPet->getAnimWinId(), {}, true, 1);
    doIdleAnim();
}

void PetAnim::doEnterAnim(Callback<> onComplete)
{
    visible = true;
    mAnim->playAnim(mPet->getAnimEnterId(), std::move(onComplete));
    doIdleAnim();
}

void PetAnim::doPowerActivatePreAnim(Callback<> onComplete)
{
    mAnim->playAnim(mPet->getAnimActivatePreId(), std::move(onComplete));
}

void PetAnim::doPowerActivateAnim(Callback<> onJumped)
{
    mAnim->playAnim(mPet->getAnimActivateJumpId(), std::move(onJumped));
    mAnim->queueAnim(mPet->getAnimActivateMainId());
    mAnim->queueAnim(mPet->getAnimActivatePostId());
}

void PetAnim::doEvolvePetAnim(std::string nextPetId, Callback<> onChanged, Callback<> onComplete)
{
    const Ref<Pet> next = PetController::getInstance().getPet(nextPetId);
    mAnim->playAnim(mPet->getAnimEvolveStartId(),
                    Callback<>(this, &PetAnim::onEvolveFinish, std::move(nextPetId), std::move(onChanged)));
    mAnim->queueAnim(next->getAnimEvolveEndId(), std::move(onComplete));
    mAnim->queueAnim(next->getAnimIdleId());
}

void PetAnim::onEvolveFinish(std::string nextPetId, Callback<> onChanged)
{
    mPet = PetController::getInstance().getPet(nextPetId);
    onChanged();
}

void PetAnim::scaleAnim(double factor)
{
    setScale(factor * mPet->mScale);
    if (mLockImg)
        placeLock();
}

void PetAnim::fit(double width, double height)
{
    const Rectangle own = mAnim->armature()->display()->bounds(this);
    if (own.width > 0 && own.height > 0)
        scaleAnim(std::min(width / own.width, height / own.height) / mPet->mScale);
}

void PetAnim::setLockedImg(bool visible)
{
    constexpr double BLACK = -1;
    mAnim->armature()->display()->brightness = visible ? BLACK : 0;
    if (!mLockImg) {
        mLockImg = mAnim->addChild(AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_LOCK_OVERLAY_ID));
        mLockImg->pivotX = mLockImg->width() / 2;
        mLockImg->pivotY = mLockImg->height();
        placeLock();
    }
    mLockImg->visible = visible;
}

// At the pet's feet, and equally large on all pets.
void PetAnim::placeLock()
{
    constexpr double SCALE = 0.58, BELOW_FEET = 14;
    mLockImg->setScale(SCALE / scaleX);
    mLockImg->y = BELOW_FEET / scaleY;
}

Point PetAnim::getPowerCenter(const DisplayObject* space) const
{
    const Armature& armature = *mAnim->armature();
    return armature.display()->matrixTo(space).apply(armature.placeOf("power").value_or(Point()));
}

void PetAnim::addAnimEvent(const Listener& listener)
{
    mAnim->armature()->addEventListener(Armature::FRAME_EVENT, listener);
}

Ref<PetAnim> PetAnimController::getPetAnim(std::string_view familyId, const Ref<SkeletonClock>& clock, bool locked)
{
    if (const Ref<PetAnim> last = sPetAnim.lock())
        last->dispose();
    const auto anim = create<PetAnim>(familyId, clock, locked);
    sPetAnim = anim;
    return anim;
}
