/*
 * Puts a centred white label with the offer into a given panel and a button after it, and keeps a
 * reference to both for whoever built it.
 */
#include "screens/level/PrePostMoreTurnsComponent.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "screens/components/ControlLabelFactory.h"
#include "screens/level/PostgameMenu.h"

PrePostMoreTurnsComponent::PrePostMoreTurnsComponent(KSScreenView& view, LayoutGroup& panel)
{
    const std::string button(PostgameMenu::BTN_ID_POSTGAME_MORE_TURNS);
    mDescLabel = panel.addChild(
        ControlLabelFactory::createDefaultLabel(AssetManager::getTextFromId(TextIds::MB_POSTGAME_MORE_MOVES),
                                                HAlign::Center, ControlLabelFactory::NO_WRAP, 0xFFFFFF));
    view.createButton(button, panel);
    // The button is looked up by its id, so createButton has to run first.
    mMoreMovesButton = view.mButtons.at(button);
}
