// The way to the offer that runs. Now and then a light passes over it; when the offer is over it slides away.
#pragma once

#include "framework/graphics/GameSprite.h"
#include "framework/graphics/KSControlButton.h"
#include "scene/motion/KSJuggler.h"

class MapOfferButton : public Container {
public:
    MapOfferButton(const Ref<KSJuggler>& juggler, const Listener& onPress);
    void init() override;

    void setEnabled(bool enabled);
    void update(double seconds); // once a frame

private:
    void playSheen();
    void onSheenComplete();

    const Ref<KSJuggler> mJuggler;
    const Ref<KSControlButton> mButton;
    Ref<GameSprite> mSheen; // once it has been played
    double mTimeToSheen = 1;
    bool mIsHere = true;
};
