/*
 * Gives the common bar the gold's icon, sizes and button id, and turns to the gold controller for
 * the amount at each comparison and for the shop on a touch.
 */
#include "screens/components/GoldBar.h"

#include "framework/assets/Ids.h"
#include "framework/utils/KSString.h"
#include "metagame/currencies/GoldController.h"

GoldBar::GoldBar(bool touchable)
    : CounterBar({.icon = Ids::IMG_ALWAYS_LOADED_GOLD_ICON_ID,
                  .iconSize = 52,
                  .width = 185,
                  .addButton = GoldController::BTN_ID_ADD_GOLD},
                 touchable)
{
}

std::string GoldBar::text() const
{
    return KSString::format("%n", GoldController::getInstance().getGoldDisplayUnits());
}

void GoldBar::openShop() { GoldController::getInstance().onAddGoldPressed(); }
