// Brings a screen's view in and takes it away again. This one moves nothing: it is over with the screen's next frame.
#pragma once

#include "scene/Container.h"
#include "scene/motion/Juggler.h"

class Transition : public Object {
public:
    // The view owns its transition, and a juggler for all that it moves: what is still on its way when the view turns
    // back stays where it is.
    Transition(Container& screenLayer, const Ref<Juggler>& juggler, const Ref<Container>& alphaLayer)
        : mScreenLayer(screenLayer), mJuggler(juggler), mAlphaLayer(alphaLayer)
    {
    }

    void setAlphaLayer(const Ref<Container>& alphaLayer) { mAlphaLayer = alphaLayer; }

    virtual void animateOnScreen(const Callback<>& onComplete);
    virtual void animateOffScreen(const Callback<>& onComplete);

    // Whether a view whose transitions are switched off does without it.
    virtual bool canBeSwitchedOff() const { return false; }

protected:
    // The backdrop, if there is one, goes with the view.
    void fadeAlphaLayerOn();
    void fadeAlphaLayerOff();

    Container& mScreenLayer;
    Ref<Juggler> mJuggler;
    Ref<Container> mAlphaLayer;
};
