// The panel that tells what a pet's power does and what charges it, or else how the pet is unlocked.
#pragma once

#include "framework/graphics/SkeletonAnim.h"
#include "scene/controls/Label.h"
#include "scene/controls/LayoutGroup.h"

class PetsPowerupDesc : public LayoutGroup {
public:
    PetsPowerupDesc(double width, Ref<SkeletonClock> clock);
    void init() override;

    // One of these is shown; it keeps its size.
    void showPower(std::string_view animTrackId, std::string_view desc); // the track may be empty: nothing to see
    void showUnlockText(std::string_view text);
    void showButtons(const std::vector<Ref<DisplayObject>>& buttons); // side by side

private:
    void clear();

    const double mWidth;
    const Ref<SkeletonClock> mClock;
    Ref<LayoutGroup> mPowerIcon; // holds the next one, which moves
    Ref<SkeletonAnim> mPowerupAnim;
    Ref<Label> mPowerupDesc, mUnlockDesc;
};
