/*
 * Describes the game's screens as rows of a constant table and turns each row into a definition
 * that ScreenData keeps under the row's id. A row names the classes of definition, screen, view
 * and transition, says what happens to the screens beneath and to loaded assets, and names the
 * buttons for back and close. fillScreenTable() first writes the values common to all rows and
 * then lets the row's own function change the rest, so the function has the last word.
 * ScreensConfigManager later writes remote values onto definitions that it gets from ScreenData.
 */
#include "app/tables/ScreenTable.h"

#include "configs/CalloutConstants.h"
#include "framework/stack/KSScreen.h"
#include "framework/stack/ScreenData.h"
#include "framework/stack/VertSlideTransition.h"
#include "screens/dialogs/MBScreenTransition.h"
#include "screens/dialogs/Popups.h"
#include "screens/friends/FBBonusScreen.h"
#include "screens/friends/FBBonusScreenView.h"
#include "screens/friends/FBLikeScreen.h"
#include "screens/friends/FBLikeScreenView.h"
#include "screens/friends/InviteScreen.h"
#include "screens/friends/InviteScreenView.h"
#include "screens/friends/MessagesScreen.h"
#include "screens/friends/MessagesScreenView.h"
#include "screens/friends/SendLivesScreen.h"
#include "screens/level/CoreGameScreen.h"
#include "screens/level/CoreGameView.h"
#include "screens/level/PauseMenu.h"
#include "screens/level/PostgameMenu.h"
#include "screens/level/PostgameMenuDefinition.h"
#include "screens/level/PostgameMenuView.h"
#include "screens/level/PregameMenu.h"
#include "screens/level/PregameMenuDefinition.h"
#include "screens/loading/LoadingScreen.h"
#include "screens/loading/LoadingScreenView.h"
#include "screens/loading/Preloader.h"
#include "screens/makers/MakersLists.h"
#include "screens/map/MapScreen.h"
#include "screens/map/MapScreenView.h"
#include "screens/options/CreditsScreen.h"
#include "screens/options/CreditsScreenView.h"
#include "screens/options/OptionsMenu.h"
#include "screens/options/OptionsMenuView.h"
#include "screens/pets/FeedScreen.h"
#include "screens/pets/FeedScreenTransition.h"
#include "screens/pets/FeedScreenView.h"
#include "screens/pets/LevelupScreen.h"
#include "screens/pets/LevelupScreenView.h"
#include "screens/pets/PetsMenu.h"
#include "screens/pets/PetsMenuView.h"
#include "screens/rewards/DailyRewardScreen.h"
#include "screens/rewards/DailyRewardScreenView.h"
#include "screens/rewards/GateLockedScreen.h"
#include "screens/rewards/GateLockedScreenView.h"
#include "screens/rewards/GateRewardScreen.h"
#include "screens/rewards/GateRewardScreenView.h"
#include "screens/rewards/RateGameScreen.h"
#include "screens/shop/OfferScreen.h"
#include "screens/shop/OfferScreenView.h"
#include "screens/shop/ShopPurchaseScreen.h"
#include "screens/shop/ShopPurchaseScreenView.h"
#include "screens/shop/ShopScreen.h"
#include "screens/shop/ShopScreenView.h"

