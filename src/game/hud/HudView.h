// Shows the components of a HUD.
#pragma once

#include "scene/Container.h"

class HudCompView;
class HudController;

class HudView : public Container {
public:
    explicit HudView(HudController& controller) : mHudController(controller) {}
    void init() override;

    void update(double seconds); // the components that are enabled
    Ref<HudCompView> getCompViewById(std::string_view id) const;

    virtual void positionHudComponents() {} // whenever one has come, gone or changed its size

protected:
    HudController& mHudController;
};
