/*
 * Builds the map's layers, its buttons and the HUD, and moves them. The background is shared and
 * outlives this view: the view hangs its own top layer, with all buttons, into it and takes it out
 * again in the end. Touches go through mDrag to the background in update, while walks and opening
 * gates block them until they are done. Decisions are left to the screen, which this view asks for
 * ids and tells about input and the end of a transition.
 */
#include "screens/map/MapScreenView.h"

#include "configs/CalloutConstants.h"
#include "configs/Config.h"
#include "configs/LoadGroups.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/graphics/KSUIHelper.h"
#include "framework/shell/AppManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/shop/ShopConfigManager.h"
#include "screens/map/MapBackground.h"
#include "screens/map/MapGateButton.h"
#include "screens/map/MapLevelButton.h"
#include "screens/map/MapOfferButton.h"
#include "screens/map/MapScreen.h"
#include "screens/map/MapScreenConfig.h"

#include <cmath>

namespace {

MapBackground& background() { return MapBackground::getInstance(); }

} // namespace

MapScreen& MapScreenView::screen() const { return static_cast<MapScreen&>(mSceneScreen); }

// Building.

void MapScreenView::initPreLoading(AssetLoaderBulk& loader)
{
    background().followPlayer();
    // getFirstFocus returns only ids that have a place in the table, so the lookup can't miss.
    if (const std::string focus = screen().getFirstFocus(); !focus.empty())
        background().setCentreY(MapScreenConfig::getMapPosY(focus));
    LoadGroups::loadMap(loader);
    if (!Config::LOAD_EVERYTHING)
        return;
    LoadGroups::loadMossBoard(loader);
    mSceneScreen.mUseLoadingBar = false;
}

void MapScreenView::initPostLoading()
{
    // The order counts: the buttons need the layers of createMap, the clouds must come after the
    // buttons' layers to lie over them, and placeHud needs the top bar once there is an offer
    // button.
    createMap();
    createButtons();
    createBufferImgs();
    createTopBar();
    addHudButtons();
    mLayerHUD->alpha = mSceneScreen.mHasFocus ? 1 : 0; // an error's pop-up may lie over it
}

void MapScreenView::createMap()
{
    background().followPlayer(); // the map may be made anew because the save has changed
    mLayerGame->addChild(std::static_pointer_cast<MapBackground>(background().shared_from_this()));
    // A child of the background, so the buttons scroll along with the tiles.
    mTopLayer = background().addChild(create<Container>());
    // The order of this list is the order of drawing, with gates at the bottom and unlock on top.
    for (Ref<Container>* layer :
         {&mLayers.gates, &mLayers.bases, &mLayers.stars, &mLayers.numbers, &mLayers.portraits, &mLayers.unlock})
        *layer = mTopLayer->addChild(create<Container>());
}

// The last first: where buttons meet, the earlier level lies on top.
void MapScreenView::createButtons()
{
    const std::vector<std::string> ids = screen().getButtonIds();
    for (auto id = ids.rbegin(); id != ids.rend(); ++id) {
        // Not null, because getButtonIds leaves out ids without a definition.
        const Ref<ObjectivesDef> level = ObjectivesConfig::getInstance().getObjectives(*id);
        if (MapScreen::isGateId(*id))
            mButtons[*id] = mLayers.gates->addChild(create<MapGateButton>(*this, level));
        else
            mButtons[*id] = mLayers.bases->addChild(create<MapLevelButton>(*this, level));
    }
}

void MapScreenView::createBufferImgs()
{
    const Ref<Image> top = mTopLayer->addChild(AssetManager::getImageByID(Ids::IMG_SCREEN_MAP_BG_BUFFER_TOP_ID));
    const Ref<Image> bottom = mTopLayer->addChild(AssetManager::getImageByID(Ids::IMG_SCREEN_MAP_BG_BUFFER_BOT_ID));
    // With the pivot at its lower edge, the bottom picture's y says where it ends; the top
    // picture's y says where it begins.
    bottom->pivotY = bottom->height();
    for (const Ref<Image>& clouds : {top, bottom}) {
        clouds->pivotX = clouds->width() / 2;
        clouds->x = Config::BG_WIDTH / 2;
        clouds->touchable = false;
    }
    background().setBufferImgs(bottom, top);
}

// At the edges of what is seen.

void MapScreenView::createTopBar()
{
    if (mTopBar)
        mTopBar->removeFromParent(true);
    const bool isTouchable = true;
    mTopBar = addChild(create<TopBar>(isTouchable, mSceneScreen.mScreenJuggler));
    // Comes before placeHud, which reads the bar's width and height.
    mTopBar->validate();
    placeHud();
}

