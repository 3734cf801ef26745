// The food that a pet has eaten on its present level, as a bar that fills, with the level written on it.
#pragma once

#include "framework/graphics/ProgressBarWithImages.h"
#include "scene/controls/Label.h"

class PetLevelBar : public ProgressBarWithImages {
public:
    explicit PetLevelBar(const Ref<Juggler>& juggler);
    void init() override;

    // Moves the fill there, 0 to 1. With fillbarFirst it runs full before: a level has been completed. Only a pet that
    // has grown up fills the whole bar.
    void setFillTargetAmount(double amount, bool fillbarFirst = false, bool maxed = false);
    void setFillTarget(int progress, int goal, bool fillbarFirst = false, bool maxed = false);
    void updateLevel(std::string_view text);

private:
    void showValue();

    const Ref<Juggler> mJuggler;
    Value mValueCurrent = Value::Record{{"value", 0.0}}; // as shown
    Ref<Tween> mFillTween;
    Ref<GameSprite> mProgressEndAnim; // rides on the fill's edge
    Ref<Label> mLevelLabel;
};
