/*
 * Draws the stand, its filling and the pet, and plays the pet's acts: entering, charging, jumping,
 * winning and losing. update() follows the controller's shown charge, while the acts are started
 * by calls from outside. An entrance or a jump leaves its callbacks in mOnJump and mOnActDone, and
 * finishAct() settles them when the act ends or something else replaces it. init() comes first, as
 * addPet() places the pet by the stand and the landing picture. The stand may be empty, but
 * doPowerActivate() needs a pet.
 */
#include "game/hud/PetHudView.h"

#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "metagame/catalogue/PetConfig.h"

namespace {

// The stand is centred at the bottom of a box, which the glow fills.
constexpr double GLOW_WIDTH = 150, GLOW_HEIGHT = 185;
constexpr double PET_STAND_PET_OFFSET_Y = 40; // the pet, below the stand's top
constexpr double PET_ANIM_OFFSET_Y = 115;     // the glow of a charged pet, above it
constexpr double PET_CENTER_OFFSET_Y = 35;    // the rings' centre, above the pet's feet
constexpr double PET_SCALE = 0.55;
constexpr double PET_ENTER_DELAY = 0.7;
constexpr double POWER_JUMP_DELAY = 1.5;

constexpr double PET_ANIM_FPS = 10;
// Thirteen pictures at 10 a second make a round of 1.3 seconds; some come twice, on the way up and
// on the way back.
constexpr int GLOW_LOOP[] = {
    Ids::IMG_CORE_PETPOWER_01_ID, Ids::IMG_CORE_PETPOWER_02_ID, Ids::IMG_CORE_PETPOWER_03_ID,
    Ids::IMG_CORE_PETPOWER_04_ID, Ids::IMG_CORE_PETPOWER_05_ID, Ids::IMG_CORE_PETPOWER_06_ID,
    Ids::IMG_CORE_PETPOWER_07_ID, Ids::IMG_CORE_PETPOWER_08_ID, Ids::IMG_CORE_PETPOWER_09_ID,
    Ids::IMG_CORE_PETPOWER_07_ID, Ids::IMG_CORE_PETPOWER_05_ID, Ids::IMG_CORE_PETPOWER_06_ID,
    Ids::IMG_CORE_PETPOWER_03_ID,
};

// Each ring starts later, larger and fainter than the one before, and closes faster.
struct Ring {
    double scale, delay, seconds, alpha;
};
// The last ring closes after 1.125 + 0.32 = 1.445 seconds, just before POWER_JUMP_DELAY lets the
// pet jump. Longer times here need a longer delay there.
constexpr Ring RINGS[] = {{0.75, 0, 0.8, 0.7}, {1.5, 0.375, 0.64, 0.6}, {2.25, 0.75, 0.48, 0.5}, {3, 1.125, 0.32, 0.4}};

Ref<Image> centeredImage(int imageId)
{
    const auto image = AssetManager::getImageByID(imageId);
    // With the pivot in the middle a picture grows and shrinks around its centre.
    image->pivotX = image->width() / 2;
    image->pivotY = image->height() / 2;
    image->touchable = false;
    image->visible = false;
    return image;
}

} // namespace

