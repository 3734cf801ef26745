/*
 * Supplies the caption that the view compares on its updates, and ends the view's warning when the
 * bonus run begins.
 */
#include "game/hud/MovesHudController.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/utils/KSString.h"
#include "game/hud/MovesHudView.h"

std::string MovesHudController::getMovesText() const
{
    return KSString::format(AssetManager::getTextFromId(TextIds::MB_HUD_MOVES), getValue());
}

void MovesHudController::setInBlitz(bool inBlitz)
{
    mInBlitz = inBlitz;
    // Leaving the run starts no warning by itself.
    if (inBlitz)
        static_cast<MovesHudView&>(*getView()).removeWarningTween();
}
