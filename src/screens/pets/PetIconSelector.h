// A pet's head in the carousel. The one in the middle glows and breathes; locked ones are black shapes.
#pragma once

#include "scene/Image.h"
#include "scene/controls/PushButton.h"
#include "scene/motion/Juggler.h"

class PetIconSelector : public PushButton {
public:
    PetIconSelector(std::string petFamilyId, double size, Ref<Juggler> juggler);
    void init() override;

    void setSelected(bool selected);
    void refreshLock();

protected:
    void onDispose() override;

private:
    void addHeads();

    const std::string mPetFamilyId;
    const double mSize;
    const Ref<Juggler> mJuggler;
    bool mLocked = false;
    double mScale = 1;
    Ref<Container> mHead, mGlowingHead;
    Ref<Tween> mPulse;
};
