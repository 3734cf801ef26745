/*
 * Shows a value by clipping a moving fill that lies over a background. The setters end in
 * updateClip, which alone sets the clip here, and getFillRect reads it back. The movement is
 * independent of the value: the juggler holds the fill from init until onDispose, and playAnim
 * sets how it runs.
 */
#include "framework/graphics/ProgressBarWithImages.h"

#include "scene/motion/KSJuggler.h"

#include <algorithm>
#include <cmath>

ProgressBarWithImages::ProgressBarWithImages(const Ref<Texture>& background, const GameSprite::Frames& fill,
                                             double fillOffsetX, double fillOffsetY, double width, double height,
                                             Ref<Juggler> juggler)
    : mBackground(create<Image>(background)),
      mForeground(create<ProgressBarAnim>(fill, FPS, Listener(), GameSprite::ANIM_STATE_BOUNCE_LOOP)),
      mJuggler(juggler ? std::move(juggler) : Ref<Juggler>(KSJuggler::getCurrent()))
{
    mForeground->setPosition(fillOffsetX, fillOffsetY);
    mForeground->pause();
    for (Image* image : {mBackground.get(), static_cast<Image*>(mForeground.get())}) {
        if (width != -1)
            image->setWidth(width);
        if (height != -1)
            image->setHeight(height);
    }
    touchable = false;
}

void ProgressBarWithImages::init()
{
    addChild(mBackground);
    addChild(mForeground);
    if (mJuggler)
        mJuggler->add(mForeground);
    updateClip();
}

void ProgressBarWithImages::setValue(double value)
{
    mValue = std::clamp(value, 0.0, 1.0);
    updateClip();
}

void ProgressBarWithImages::setMinEmptyWidth(int pixels)
{
    mMinEmptyWidth = pixels;
    updateClip();
}

void ProgressBarWithImages::setFullGraceWidth(int pixels)
{
    mFullGraceWidth = pixels;
    updateClip();
}

void ProgressBarWithImages::updateClip()
{
    const double width = mForeground->width();
    double shown = mValue * width;
    if (mMinEmptyWidth > 0 || mFullGraceWidth > 0) {
        const double growing = width - mMinEmptyWidth - mFullGraceWidth;
        // For a fill 200 wide with margins of 10 and 20, 170 are left to grow: value 0 shows 10,
        // 0.5 shows 95 and 1 shows 180. Rounding up makes small values visible, and the minimum
        // keeps it out of the grace width.
        shown = std::min(mMinEmptyWidth + std::ceil(growing * mValue), width - mFullGraceWidth);
    }
    // The clip is in the fill's unscaled units: 95 shown at a scale of 2 is a clip of 47.5.
    mForeground->clip = Rectangle{0, 0, shown / mForeground->scaleX, mForeground->height() / mForeground->scaleY};
}

Rectangle ProgressBarWithImages::getFillRect() const
{
    const Rectangle shown = mForeground->clip.value_or(Rectangle());
    return {mForeground->x, mForeground->y, shown.width * mForeground->scaleX, shown.height * mForeground->scaleY};
}

void ProgressBarWithImages::playAnim(double fps, const Listener& onComplete, GameSprite::AnimState state, bool reverse)
{
    if (fps != mForeground->fps())
        mForeground->setFps(fps);
    mForeground->stop();
    // Without a new listener the earlier ones stay, and hear of this run too.
    if (onComplete) {
        mForeground->removeEventListeners(GameSprite::COMPLETE);
        mForeground->addEventListener(GameSprite::COMPLETE, onComplete);
    }
    mForeground->setAnimState(state);
    mForeground->setReverse(reverse);
    mForeground->play();
}

void ProgressBarWithImages::onDispose()
{
    // The juggler may be shared and outlive the bar, so the fill has to be taken off it.
    if (mJuggler)
        mJuggler->remove(mForeground);
    LayoutGroup::onDispose();
}
