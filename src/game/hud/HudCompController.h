// The logic of one component of a HUD: its value, and the clock that moves its view.
#pragma once

#include "game/hud/HudCompView.h"
#include "game/hud/HudDefinition.h"
#include "scene/motion/Juggler.h"

#include <limits>

class HudCompController : public Object {
public:
    explicit HudCompController(const HudCompDefinition& definition) : mDefinition(definition) {}
    void init() override; // makes the view

    virtual void update(double seconds);

    double getValue() const { return mValue; }
    virtual void setValue(double value) { mValue = value; }
    static constexpr double NO_BOUND = std::numeric_limits<double>::quiet_NaN();
    void incValue(double amount, double min = NO_BOUND, double max = NO_BOUND);

    const Ref<HudCompView>& getView() const { return mView; }
    const Ref<Juggler>& getJuggler() const { return mJuggler; } // stands still with the component

    void setPaused(bool paused) { mPaused = paused; }
    bool isPaused() const { return mPaused; }
    void setEnabled(bool enabled, bool visible); // without a change the view stays as it is
    bool isEnabled() const { return mEnabled; }

protected:
    void onDispose() override { mJuggler->dispose(); }

private:
    const HudCompDefinition mDefinition;
    Ref<Juggler> mJuggler = create<Juggler>();
    Ref<HudCompView> mView;
    double mValue = 0;
    bool mPaused = false, mEnabled = true;
};