void PetHudView::init()
{
    mGlow = addChild(AssetManager::getImageByID(Ids::IMG_CORE_GENERIC_GLOW_ID));
    mGlow->setWidth(GLOW_WIDTH);
    mGlow->setHeight(GLOW_HEIGHT);

    mStand = AssetManager::getImageByID(Ids::IMG_CORE_PETSTAND_EMPTY_ID);
    mStand->setPosition((GLOW_WIDTH - mStand->width()) / 2, GLOW_HEIGHT - mStand->height());
    mFullStand = create<Image>(AssetManager::getTextureByID(Ids::IMG_CORE_PETSTAND_FULL_ID));
    mFullStand->setPosition(mStand->x, mStand->y);
    // An empty clip hides the full stand until update() opens it.
    mFullStand->clip = Rectangle();

    KSFrameClip::Frames frames;
    for (const int imageId : GLOW_LOOP)
        frames.push_back(AssetManager::getTextureByID(imageId));
    mGlowLoop = create<GameSprite>(frames, PET_ANIM_FPS, Listener(), GameSprite::ANIM_STATE_LOOP);
    mGlowLoop->setPosition(mStand->x + (mStand->width() - mGlowLoop->width()) / 2, mStand->y - PET_ANIM_OFFSET_Y);
    mGlowLoop->visible = false;
    mController.getJuggler()->add(mGlowLoop);

    // The order of adding is the order of drawing: glow, empty stand, full stand, bursts, rings,
    // sparks.
    addChild(mGlowLoop);
    addChild(mStand);
    addChild(mFullStand);
    mJumpImg = addChild(centeredImage(Ids::IMG_CORE_JUMP_ID));
    mLandImg = addChild(centeredImage(Ids::IMG_CORE_LANDING_ID));
    for (std::size_t i = 0; i < std::size(RINGS); ++i)
        mRings.push_back(addChild(centeredImage(Ids::IMG_CORE_POWER_ACTIVATE_SUCK1_ID)));

    const Ref<const ParticleDef> sparks = AssetManager::getParticleData(Ids::PARTICLE_POWER_SUCK_ID);
    if (sparks && !Config::NO_PARTICLES) {
        mSuckParticles =
            addChild(create<ParticleSystem>(*sparks, AssetManager::getTextureByID(Ids::IMG_CORE_PARTICLE_ROUND_ID)));
        mSuckParticles->def.minRadius.variance = 10;
        mSuckParticles->setPosition(mStand->x + 75, mStand->y + 10);
        mController.getJuggler()->add(mSuckParticles);
    }
}

void PetHudView::addPet(const std::string& petId, bool doPetEnter, const Callback<>& onEntered)
{
    if (mPetAnim)
        mPetAnim->removeFromParent(true);
    mPetAnim = nullptr;
    if (petId.empty())
        return;

    mPetAnim = PetAnimController::getPetAnim(petId, mController.getSkeletonClock());
    // The pet goes right above the landing picture, so it covers both bursts.
    addChildAt(mPetAnim, childIndex(mLandImg.get()) + 1); // before the rings
    mPetAnim->scaleAnim(PET_SCALE);
    mPetAnim->setPosition(mStand->x + mStand->width() / 2, mStand->y + PET_STAND_PET_OFFSET_Y);
    mPetAnim->touchable = false;
    mPetAnim->addAnimEvent(Listener(this, &PetHudView::onPetEvent));
    if (doPetEnter) {
        // Kept only for a pet that enters; otherwise onEntered is not called.
        mOnActDone = onEntered;
        mPetAnim->visible = false;
        mController.getJuggler()->delayCall(
            Callback<>(mPetAnim.get(), &PetAnim::doEnterAnim, Callback<>(this, &PetHudView::finishAct)),
            PET_ENTER_DELAY);
    }
}

// The game waits for the end of an entrance or a jump, also when something else cuts it short.
void PetHudView::finishAct()
{
    // Each callback is taken out before it is called, so it runs once, and one that begins a new
    // act doesn't have its new callbacks wiped. The jump comes before the end, as it would in a
    // full act.
    std::exchange(mOnJump, {})();
    std::exchange(mOnActDone, {})();
}

void PetHudView::restorePet()
{
    // A pet that still lives is left alone; only a disposed one is built again, from its own id.
    if (!mPetAnim || !mPetAnim->isDisposed())
        return;
    addPet(mPetAnim->getPetFamilyId(), false, {});
    if (mGlowLoop->visible)
        mPetAnim->doChargedAnim();
    // The disposed pet can't be counted on to end its act, so whoever waits is told now.
    finishAct();
}

void PetHudView::update(double)
{
    const double charge = mController.getValueDisplay();
    // mShownCharge starts at -1, outside the range, so the first update always draws.
    if (std::exchange(mShownCharge, charge) == charge)
        return;
    // Opens the full stand from the left: at a charge of 0.25 a stand 80 wide shows 20 of it.
    mFullStand->clip = Rectangle{0, 0, mFullStand->width() * charge, mFullStand->height()};
    if (charge == 1)
        setPetCharged(true);
    else if (mGlowLoop->visible)
        setPetCharged(false);
}