namespace {

// Becomes two flags in fillScreenTable(): Nothing gives mRemoveCurrent and mRemoveAll false,
// Current sets only the first, and All sets both. Nothing also brings the default dark background.
enum class Replaces { Nothing, Current, All }; // what is beneath only loses the focus, or goes
// Release is chosen by the preloader, loading, map and core game rows. All others keep the assets,
// since a screen that lies beneath or comes back may still need them.
enum class Assets { Keep, Release };           // those that the new screen doesn't use

// Rows are filled by position, so a new field belongs at the end, or every row shifts. For the
// same reason a row that needs a later field has to spell out the earlier ones: one with its own
// function but no close button writes KSScreenDef::ID_UNDEFINED in that place.
struct Row {
    std::string_view id;
    ClassOf<KSScreenDef> definition;
    ClassOf<KSScreen> screen;
    // Unlike the other classes, a view's class is tied to a KSScreen&, the screen that it belongs
    // to.
    ClassOf<KSView, KSScreen&> view;
    // Takes its type from the definition's field, so the two can't drift apart and the value is
    // simply copied over.
    decltype(KSScreenDef::mTransitionManagerClass) transition;
    Replaces replaces = Replaces::Nothing;
    Assets assets = Assets::Keep;
    // Back and close are separate, though many rows give both the same button. Pregame is the one
    // row that names two different buttons, and some rows name only the one for back.
    std::string_view backButton = KSScreenDef::ID_UNDEFINED;
    std::string_view closeButton = KSScreenDef::ID_UNDEFINED;
    // A plain function pointer, so the lambdas in the rows can't capture anything. They get the
    // definition as its base class, which is enough for the fields that they set.
    void (*more)(KSScreenDef&) = nullptr; // everything that few rows need
};

// Some rows share classes, so a change to one of those reaches several screens: pregame and
// postgame use PostgameMenuView, the two lists for makers use MakersListView, and the gate and
// update rewards have the same definition and view. The daily reward row stops after its
// transition and takes every default: it opens over the current screen, keeps the assets and names
// no buttons.
const Row ROWS[] = {
    {ScreenData::ID_PRELOADER, CLASS(KSScreenDef), CLASS(Preloader), CLASS(KSView), CLASS(Transition),
     Replaces::Current, Assets::Release},
    {ScreenData::ID_LOADING, CLASS(KSScreenDef), CLASS(LoadingScreen), CLASS(LoadingScreenView), CLASS(Transition),
     Replaces::All, Assets::Release, LoadingScreen::BTN_ID_LOADING_BACK, KSScreenDef::ID_UNDEFINED,
     [](KSScreenDef& loading) { loading.mId = ScreenData::ID_TITLE_SCREEN; }},
    {ScreenData::ID_MAP, CLASS(MapScreenDefinition), CLASS(MapScreen), CLASS(MapScreenView), CLASS(Transition),
     Replaces::All, Assets::Release, MapScreenDefinition::BTN_ID_MAP_BACK},
    {ScreenData::ID_CORE_GAME, CLASS(CoreGameScreenDefinition), CLASS(CoreGameScreen), CLASS(CoreGameView),
     CLASS(Transition), Replaces::All, Assets::Release, CoreGameScreenDefinition::BTN_ID_GAME_PAUSE,
     KSScreenDef::ID_UNDEFINED,
     [](KSScreenDef& game) { game.mCallouts = {std::string(CalloutConstants::ID_CORE_BLITZ_INTRO)}; }},
    {ScreenData::ID_PREGAME, CLASS(PregameMenuDefinition), CLASS(PregameMenu), CLASS(PostgameMenuView),
     CLASS(MBScreenTransition), Replaces::Nothing, Assets::Keep, PregameMenu::BTN_ID_PREGAME_MAP_INGAME,
     PregameMenu::BTN_ID_PREGAME_BACK_FROM_MAP,
     [](KSScreenDef& pregame) {
         // The list is assigned, not extended: it replaces what the definition's class may have
         // put there. Documents can replace it again, as mCallouts is among the fields that
         // ScreensConfigManager lets them change.
         pregame.mCallouts = {std::string(CalloutConstants::ID_LIVES_INTRO)};
         // A row of buttons can only be chosen here. ScreensConfigManager takes nothing but the
         // vertical layout from documents, so they can turn this into a column but never the other
         // way round.
         pregame.mButtonsLayout = KSScreenDef::BUTTONS_LAYOUT_HORIZONTAL;
         // Pregame, postgame, feed and shop set this. The other rows leave the value of their
         // definition's class.
         pregame.mTopBarTouchable = true;
         // Pregame replaces nothing, so fillScreenTable() has already given it the default
         // darkness. This takes it away again, which works only because the row's function runs
         // afterwards.
         pregame.mAlphaBg = 0; // the map stays bright
     }},
    {ScreenData::ID_POSTGAME, CLASS(PostgameMenuDefinition), CLASS(PostgameMenu), CLASS(PostgameMenuView),
     CLASS(MBScreenTransition), Replaces::Nothing, Assets::Keep, PostgameMenu::BTN_ID_POSTGAME_MAP,
     KSScreenDef::ID_UNDEFINED,
     [](KSScreenDef& postgame) {
         // Like pregame, this replaces the whole list of callouts.
         postgame.mCallouts = {std::string(CalloutConstants::ID_POSTGAME_FIRST_REWARD)};
         postgame.mButtonsLayout = KSScreenDef::BUTTONS_LAYOUT_HORIZONTAL;
         // Nothing is said about mAlphaBg here, so postgame keeps the default darkness over the
         // level, unlike pregame.
         postgame.mTopBarTouchable = true;
     }},
    {ScreenData::ID_PAUSE, CLASS(KSScreenDef), CLASS(PauseMenu), CLASS(PauseMenuView), CLASS(VertSlideTransition),
     Replaces::Nothing, Assets::Keep, PauseMenu::BTN_ID_PAUSE_RESUME, PauseMenu::BTN_ID_PAUSE_RESUME},
    {ScreenData::ID_OPTIONS, CLASS(KSScreenDef), CLASS(OptionsMenu), CLASS(OptionsMenuView), CLASS(VertSlideTransition),
     Replaces::Nothing, Assets::Keep, OptionsMenu::BTN_ID_OPTIONS_BACK, OptionsMenu::BTN_ID_OPTIONS_BACK},
    {ScreenData::ID_CREDITS, CLASS(KSScreenDef), CLASS(CreditsScreen), CLASS(CreditsScreenView),
     CLASS(VertSlideTransition), Replaces::Nothing, Assets::Keep, CreditsScreen::BTN_ID_CREDITS_BACK,
     CreditsScreen::BTN_ID_CREDITS_BACK},
    {ScreenData::ID_PETS, CLASS(PetsMenuDefinition), CLASS(PetsMenu), CLASS(PetsMenuView), CLASS(MBScreenTransition),
     Replaces::Nothing, Assets::Keep, PetsMenu::BTN_ID_PETS_BACK, PetsMenu::BTN_ID_PETS_BACK},
    {ScreenData::ID_FEED_SCREEN, CLASS(FeedScreenDef), CLASS(FeedScreen), CLASS(FeedScreenView),
     CLASS(FeedScreenTransition), Replaces::Current, Assets::Keep, FeedScreen::BTN_ID_FEED_SCREEN_CONTINUE,
     KSScreenDef::ID_UNDEFINED,
     [](KSScreenDef& feed) {
         // Feed replaces the current screen and so gets no default darkness from
         // fillScreenTable(). Without this line the value of FeedScreenDef would stay.
         feed.mAlphaBg = 0.6;
         feed.mTopBarTouchable = true;
         // Two callouts belong to this screen. Both have to be in the one list, as a second
         // assignment would drop the first.
         feed.mCallouts = {std::string(CalloutConstants::ID_PETS_INTRO),
                           std::string(CalloutConstants::ID_PETS_USE_FOOD)};
     }},
    {ScreenData::ID_LEVELUP, CLASS(KSScreenDef), CLASS(LevelupScreen), CLASS(LevelupScreenView),
     CLASS(VertSlideUpTransition), Replaces::Nothing, Assets::Keep, LevelupScreen::BTN_ID_LEVELUP_BACK,
     LevelupScreen::BTN_ID_LEVELUP_BACK, [](KSScreenDef& levelup) { levelup.mAlphaBg = 0; }}, // the pet stays bright
    {ScreenData::ID_AUTO_TEST, CLASS(KSScreenDef), CLASS(AutoTestScreen), CLASS(MakersListView),
     CLASS(VertSlideTransition), Replaces::Nothing, Assets::Keep, AutoTestScreen::BTN_ID_AUTO_TEST_CLOSE,
     AutoTestScreen::BTN_ID_AUTO_TEST_CLOSE},
    {ScreenData::ID_LEVEL_SELECT, CLASS(KSScreenDef), CLASS(LevelSelectScreen), CLASS(MakersListView),
     CLASS(VertSlideTransition), Replaces::Nothing, Assets::Keep, LevelSelectScreen::BTN_ID_LEVEL_SELECT_CLOSE,
     LevelSelectScreen::BTN_ID_LEVEL_SELECT_CLOSE},
    {ScreenData::ID_SHOP, CLASS(ShopScreenDefinition), CLASS(ShopScreen), CLASS(ShopScreenView),
     CLASS(MBScreenTransition), Replaces::Nothing, Assets::Keep, ShopScreenDefinition::BTN_ID_SHOP_CLOSE,
     ShopScreenDefinition::BTN_ID_SHOP_CLOSE,
     [](KSScreenDef& shop) {
         // The shop names its callout but no layout for its buttons, so that stays as
         // ShopScreenDefinition has it.
         shop.mCallouts = {std::string(CalloutConstants::ID_SHOP_LIVES_REFILL_USING_GOLD)};
         shop.mTopBarTouchable = true;
     }},
    {ScreenData::ID_OFFER, CLASS(KSScreenDef), CLASS(OfferScreen), CLASS(OfferScreenView), CLASS(VertSlideTransition),
     Replaces::Nothing, Assets::Keep, OfferScreen::BTN_ID_OFFER_CLOSE, OfferScreen::BTN_ID_OFFER_CLOSE},
    {ScreenData::ID_SHOP_PURCHASE_SUCCESS, CLASS(ShopPurchaseScreenDefinition), CLASS(ShopPurchaseScreen),
     CLASS(ShopPurchaseScreenView), CLASS(VertSlideDownTransition), Replaces::Current, Assets::Keep,
     KSScreenDef::ID_UNDEFINED, KSScreenDef::ID_UNDEFINED,
     [](KSScreenDef& popup) { popup.mAlphaBg = KSScreenDef::BG_ALPHA_DEFAULT_ALWAYS_ON; }},
    {ScreenData::ID_GATE_LOCKED, CLASS(GateLockedScreenDefinition), CLASS(GateLockedScreen),
     CLASS(GateLockedScreenView), CLASS(MBScreenTransition), Replaces::Nothing, Assets::Keep,
     GateLockedScreenDefinition::BTN_ID_GATE_LOCKED_BACK, GateLockedScreenDefinition::BTN_ID_GATE_LOCKED_BACK},
    {ScreenData::ID_GATE_REWARD, CLASS(GateRewardScreenDefinition), CLASS(GateRewardScreen),
     CLASS(GateRewardScreenView), CLASS(MBScreenTransition), Replaces::Nothing, Assets::Keep,
     GateRewardScreenDefinition::BTN_ID_GATE_REWARD_CONTINUE},
    {ScreenData::ID_UPDATE_REWARD, CLASS(GateRewardScreenDefinition), CLASS(UpdateRewardScreen),
     CLASS(GateRewardScreenView), CLASS(MBScreenTransition), Replaces::Nothing, Assets::Keep,
     GateRewardScreenDefinition::BTN_ID_GATE_REWARD_CONTINUE},
    {ScreenData::ID_DAILY_REWARD, CLASS(KSScreenDef), CLASS(DailyRewardScreen), CLASS(DailyRewardScreenView),
     CLASS(DailyRewardScreenTransition)},
    {ScreenData::ID_RATE_GAME, CLASS(KSScreenDef), CLASS(RateGameScreen), CLASS(RateGameScreenView),
     CLASS(VertSlideTransition), Replaces::Nothing, Assets::Keep, RateGameScreen::BTN_ID_RATE_BACK,
     RateGameScreen::BTN_ID_RATE_BACK,
     [](KSScreenDef& rate) { rate.mButtonsLayout = KSScreenDef::BUTTONS_LAYOUT_HORIZONTAL; }},
    {ScreenData::ID_MESSAGES, CLASS(KSScreenDef), CLASS(MessagesScreen), CLASS(MessagesScreenView),
     CLASS(VertSlideTransition), Replaces::Nothing, Assets::Keep, MessagesScreen::BTN_ID_MESSAGES_BACK,
     MessagesScreen::BTN_ID_MESSAGES_BACK,
     [](KSScreenDef& messages) { messages.mButtonsLayout = KSScreenDef::BUTTONS_LAYOUT_HORIZONTAL; }},
    {ScreenData::ID_SEND_LIVES, CLASS(KSScreenDef), CLASS(SendLivesScreen), CLASS(FriendSelectScreenView),
     CLASS(VertSlideTransition), Replaces::Nothing, Assets::Keep, SendLivesScreen::BTN_ID_SEND_LIVES_BACK,
     SendLivesScreen::BTN_ID_SEND_LIVES_BACK,
     [](KSScreenDef& lives) { lives.mButtonsLayout = KSScreenDef::BUTTONS_LAYOUT_HORIZONTAL; }},
    {ScreenData::ID_INVITE, CLASS(KSScreenDef), CLASS(InviteScreen), CLASS(InviteScreenView),
     CLASS(VertSlideTransition), Replaces::Nothing, Assets::Keep, InviteScreen::BTN_ID_INVITE_CLOSE,
     InviteScreen::BTN_ID_INVITE_CLOSE,
     [](KSScreenDef& invite) { invite.mButtonsLayout = KSScreenDef::BUTTONS_LAYOUT_HORIZONTAL; }},
    {ScreenData::ID_FB_LIKE, CLASS(KSScreenDef), CLASS(FBLikeScreen), CLASS(FBLikeScreenView),
     CLASS(VertSlideTransition), Replaces::Nothing, Assets::Keep, FBLikeScreen::BTN_ID_FB_LIKE_CLOSE,
     FBLikeScreen::BTN_ID_FB_LIKE_CLOSE},
    {ScreenData::ID_FB_BONUS_SCREEN, CLASS(KSScreenDef), CLASS(FBBonusScreen), CLASS(FBBonusScreenView),
     CLASS(MBScreenTransition), Replaces::Nothing, Assets::Keep, KSScreenDef::ID_UNDEFINED, KSScreenDef::ID_UNDEFINED,
     [](KSScreenDef& bonus) { bonus.mDoSwrveBtnEvents = true; }},
};

} // namespace

