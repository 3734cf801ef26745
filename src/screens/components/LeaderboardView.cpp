/*
 * Puts a scrolling row of cards and a status column in the same strip, and shows the column just
 * when the row is empty. The controller owns the scores: the view fills itself at once if they are
 * loaded, and again at each load event. Both parts have to exist before the first filling, since
 * that writes to the row and the status alike.
 */
#include "screens/components/LeaderboardView.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/Connection.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/Events.h"
#include "metagame/friends/LeaderboardController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "screens/components/ControlButtonFactory.h"
#include "screens/components/ControlLabelFactory.h"
#include "screens/components/LeaderboardItemRenderer.h"

namespace {

constexpr double CARD_GAP = 30; // with a line in its middle
constexpr double LOGIN_TEXT_SIZE = 24;
constexpr double TEXT_WIDTH = 380; // two even lines for the text above the button

LeaderboardController& scores() { return LeaderboardController::getInstance(); }

int statusText()
{
    // The order decides. A missing connection, or a load that ended without an answer, comes
    // before the request to log in, and that before the state of the scores. Online, logged in and
    // not yet loaded gives the loading text; loaded with an answer gives the one for no scores.
    if (!KSUtils::hasConnection() || (scores().isLoaded() && !scores().hasAnswer()))
        return TextIds::ALL_NO_CONNECTION;
    if (!scores().isLoggedIn())
        return TextIds::MB_LEADERBOARD_LOGIN;
    return scores().isLoaded() ? TextIds::MB_LEADERBOAD_NO_SCORES : TextIds::MB_LEADERBOARD_LOADING;
}

} // namespace

void LeaderboardView::init()
{
    const Ref<NineSliceImage> background = AssetManager::getScale9Images(Ids::IMG_ALWAYS_LOADED_BG_NARROW_ID);
    background->setWidth(WIDTH);
    background->setHeight(BG_HEIGHT);
    addChild(background);
    createList();
    createStatus();
    // Scores that came before this view was made may bring no further event, so they are fetched
    // here directly.
    if (scores().isLoaded())
        createLeaderboardEntries();
    scores().addEventListener(Events::LEADERBOARD_LOADED, Listener(this, &LeaderboardView::createLeaderboardEntries));
    sendAction(Actions::SHOW_BANNER_ADS); // they may need room beneath it
}

void LeaderboardView::createStatus()
{
    mStatus = addChild(
        create<LayoutGroup>(Layout{.kind = Layout::Column, .horizontal = HAlign::Center, .vertical = VAlign::Center}));
    mStatus->y = VERT_PAD;
    mStatus->setWidth(WIDTH);
    mStatus->setHeight(LB_LIST_HEIGHT);
    mDescText = mStatus->addChild(ControlLabelFactory::createBodyLabel("", HAlign::Center, TEXT_WIDTH));
    mDescText->touchable = false;
    refreshDescText();
    // Someone already logged in gets neither the button nor the tighter text format, and
    // mLoginButton stays null.
    if (scores().isLoggedIn())
        return;
    TextFormat format = mDescText->format(); // its two lines are close above the button
    format.size = LOGIN_TEXT_SIZE;
    format.leading = 0;
    mDescText->setFormat(format);
    mLoginButton = mStatus->addChild(
        ControlButtonFactory::createFacebookButton(std::string(BTN_ID_LEADERBOARD_FACEBOOK_LOGIN),
                                                   AssetManager::getTextFromId(TextIds::MB_OPTIONS_FACEBOOK_LOGIN)));
    mLoginButton->addEventListener(PushButton::TRIGGERED, Listener(&scores(), &LeaderboardController::loginToFacebook));
}

void LeaderboardView::createList()
{
    mList = addChild(create<List>(
        Layout{.kind = Layout::Row, .gap = CARD_GAP, .horizontal = HAlign::Center, .vertical = VAlign::Top},
        [] { return create<LeaderboardItemRenderer>(); }));
    // Sideways only; the cards are as high as the list.
    mList->setScrolling(true, false);
    mList->setPosition(HORZ_PAD, VERT_PAD);
    mList->setWidth(WIDTH - 2 * HORZ_PAD);
    mList->setHeight(LeaderboardEntryView::HEIGHT);
}

void LeaderboardView::createLeaderboardEntries()
{
    mList->setItems(scores().getLeaderboardEntries());
    mList->select(0);
    // The new cards are laid out first, so that the player's own can be scrolled to by its place.
    mList->validate();
    // A negative index means that the player isn't among the entries, and the row isn't moved.
    if (const int own = scores().getLeaderboardIndex(profile().mUid); own >= 0)
        mList->revealItem(own);
    // The member is emptied as the button goes, so the next load finds nothing to remove.
    if (mLoginButton)
        std::exchange(mLoginButton, nullptr)->removeFromParent(true);
    refreshDescText();
    mStatus->visible = mList->numItems() == 0;
}

void LeaderboardView::refreshDescText() { mDescText->setText(AssetManager::getTextFromId(statusText())); }

// The height that counts as visible, cut to a whole number: 140 + 22.5 gives 162 without a banner.
// A banner 50 high adds 15 + 50, which makes 227.
int LeaderboardView::getOnscreenHeight() const
{
    const double banner = ConfigFramework::BANNER_AD_HEIGHT > 0 ? VERT_PAD + ConfigFramework::BANNER_AD_HEIGHT : 0;
    return static_cast<int>(LB_LIST_HEIGHT + 1.5 * VERT_PAD + banner);
}
