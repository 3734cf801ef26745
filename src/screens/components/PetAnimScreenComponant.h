// A box of fixed size for a dialog, with a pet in it, or a turning wheel while the pet's pictures are loaded.
#pragma once

#include "game/pets/PetAnim.h"
#include "scene/controls/Control.h"

class PetAnimScreenComponant : public Control {
public:
    static constexpr double WIDTH = 100, HEIGHT = 190;
    static constexpr double FEET_Y = HEIGHT - 20;

    explicit PetAnimScreenComponant(Ref<Juggler> juggler) : mJuggler(std::move(juggler)) {}
    void init() override;

    // In place of the one before.
    void createPetAnim(std::string_view familyId, const Ref<SkeletonClock>& clock, bool locked);
    const Ref<PetAnim>& getPetAnim() const { return mPetAnim; }
    void removePetAnim();

    void addLoadingAnim(); // fades in
    void removeLoadingAnim();

private:
    const Ref<Juggler> mJuggler;
    Ref<Image> mLoadingAnim;
    Ref<Tween> mFade;
    Ref<PetAnim> mPetAnim;
};
