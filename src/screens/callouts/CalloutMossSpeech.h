// The character comes in at the lower right corner and says something in a large bubble. It points at nothing.
#pragma once

#include "framework/stack/KSCallout.h"
#include "scene/Image.h"
#include "scene/controls/Label.h"

class CalloutMossSpeech : public KSCallout {
public:
    using KSCallout::KSCallout;
    void init() override;

    void doTransitionOn() override;
    void doTransitionOff() override;

private:
    void createSpeechBubble();
    double monsterX(bool onScreen) const; // its middle

    Ref<Quad> mAlphaQuad;
    Ref<Image> mMonsterImg;
    Ref<Container> mMainSprite; // the bubble
    Ref<Label> mTitleLabel, mContentLabel;
};
