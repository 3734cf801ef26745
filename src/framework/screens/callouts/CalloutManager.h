// The hints of one screen: hears what happens on it and shows those that fit, one at a time.
#pragma once

#include "base/EventDispatcher.h"
#include "scene/Geometry.h"

#include <span>

class KSScreen;

class CalloutManager : public EventDispatcher {
public:
    static constexpr std::string_view CALLOUT_EVENT = "CALLOUT_EVENT"; // one has closed; its data is the id

    explicit CalloutManager(KSScreen& screen) : mSceneScreen(screen) {}

    void setCalloutQueue(std::span<const std::string> /*calloutIds*/) {} // those that may come up, in this order
    void calloutEvent(std::string_view /*eventId*/, std::optional<Rectangle> /*target*/ = {}) {}
    bool calloutOnScreen() const { return false; }
    std::string getCurrentCalloutID() const { return "NONE"; }

private:
    [[maybe_unused]] KSScreen& mSceneScreen;
};
