/*
 * A frame clip that can be given other frames and settings while in use. The constructor and
 * swapAnimationWithTextures() take the same settings, and both turn the rate with rate() before it
 * reaches KSFrameClip.
 */
#include "framework/graphics/GameSprite.h"

namespace {

double rate(double fps) { return fps == -1 ? GameSprite::DEFAULT_FPS : fps; }

} // namespace

GameSprite::GameSprite(const Frames& textures, double fps, Listener onComplete, AnimState state, bool reverse,
                       bool hideOnComplete)
    : KSFrameClip(textures, rate(fps))
{
    if (onComplete)
        addEventListener(COMPLETE, std::move(onComplete));
    setAnimState(state);
    setReverse(reverse);
    mHideOnComplete = hideOnComplete;
}

void GameSprite::swapAnimationWithTextures(const Frames& textures, double fps, const Listener& onComplete,
                                           AnimState state, bool reverse, bool hideOnComplete)
{
    // An atlas without a matching name gives no frames; the rate is then ignored too.
    if (!textures.empty())
        switchAnimation(textures, rate(fps));
    setAnimState(state);
    setReverse(reverse);
    if (onComplete)
        addEventListener(COMPLETE, onComplete);
    mHideOnComplete = hideOnComplete;
}
