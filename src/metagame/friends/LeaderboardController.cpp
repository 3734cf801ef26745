/*
 * Fetches one level's scores, turns the server's rows into cards and sends the player's own best
 * when the list lacks it. setupLeaderboard starts a fetch; an answer or the timeout ends it
 * through updateLeaderboard, which refills the list and dispatches LEADERBOARD_LOADED. Questions
 * and posts carry their level's id along, since answers may come after the player has moved on.
 * mLeaderboardLoaded says that the cards can be shown, mHasAnswer whether the last update brought
 * rows; askAgain needs both.
 */
#include "metagame/friends/LeaderboardController.h"

#include "configs/Config.h"
#include "framework/services/GameServer.h"
#include "framework/settings/Connection.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/shell/Events.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/friends/InviteRewardsConfigManager.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/Highscores.h"

namespace {

constexpr double LONGEST_WAIT = 10'000; // milliseconds; then the strip shows what there is
constexpr const char* INVITATION = "INVITE";

// Once init has put it in place, scores posted through Highscores go to the controller.
class HighscoresForFriends : public Highscores {
public:
    void postToServer(std::string_view levelId, int score, std::string_view petId) override
    {
        LeaderboardController::getInstance().postToServer(levelId, score, petId);
    }
};

} // namespace

void LeaderboardController::init()
{
    Highscores::use(create<HighscoresForFriends>());
    AppManager::getInstance().addEventListener(Events::GAME_INFO_RETURN,
                                               Listener(this, &LeaderboardController::askAgain));
}

// Fetching

void LeaderboardController::setupLeaderboard(const std::string& leaderboardId, bool force)
{
    if (!isLoggedIn())
        return reset();
    // While a fetch for the same level is running mLeaderboardLoaded is false, so a second call
    // starts over with a new timeout.
    if (!force && mLeaderboardLoaded && mLeaderboardId == leaderboardId)
        return;
    reset();
    mLeaderboardId = leaderboardId;
    mMayBeginSession = true;
    AppManager::getInstance().getTimer().setTimeout(Callback<>(this, &LeaderboardController::onTimeout), LONGEST_WAIT);
    ask();
}

void LeaderboardController::ask()
{
    GameServer::getInstance().getLeaderboard(
        mLeaderboardId, GameServer::Answer(this, &LeaderboardController::onLoaded, mLeaderboardId));
}

// The server speaks with the player again.
void LeaderboardController::askAgain()
{
    // Loaded without an answer means that the fetch ended in an error or a timeout. One that is
    // still running isn't doubled.
    if (mLeaderboardLoaded && !mHasAnswer && isLoggedIn())
        ask();
}

void LeaderboardController::reset()
{
    // The old timeout has to go, or it could end the next level's fetch too early.
    AppManager::getInstance().getTimer().clearTimeout(Callback<>(this, &LeaderboardController::onTimeout));
    mLeaderboardId.clear();
    mLeaderboardLoaded = false;
    mLeaderboardEntries.list()->clear();
}

void LeaderboardController::onLoaded(const Value& rows, const std::string& leaderboardId)
{
    if (leaderboardId != mLeaderboardId) // the player has gone on to another level
        return;
    // The cards must be there first: postIfUnposted looks for the player's score among them.
    updateLeaderboard(rows);
    postIfUnposted();
    // Only the first failed answer of a fetch asks for the game info. When that returns, askAgain
    // repeats the question, and a second failure ends there instead of going round for ever.
    if (!mHasAnswer && std::exchange(mMayBeginSession, false)) // the old one may be over
        GameServer::getInstance().getGameInfo();
}

// The answer may still come.
void LeaderboardController::onTimeout()
{
    // An answer doesn't stop the timer, so this also runs after a fetch that went well.
    if (!mLeaderboardLoaded)
        updateLeaderboard({});
}

// What is no list of rows, such as an error, is no answer.
void LeaderboardController::updateLeaderboard(const Value& rows)
{
    mLeaderboardEntries.list()->clear();
    const Value::List* list = rows.list();
    mHasAnswer = list != nullptr;
    if (list) {
        for (const Value& row : *list)
            addEntry(*LeaderboardData::fromObj(mLeaderboardId, row));
        addInvitation();
    }
    complete();
}

void LeaderboardController::addEntry(const LeaderboardData& row)
{
    FacebookUsers& friends = FacebookUsers::getInstance();
    const std::string fbid = friends.getFbidFromUid(row.mUid);
    // A row without a Facebook id gets no card and uses up no position: of three rows with the
    // second unknown, the others become 1 and 2.
    if (fbid.empty())
        return;
    const auto friendOrMe = friends.getFBUser(fbid);
    Value::List& entries = *mLeaderboardEntries.list();
    entries.emplace_back(create<LeaderboardEntry>(row.mUid, friendOrMe ? friendOrMe->name : "", row.mScore, row.mPetId,
                                                  static_cast<int>(entries.size()) + 1));
}

