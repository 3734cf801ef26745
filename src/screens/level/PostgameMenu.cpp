/*
 * Decides what the end of a level offers: title, text, buttons, sounds, and where each button
 * leads. setDefinition takes the record of the ended game and works out from it the level and
 * whether the way on must lead over the map; the getters read these, so it has to come first. Most
 * handlers leave by opening a screen or sending a restart. Buying turns is different: the purchase
 * calls goOnPlaying, which drops this screen and returns to the one before.
 */
#include "screens/level/PostgameMenu.h"

#include "configs/AudioConstants.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/audio/AudioManager.h"
#include "framework/utils/KSString.h"
#include "metagame/currencies/CurrencyController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "metagame/shop/ShopConfigManager.h"
#include "screens/callouts/CalloutConfig.h"
#include "screens/level/PostgameMenuDefinition.h"
#include "screens/level/PostgameMenuView.h"
#include "screens/level/ShareScreenshot.h"

FIELDS(PostgameMenuDefinition, KSScreenDef, FIELD(mAutoTest))

namespace {

// Asked anew at each use, because the offer can go while the screen is up; null means that there
// is none.
Ref<ShopItemData> moreTurns() { return ShopConfigManager::getInstance().getServerMoreTurnsShopItem(); }

} // namespace

void PostgameMenu::init()
{
    IPrePostGameScreen::init();
    send(Actions::LOAD_NEXT_INTERSTITIAL_AD);
}

void PostgameMenu::setDefinition(const Ref<KSScreenDef>& definition)
{
    IPrePostGameScreen::setDefinition(definition);
    mEndGameData = definition->mData.object<EndGameData>();
    // isWon and the getters read the record without asking whether it is there, so a missing one
    // has to stop here.
    if (!mEndGameData)
        throw std::runtime_error("no game has ended");
    // The order matters: mustGoToMap needs the level that is set here, and isWon needs the record
    // from above.
    setLevel(mEndGameData->mLevelId);
    mGotoMapScreen = mustGoToMap();
    definition->mBackButtonId = isWon() ? BTN_ID_POSTGAME_MAP : BTN_ID_POSTGAME_REPLAY;
    if (!isWon())
        definition->mButtonsLayout = KSScreenDef::BUTTONS_LAYOUT_VERTICAL;
}

void PostgameMenu::focusReceived()
{
    IPrePostGameScreen::focusReceived();
    if (mIsBuilt) // the shop may have opened in front of it
        mView->refreshButtons();
}

bool PostgameMenu::isBusy() const
{
    // The cast is unchecked, so this screen must have a PostgameMenuView as its view.
    return IPrePostGameScreen::isBusy() || static_cast<const PostgameMenuView&>(*mView).isPaying();
}

std::string PostgameMenu::getTitleText() const
{
    switch (mEndGameData->mLevelEndType) {
    case EndGameData::END_TYPE_COMPLETED:
        // The number is read from the start of the level's name: "12" gives 12, while a name that
        // starts with a letter gives 0.
        return KSString::format(AssetManager::getTextFromId(TextIds::MB_POSTGAME_TITLE_SUCCESS),
                                std::atoi(mObjectivesDef->getNameText().c_str()));
    case EndGameData::END_TYPE_OUT_OF_TIME:
        return AssetManager::getTextFromId(TextIds::MB_POSTGAME_TITLE_FAIL_TIME);
    case EndGameData::END_TYPE_FAIL: // more moves wouldn't help
        return AssetManager::getTextFromId(TextIds::MB_NO_MORE_MATCHES);
    default:
        return AssetManager::getTextFromId(TextIds::MB_POSTGAME_TITLE_FAIL_MOVES);
    }
}

