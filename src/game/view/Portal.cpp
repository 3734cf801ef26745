/*
 * Draws a portal in two parts, this container and mFront, which isn't added here, so the owner has
 * to place it. glow and fade only set the direction of a step; update applies it once per call and
 * needs init to have run.
 */
#include "game/view/Portal.h"

#include "configs/BoardConstants.h"
#include "framework/assets/Ids.h"
#include "framework/utils/KSUtils.h"
#include "game/effects/ParticlePool.h"
#include "game/view/BoardAnimConstants.h"

FIELDS(Portal, Container)

using B = BoardConstants;

void Portal::init()
{
    touchable = mFront->touchable = false;
    // The exit is the entry turned upside down: offsets change sign here, and addClip flips the
    // clips.
    const int up = mIsExit ? -1 : 1;
    addClip(*this, BoardAnimConstants::PORTAL_ANIM_STR)->color = mColor;
    mGlow = addClip(*mFront, "portal_alpha_glow");
    mGlow->setPosition(B::PORTAL_GLOW_OFFSET_X, up * B::PORTAL_GLOW_OFFSET_Y);
    mGlow->alpha = 0;
    mParticles = addParticles(mIsExit ? Ids::PARTICLE_PORTAL_OUT_ID : Ids::PARTICLE_PORTAL_IN_ID,
                              Ids::IMG_CORE_PARTICLE_ROUND_ID, *mFront, *mScreen.juggler);
    if (mParticles)
        mParticles->setPosition(mGlow->x + mGlow->width() / 2, mGlow->y + up * mGlow->height());
    // Added after the glow and the particles, so it covers them.
    addClip(*mFront, BoardAnimConstants::PORTAL_MASK_ANIM_STR)->color = mColor;
}

Ref<GameSprite> Portal::addClip(Container& parent, std::string_view prefix)
{
    const auto clip = mScreen.addClip(parent, BoardScreen::frames(prefix), BoardAnimConstants::PORTAL_IDLE_FPS);
    clip->scaleY = mIsExit ? -1 : 1;
    return clip;
}

void Portal::glow()
{
    mGlowStep = B::PORTAL_GLOW_ALPHA_INC;
    if (mParticles)
        mParticles->start();
}

void Portal::fade()
{
    mGlowStep = -B::PORTAL_GLOW_ALPHA_INC;
    if (mParticles)
        mParticles->stop();
}

// The step stays set after a limit is reached, and the clamp holds the alpha there.
void Portal::update() { mGlow->alpha = KSUtils::clamp(mGlow->alpha + mGlowStep, 0, B::PORTAL_GLOW_ALPHA_MAX); }
