/*
 * Decides what the player meets when the map opens, and carries it out. setDefinition settles
 * which gate breaks open, if one does, and the later steps read that from the definition. Once
 * loading is complete, a reward still owed goes first; otherwise a pop-up opens or a walk to the
 * target begins. What follows a walk waits in mNext, which update runs when the screen has focus
 * and stands still. mGateUnlockedId and mShowLivesShop are cleared as they are acted on, so they
 * don't take effect twice. The rest answers the view's buttons and questions, and runs the key
 * cheats.
 */
#include "screens/map/MapScreen.h"

#include "base/Log.h"
#include "configs/CalloutConstants.h"
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/services/FacebookUsers.h"
#include "framework/services/GameServer.h"
#include "framework/settings/KSConfigManager.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "game/autotest/AutoTestConfig.h"
#include "metagame/catalogue/ShopItems.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/friends/FBLikeConfigManager.h"
#include "metagame/friends/InviteRewardsConfigManager.h"
#include "metagame/friends/MessagesController.h"
#include "metagame/friends/SendLivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"
#include "metagame/rewards/DailyRewardsConfigManager.h"
#include "metagame/rewards/RateGameController.h"
#include "metagame/shop/ShopConfigManager.h"
#include "screens/dialogs/MBScreen.h"
#include "screens/map/MapScreenConfig.h"
#include "screens/map/MapScreenView.h"

#include <algorithm>

FIELDS(MapScreenDefinition, KSScreenDef, FIELD_EACH(mAutoStartLevelOrGate, mGateUnlockedId, mShowLivesShop))

