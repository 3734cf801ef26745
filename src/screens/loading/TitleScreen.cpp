/*
 * Offers a start button while the next pictures are still loading behind it. startAnimating
 * creates their loader, update drives it and drops it when it is complete. A press after that
 * opens the map at once. An earlier press is remembered in mStarts, a bar takes the button's
 * place, and update opens the map when the loader is done.
 */
#include "screens/loading/TitleScreen.h"

#include "configs/LoadGroups.h"
#include "framework/assets/Ids.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/SceneManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/shop/ShopConfigManager.h"

void TitleScreen::init()
{
    KSScreen::init();
    mUseLoadingBar = false; // the splash still shows
}

void TitleScreen::startAnimating()
{
    SceneManager::getInstance().cleanStage();
    ShopConfigManager::getInstance().initFromJsonFile();
    mNextAssets = create<AssetLoaderBulk>();
    LoadGroups::loadMossBoard(*mNextAssets);
}

void TitleScreen::update()
{
    KSScreen::update();
    // There is no loader before startAnimating, nor after the loading is over.
    if (!mNextAssets)
        return;
    // The bar is fed while it is hidden too, so it shows the true state as soon as a press reveals
    // it.
    view().setProgress(mNextAssets->mLoadRatio);
    if (!mNextAssets->isComplete())
        return mNextAssets->update();
    // Dropped before the actions, so that the lines below run only once.
    mNextAssets = nullptr;
    ActionsManager::getInstance().handleAction(Actions::APP_CAN_HANDLE_ERRORS); // pop-ups have their pictures
    // Without an earlier press nothing opens here, and handleViewInput does it later.
    if (mStarts)
        ActionsManager::getInstance().handleAction(ScreenData::ID_MAP);
}

void TitleScreen::handleViewInput(const std::string& buttonId)
{
    if (buttonId != BTN_ID_START)
        return;
    mStarts = mNextAssets != nullptr;
    if (mStarts)
        view().showProgress();
    else
        ActionsManager::getInstance().handleAction(ScreenData::ID_MAP);
}

TitleScreenView& TitleScreen::view() const { return static_cast<TitleScreenView&>(*mView); }

void TitleScreenView::initPreLoading(AssetLoaderBulk& loader) { LoadGroups::loadLoadingScreen(loader); }

void TitleScreenView::initPostLoading()
{
    mLayerGame->addChild(AssetManager::getImageByID(Ids::IMG_SCREEN_LOADING_BG_ID))
        ->setPosition(-GameSettings::BG_OFFSET_X, -GameSettings::BG_OFFSET_Y);

    constexpr double FROM_BOTTOM = 200;
    mStart = mLayerHUD->addChild(create<KSButton>(
        std::string(TitleScreen::BTN_ID_START), AssetManager::getTextureByID(Ids::IMG_SCREEN_LOADING_PLAY_GUEST_UP_ID),
        "", AssetManager::getTextureByID(Ids::IMG_SCREEN_LOADING_PLAY_GUEST_DOWN_ID)));
    // The 200 reach from the game's lower edge to the button's top, not to its bottom.
    mStart->setPosition(GameSettings::CENTER_X - mStart->width() / 2, GameSettings::GAME_HEIGHT - FROM_BOTTOM);
    mStart->addEventListener(KSButton::TRIGGERED, Listener(this, &TitleScreenView::handleInputEvent));

    const Ref<Texture> full = AssetManager::getTextureByID(Ids::IMG_SCREEN_LOADING_LOADING_FULL_ID);
    mBar = mLayerHUD->addChild(create<ProgressBarWithImages>(
        AssetManager::getTextureByID(Ids::IMG_SCREEN_LOADING_LOADING_BASE_ID), GameSprite::Frames{full}));
    // Centred on the button, whose place it takes: with a button at 760 that is 100 high and a bar
    // 40 high, the bar stands at 790.
    mBar->setPosition(GameSettings::CENTER_X - mBar->mBackground->width() / 2,
                      mStart->y + (mStart->height() - mBar->mBackground->height()) / 2);
    mBar->visible = false;
}

void TitleScreenView::showProgress()
{
    mStart->visible = false;
    mBar->visible = true;
}

void TitleScreenView::setProgress(double progress) { mBar->setValue(progress); }
