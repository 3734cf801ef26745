/*
 * Keeps one shared overlay, made at the first request and moved to whichever screen is current at
 * each further one. Removal is immediate or by timer, and a new request cancels the timer.
 * Disposal empties the shared reference, so the next request makes a fresh overlay.
 */
#include "screens/components/LoadingAnim.h"

#include "configs/FontConstants.h"
#include "framework/assets/TextIds.h"
#include "framework/graphics/KSUtilsDisplay.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/AppManager.h"
#include "framework/stack/AppStateManager.h"
#include "screens/components/LoadingScreenAssetAnim.h"

namespace {

constexpr double LOADING_ANIM_BG_WIDTH = 200, LOADING_ANIM_BG_HEIGHT = 250, LOADING_ANIM_BG_ALPHA = 0.8;

}

void LoadingAnim::add(int type)
{
    const Ref<KSScreen> screen = AppStateManager::getInstance().getCurrentScreen();
    if (!screen)
        return;
    if (!sInstance)
        sInstance = create<LoadingAnim>();
    // A removal still waiting from before would otherwise take the overlay away in the middle of
    // the new wait. The callback names the same object and method as in remove(), which is how the
    // timer finds it.
    AppManager::getInstance().getTimer().clearTimeout(Callback<>(sInstance.get(), &LoadingAnim::end));
    screen->addChild(sInstance);
    sInstance->setType(type);
}

void LoadingAnim::remove(double delay)
{
    // The local reference holds the object while end() disposes of it and onDispose() empties
    // sInstance.
    const Ref<LoadingAnim> anim = sInstance;
    // A delay of zero or less removes it at once, and without an overlay nothing happens.
    if (anim && delay > 0)
        AppManager::getInstance().getTimer().setTimeout(Callback<>(anim.get(), &LoadingAnim::end), delay);
    else if (anim)
        anim->end();
}

void LoadingAnim::init()
{
    addChild(KSUtils::createVeil())->alpha = 0; // takes the touches

    const double width = GameSettings::GAME_WIDTH, height = GameSettings::GAME_HEIGHT;
    const Ref<NineSliceImage> box = addChild(AssetManager::getScale9Images(Ids::IMG_ALWAYS_LOADED_GENERIC_TAB_ID));
    box->setWidth(LOADING_ANIM_BG_WIDTH);
    box->setHeight(LOADING_ANIM_BG_HEIGHT);
    box->setPosition((width - LOADING_ANIM_BG_WIDTH) / 2, (height - LOADING_ANIM_BG_HEIGHT) / 2);
    box->color = FontConstants::COLOR_DARK_PURPLE;
    box->alpha = LOADING_ANIM_BG_ALPHA;

    mLoadingImg = addChild(LoadingScreenAssetAnim::createSpinner(AppManager::getInstance().getJuggler()));
    // The spinner's pivot is its own middle, so this centres it without regard to its size.
    mLoadingImg->setPosition(width / 2, height / 2);
    mLoadingStr = addChild(create<TextField>(width, height, AssetManager::getTextFromId(TextIds::ALL_LOADING),
                                             AssetManager::getFontName(FontConstants::FONT_BODY_ID)));
    setType(TYPE_DEFAULT);
}

void LoadingAnim::setType(int type)
{
    // Exactly one of the two is seen; a type other than the static text gives the spinner.
    mLoadingImg->visible = type != TYPE_STATIC_STRING;
    mLoadingStr->visible = type == TYPE_STATIC_STRING;
}

void LoadingAnim::onDispose()
{
    Container::onDispose();
    // Just the shared overlay may clear the reference, so that another instance's end leaves it
    // alone.
    if (sInstance.get() == this)
        sInstance = nullptr;
}