namespace {

// Pop-ups that wait for the player.

bool isUpdateRewardDue()
{
    // The index must lie beyond the limit, not just reach it: with a limit of 10, index 10 is too
    // early and 11 will do.
    return profile().getHighestLevelIndex() > Config::REWARD_ACTIVE_LEVEL_INDEX
        && profile().getUpdateRewardStatus(ObjectivesConfig::ID_UPDATE_REWARD_1)
        == UpdateRewardProfileData::STATUS_FLAGGED_TO_AWARD;
}
void openUpdateReward()
{
    MBScreen::open(ScreenData::ID_UPDATE_REWARD, {{"mObjectiveId", ObjectivesConfig::ID_UPDATE_REWARD_1}});
}

bool isDailyRewardDue()
{
    return !Config::SKIP_DAILY_REWARD && DailyRewardsConfigManager::getInstance().checkShowDailyRewardScreen();
}

bool isOfferDue()
{
    const ShopConfigManager& shop = ShopConfigManager::getInstance();
    return shop.canShowOfferPopup() && shop.canShowOfferBtn(); // else nothing would come up
}

bool isInviteDue()
{
    return ScreenData::exists(ScreenData::ID_INVITE) && InviteRewardsConfigManager::getInstance().canShowPopup();
}

// Plain function pointers keep the table constexpr, so entries can't capture anything and ask
// their singletons anew at each call. open may run well after isDue, because a walk can come
// between them.
struct Popup {
    bool (*isDue)();
    void (*open)();
};

// Each time the map opens, the first that is due comes up.
constexpr Popup POPUPS[] = {
    {isUpdateRewardDue, openUpdateReward},
    {isDailyRewardDue, [] { sendAction(ScreenData::ID_DAILY_REWARD); }},
    {isOfferDue, [] { ShopConfigManager::getInstance().showOfferPopup(); }},
    {isInviteDue, [] { InviteRewardsConfigManager::getInstance().showPopup(); }},
    {[] { return RateGameController::getInstance().checkForceRateGameScreen(); },
     [] { RateGameController::getInstance().gotoRateGameScreen(); }},
    {[] { return !Config::SKIP_FB_LIKE && FBLikeConfigManager::getInstance().checkShowFBLikePopup(); },
     [] { FBLikeConfigManager::getInstance().gotoFBLikeScreen(); }},
    {[] { return !Config::SKIP_SEND_LIVES_POPUP && SendLivesController::getInstance().canShowPopup(); },
     [] { SendLivesController::getInstance().showPopup(); }},
};

// The order of POPUPS is the order of priority: the search stops at the first that is due, and the
// conditions after it aren't even asked. The result points into the static table, so nobody has to
// free it; null means that nothing is due.
const Popup* findPopup()
{
    const auto* due = std::ranges::find_if(POPUPS, [](const Popup& popup) { return popup.isDue(); });
    return due == std::end(POPUPS) ? nullptr : due;
}

// Cheats.

void loadThenSend(KSConfigManager* manager, std::string_view action)
{
    // The lambda keeps only a view of the action, not a copy of its text. The answer may come
    // later, so callers must pass text that lives on, such as a constant. An empty action just
    // loads the config.
    const auto onLoaded = [action](const Value&) {
        if (!action.empty())
            sendAction(action);
    };
    if (manager)
        manager->getConfig(KSConfigManager::Answer(onLoaded), true);
}

void selectLevel()
{
    KSConfigManager* const levels = KSConfigManager::getManager(Config::OBJECTIVES_CONFIG_NAME);
    if (!Config::INIT_LEVELS_FROM_CONFIG_FOR_LEVEL_SELECT || !levels)
        return;
    const auto onLoaded = [](const Value&) {
        sendAction(ScreenData::ID_LEVEL_SELECT);
        sendAction(Actions::REMOVE_LOADING_ANIM);
    };
    // The animation is added before the config is asked for. Were the answer to come at once, its
    // REMOVE_LOADING_ANIM would otherwise run first and the animation would stay.
    sendAction(Actions::ADD_LOADING_ANIM);
    levels->getConfig(KSConfigManager::Answer(onLoaded), true);
}

void showVideoLater()
{
    constexpr double MILLISECONDS = 2000;
    const auto tell = [](const Value& result) { trace("MAP: the video has ended:", result); };
    const Value video = Value::Record{{"zoneId", Config::ADCOLONY_ZONE_FOOD_ID}, {"callback", Value::Function(tell)}};
    // The lambda holds its own copy of the record, as this function has long returned when the
    // timer fires.
    AppManager::getInstance().getTimer().setTimeout(Callback<>([video] { sendAction(Actions::SHOW_UNITY_ADS, video); }),
                                                    MILLISECONDS);
}

// Looked up by key code in handleKeyUp; letters stand in upper case. The entries that open a
// screen do so directly, without asking whether it is due, so a pop-up can be seen at any time.
constexpr struct {
    int key;
    void (*cheat)();
} CHEATS[] = {
    {' ', [] { sendAction(Actions::CHEAT_UNLOCK_NEXT_LEVEL_OR_GATE, 0); }},
    {'N', [] { sendAction(Actions::CHEAT_UNLOCK_NEXT_LEVEL_OR_GATE, 1); }},
    {'M', [] { sendAction(Actions::CHEAT_UNLOCK_NEXT_LEVEL_OR_GATE, 3); }},
    {'U', [] { sendAction(Actions::CHEAT_UNLOCK_EVERYTHING); }},
    {'W', [] { profile().cheatWipeData(); }},
    {'G', [] { sendAction(ScreenData::ID_MAP); }},
    {'A', [] { LivesController::getInstance().incLivesRemaining(1); }},
    {'R', [] { LivesController::getInstance().incLivesRemaining(-1); }},
    {'C', [] { sendAction(ScreenData::ID_DAILY_REWARD); }},
    {'V', [] { profile().setDailyRewardDayCount(profile().getDailyRewardDayCount() - 1); }},
    {'J', openUpdateReward},
    {'Y', openUpdateReward},
    {'D', [] { profile().initOptInVideosData(); }},
    {'H', [] { profile().initInviteRewards(); }},
    {'K', [] { FacebookUsers::getInstance().markAllFriendsInvited(false); }},
    {'O', [] { profile().incNumInvitesSent(1); }},
    {'S', [] { sendAction(Actions::CHEAT_SHOW_SEND_LIVES_SCREEN); }},
    {'I', [] { loadThenSend(KSConfigManager::getManager(Config::FB_LIKES_CONFIG_NAME), ScreenData::ID_FB_LIKE); }},
    {'\r', [] { loadThenSend(KSConfigManager::getManager(Config::OBJECTIVES_CONFIG_NAME), {}); }},
    {'L', selectLevel},
    {'Q', showVideoLater},
    {'T', [] { loadThenSend(&AutoTestConfigManager::getInstance(), ScreenData::ID_AUTO_TEST); }},
};

} // namespace