void LeaderboardController::addInvitation()
{
    if (!Config::LEADERBOARD_INVITE_BTN || !KSUtils::hasConnection()
        || !InviteRewardsConfigManager::getInstance().canShowInvitesBtn())
        return;
    Value::List& entries = *mLeaderboardEntries.list();
    const auto invitation = create<LeaderboardEntry>("", INVITATION, 0, "", static_cast<int>(entries.size()));
    invitation->setIsInviteFriendsBtn(true);
    entries.emplace_back(invitation);
}

void LeaderboardController::complete()
{
    mLeaderboardLoaded = true;
    dispatchEventWith(Events::LEADERBOARD_LOADED);
}

Ref<LeaderboardEntry> LeaderboardController::entry(int index) const
{
    return mLeaderboardEntries[static_cast<std::size_t>(index)].object<LeaderboardEntry>();
}

int LeaderboardController::getLeaderboardIndex(std::string_view uid) const
{
    const int count = static_cast<int>(mLeaderboardEntries.list()->size());
    // The invitation is passed over because its uid is empty and would match a search for an empty
    // one.
    for (int i = 0; i < count; ++i)
        if (const auto each = entry(i); !each->isInviteFriendsBtn() && each->getUid() == uid)
            return i;
    return -1;
}

// Posting

// The server may have missed the best score, or an earlier game of this player may have had it. Its answer shows the
// scores with it.
void LeaderboardController::postIfUnposted()
{
    // With a best of 1200 against a listed 900 it posts; with 900 against 900 it doesn't. Without
    // a row the best is held against 0, so a best of 0 isn't sent.
    const int own = getLeaderboardIndex(profile().mUid);
    const int best = profile().getHighscore(mLeaderboardId);
    if (best <= (own < 0 ? 0 : entry(own)->getScore()))
        return;
    postToServer(mLeaderboardId, best, profile().getHighscorePetId(mLeaderboardId));
    // postToServer has just made this false, and the next setupLeaderboard would throw the visible
    // cards away.
    mLeaderboardLoaded = true; // what is shown stays until then
}

void LeaderboardController::postToServer(std::string_view levelId, int score, std::string_view petId)
{
    mLeaderboardLoaded = false; // whoever asks next gets the new order
    const LeaderboardData row(std::string(levelId), profile().mUid, score, std::string(petId), profile().mVersion);
    GameServer::getInstance().postToLeaderboard(
        row.toObj(), GameServer::Answer(this, &LeaderboardController::onPosted, row.mLeaderboardId));
}

void LeaderboardController::onPosted(const Value& rows, const std::string& leaderboardId)
{
    // The player's row in the answer is the sign that the score has arrived. Without it the save's
    // offline highscores stay as they are.
    const auto own = getLeaderboardData(rows, profile().mUid);
    if (!own)
        return;
    profile().removeOfflineHighscores({leaderboardId});
    // getLeaderboardData filled in the id of the level on show, which may be another than the one
    // posted.
    own->mLeaderboardId = own->mLevelId = leaderboardId;
    sendAction(Actions::SWRVE_POST_LEADERBOARD_HIGHSCORE, own);
    if (leaderboardId == mLeaderboardId && isLoggedIn())
        updateLeaderboard(rows);
}

Ref<LeaderboardData> LeaderboardController::getLeaderboardData(const Value& rows, std::string_view uid) const
{
    if (const Value::List* list = rows.list())
        for (const Value& row : *list)
            if (row["uid"].text() == uid)
                return LeaderboardData::fromObj(mLeaderboardId, row);
    return nullptr;
}

// Commands

void LeaderboardController::loginToFacebook()
{
    const auto onComplete = [this](const Value& success) {
        if (!success.truth())
            return;
        if (mLeaderboardId.empty()) // menus that are made anew ask for theirs
            sendAction(Actions::LOGIN_REFRESH_MENUS);
        // No else, since refreshed menus may have set an id by now. The copy is needed because
        // setupLeaderboard takes a reference, and reset clears mLeaderboardId before the new value
        // is stored.
        if (!mLeaderboardId.empty())
            setupLeaderboard(std::string(mLeaderboardId), true);
    };
    sendAction(Actions::ADD_LOADING_ANIM);
    sendAction(Actions::LOGIN_TO_FB,
               Value::Record{{"callback", Value::Function(this, onComplete)}, {"showErrorPopup", true}});
}

void LeaderboardController::onInvitePressed()
{
    if (KSUtils::hasConnection())
        return InviteRewardsConfigManager::getInstance().showPopup();
    sendAction(Actions::GOTO_SCREEN_DEFINITION, AppStateManager::getNotice(ScreenData::ID_NO_CONNECTION));
}