Ref<KSButton> MapScreenView::addHudButton(std::string_view id, int iconId, double iconOffsetX)
{
    constexpr double OVERLAY_BTN_ICON_OFFSET_Y = -4;
    const Ref<KSButton> button = KSUIHelper::createImgOverlayButton(
        std::string(id), Ids::IMG_ALWAYS_LOADED_MENU_BTN_UP_ID, Ids::IMG_ALWAYS_LOADED_MENU_BTN_DOWN_ID,
        Ids::IMG_ALWAYS_LOADED_MENU_BTN_DISABLED_ID, iconId, {iconOffsetX, OVERLAY_BTN_ICON_OFFSET_Y});
    button->addEventListener(KSButton::TRIGGERED, Listener(this, &MapScreenView::handleInputEvent));
    return mLayerHUD->addChild(button);
}

void MapScreenView::addHudButtons()
{
    constexpr double INVITE_BTN_ICON_OFFSET_X = 4;
    using Map = MapScreenDefinition;
    mOptionsButton = addHudButton(Map::BTN_ID_MAP_OPTIONS, Ids::IMG_ALWAYS_LOADED_OPTIONS_ICON_ID);
    // Buttons for what isn't available are never made and stay null, so the code that places or
    // refreshes them checks for that.
    if (ScreenData::exists(ScreenData::ID_MESSAGES)) {
        mMessagesButton = addHudButton(Map::BTN_ID_MAP_MESSAGES, Ids::IMG_ALWAYS_LOADED_MAIL_ICON_ID);
        mNewMessages = mMessagesButton->addChild(AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_ICON_ATTENTION_ID));
    }
    if (screen().canShowInvitesBtn())
        mInviteButton =
            addHudButton(Map::BTN_ID_MAP_INVITE, Ids::IMG_ALWAYS_LOADED_INVITE_ICON_ID, INVITE_BTN_ICON_OFFSET_X);
    refreshHudButtons();
}

// They stay: a finger may be on one.
void MapScreenView::refreshHudButtons()
{
    if (mNewMessages)
        mNewMessages->visible = screen().haveNewMessages();
    refreshOfferBtn(ShopConfigManager::getInstance().canShowOfferBtn());
    placeHud();
}

void MapScreenView::showHud(bool shown)
{
    constexpr double SECONDS = 0.2;
    Juggler& juggler = *mSceneScreen.mScreenJuggler;
    // Focus may change again within the 0.2 seconds. Without this, the old tween would go on and
    // pull the alpha the other way. The new one starts from wherever the alpha is now.
    juggler.removeTweens(mLayerHUD.get());
    juggler.tween(mLayerHUD, SECONDS, {{"alpha", shown ? 1.0 : 0.0}});
}

void MapScreenView::refreshOfferBtn(bool enable)
{
    // Once made, the button stays and is only enabled or disabled. It is made when there is first
    // something to offer.
    if (mOfferButton)
        return mOfferButton->setEnabled(enable);
    if (!enable)
        return;
    mOfferButton = mLayerHUD->addChild(
        create<MapOfferButton>(mSceneScreen.mScreenJuggler, Listener(this, &MapScreenView::handleInputEvent)));
    placeHud();
}

void MapScreenView::placeHud()
{
    constexpr double GAP = 4;
    // The window may show more than the game's area, by the stage offset on each side; the HUD
    // keeps to the edges of the window.
    const double left = -Config::sStageOffsetX, top = -Config::sStageOffsetY;
    const double bottom = Config::GAME_HEIGHT + Config::sStageOffsetY - GAP;
    if (mTopBar)
        mTopBar->setPosition((Config::GAME_WIDTH - mTopBar->width()) / 2, top - TopBar::OFFSCREEN_HEIGHT);
    if (mOptionsButton)
        mOptionsButton->setPosition(left + GAP, bottom - mOptionsButton->height());
    // Goes from right to left. With an edge at 400 and buttons 60 wide, messages stand at 336 and
    // invites at 272. If one is missing, the other takes the outer place.
    double right = Config::GAME_WIDTH + Config::sStageOffsetX;
    for (const Ref<KSButton>& button : {mMessagesButton, mInviteButton})
        if (button) {
            right -= GAP + button->width();
            button->setPosition(right, bottom - button->height());
        }
    if (mOfferButton)
        mOfferButton->setPosition(left + GAP, mTopBar->y + mTopBar->height() + GAP);
}

void MapScreenView::fitWindow()
{
    background().setCentreY(background().getCentreY()); // there may be less room at the ends
    placeHud();
}

// Moving.

void MapScreenView::update()
{
    if (mTopBar->update())
        placeHud();
    // Letting go drops a drag that was under way, so that it doesn't go on when the dialog closes
    // or the walk ends.
    if (mSceneScreen.isTransitioning() || !mSceneScreen.mHasFocus || !touchable)
        mDrag.letGo();
    else
        background().drag(mDrag.step(mSceneScreen.mElapsedTime, allowScrolling()));
    background().update();
    const double seconds = mSceneScreen.mElapsedTimeTotal;
    // True in the one frame in which a full second passes: from 12.99 to 13.01 the floors are 12
    // and 13, while from 13.01 to 13.03 both are 13.
    if (std::floor(seconds) != std::floor(seconds - mSceneScreen.mElapsedTime)) // offers begin and end by the clock
        refreshOfferBtn(ShopConfigManager::getInstance().getCurrentActiveOffer() != nullptr);
    if (mOfferButton)
        mOfferButton->update(mSceneScreen.mElapsedTime);
}