// Needs a view that exists. Code that may run before the view is built, such as a change of focus
// or the answer about messages, has to check mIsBuilt first.
MapScreenView& MapScreen::view() const { return static_cast<MapScreenView&>(*mView); }

// Opening.

void MapScreen::setDefinition(const Ref<KSScreenDef>& definition)
{
    KSScreen::setDefinition(definition);
    sendAction(Actions::RELOAD_PREV_OFFLINE_CONFIGS);
    sendAction(Actions::POST_HIGHSCORES);
    // Has to come before the test below, which asks whether a gate was found. The search for a new
    // highest level is made only when there is neither a target to walk to nor a gate to open.
    checkNextGateUnlocked();
    if (this->definition().mAutoStartLevelOrGate.empty() && getGateToUnlock().empty())
        levels().checkForNewHighestLevelAvailable();
}

void MapScreen::checkNextGateUnlocked()
{
    constexpr std::size_t NUM_FRIEND_REQS = 3;
    // A reference, so that what is found here goes straight into the definition. An id that is
    // already there is kept.
    std::string& gate = definition().mGateUnlockedId;
    if (gate.empty())
        gate = levels().checkNextGateUnlocked();
    // The second way to open a gate: three friends have answered for the current one. It must be a
    // gate whose objectives can be viewed already; two friends aren't enough.
    const std::string current = levels().getCurrentGateId();
    if (gate.empty() && isGateId(current) && isButtonActive(current)
        && profile().getCurGateFriendReqFbids().size() >= NUM_FRIEND_REQS)
        gate = current;
}

std::string MapScreen::getFirstFocus() const
{
    const std::string& target = definition().mAutoStartLevelOrGate;
    // With a target the map opens at the place before it, where the walk begins, and not at the
    // target itself. Without one it opens at the gate that is about to break open.
    const std::string start = target.empty() ? getGateToUnlock() : levels().getPrevLevelOrGateId(target);
    // The view looks the result up in BUTTON_POSITIONS without a further check, so an id that has
    // no place there must become empty here.
    return MapScreenConfig::BUTTON_POSITIONS.contains(start) ? start : "";
}

void MapScreen::onLoadingComplete()
{
    KSScreen::onLoadingComplete();
    sendAction(Actions::REMOVE_ALL_AUDIO);
    sendAction(Actions::PLAY_MENU_MUSIC);
    GameServer::getInstance().getGameInfo();
    profile().setHighestMapPlayerPosition(levels().getHighestLevelOrGateId());
    PetController::getInstance().ensureEggHatches();
    // The answer may come when the view isn't built, which is why refreshHudButtons checks that
    // itself.
    MessagesController::getInstance().loadMessageItems(Callback<>(this, &MapScreen::refreshHudButtons));
    // A reward that is owed takes this whole visit: neither a walk nor a pop-up is set up beside
    // it.
    if (!showOwedReward())
        setupAutoStartLevelOrGateOrPopup();
}

