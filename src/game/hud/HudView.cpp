/*
 * Adds the components' views in the order of the definition and updates those whose controllers
 * are enabled. The controllers must have made their views before init().
 */
#include "game/hud/HudView.h"

#include "game/hud/HudController.h"

void HudView::init()
{
    for (const auto& component : mHudController.getCompControllers())
        addChild(component.controller->getView());
    // Comes last, so that a layout finds all the views in place.
    positionHudComponents();
}

void HudView::update(double seconds)
{
    for (const auto& component : mHudController.getCompControllers())
        if (component.controller->isEnabled())
            component.controller->getView()->update(seconds);
}

Ref<HudCompView> HudView::getCompViewById(std::string_view id) const
{
    const auto component = mHudController.getCompControllerById(id);
    return component ? component->getView() : nullptr;
}