// Makes a new definition for each row and hands it to ScreenData, then lets the popups add theirs.
// It has to run before remote documents for screens are applied: ScreensConfigManager passes over
// ids for which it finds no definition.
void fillScreenTable()
{
    for (const Row& row : ROWS) {
        // The row's own definition class is made here, so a MapScreenDefinition stays one although
        // it is handled as KSScreenDef. Its constructor has already run, and the lines below write
        // over what it set in these fields.
        const Ref<KSScreenDef> definition = row.definition.make();
        definition->mId = row.id;
        // Only the classes are noted. No screen, view or transition is made while the table is
        // filled.
        definition->mClass = row.screen;
        definition->mViewClass = row.view;
        definition->mTransitionManagerClass = row.transition;
        // A pause menu gets false and false, the feed screen true and false, the map true and
        // true.
        definition->mRemoveCurrent = row.replaces != Replaces::Nothing;
        definition->mRemoveAll = row.replaces == Replaces::All;
        definition->mClearAssetManager = row.assets == Assets::Release;
        // Rows without such a button pass on KSScreenDef::ID_UNDEFINED, so the fields always get a
        // value.
        definition->mBackButtonId = row.backButton;
        definition->mCloseBtnId = row.closeButton;
        // Off for every screen, and no row's function turns it on. Documents may do so, since the
        // field is among those that ScreensConfigManager accepts.
        definition->mShowAchievementWidget = false;
        // Screens that replace others keep the value of their definition's class unless their own
        // function sets one, as those of the feed and shop purchase rows do.
        if (row.replaces == Replaces::Nothing) // it darkens what it opens over
            definition->mAlphaBg = KSScreenDef::BG_ALPHA_DEFAULT_ALWAYS_ON;
        // Has to come after the common values, or they would undo what the row asks for: the alpha
        // of 0 for pregame and levelup would become the default again.
        if (row.more)
            row.more(*definition);
        // The row's id is the key, not the definition's mId, and the two can differ: the loading
        // row changes its mId to ID_TITLE_SCREEN but is still found under ID_LOADING.
        ScreenData::setDef(row.id, definition);
    }
    // Popups have no rows of their own above. Their class adds them to the same ScreenData.
    Popups::addToScreenData();
}
