/*
 * Asks for a rating with a picture, a text and three buttons. Back and No send the same dismissal,
 * while Yes runs accept. Showing the question is itself reported, once the base class has finished
 * its own work after loading.
 */
#include "screens/rewards/RateGameScreen.h"

#include "configs/LoadGroups.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "framework/shell/Actions.h"

void RateGameScreen::onLoadingComplete()
{
    MBScreen::onLoadingComplete();
    send(Actions::SWRVE_RATE_GAME_SHOWN);
}

int RateGameScreen::getMainImgId() const { return Ids::IMG_SCREEN_RATE_CHARACTERS_ID; }

std::string RateGameScreen::getTitleText() const { return AssetManager::getTextFromId(TextIds::MB_RATE_GAME_TITLE); }

std::string RateGameScreen::getBodyText() const { return AssetManager::getTextFromId(TextIds::MB_RATE_GAME_BODY); }

std::vector<MenuButton> RateGameScreen::getButtons() const
{
    return {{BTN_ID_RATE_BACK, TextIds::ALL_BACK, Actions::RATE_GAME_DISMISS},
            {BTN_ID_RATE_YES, TextIds::ALL_YES, &RateGameScreen::accept},
            {BTN_ID_RATE_NO, TextIds::ALL_NO, Actions::RATE_GAME_DISMISS}};
}

void RateGameScreen::accept()
{
    // The answer is sent before the screen is left, so it is handled while the question is still
    // open.
    send(Actions::RATE_GAME_ACCEPT);
    send(Actions::GOTO_PREVIOUS_POP_CURRENT);
}

void RateGameScreenView::initPreLoading(AssetLoaderBulk& loader)
{
    MBScreenView::initPreLoading(loader);
    LoadGroups::loadRateGame(loader);
}
