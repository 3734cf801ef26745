/*
 * Keeps two heads on top of each other, one at rest and one glowing, and shows one of them by
 * selection. The lock state decides how they are built, so a change of it means building both
 * anew. The pulse runs on a juggler handed in from outside and has to be taken off it by hand.
 */
#include "screens/pets/PetIconSelector.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/graphics/KSUtilsDisplay.h"
#include "metagame/progression/PetController.h"

namespace {

constexpr double FILL = 0.8; // the share of its size that a glowing head takes up at rest
constexpr double PULSE_SCALE = 1.5;
constexpr double REST_ALPHA = 0.8;

Ref<Image> centered(int imageId)
{
    const Ref<Image> image = AssetManager::getImageByID(imageId);
    image->pivotX = image->width() / 2;
    image->pivotY = image->height() / 2;
    return image;
}

// An egg looks like what hatches from it.
Ref<Pet> grownPet(const std::string& familyId)
{
    const PetController& pets = PetController::getInstance();
    const Ref<Pet> pet = pets.getCurPet(familyId);
    // A negative icon id marks a stage without a picture of its own; the next stage's is used
    // instead.
    return pet->mIconBigId < 0 ? pets.getPet(pet->mNextPetEvolveId) : pet;
}

} // namespace

PetIconSelector::PetIconSelector(std::string petFamilyId, double size, Ref<Juggler> juggler)
    : mPetFamilyId(std::move(petFamilyId)), mSize(size), mJuggler(std::move(juggler))
{
}

void PetIconSelector::init()
{
    PushButton::init();
    handCursor = true;
    setWidth(mSize);
    setHeight(mSize);
    addHeads();
}

void PetIconSelector::addHeads()
{
    mLocked = PetController::getInstance().isPetFamilyLocked(mPetFamilyId);
    const Ref<Pet> pet = grownPet(mPetFamilyId);
    const Ref<Image> head = centered(pet->mIconBigId), glowing = centered(pet->mIconBigGlowId);
    // Measured on the glowing picture but used for both heads, so they match in size. For a size
    // of 115 and a width of 184 it is 0.8 * 115 / 184 = 0.5.
    mScale = FILL * mSize / glowing->width();

    mHead = addChild(create<Container>());
    mHead->addChild(head);
    mHead->alpha = REST_ALPHA;
    mGlowingHead = addChild(create<Container>());
    if (mLocked) {
        const Ref<Image> shape = centered(pet->mIconBigId);
        // Brightness -1 turns the pictures black, leaving only the outline.
        head->brightness = shape->brightness = -1;
        mGlowingHead->addChild(centered(Ids::IMG_ALWAYS_LOADED_GLOW_ID))->setScale(glowing->width() / 160);
        mGlowingHead->addChild(shape);
    } else
        mGlowingHead->addChild(glowing);
    for (const Ref<Container>& each : {mHead, mGlowingHead}) {
        each->setPosition(mSize / 2, mSize / 2);
        each->setScale(mScale);
    }
    setSelected(false);
}

void PetIconSelector::setSelected(bool selected)
{
    mHead->visible = !selected;
    mGlowingHead->visible = selected;
    // Emptying mPulse in the same step prevents a second removal later.
    if (mPulse)
        mJuggler->remove(std::exchange(mPulse, nullptr));
    // A pulse stopped midway leaves the head enlarged, and the next one must start from the
    // resting scale.
    mGlowingHead->setScale(mScale);
    if (selected)
        mPulse = KSUtils::doPulse(mGlowingHead, *mJuggler, false, 0.5, 0, PULSE_SCALE);
}

void PetIconSelector::refreshLock()
{
    if (mLocked == PetController::getInstance().isPetFamilyLocked(mPetFamilyId))
        return;
    // Read before the heads are replaced, because addHeads ends with the icon deselected. That
    // also takes the old head's pulse off the juggler.
    const bool isSelected = mGlowingHead->visible;
    mHead->removeFromParent(true);
    mGlowingHead->removeFromParent(true);
    addHeads();
    setSelected(isSelected);
}

void PetIconSelector::onDispose()
{
    // The juggler may outlive this icon and would go on moving a disposed head.
    if (mPulse)
        mJuggler->remove(mPulse);
    PushButton::onDispose();
}