// What an old save is due, and what the player hasn't seen because the game ended.
bool MapScreen::showOwedReward()
{
    PetController& pets = PetController::getInstance();
    const std::string& family = pets.getRetroPetFamilyIdToUnlock();
    if (const std::string gate = family.empty() ? "" : levels().getGateIdWithRewardType(family); !gate.empty()) {
        // Marked before the dialog opens, so that the same family isn't found again on the next
        // visit. The gate's id was worked out beforehand, from the family that was still locked.
        pets.setRetroPetFamilyUnlocked();
        MBScreen::open(ScreenData::ID_GATE_REWARD, {{"mObjectiveId", gate}});
        return true;
    }
    // A copy, so the id stays as it is whatever happens to the save while the dialog opens. The
    // debt isn't cleared here.
    const std::string owed = profile().getSave().mGateRewardOwed;
    if (!owed.empty())
        MBScreen::open(ScreenData::ID_GATE_REWARD, {{"mObjectiveId", owed}});
    return !owed.empty();
}

void MapScreen::setupAutoStartLevelOrGateOrPopup()
{
    const std::string& target = definition().mAutoStartLevelOrGate;
    // A gate that is about to break open keeps all pop-ups back; they aren't even asked.
    const Popup* popup = getGateToUnlock().empty() ? findPopup() : nullptr;
    // Without a target there is no walk to wait for, so the pop-up opens at once.
    if (target.empty())
        return popup ? popup->open() : void();
    // Only one thing follows the walk. A gate as target wins over a pop-up, and a pop-up wins over
    // the level: the player still walks to the level, but it doesn't start by itself.
    mNext = isGateId(target) ? Callback<>(this, &MapScreen::gotoAutoStartGate)
        : popup              ? Callback<>(this, popup->open)
                             : Callback<>(this, &MapScreen::gotoAutoStartLevel);
    // mNext is set before the walk starts. If the view finds no player to move, it returns at once
    // and mNext doesn't have to wait for a walk.
    view().doMovePlayerToNextLevelAnimation(levels().getPrevLevelOrGateId(target), target);
}

void MapScreen::update()
{
    KSScreen::update();
    // mNext is emptied before it is called, so it runs once, and the call itself may set a new
    // one. Until then handleViewInput ignores the buttons.
    if (mNext && mHasFocus && !isTransitioning() && !view().isPlayerWalking())
        std::exchange(mNext, {})();
}

void MapScreen::gotoAutoStartLevel() { sendAction(Actions::GOTO_LEVEL, definition().mAutoStartLevelOrGate); }

void MapScreen::gotoAutoStartGate()
{
    const std::string& gate = definition().mAutoStartLevelOrGate;
    if (getGateToUnlock().empty() && isGateLocked(gate)) // it may have opened meanwhile
        showGateLocked(gate);
}

void MapScreen::onTransitionOnComplete()
{
    // The tutorial belongs to the level before the highest one, that is, the one just passed.
    // There may be none, hence the check for null below.
    const Ref<ObjectivesDef> previous =
        ObjectivesConfig::getInstance().getObjectives(levels().getPrevLevelId(profile().getHighestLevelId()));
    if (previous && previous->mForceGotoMapForTutorial)
        mCalloutManager->calloutEvent(CalloutConstants::MAP_TRANSITION_COMPLETE_TUTORIAL_LEVEL_5);
    // Cleared while it is read: the definition outlives this call, and the shop would otherwise
    // open again each time the map comes in.
    if (std::exchange(definition().mShowLivesShop, false))
        sendAction(Actions::GOTO_SHOP, ShopTypes::TYPE_LIVES);
}

void MapScreen::focusReceived()
{
    KSScreen::focusReceived();
    if (!mIsBuilt)
        return;
    view().showHud(true);
    view().refreshOfferBtn(ShopConfigManager::getInstance().canShowOfferBtn());
}

// A dialog has the window's edges to itself.
void MapScreen::focusLost()
{
    KSScreen::focusLost();
    if (mIsBuilt)
        view().showHud(false);
}

