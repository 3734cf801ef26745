// The heads of all families side by side. They follow the finger, and one comes to rest in the middle.
#pragma once

#include "scene/controls/ScrollContainer.h"
#include "screens/pets/PetIconSelector.h"

class PetScrollWheel : public Container {
public:
    static constexpr double WIDTH = 375, HEIGHT = 130;

    PetScrollWheel(int index, Callback<> onSettled, Ref<Juggler> juggler);
    void init() override;

    int index() const { return mSelected; } // of the family in the middle
    void scroll(int step);                  // from where it will rest; the first follows the last
    void refreshLocks();

private:
    void onScrolled();
    void addEdge(int imageId, bool isRight);

    int mSelected;
    const Callback<> mOnSettled; // another one is in the middle
    const Ref<Juggler> mJuggler;
    Ref<ScrollContainer> mScrollContainer;
    std::vector<Ref<PetIconSelector>> mIcons;
};
