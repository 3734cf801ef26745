/*
 * Builds the components, then the view that shows them, and runs both each frame. Controllers go
 * first, so the views show values of the same frame.
 */
#include "game/hud/HudController.h"

#include <algorithm>

void HudController::init()
{
    for (const HudCompDefinition& definition : mDefinition.sComponentDefs)
        mComponents.push_back({definition.mId, definition.createController(definition)});
    // Must come after the loop, as the view's init() collects the views of these components.
    mView = initHudView();
}

void HudController::update(double seconds)
{
    if (mPaused)
        return;
    for (const Component& component : mComponents)
        if (component.controller->isEnabled())
            component.controller->update(seconds);
    mView->update(seconds);
}

Ref<HudCompController> HudController::getCompControllerById(std::string_view id) const
{
    const auto found = std::ranges::find(mComponents, id, &Component::id);
    return found == mComponents.end() ? nullptr : found->controller;
}

void HudController::setPaused(bool paused)
{
    mPaused = paused;
    // This overwrites each component's own flag, so one that was paused by itself runs again after
    // setPaused(false).
    for (const Component& component : mComponents)
        component.controller->setPaused(paused);
}

void HudController::onDispose()
{
    for (const Component& component : mComponents)
        component.controller->dispose();
}
