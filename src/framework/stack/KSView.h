// What the player sees of a screen: four layers from the board up to what lies over everything, a backdrop, and the
// transition that brings them in. Its origin is the canvas's; what the player sees may begin further left and up.
#pragma once

#include "framework/stack/Transition.h"
#include "scene/TouchEvent.h"

#include <variant>

class AssetLoaderBulk;
class KSScreen;
class KSScreenDef;

class KSView : public Container {
public:
    static constexpr std::string_view TARGET_NOT_FOUND = "TARGET_NOT_FOUND"; // id of a control that has none

    // What a callout points at: an object, an area in the view's units, or nothing.
    using CalloutTarget = std::variant<std::monostate, Ref<DisplayObject>, Rectangle>;

    explicit KSView(KSScreen& screen) : mSceneScreen(screen) {}
    void init() override;

    // The screen calls these around its loading: queue what the view shows, then build it.
    virtual void initPreLoading(AssetLoaderBulk&) {}
    virtual void preInitPostLoading() {}
    virtual void initPostLoading() {}
    virtual void postInitPostLoading() {}
    virtual void continueFrom(const KSView& /*before*/) {} // made anew: what he has scrolled or typed stays

    // Once a frame, after the screen's own work, and for each touch that the screen lets through.
    virtual void update() {}
    virtual void handleTouch(TouchEvent&) {}

    // What views give their controls as "triggered" listener: the screen hears the control's id.
    virtual void handleInputEvent(Event& event);
    virtual void handleInput(EventDispatcher* target);
    virtual std::string getTargetId(EventDispatcher* target) const;
    virtual void setButtonStates(bool) {} // the screen can be touched, or no longer
    virtual void refreshButtons() {}      // what they say, or which there are, may have changed
    virtual void fitWindow() {}           // its shape has changed: what stands at the edges moves there

    // Coming and going.
    virtual void startTransitionOn();
    virtual void onTransitionOnComplete();
    virtual void startTransitionOff(const Callback<>& onComplete);
    virtual void onTransitionOffComplete();
    virtual void positionObjectsToFinalPosition(); // where the transition would have left everything
    virtual void enableTransitions();
    virtual void disableTransitions(KSScreenDef& nextScreen); // for this screen and the one about to open
    bool isOffScreen() const { return mIsOffScreen; } // from the start of its going to the start of its coming back
    void settle();                                    // at once, where its transition leads
    void setIsOffscreen(bool isOffScreen) { mIsOffScreen = isOffScreen; }
    bool isMoving() const { return mIsComing || mIsGoing; } // one of its transitions runs

    virtual CalloutTarget getCalloutTarget(std::string_view /*targetId*/, int /*cell*/) { return {}; }

    // Darkens whatever lies beneath the view, as far as the definition says.
    virtual void addAlphaQuad();

    KSScreen& mSceneScreen;
    Ref<Container> mLayerGame, mLayerTouch, mLayerHUD, mLayerOverlay; // from the bottom
    Ref<Container> mAlphaLayer;                                       // stands beneath the view, not in it
    const Ref<Container> mLayerFront = create<Container>(); // a hint, or the wait for an answer; else it isn't there
    Ref<Transition> mTransition;

protected:
    void onDispose() override;

private:
    void createTransition();
    void stopMoving();

    Ref<Juggler> mMoves = create<Juggler>(); // of the transition
    Callback<> mTransitionOffCallback;
    bool mIsOffScreen = false;
    bool mIsComing = false, mIsGoing = false;
};
