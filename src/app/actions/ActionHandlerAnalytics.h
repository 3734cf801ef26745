// Tells a phone's own analytics of sessions, log-ins and purchases, and two others where the player came from. Nothing
// ends here: every action goes on to the handlers behind.
#pragma once

#include "framework/shell/ActionTable.h"
#include "framework/shell/IActionHandler.h"
#include "platform/NativeExtensions.h"

class ActionHandlerAnalytics : public Object, public IActionHandler {
public:
    // Starts a service for which the first screen waits.
    using StartExtension = std::function<void(const std::string& name, std::function<void()> start)>;

    ActionHandlerAnalytics(const NativeExtensions& extensions, StartExtension startExtension);
    void init() override;
    bool handleAction(std::string_view action, const Value& data) override
    {
        mActions.handleAction(action, data);
        return false;
    }

private:
    void start();
    void startAppsFlyer() const;
    void startMobileAppTracker() const;
    void sessionStart() const;
    void tellPurchase(const Value& purchase) const;

    ActionTable mActions;
    const StartExtension mStartExtension;
    const Ref<NativeExtension> mAppsFlyer, mMobileAppTracker; // none: the device doesn't know them
    bool mSessionStarted = false;
};
