// A bar of pictures: a background, and a moving fill that is revealed from the left.
#pragma once

#include "framework/graphics/ProgressBarAnim.h"
#include "scene/controls/LayoutGroup.h"
#include "scene/motion/Juggler.h"

class ProgressBarWithImages : public LayoutGroup {
public:
    static constexpr double FPS = 30;

    // The fill stands at the offset. A width or height of -1 is that of the pictures. Without a juggler the
    // application's moves the fill.
    ProgressBarWithImages(const Ref<Texture>& background, const GameSprite::Frames& fill, double fillOffsetX = 0,
                          double fillOffsetY = 0, double width = -1, double height = -1,
                          Ref<Juggler> juggler = nullptr);
    void init() override;

    double value() const { return mValue; }
    void setValue(double value); // 0 to 1
    // How much of the fill is shown at value 0, and how much never, not even at 1.
    void setMinEmptyWidth(int pixels);
    void setFullGraceWidth(int pixels);

    Rectangle getFillRect() const; // what is shown of the fill, in the bar's units
    double getForegroundH() const { return mForeground->height(); }

    // The fill stands still until it is told to play. A listener replaces earlier ones.
    void playAnim(double fps, const Listener& onComplete = {},
                  GameSprite::AnimState state = GameSprite::ANIM_STATE_LOOP, bool reverse = false);
    void stopAnim() { mForeground->stop(); }
    void pauseAnim() { mForeground->pause(); }
    void updateAnim(double seconds) { mForeground->advanceTime(seconds); } // beside what its juggler does

    const Ref<Image> mBackground;
    const Ref<ProgressBarAnim> mForeground;

protected:
    void onDispose() override;

private:
    void updateClip();

    Ref<Juggler> mJuggler;
    double mValue = 0;
    int mMinEmptyWidth = 0;
    int mFullGraceWidth = 0;
};
