// A HUD: makes its components from their definition and runs them.
#pragma once

#include "game/hud/HudCompController.h"
#include "game/hud/HudView.h"

class HudController : public Object {
public:
    explicit HudController(HudDefinition definition) : mDefinition(std::move(definition)) {}
    void init() override;

    void update(double seconds); // every frame: all controllers, then all views

    // None for an id that the definition doesn't have.
    Ref<HudCompController> getCompControllerById(std::string_view id) const;
    struct Component {
        std::string id;
        Ref<HudCompController> controller;
    };
    const std::vector<Component>& getCompControllers() const { return mComponents; } // in their order

    const Ref<HudView>& getView() const { return mView; } // goes with whoever shows it
    void setPaused(bool paused);

protected:
    virtual Ref<HudView> initHudView() { return create<HudView>(*this); }
    void onDispose() override;

private:
    const HudDefinition mDefinition;
    std::vector<Component> mComponents;
    Ref<HudView> mView;
    bool mPaused = false;
};