// The last value of each entry tells whether it is shown. A first win in mid-game, with both of
// the level's button flags off, offers Next alone; a win that must go to the map offers the gate's
// map button alone. A loss offers the end of the game, and more turns if these could help and are
// for sale. The share entry stays off, as the view places that button itself in createShareButton.
std::vector<MenuButton> PostgameMenu::getButtons() const
{
    const bool goesOn = isWon() && !mGotoMapScreen;
    const bool isFirstWin = profile().getNumTimeCompleted(levelId()) == 1; // new players go straight on
    // The last level is known by having itself as its next.
    const bool isLast = levels().getNextLevelId(levelId()) == levelId();
    const bool canPlayOn = !isWon() && mEndGameData->mLevelEndType != EndGameData::END_TYPE_FAIL && moreTurns();
    const ObjectivesDef& level = *mObjectivesDef;
    return {
        {BTN_ID_POSTGAME_MAP, TextIds::MB_MAP, ScreenData::ID_MAP,
         goesOn && (level.mShowMapButtonInPrePostScreens || !isFirstWin || isLast)},
        {BTN_ID_POSTGAME_MAP_GATE, TextIds::MB_MAP, &PostgameMenu::gotoNextGate, isWon() && mGotoMapScreen},
        {BTN_ID_POSTGAME_REPLAY, TextIds::ALL_RETRY, &PostgameMenu::replay,
         goesOn && level.mShowRetryButtonInPostGameScreen},
        {BTN_ID_POSTGAME_NEXT, TextIds::ALL_NEXT, &PostgameMenu::gotoNextLevel, goesOn && !isLast},
        {BTN_ID_POSTGAME_MORE_TURNS, TextIds::MB_POSTGAME_BTN_FAIL_MORE_TURNS, &PostgameMenu::buyMoreTurns, canPlayOn},
        {BTN_ID_POSTGAME_END_GAME, TextIds::MB_POSTGAME_BTN_FAIL_END_GAME, &PostgameMenu::endGame, !isWon()},
        {BTN_ID_POSTGAME_SHARE_SCREENSHOT, TextIds::ALL_SHARE_SCREENSHOT, &PostgameMenu::shareScreenshot, false},
    };
}

std::string PostgameMenu::getButtonText(const std::string& buttonId) const
{
    const std::string text = IPrePostGameScreen::getButtonText(buttonId);
    // The price is filled into the text; without an offer the text is returned as it stands.
    return buttonId == BTN_ID_POSTGAME_MORE_TURNS && moreTurns() ? KSString::format(text, moreTurns()->getPriceText())
                                                                 : text;
}

void PostgameMenu::handleViewInput(const std::string& buttonId)
{
    // Must come before the button acts, since its handler may open another screen while pieces are
    // still in flight.
    countRewards();
    IPrePostGameScreen::handleViewInput(buttonId);
}

// Whoever doesn't wait for the rewards to arrive has them all the same.
void PostgameMenu::countRewards() { CurrencyController::catchUpAll(); }

int PostgameMenu::getNumStars() const
{
    // A lost game has no stars, even if its score would be enough for some.
    return isWon() ? LevelController::getNumLevelStars(levelId(), mEndGameData->mScore) : 0;
}

std::string PostgameMenu::getDescriptionText() const
{
    return isWon() ? IPrePostGameScreen::getDescriptionText()
                   : LevelController::getFailProgresText(objective(), *mEndGameData);
}

void PostgameMenu::onTransitionOnComplete()
{
    // An unchecked cast again: the definition has to be a PostgameMenuDefinition. If the listener
    // answers true, the music, the sound and the base's part are all skipped, as they would run
    // into the new play.
    const bool isAutoTest = static_cast<const PostgameMenuDefinition&>(*mDefinition).mAutoTest;
    if (isAutoTest && sOnAutoTestEnd && sOnAutoTestEnd(mEndGameData))
        return;
    const std::vector<std::string>& rewards = mEndGameData->mStarsRewardType;
    if (isWon() && std::ranges::count(rewards, ObjectivesConfig::REWARD_TYPE_FOOD_AND_UNLOCK_FIRST_PET) > 0)
        mCalloutManager->calloutEvent(CalloutConfig::EVENT_POSTGAME_TRANSITION_COMPLETE_ON_FIRST_REWARD);
    playLevelMusic();
    // The sound plays once, however often the transition completes. From here on
    // getNumNewlyAwardedStars gives 0, so cans built later show as emptied before instead of
    // opening again.
    if (!std::exchange(mIsTold, true))
        AudioManager::getInstance().playSound(isWon() ? AudioConstants::LEVEL_WIN : AudioConstants::LEVEL_LOSE);
    IPrePostGameScreen::onTransitionOnComplete();
}