void MapScreenView::handleTouch(TouchEvent& event)
{
    if (event.touches().empty())
        return;
    const Touch& touch = event.touches().front();
    // Only the first finger counts. Level buttons lie within the background, so a drag may begin
    // on them as well, but not on the HUD.
    if (background().contains(touch.target.get()))
        mDrag.touch(touch);
    if (Config::CHEAT && screen().mCheatScrollMapOnTouch
        && (touch.phase == TouchPhase::Moved || touch.phase == TouchPhase::Stationary))
        scrollMap(CHEAT_SCROLL);
}

bool MapScreenView::allowScrolling() const
{
    return !mLevelButtonPressed && !mSceneScreen.mCalloutManager->calloutOnScreen();
}

void MapScreenView::scrollMap(double amount)
{
    if (allowScrolling())
        background().scrollMap(amount);
}

void MapScreenView::setFocus(const std::string& id, bool scroll)
{
    const double y = mButtons.at(id)->getCenterPos().y;
    // A positive amount leads up the map, to lower y: from a centre of -1500 to a button at -2100
    // it is 600. Nothing moves while allowScrolling says no. The id must be that of a button, or
    // at() throws.
    if (scroll)
        scrollMap(background().getCentreY() - y);
    else
        background().setCentreY(y);
}

void MapScreenView::doMovePlayerToNextLevelAnimation(const std::string& from, const std::string& to)
{
    constexpr double SECONDS = 2;
    const auto start = mButtons.find(from), end = mButtons.find(to);
    // The icon was already built at the target, because the player's progress is there. If it
    // isn't, or the start has no button, there is nothing to move.
    const Ref<Container> player = end != mButtons.end() ? end->second->getPlayerIcon() : nullptr;
    if (!player || start == mButtons.end())
        return;
    // Blocks touches and, through update, dragging, until the tween ends and onComplete allows
    // them again.
    touchable = false;
    setFocus(from, false);
    setFocus(to, true);
    const Point home = {player->x, player->y};
    const Point there = start->second->getCenterPos(), here = end->second->getCenterPos();
    // Sets the icon back by the distance between the two buttons, then lets it return home. With
    // home at y -2000, the start at -1800 and the target at -1980, it begins at -1820.
    player->setPosition(home.x + there.x - here.x, home.y + there.y - here.y);
    AppManager::getInstance()
        .getJuggler()
        .tween(player, SECONDS, {{"x", home.x}, {"y", home.y}}, "easeInOut")
        ->onComplete = Callback<>(this, [this] { touchable = true; });
}

void MapScreenView::onTransitionOnComplete()
{
    KSView::onTransitionOnComplete();
    screen().onTransitionOnComplete();
    startGateUnlock();
}

void MapScreenView::startGateUnlock()
{
    const auto gate = mButtons.find(screen().getGateToUnlock());
    // Covers the usual case, in which no gate opens and the id is empty, and also a gate that has
    // no button in this version.
    if (gate == mButtons.end())
        return;
    setFocus(gate->first, true);
    screen().setTransitioning(true); // nothing can be touched until it is open
    // The cast holds because createButtons makes a MapGateButton for each gate id.
    static_cast<MapGateButton&>(*gate->second)
        .unlockGate(Callback<>(&screen(), &MapScreen::onGateUnlockAnimationComplete));
}

// The rest.

KSView::CalloutTarget MapScreenView::getCalloutTarget(std::string_view targetId, int cell)
{
    constexpr std::size_t FIFTH = 4;
    if (targetId != CalloutConstants::TARGET_MAP_LEVEL_5)
        return KSView::getCalloutTarget(targetId, cell);
    // Index 4 is the fifth level, since getButtonIds lists levels first.
    return Ref<DisplayObject>(mButtons.at(screen().getButtonIds().at(FIFTH)));
}

std::string MapScreenView::getTargetId(EventDispatcher* target) const
{
    const auto* gate = dynamic_cast<const MapGateButton*>(target);
    return gate ? gate->getButtonId() : KSView::getTargetId(target);
}

void MapScreenView::onDispose()
{
    if (mTopLayer) {
        // Taken out without being disposed, unlike the top layer, which belongs to this view and
        // goes with its buttons.
        background().removeFromParent(); // it lives on
        mTopLayer->removeFromParent(true);
        if (mSceneScreen.isDisposed()) // else the next view shows it at once
            background().close();
    }
    mButtons.clear();
    KSView::onDispose();
}
