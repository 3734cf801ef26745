/*
 * Shows a background and a start button, and loads pictures for later screens in the meantime. The
 * view builds the picture and the button, whose press comes back to the screen as a button id. The
 * screen creates its loader in startAnimating and drives it from update until it is complete.
 * Starting the game doesn't wait for that loader.
 */
#include "screens/screens/title/TitleScreen.h"

#include "configs/LoadGroups.h"
#include "framework/assetSystem/Ids.h"
#include "framework/configs/GameSettings.h"
#include "framework/game/Actions.h"
#include "framework/game/ActionsManager.h"
#include "framework/game/SceneManager.h"
#include "framework/game/ScreenData.h"
#include "framework/graphics/KSButton.h"

void TitleScreen::init()
{
    KSScreen::init();
    mUseLoadingBar = false; // the splash still shows
}

void TitleScreen::startAnimating()
{
    SceneManager::getInstance().cleanStage();
    mNextAssets = create<AssetLoaderBulk>();
    LoadGroups::loadMossBoard(*mNextAssets);
}

void TitleScreen::update()
{
    KSScreen::update();
    // There is no loader before startAnimating, nor after the loading is done.
    if (!mNextAssets)
        return;
    if (!mNextAssets->isComplete())
        return mNextAssets->update();
    // Dropping the loader first makes sure that the action below is sent only once.
    mNextAssets = nullptr;
    ActionsManager::getInstance().handleAction(Actions::APP_CAN_HANDLE_ERRORS); // pop-ups have their pictures
}

void TitleScreen::handleViewInput(const std::string& buttonId)
{
    if (buttonId == BTN_ID_START)
        ActionsManager::getInstance().handleAction(ScreenData::ID_MAP);
}

void TitleScreenView::initPreLoading(AssetLoaderBulk& loader) { LoadGroups::loadLoadingScreen(loader); }

void TitleScreenView::initPostLoading()
{
    mLayerGame->addChild(AssetManager::getImageByID(Ids::IMG_SCREEN_LOADING_BG_ID))
        ->setPosition(-GameSettings::BG_OFFSET_X, -GameSettings::BG_OFFSET_Y);

    const auto start = create<KSButton>(std::string(TitleScreen::BTN_ID_START),
                                        AssetManager::getTextureByID(Ids::IMG_SCREEN_LOADING_PLAY_GUEST_UP_ID), "",
                                        AssetManager::getTextureByID(Ids::IMG_SCREEN_LOADING_PLAY_GUEST_DOWN_ID));
    constexpr double FROM_BOTTOM = 200;
    // Half the button's width is taken off to centre it. The 200 are measured from the bottom of
    // the game to the button's upper edge.
    start->setPosition(GameSettings::CENTER_X - start->width() / 2, GameSettings::GAME_HEIGHT - FROM_BOTTOM);
    start->addEventListener(KSButton::TRIGGERED, Listener(this, &TitleScreenView::handleInputEvent));
    mLayerHUD->addChild(start);
}