void MapScreen::onGateUnlockAnimationComplete()
{
    // Taken out first: from here on getGateToUnlock is empty, so the gate doesn't break open again
    // when the map returns. The copy serves the calls below.
    const std::string gate = std::exchange(definition().mGateUnlockedId, {});
    // Without this, the three friends who opened this gate would count for the next one too, in
    // checkNextGateUnlocked.
    profile().clearCurGateFriendReqFbids();
    levels().unlockNextGate(gate);
    // Ends the state that the view's startGateUnlock began. Until then update holds mNext back.
    setTransitioning(false);
    MBScreen::open(ScreenData::ID_GATE_REWARD, {{"mObjectiveId", gate}});
}

void MapScreen::showGateLocked(const std::string& gateId)
{
    MBScreen::open(ScreenData::ID_GATE_LOCKED, {{"mObjectiveId", gateId}});
    sendAction(Actions::SWRVE_GATE_NOTIFY, ObjectivesConfig::getInstance().getObjectives(gateId));
}

// Buttons.

void MapScreen::handleViewInput(const std::string& buttonId)
{
    constexpr std::pair<std::string_view, std::string_view> ACTIONS[] = {
        {MapScreenDefinition::BTN_ID_MAP_OPTIONS, ScreenData::ID_OPTIONS},
        {MapScreenDefinition::BTN_ID_MAP_MESSAGES, ScreenData::ID_MESSAGES},
        {MapScreenDefinition::BTN_ID_MAP_INVITE, ScreenData::ID_INVITE},
        {MapScreenDefinition::BTN_ID_MAP_ACHIEVEMENTS, Actions::GOOGLE_PLAY_ACHIEVEMENT_SHOW_ALL},
    };
    if (!mHasFocus || mNext) // another screen has opened under the finger, or is about to
        return;
    // Buttons that merely send an action are settled by this table; those that need more follow
    // below. Whatever isn't known by then is tried as a level or a gate, and an id that is neither
    // does nothing.
    for (const auto& [button, action] : ACTIONS)
        if (button == buttonId)
            return sendAction(action);
    if (buttonId == MapScreenDefinition::BTN_ID_MAP_BACK)
        gotoQuitConfirm();
    else if (buttonId == MapScreenDefinition::BTN_ID_MAP_OFFER)
        gotoOfferScreen();
    else
        handleLevelButtonPress(buttonId);
}

void MapScreen::gotoQuitConfirm()
{
    sendAction(Actions::GOTO_SCREEN_DEFINITION,
               AppStateManager::getConfirmDefinition(ScreenData::ID_QUIT_APP_CONFIRM,
                                                     {std::string(Actions::GOTO_PREVIOUS_SUSPEND_APP)}));
}

void MapScreen::gotoOfferScreen()
{
    const Ref<ShopItemData> offer = ShopConfigManager::getInstance().getCurrentActiveOffer();
    // The button may lag behind the offer by up to a second, since the view checks it once a
    // second. So the offer can be null here, and the button is then disabled.
    if (!offer) // it has just run out
        return view().refreshOfferBtn(false);
    sendAction(ScreenData::ID_OFFER, offer);
    sendAction(Actions::SWRVE_OFFER_BTN_PRESSED, offer);
}

void MapScreen::handleLevelButtonPress(const std::string& id)
{
    if (isLevelId(id))
        sendAction(Actions::GOTO_LEVEL, id);
    else if (isGateId(id))
        showGateLocked(id);
}

void MapScreen::handleKeyUp(const KeyboardEvent& event)
{
    if (!Config::CHEAT)
        return;
    constexpr int UP = 38;
    const auto* found = std::ranges::find(CHEATS, event.keyCode, [](const auto& each) { return each.key; });
    // The arrow key isn't in the table because it needs this screen's view, and the entries there
    // capture nothing. Keys that are no cheats go on to the base class.
    if (event.keyCode == UP)
        view().scrollMap(MapScreenView::CHEAT_SCROLL);
    else if (found != std::end(CHEATS))
        found->cheat();
    else
        KSScreen::handleKeyUp(event);
}

// What is to be shown.

std::string MapScreen::getTitleText() const { return AssetManager::getTextFromId(TextIds::MB_MAP); }

