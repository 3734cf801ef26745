// A strip with the text comes in from the side on which the target is, and a character stands at its inner end. All but
// the target may be darkened.
#pragma once

#include "framework/stack/KSCallout.h"
#include "scene/Image.h"
#include "scene/TextField.h"

class HorizStripCallout : public KSCallout {
public:
    HorizStripCallout(CalloutManager& manager, const Ref<CalloutDefinition>& definition, const Target& target,
                      bool addAlphaHole = true);
    void init() override;

    void doTransitionOn() override;
    void onTransitionOnComplete() override;
    void doTransitionOff() override;

protected:
    virtual Ref<DisplayObject> createHorizStripBg(double width, double textHeight) const;
    void onDispose() override;

private:
    void createImg();
    void createHorizStrip();
    Ref<TextField> createText(const std::string& text, double width, double height, std::uint32_t color) const;
    double findStripY() const;
    void showPrompt();
    void blinkPrompt() { mClickAnywhereToContinue->visible ^= true; }

    bool mAddAlphaHole;
    bool mOnLeft = false;          // the side that it comes from
    double mStripX = 0, mImgY = 0; // at rest
    Ref<Container> mAlphaHole;     // or none
    Ref<Container> mHorizStripSprite;
    Ref<TextField> mClickAnywhereToContinue;
    Ref<Image> mImg; // or none
    Ref<KSTimerObject> mPromptTimer;
};
