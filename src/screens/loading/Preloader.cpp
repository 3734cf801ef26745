/*
 * Loads the pictures of the loading screen with its own loader, then sends the action that opens
 * that screen.
 */
#include "screens/loading/Preloader.h"

#include "configs/LoadGroups.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/ScreenData.h"

void Preloader::init()
{
    KSScreen::init();
    mUseLoadingBar = false;
}

void Preloader::initLoading() { LoadGroups::loadLoadingScreen(*mAssetLoader); }

void Preloader::onLoadingComplete() { sendAction(ScreenData::ID_LOADING); }