std::vector<std::string> MapScreen::getButtonIds() const
{
    std::vector<std::string> ids;
    // Levels come before gates, and the view relies on it: it finds the fifth level at index 4.
    for (const auto& sequence : {ObjectivesConfig::SEQUENCE_LEVELS, ObjectivesConfig::SEQ_GATES})
        for (const std::string& id : sequence) {
            const Ref<ObjectivesDef> def = ObjectivesConfig::getInstance().getObjectives(id);
            // Ids without a definition, or from a later set of extra levels than this one, get no
            // button. Thus the view can count on a definition for every id it receives.
            if (def && def->mExtraLevelsConfig <= Config::EXTRA_LEVELS_VERSION)
                ids.push_back(id);
        }
    return ids;
}

std::string MapScreen::getButtonText(const std::string& id) const
{
    const Ref<ObjectivesDef> def = ObjectivesConfig::getInstance().getObjectives(id);
    return def ? def->getNameText() : "";
}

bool MapScreen::isButtonActive(const std::string& id) const
{
    // For a level only the status UNLOCKED itself counts. Ids that are neither level nor gate,
    // such as those of the HUD, are active at all times.
    return isGateId(id) ? levels().gateObjectivesViewable(id)
        : isLevelId(id) ? getLevelStatus(id) == LevelProfileData::LEVEL_STATUS_UNLOCKED
                        : true;
}

void MapScreen::refreshHudButtons()
{
    if (mIsBuilt)
        view().refreshHudButtons();
}

bool MapScreen::canShowInvitesBtn() const
{
    return ScreenData::exists(ScreenData::ID_INVITE) && InviteRewardsConfigManager::getInstance().canShowInvitesBtn();
}

bool MapScreen::haveNewMessages() const
{
    // The size is unsigned; the cast makes this a comparison of signed numbers. It compares
    // counts, not the messages themselves.
    return static_cast<int>(MessagesController::getInstance().getListedItems().size()) > profile().getNumMessagesSeen();
}

bool MapScreen::isGateId(std::string_view id)
{
    return std::ranges::find(ObjectivesConfig::SEQ_GATES, id) != ObjectivesConfig::SEQ_GATES.end();
}

bool MapScreen::isGateLocked(std::string_view id)
{
    const auto& gates = ObjectivesConfig::SEQ_GATES;
    // Gates open in the order of SEQ_GATES. With a current index of 2, the gates at 0 and 1 are
    // open, and those from 2 on are locked.
    const auto index = std::ranges::find(gates, id) - gates.begin();
    // An id that isn't found gets the index of the end, which would pass for a locked gate;
    // isGateId rules that out.
    return isGateId(id) && index >= profile().getCurrentGateIndex();
}

double MapScreen::getGateUnlockPercent(std::string_view gateId)
{
    const int needed = getGateStarsNeededToUnlock(gateId);
    // 15 stars of 20 give 0.75, and 25 of 20 are held at 1. A gate that needs no stars counts as
    // full, which also avoids dividing by zero. The cast keeps the fraction that a division of
    // integers would drop.
    return needed > 0 ? std::min(1.0, static_cast<double>(levels().getTotalStars()) / needed) : 1;
}

int MapScreen::getGateStarsNeededToUnlock(std::string_view gateId)
{
    const Ref<ObjectivesDef> gate = ObjectivesConfig::getInstance().getObjectives(gateId);
    // An unknown gate needs 0 stars, so getGateUnlockPercent gives 1 for it.
    return gate ? static_cast<int>(gate->getGoal(ObjectivesConfig::REQ_STARS)) : 0;
}

bool MapScreen::isPlayersHighestLevel(std::string_view id) { return levels().getHighestLevelOrGateId() == id; }

int MapScreen::getLevelStatus(std::string_view id) { return profile().getLevelStatus(id); }

int MapScreen::getLevelCompleteStars(std::string_view id) { return levels().getNumLevelStarsHighscore(id); }
