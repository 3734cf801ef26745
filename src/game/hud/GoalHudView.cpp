/*
 * Gives the panel its icon; a negative id takes the old one away.
 */
#include "game/hud/GoalHudView.h"

#include "framework/assets/AssetManager.h"

void GoalHudView::addIconImg(int imageId)
{
    mPanel->setIcon(imageId >= 0 ? AssetManager::getImageByID(imageId) : nullptr);
}