void PetHudView::setPetCharged(bool charged)
{
    // Keeps the winning or losing animation going. A charge that fills up meanwhile is caught up
    // on in doMoreTurns().
    if (mController.isGameOver())
        return;
    mGlowLoop->visible = charged;
    charged ? mGlowLoop->play() : mGlowLoop->stop();
    if (mPetAnim)
        charged ? mPetAnim->doChargedAnim() : mPetAnim->doIdleAnim();
    // The charged animation takes the place of an entrance or a jump, which then won't report its
    // own end.
    if (charged)
        finishAct();
}

void PetHudView::setGameOver(bool win)
{
    if (mPetAnim)
        win ? mPetAnim->doWinAnim() : mPetAnim->doLoseAnim();
    finishAct();
}

void PetHudView::doMoreTurns()
{
    if (mController.getValueDisplay() == 1)
        setPetCharged(true);
    else if (mPetAnim)
        mPetAnim->doIdleAnim(true);
}

void PetHudView::doPowerActivate(Callback<> onJump, const Callback<>& onJumped)
{
    constexpr double SUCK_SECONDS = 0.75;
    // Settles an act still under way before its callbacks are overwritten.
    finishAct();
    mOnJump = std::move(onJump);
    mOnActDone = onJumped;
    if (mSuckParticles)
        mSuckParticles->start(SUCK_SECONDS);
    doPetSuckRings();
    mController.getJuggler()->delayCall(
        Callback<>(mPetAnim.get(), &PetAnim::doPowerActivateAnim, Callback<>(this, &PetHudView::finishAct)),
        POWER_JUMP_DELAY);
}

void PetHudView::onPetEvent(Event& event)
{
    if (event.data().text() == PetConfig::EVENT_JUMP) {
        doPetJumpAnim();
        // Emptied here, so that finishAct() at the end of the jump doesn't call it a second time.
        std::exchange(mOnJump, {})();
    } else if (event.data().text() == PetConfig::EVENT_LAND)
        doPetLandAnim();
}

// The share is negative here and for the landing, which puts the centre above the feet.
void PetHudView::doPetJumpAnim() { showBurst(mJumpImg, -0.25, 4); }

void PetHudView::doPetLandAnim() { showBurst(mLandImg, -0.2, 3); }

// At the pet's feet; its centre lies that share of its height below them.
void PetHudView::showBurst(const Ref<Image>& picture, double centerY, double growth)
{
    constexpr double SCALE = 0.3, SECONDS = 0.25;
    picture->visible = true;
    picture->alpha = 1;
    picture->setScale(SCALE);
    picture->setPosition(mPetAnim->x, mPetAnim->y + centerY * picture->height());
    Juggler& juggler = *mController.getJuggler();
    // A jump grows from 0.3 to 1.2, a landing to 0.9.
    juggler.tween(picture, SECONDS, {{"scaleX", SCALE * growth}, {"scaleY", SCALE * growth}}, "easeOut");
    // The fade waits for half the time and takes the other half, so it ends together with the
    // growth.
    juggler.tween(picture, SECONDS / 2, {{"alpha", 0}}, "easeOut")->delay = SECONDS / 2;
}

void PetHudView::doPetSuckRings()
{
    for (std::size_t i = 0; i < mRings.size(); ++i) {
        const Ref<Image>& ring = mRings[i];
        ring->visible = true;
        // Unseen until its delay is over, a ring brightens as it closes; it ends at scale 0 and
        // needs no hiding.
        ring->alpha = 0;
        ring->setScale(RINGS[i].scale);
        ring->setPosition(mPetAnim->x, mPetAnim->y - PET_CENTER_OFFSET_Y);
        const auto closing = mController.getJuggler()->tween(
            ring, RINGS[i].seconds, {{"scaleX", 0}, {"scaleY", 0}, {"alpha", RINGS[i].alpha}}, "easeIn");
        closing->delay = RINGS[i].delay;
    }
}
