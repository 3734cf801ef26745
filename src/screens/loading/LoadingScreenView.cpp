/*
 * Shows a background, two logos and a progress bar that slides away at the end, followed by the
 * game itself or by two play buttons. initPostLoading creates everything, with the buttons hidden,
 * and update feeds the bar from the screen's loader. Logos and buttons hang on the edges of the
 * window, where fitWindow puts them, while the bar and the background keep fixed places in the
 * game's area.
 */
#include "screens/loading/LoadingScreenView.h"

#include "configs/LoadGroups.h"
#include "framework/assets/Ids.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/SceneManager.h"
#include "framework/stack/KSTransitionHelper.h"
#include "screens/loading/LoadingScreen.h"

void LoadingScreenView::initPreLoading(AssetLoaderBulk& loader) { LoadGroups::loadLoadingScreen(loader); }

void LoadingScreenView::initPostLoading()
{
    SceneManager::getInstance().cleanStage(); // of the splash
    mLayerGame->addChild(AssetManager::getImageByID(Ids::IMG_SCREEN_LOADING_BG_ID))
        ->setPosition(-GameSettings::BG_OFFSET_X, -GameSettings::BG_OFFSET_Y);
    mBrandLogo = mLayerHUD->addChild(AssetManager::getImageByID(Ids::IMG_SCREEN_LOADING_BRAND_LOGO_ID));
    mStudioLogo = mLayerHUD->addChild(AssetManager::getImageByID(Ids::IMG_SCREEN_LOADING_STUDIO_LOGO_ID));
    initBar();
    mPlayFacebookButton = createButton(LoadingScreen::BTN_ID_LOADING_PLAY_FB, Ids::IMG_SCREEN_LOADING_PLAY_FB_UP_ID,
                                       Ids::IMG_SCREEN_LOADING_PLAY_FB_DOWN_ID);
    mPlayGuestButton = createButton(LoadingScreen::BTN_ID_LOADING_PLAY_GUEST, Ids::IMG_SCREEN_LOADING_PLAY_GUEST_UP_ID,
                                    Ids::IMG_SCREEN_LOADING_PLAY_GUEST_DOWN_ID);
    // Comes last, as it places the logos and buttons made above.
    fitWindow();
}

void LoadingScreenView::initBar()
{
    const double LOADING_BAR_OFFSET_Y = GameSettings::GAME_HEIGHT * 0.8;
    const auto texture = AssetManager::getTextureByID;
    mBar = mLayerHUD->addChild(
        create<ProgressBarWithImages>(texture(Ids::IMG_SCREEN_LOADING_LOADING_BASE_ID),
                                      GameSprite::Frames{texture(Ids::IMG_SCREEN_LOADING_LOADING_FULL_ID)}));
    mBar->setPosition(GameSettings::CENTER_X - mBar->mBackground->width() / 2, LOADING_BAR_OFFSET_Y);

    // It may be full and still wait for a server: while it glows, nobody thinks that the game stands still.
    const Ref<Tween> glow = mSceneScreen.mScreenJuggler->tween(mBar->mForeground, 0.7, {{"alpha", 0.8}}, "easeInOut");
    // The glow runs without end, there and back, so the alpha swings to 0.8 and returns instead of
    // jumping.
    glow->repeatCount = 0;
    glow->reverse = true;
}

Ref<KSButton> LoadingScreenView::createButton(std::string_view id, int imageUp, int imageDown)
{
    const auto button = mLayerHUD->addChild(create<KSButton>(std::string(id), AssetManager::getTextureByID(imageUp), "",
                                                             AssetManager::getTextureByID(imageDown)));
    // Only x is set here: y comes from fitWindow, and showButtons makes the button visible.
    button->x = GameSettings::CENTER_X - button->width() / 2;
    button->visible = false;
    button->setDoSwrveEvent(true);
    button->addEventListener(KSButton::TRIGGERED, Listener(this, &LoadingScreenView::handleInputEvent));
    return button;
}

void LoadingScreenView::fitWindow()
{
    // The bar stands for the whole set, as initPostLoading creates them all in one go.
    if (!mBar) // still loading
        return;
    // The window's corner lies at the negative stage offset. With an offset of 40 and a screen
    // width of 1104, left is -40 and right is 1064.
    const double left = -GameSettings::sStageOffsetX, right = left + GameSettings::sGameWidthScreen;
    const double top = -GameSettings::sStageOffsetY, bottom = top + GameSettings::sGameHeightScreen;
    mBrandLogo->setPosition(left, top);
    mStudioLogo->setPosition(right - mStudioLogo->width(), top);

    // The negative gap lets the lower button's area overlap the upper one's by 20. With bottom at
    // 1000 and a guest button 100 high, that one stands at 720 and the Facebook button at 800.
    constexpr double BTN_OFFSET_Y = 280, BTN_GAP = -20;
    for (const Ref<KSButton>& button : {mPlayFacebookButton, mPlayGuestButton})
        mSceneScreen.mScreenJuggler->removeTweens(button.get()); // they were on their way to another place
    mPlayGuestButton->y = bottom - BTN_OFFSET_Y;
    mPlayFacebookButton->y = mPlayGuestButton->y + mPlayGuestButton->height() + BTN_GAP;
}

void LoadingScreenView::update()
{
    const AssetLoaderBulk& loader = *mSceneScreen.mAssetLoader; // which may have had nothing to load
    mBar->setValue(loader.isComplete() ? 1 : loader.mLoadRatio);
}

void LoadingScreenView::onLoadingComplete(bool isLoggedIn)
{
    // The choice is made now, but handed to the slide, so that neither way begins while the bar is
    // still moving.
    const Callback<> goOn = isLoggedIn
        ? Callback<>(this, [this] { static_cast<LoadingScreen&>(mSceneScreen).doFirstAction(); })
        : Callback<>(this, &LoadingScreenView::showButtons);
    KSTransitionHelper::slideOffComponantToBottom(*mBar, *mSceneScreen.mScreenJuggler, goOn);
}

void LoadingScreenView::showButtons()
{
    mBar->visible = false;
    for (const Ref<KSButton>& button : {mPlayFacebookButton, mPlayGuestButton}) {
        button->visible = true;
        // fitWindow has already set the places where they come to rest.
        KSTransitionHelper::slideOnComponantFromBottom(*button, *mSceneScreen.mScreenJuggler);
    }
}
