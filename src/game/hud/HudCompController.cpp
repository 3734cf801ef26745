/*
 * Runs a component's juggler while it is enabled and not paused, and changes its value within
 * optional bounds.
 */
#include "game/hud/HudCompController.h"

#include <cmath>

void HudCompController::init() { mView = mDefinition.createView(*this); }

void HudCompController::update(double seconds)
{
    if (!mPaused && mEnabled)
        mJuggler->advanceTime(seconds);
}

void HudCompController::incValue(double amount, double min, double max)
{
    double value = getValue() + amount;
    // NaN means no bound. The upper one is applied last and wins if the two cross.
    if (!std::isnan(min))
        value = std::max(value, min);
    if (!std::isnan(max))
        value = std::min(value, max);
    setValue(value);
}

void HudCompController::setEnabled(bool enabled, bool visible)
{
    if (std::exchange(mEnabled, enabled) != enabled)
        mView->visible = visible;
}