// After the bonus run.
void PostgameMenu::playLevelMusic()
{
    constexpr double FADE = 2.5;
    AudioManager& audio = AudioManager::getInstance();
    // Unless the bonus music is playing there is nothing to replace, and the level's music isn't
    // started. Both fades last equally long, so one gives way to the other.
    if (!audio.isPlaying(AudioConstants::CORE_MUSIC_BLITZ_ID))
        return;
    audio.fadeSound(AudioConstants::CORE_MUSIC_BLITZ_ID, 0, FADE);
    audio.playSound(AudioConstants::CORE_MUSIC_ID, 0, AudioManager::ENDLESS, 1, FADE);
}

// -- The ways on --

bool PostgameMenu::mustGoToMap() const
{
    // Any of three things leads over the map: a gate that has been unlocked, a next level that is
    // blocked, or the first win of a level whose tutorial continues there. setDefinition keeps the
    // answer, so the buttons and their handlers agree.
    const bool isFirstWin = profile().getNumTimeCompleted(levelId()) == 1;
    return !levels().checkNextGateUnlocked().empty() || levels().checkIfNextLevelIsBlocked(levelId())
        || (isFirstWin && mObjectivesDef->mForceGotoMapForTutorial);
}

void PostgameMenu::gotoNextGate()
{
    const std::string gate = levels().getCurrentGateId();
    if (levels().getHighestLevelOrGateId() != gate) // a tutorial goes on at the map
        return gotoNextLevelMap(levels().getNextLevelId(levelId()));
    // If the player's furthest place on the map is this gate already, the map just opens;
    // otherwise it is told to start the gate.
    open(ScreenData::ID_MAP,
         gate == profile().getHighestMapPlayerPosition() ? Value::Record()
                                                         : Value::Record{{"mAutoStartLevelOrGate", gate}});
}

// The map is shown only when the next level is the furthest one reached. If that is level 12,
// winning 11 leads over the map, while winning 5 again goes straight to the pregame screen of 6.
void PostgameMenu::gotoNextLevel()
{
    send(Actions::SHOW_INTERSTITIAL_ADS);
    const std::string next = levels().getNextLevelId(levelId());
    if (next == levels().getHighestLevelOrGateId())
        gotoNextLevelMap(next);
    else
        gotoNextLevelNoMap(next);
}

// It leads the player to what is new to him.
void PostgameMenu::gotoNextLevelMap(const std::string& next)
{
    // On the last level next is the level itself, and the map opens without starting it.
    open(ScreenData::ID_MAP, next == levelId() ? Value::Record() : Value::Record{{"mAutoStartLevelOrGate", next}});
}

void PostgameMenu::gotoNextLevelNoMap(const std::string& next)
{
    // The pregame screen gets as its data a core game definition changed to the next level, so it
    // already holds the game it will lead to.
    open(ScreenData::ID_PREGAME,
         {{"mData", ScreenData::getChangedDef(ScreenData::ID_CORE_GAME, {{"mObjectivesId", next}})},
          {"mFromMap", false},
          {"mAlphaBg", KSScreenDef::BG_ALPHA_DEFAULT_ALWAYS_ON}});
}

void PostgameMenu::replay()
{
    // The same steps as in endGame, except that the retry event goes along with the restart.
    send(Actions::SHOW_INTERSTITIAL_ADS);
    send(Actions::RESTART_GAME, Actions::SWRVE_MISSION_RETRY_EVENT);
}

void PostgameMenu::endGame()
{
    send(Actions::SHOW_INTERSTITIAL_ADS);
    send(Actions::RESTART_GAME);
}

void PostgameMenu::buyMoreTurns()
{
    const Ref<ShopItemData> item = moreTurns();
    if (!item) // the table has changed
        return mView->refreshButtons();
    // The event ids and the callback travel on the item, so they must be set before it is sent.
    item->mPurchaseSwrveInitId = Actions::SWRVE_BUY_MORE_TURNS_INIT;
    item->mPurchaseSwrveSuccessId = Actions::SWRVE_BUY_MORE_TURNS_SUCCESS;
    item->mPurchaseCallback = Callback<>(this, &PostgameMenu::goOnPlaying);
    send(Actions::BUY_ITEM_WITH_GOLD, item);
}

void PostgameMenu::shareScreenshot()
{
    send(Actions::SHARE_SCREENSHOT, screenshotToShare(TextIds::MB_SHARE_SCREENSHOT_POSTGAME, ScreenData::ID_POSTGAME));
}
