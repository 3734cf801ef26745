// What shows a callout. The manager makes it, puts it on the screen and takes it away again; in between the view comes
// in, takes the player's tap, and goes when it is told to.
#pragma once

#include "framework/shell/KSTimer.h"
#include "framework/stack/CalloutDefinition.h"
#include "scene/Container.h"

class CalloutManager;

class KSCallout : public Container {
public:
    using Target = std::optional<Rectangle>; // in units of the screen's view

    KSCallout(CalloutManager& manager, const Ref<CalloutDefinition>& definition, const Target& target);
    void init() override;

    // Subclasses animate, and call the second of each pair when they have done.
    virtual void doTransitionOn() { onTransitionOnComplete(); }
    virtual void onTransitionOnComplete();
    virtual void doTransitionOff() { onTransitionOffComplete(); }
    virtual void onTransitionOffComplete();

    const CalloutDefinition& definition() const { return *mCalloutDef; }
    bool isTransitioning() const { return mTransitioning; }
    bool isInputDelayComplete() const { return mInputDelayComplete; }
    // Whoever touches it again and again can't do what it asks for: no callout holds its player for ever.
    bool givesWay() const { return mGivesWay; }

protected:
    void onDispose() override;

    enum class Side { Left, Right };
    Side horizontalSide() const;
    bool standsAboveTarget() const;

    CalloutManager& mCalloutManager;
    const Ref<CalloutDefinition> mCalloutDef;
    const Target mTargetRect;
    const std::string mText;
    bool mClickToContinue;
    bool mTransitioning = false;

private:
    void onTouch(Event& event);
    void endInputDelay();

    bool mInputDelayComplete = true;
    int mTouches = 0;
    bool mGivesWay = false;
    Ref<KSTimerObject> mInputDelay;
};
