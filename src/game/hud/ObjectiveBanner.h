// A band across the screen that tells something when a level begins or ends: it slides up to the middle, stays for a
// moment, slides away again and then calls back.
#pragma once

#include "scene/Container.h"
#include "scene/NineSliceImage.h"
#include "scene/TextField.h"
#include "scene/motion/Juggler.h"

class ObjectiveBanner : public Container {
public:
    static constexpr double DEFAULT_TRANSITION_ON_DURATION = 0.7; // seconds
    static constexpr double DETAULT_TRANSITION_STAY_DURATION = 1.5;
    static constexpr double DEFAULT_TRANSITION_OFF_DURATION = 0.5;

    // An icon on a tile at the left, unless its id is -1, and the text beside it. The factor goes to all times.
    ObjectiveBanner(std::string text, int iconImgId, Callback<> onComplete, Ref<Juggler> juggler,
                    double timeFactor = 1);
    void init() override;

protected:
    virtual void fill(); // puts onto the band what it tells
    Ref<TextField> addText(const std::string& text, double size, double width, double height);

    const std::string mText;
    Ref<Container> mBand; // what slides
    Ref<NineSliceImage> mBg;

private:
    void slideOn();
    void stay();
    void slideOff();
    void finish();

    const int mIconImgId;
    const Callback<> mOnComplete;
    const Ref<Juggler> mJuggler;
    const double mTimeFactor;
};
