/*
 * Plays the game as a person with a seeded will of his own, through many visits with absences
 * between them. step() waits until the screen can be touched, checks that all is well, and does
 * one thing. Before a press, expect() enters in the books what it will change, and watch() adds in
 * each frame what the screens show him. An unexplained error, a difference between books and save,
 * or a game that no longer moves is thrown as an exception. The texts of tellState() and
 * tellHistory() say how it came to that.
 */
#include "Player.h"

#include "app/phone/ScriptedPhone.h"
#include "base/Text.h"
#include "configs/Config.h"
#include "framework/shell/AppManager.h"
#include "framework/shell/SceneManager.h"
#include "framework/stack/AppStateManager.h"
#include "game/autotest/AutoTest.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"
#include "metagame/shop/ScriptedStore.h"
#include "metagame/shop/ShopConfig.h"
#include "metagame/shop/ShopItemData.h"
#include "screens/components/LoadingAnim.h"
#include "screens/friends/MessagesScreen.h"
#include "screens/level/CoreGameScreen.h"
#include "screens/level/CoreGameView.h"
#include "screens/pets/FeedScreen.h"
#include "screens/pets/PetsMenu.h"
#include "screens/rewards/GateRewardScreen.h"
#include "screens/rewards/GateRewardScreenDefinition.h"
#include "screens/shop/OfferScreen.h"
#include "screens/shop/ShopScreenDefinition.h"

#include <algorithm>

namespace {

constexpr std::int64_t MINUTE = 60'000, HOUR = 60 * MINUTE, DAY = 24 * HOUR;

Ref<KSScreen> top()
{
    return AppStateManager::hasInstance() ? AppStateManager::getInstance().getCurrentScreen() : nullptr;
}

// Null when another kind of screen is on top, or none at all.
template <class Screen>
Ref<Screen> topAs()
{
    return std::dynamic_pointer_cast<Screen>(top());
}

constexpr auto table = &Hand::table;

constexpr std::string_view SOLD[] = {"paid", "twice", "no_order"}; // outcomes of a purchase that the game tells as such

// How much he likes to press it; everything else counts 1.
constexpr std::pair<std::string_view, double> WISHES[] = {
    {"BTN_ID_LOADING_PLAY_GUEST", 6},
    {"BTN_ID_PREGAME_PLAY", 12},
    {"BTN_ID_POSTGAME_NEXT", 8},
    {"BTN_ID_POSTGAME_MAP_GATE", 8},
    {"BTN_ID_POSTGAME_MORE_TURNS", 2},
    {"BTN_ID_POSTGAME_END_GAME", 3},
    {"BTN_ID_PETS_SELECT_CURRENT_PET", 6},
    {"BTN_ID_FEED_SCREEN_FEED", 6},
    {"BTN_ID_FEED_SCREEN_CONTINUE", 3},
    {"BTN_ID_PAUSE_RESUME", 3},
    {"BTN_ID_SHOP_CLOSE", 3},
    {"BTN_ID_SHOP_GOLD_", 0.2},
    {"BTN_ID_OFFER_BUY", 0.2},
    {"BTN_ID_GATE_LOCKED_UNLOCK", 4},
    {"BTN_ID_MESSAGES_ACCEPT", 4},
    {"BTN_ID_MAP_", 0.3},
    {"BTN_ID_LIVES_CONTROLLER_", 0.3},
    {"BTN_ID_GOLD_CONTROLLER_", 0.3},
    {"BTN_ID_FOOD_CONTROLLER_", 0.3},
    {"BTN_ID_LEADERBOARD_", 0.1},
};

} // namespace

// Two streams from one seed: mMischief is drawn from on requests and frames, whose number varies,
// and so doesn't shift the choices that mChance makes for him.
Player::Player(std::uint64_t seed, const std::filesystem::path& assets) : mChance(seed), mMischief(seed)
{
    KSUtils::SEEDED_RAND = Rand(static_cast<std::int32_t>(seed));
    KSUtils::RANDOM_SOURCES = {Random(seed), Random(seed)};
    mServices.setDocument("store.json", table("store.json"));
    const Value entry = Value::Record{{"DATA", mServer.address("/config/store.json")}, {"CONFIG_VERSION", 1}};
    mServices.setDocument("config_urls.json", Value::Record{{"store", entry}});
    // Called before the request leaves, so a fault chosen here strikes that very request. The
    // services count in seconds, the clock in milliseconds.
    mNetwork.onRequest = [this] {
        mServices.setTime(static_cast<double>(mClock.deviceTime() / 1000));
        if (mFaults > 0 && mMischief.chance(mFaults)) {
            const std::vector<std::string> faults = Network::faults();
            mNetwork.spoil(faults[static_cast<std::size_t>(mMischief.below(static_cast<int>(faults.size())))]);
        }
    };
    mHand.assets = assets;
    mHand.onFrame = [this] { watch(); };
    // A list of pairs and not a map, as "--set" comes more than once.
    for (const auto& [name, value] :
         std::initializer_list<std::pair<std::string, std::string>>{{"--server", mServer.address()},
                                                                    {"--as", mChance.chance(0.5) ? "android" : "ios"},
                                                                    {"--set", "CONFIG.EXTRA_LEVELS_VERSION=1"},
                                                                    {"--set", "SCRIPTED_STORE.OUTCOMES=paid"}})
        if (const std::string problem = mHand.switches.read(name, value); !problem.empty())
            throw std::logic_error(problem);
}

Player::Phone::Phone(StandInServer& server)
{
    // Number 0 is the player himself; his friends are 1 to 12.
    const Value login = Value::Record{{"access_token", FacebookServer::tokenOf(FacebookServer::idOf(0))}};
    server.add({{"GET", "/facebook/native/login", [login](const auto&) { return StandInServer::Answer(login); }}});
}

// -- His days --

void Player::playLevels(int count)
{
    // Each round is one visit of 20 to 219 steps, cut short when the game asks for an update. Only
    // end() clears that request, so such a visit must not finish with putAway().
    while (mNumLevels < count) {
        if (!mHand.isPlaying())
            start();
        int patience = 20 + mChance.below(200);
        while (mNumLevels < count && patience-- > 0 && !mMustUpdate)
            step();
        if (mMustUpdate || mChance.chance(0.3))
            end();
        else
            putAway();
    }
    // The last visit may have ended with putAway(), which leaves the game running and the books of
    // its last steps unchecked.
    if (mHand.isPlaying())
        end();
}

void Player::start()
{
    // Half of the starts get a quick device with 17 milliseconds a frame, the others one with 17
    // to 50.
    mFrame = mChance.chance(0.5) ? 17 : 17 + mChance.below(34);
    note("starts the game");
    mHand.start();
}

// As a phone ends it, in the middle of whatever happens.
void Player::end()
{
    mHand.pass(mChance.below(100), mFrame);
    note("ends the game");
    countChance();
    // The save may hold a win whose final screen he hasn't seen yet. Unless it is booked before
    // the check, its stars would be missing from the books.
    if (mLevel.isWon)
        bookWin();
    checkBooks();
    mLevel = {};
    mHand.end();
    // After the game has gone, so that no answer is left to reach it.
    mNetwork.forget();
    mLog.lines.clear();
    mMustUpdate = false;
    // These rewards are lost with the running game. What he has paid for stays awaited.
    for (const char* interrupted : {"video", "daily reward"})
        mBooks.forget(interrupted);
    beAway();
}

void Player::putAway()
{
    note("does something else");
    // The time away passes between the two events, so the game first sees the new time when it
    // wakes up. The frames around them let it react.
    mHand.window->dispatchEventWith(Window::DEACTIVATE);
    mHand.pass(3);
    beAway();
    mHand.window->dispatchEventWith(Window::ACTIVATE);
    mHand.pass(3);
}

// With the servers there all the time, what he has paid for must come: some of it only with the game's next start.
void Player::countChance()
{
    // A visit with a fault is no fair chance for a delivery, and asking for what is overdue
    // already counts one.
    if (!mNetwork.lastFault().empty())
        return;
    if (const std::string overdue = mBooks.findOverdue(); !overdue.empty())
        throw std::runtime_error("he has paid for " + overdue + " and never got it");
}

void Player::beAway()
{
    // Half of the absences last up to 39 minutes, 35 in 100 up to 23 hours, and the rest up to
    // four days.
    const std::int64_t away = mChance.chance(0.5) ? mChance.below(40) * MINUTE
        : mChance.chance(0.7)                     ? mChance.below(24) * HOUR
                                                  : mChance.below(5) * DAY;
    note("comes back after " + std::to_string(away / MINUTE) + " minutes");
    ++mNumVisits;
    mServer.forget();
    mAnalytics.forget();
    // An error still on the screen needs its fault as an excuse in the next check. Whether the
    // game runs is asked first, because the other question needs a screen on top.
    if (!mHand.isPlaying() || !isFailureTold())
        mNetwork.forgetFaults();
    // The clock runs on by one second only; the device's time is then set ahead by the whole
    // absence.
    mClock.advance(1000);
    mClock.setDeviceTime(mClock.deviceTime() + away);
    // Seven visits in ten have no faults. In the others 2 to 22 in 100 requests meet one.
    mFaults = mChance.chance(0.7) ? 0 : 0.02 + 0.2 * mChance.next();
    hearFriends();
}

void Player::hearFriends()
{
    // None to two messages. Lives are listed twice among the types, so they make up two in five.
    for (int i = mChance.below(3); i > 0; --i) {
        constexpr const char* TYPES[] = {"GIFT_LIVES", "GIFT_LIVES", "GIFT_GATE_UNLOCK", "ASK_LIVES",
                                         "ASK_GATE_UNLOCK"};
        mFacebook.ask(FacebookServer::idOf(1 + mChance.below(12)), FacebookServer::idOf(0),
                      TYPES[mChance.below(std::size(TYPES))]);
    }
}

// -- One thing after another --

void Player::step()
{
    waitForGame();
    checkStep();
    const Ref<KSScreen> screen = top();
    // From the most special to the most general. Each case leaves a share to the next ones, so he
    // sometimes ignores a hint, leaves a level or opens something on the map. The screen can't be
    // null after waitForGame().
    if (screen->mCalloutManager->calloutOnScreen() && mChance.chance(0.4))
        answerHint();
    else if (std::dynamic_pointer_cast<CoreGameScreen>(screen) && mChance.chance(0.97))
        playLevel();
    else if (screen->mDefinition->mId == ScreenData::ID_MAP && mChance.chance(0.7))
        walkOnMap();
    else
        touchSomething();
}

void Player::waitForGame()
{
    // Game time, not real time: more than 10,000 frames of 17 milliseconds.
    constexpr int LONGEST = 3 * MINUTE;
    for (int waited = 0; !isReady(); waited += mFrame) {
        if (waited > LONGEST)
            throw std::runtime_error("nothing on the screen can be touched");
        mHand.pass(1, mFrame);
    }
}

bool Player::isReady()
{
    const Ref<KSScreen> screen = top();
    // The order counts: without a screen nothing after the first test may be asked.
    if (!screen || KSScreen::screenLoading() || screen->isTransitioning() || screen->mView->isMoving()
        || !screen->mHasFocus)
        return false;
    if (LoadingAnim::hasInstance() && mHand.findThings().empty()) // it may lie under an error's pop-up
        return false;
    // A hint decides alone: while it holds back touches the game isn't ready, whatever lies around
    // it.
    if (screen->mCalloutManager->calloutOnScreen())
        return !screen->mCalloutManager->holdsTouches();
    // In a level the board must accept matches; buttons that could be pressed aren't enough.
    if (const auto game = std::dynamic_pointer_cast<CoreGameScreen>(screen))
        return static_cast<CoreGameView&>(*game->mView).mBoard->canAcceptMatches();
    return screen->mViewContainer->touchable && !mHand.findThings().empty();
}

void Player::checkStep()
{
    // Errors are looked for before the log is thinned out below, or one could be dropped unread.
    for (const std::string& line : mLog.lines)
        if (line.starts_with("ERROR:") && !line.starts_with("ERROR: report to") && mNetwork.lastFault().empty())
            throw std::runtime_error("the game reports an error without a fault behind it: " + line);
    std::erase_if(mLog.lines, [](const std::string& line) {
        constexpr std::string_view CHATTER[] = {"PHONE:", "changed ", "ADColony:", "Mossbud: no splash"};
        return std::ranges::any_of(CHATTER, [&](std::string_view beginning) { return line.starts_with(beginning); });
    });
    // Beyond 100 lines only the last 30 stay, enough to tell what came before a failure.
    if (mLog.lines.size() > 100)
        mLog.lines.erase(mLog.lines.begin(), mLog.lines.end() - 30);
    if (isFailureTold() && mNetwork.lastFault().empty())
        throw std::runtime_error("an error pop-up without a fault behind it");
    if (!mLevel.isWon || mLevel.isBooked) // else the bonus run is still to come
        checkBooks();
    checkForStandstill();
}

// The store fails when it is told to, and the player's bad luck is no fault of the game's.
bool Player::isFailureTold()
{
    constexpr std::string_view POPUPS[] = {ScreenData::ID_NO_CONNECTION, ScreenData::ID_LOGIN_FAIL,
                                           ScreenData::ID_SEND_LIVES_FAIL, ScreenData::ID_FB_REQUEST_FAIL,
                                           ScreenData::ID_IAP_RESTORE_FAILED};
    const std::string& id = top()->mDefinition->mId;
    // A failed purchase is an error only where the store has sold; otherwise the pop-up is the
    // right answer to what the store said.
    const bool hasStoreSold = std::ranges::count(SOLD, ScriptedStore::OUTCOMES) > 0;
    return id.starts_with("ERROR_POPUP") || std::ranges::count(POPUPS, id) > 0
        || (id == ScreenData::ID_SHOP_PURCHASE_FAIL && hasStoreSold);
}

void Player::checkBooks()
{
    // Both enter what has come to light since the last check, and so have to run before the
    // comparison.
    countOrders();
    receiveOnce();
    if (const std::string difference = mBooks.compare(mClock.deviceTime()); !difference.empty())
        throw std::runtime_error(difference);
}

void Player::checkForStandstill()
{
    constexpr int PATIENCE = 150;
    // All that shows progress goes into one text: the open screens, the levels played, what he
    // owns, and the matches in a level. If it stays the same for more than 150 steps in a row, the
    // game is stuck.
    std::string sight;
    for (const Ref<KSScreen>& screen : AppStateManager::getInstance().screens())
        sight += screen->mDefinition->mId + " ";
    sight += std::to_string(mNumLevels) + mBooks.text();
    if (const auto game = topAs<CoreGameScreen>())
        sight += std::to_string(static_cast<CoreGameView&>(*game->mView).mBoard->game().mMatches);
    // Stores the new sight while handing back the old one for the comparison.
    mSameSights = std::exchange(mLastSight, sight) == sight ? mSameSights + 1 : 0;
    if (mSameSights > PATIENCE)
        throw std::runtime_error("whatever he touches, nothing changes");
}

void Player::note(const std::string& deed)
{
    // Only the last 40 deeds are kept for the report, but onDeed hears of each.
    constexpr std::size_t LONGEST = 40;
    mDeeds.push_back(deed);
    onDeed(deed);
    if (mDeeds.size() > LONGEST)
        mDeeds.pop_front();
}

std::string Player::tellState() const
{
    std::string highest = "-";
    // Before the first start there is no profile to ask.
    if (ProfileMossbud::hasInstance())
        highest = ProfileMossbud::getInstance().getHighestLevelId();
    return std::to_string(mNumLevels) + " levels on " + std::to_string(mNumVisits) + " visits, now at " + highest
        + " with " + mBooks.text();
}

std::string Player::tellHistory() const
{
    std::string text = "Screens:";
    if (AppStateManager::hasInstance())
        for (const Ref<KSScreen>& screen : AppStateManager::getInstance().screens())
            text += " " + screen->mDefinition->mId;
    text += "\nWhat he did last:";
    for (const std::string& deed : mDeeds)
        text += "\n  " + deed;
    text += "\nHis books:";
    for (const std::string& entry : mBooks.entries())
        text += "\n  " + entry;
    text += "\nWhat the game told:";
    for (const std::string& line : mLog.lines)
        text += "\n  " + line.substr(0, 300);
    return text + "\n";
}

// -- Screens --

// Wherever the hint lets him.
void Player::answerHint()
{
    note("touches the hint " + top()->mCalloutManager->getCurrentCalloutID());
    // Anywhere from 20 to 619 across and 20 to 939 down, whether or not something is there.
    const Thing thing = mHand.findThing({20. + mChance.below(600), 20. + mChance.below(920)});
    // A button under the finger goes through press(), so that its effect gets into the books. A
    // bare tap changes nothing in them.
    if (!thing.id.empty())
        return press(thing);
    mHand.tap(thing.where);
    mHand.pass(10, mFrame);
}

double Player::wish(const Thing& thing) const
{
    // The first beginning that fits decides, so a narrower entry has to stand before a wider one.
    for (const auto& [id, wish] : WISHES)
        if (thing.id.starts_with(id))
            return wish;
    return 1;
}

void Player::touchSomething()
{
    const std::vector<Thing> things = mHand.findThings();
    double all = 0;
    for (const Thing& thing : things)
        all += wish(thing);
    // A draw by weight. With wishes of 12, 1 and 1 and a place of 12.5, the first leaves 0.5 and
    // the second takes it below zero, so the second is pressed. With nothing on the screen,
    // nothing happens.
    double place = mChance.next() * all;
    for (const Thing& thing : things)
        if ((place -= wish(thing)) < 0)
            return press(thing);
}

void Player::press(const Thing& thing)
{
    note("presses " + thing.id + " on " + top()->mDefinition->mId);
    // Read before the tap, which may replace the screen.
    mMustUpdate = top()->mDefinition->mId == ScreenData::ID_ERROR_POPUP_SERVER_OUTOFDATE_CLIENT;
    // Also before the tap: the amounts to be fed and the chosen messages are read from the screen
    // as it is now.
    expect(thing);
    mHand.tap(thing.where);
    mHand.pass(mChance.chance(0.1) ? 3 : 15, mFrame);
}

// To the newest level mostly; it may be out of sight.
void Player::walkOnMap()
{
    const std::string aim = LevelController::getInstance().getHighestLevelOrGateId();
    const std::vector<Thing> things = mHand.findThings();
    int highest = -1;
    for (const Thing& thing : things) {
        // At a gate the button that unlocks it serves as well as the gate itself.
        if (thing.id == aim || (aim.starts_with("ID_GATE") && thing.id == "BTN_ID_MAP_GATE_UNLOCK"))
            return press(thing);
        highest = std::max(highest, ObjectivesConfig::getLevelIndex(thing.id));
    }
    note("drags the map");
    // While no higher level than the aim is in sight, or no level at all, the finger goes down
    // from 280 to 680; otherwise it goes up the same way.
    const double down = highest <= ObjectivesConfig::getLevelIndex(aim) || highest < 0 ? 400 : -400;
    mHand.drag({30, 480 - down / 2}, {30, 480 + down / 2});
    mHand.pass(60, mFrame);
}

void Player::playLevel()
{
    const auto game = topAs<CoreGameScreen>();
    const Board& board = *static_cast<CoreGameView&>(*game->mView).mBoard;
    const CellList path = findPath(board);
    // Fewer than three cells make no match. Touching some place instead may clear away whatever
    // covers the board.
    if (path.size() < 3)
        return answerHint();
    note("draws a path of " + std::to_string(path.size()) + " in " + game->levelId());
    const int matches = board.game().mMatches;
    // The first cell puts the finger down and the others drag it. They are compared by value, so
    // the first cell must not come again later in the path.
    for (const int cell : path)
        mHand.touch(cell == path[0] ? PointerEvent::Phase::Began : PointerEvent::Phase::Moved, placeOf(board, cell));
    mHand.touch(PointerEvent::Phase::Ended, placeOf(board, path.back()));
    mHand.pass(3, mFrame);
    // If the number of matches is the same though play goes on, the path wasn't taken. The next
    // search then leaves the best match aside, or he would draw it forever.
    mWasRefused = board.game().mMatches == matches && board.getState() == Board::STATE_PLAYING;
}

Point Player::placeOf(const Board& board, int cell)
{
    // In pixels of the window, as the hand takes them. The hit test in findPath() turns them back
    // into units of the stage.
    return board.mCells->localToGlobal(board.mCells->getBlockInitCenterPosition(cell));
}

// The best one, unless a hint keeps his finger from it or wants another: then any.
CellList Player::findPath(const Board& board)
{
    const Ref<Stage>& stage = SceneManager::getInstance().getSceneStage();
    const auto isFree = [&](int cell) {
        // What is hit first must belong to the board; a hint or pop-up above it makes the cell
        // unreachable.
        const DisplayObject* met = stage->hitTest(stage->globalToLocal(placeOf(board, cell)));
        return met && board.contains(met);
    };
    const CellList best = AutoTest(board.game()).findBestMatch();
    // An empty best match passes this test too and is returned, which playLevel() takes as no
    // path.
    if (!mWasRefused && std::ranges::all_of(best, isFree))
        return best;

    const BoardLogic& logic = board.game().mBoardLogic;
    std::vector<int> cells;
    // Only cells in a group of at least three can begin a match.
    for (int cell = 0; cell < BoardLogic::NUM_BLOCKS; ++cell)
        if (logic.cell(cell).isBlockMatchable() && logic.floodFillHexCheck(cell).size() >= 3 && isFree(cell))
            cells.push_back(cell);
    if (cells.empty())
        return {};
    // The draw is among cells and not groups, so a larger group is chosen more often.
    const CellList group =
        logic.floodFillHexCheck(cells[static_cast<std::size_t>(mChance.below(static_cast<int>(cells.size())))]);
    CellList longest;
    // Up to 200 random walks through the group, of which the longest is kept. One that covers the
    // whole group ends the search early. The result may still be shorter than three, which the
    // caller checks.
    for (int attempt = 0; attempt < 200 && longest.size() < group.size(); ++attempt) {
        CellList path{group[mChance.below(group.size())]};
        for (bool goesOn = isFree(path[0]); goesOn;) {
            const auto neighbours = BoardLogic::getNeighbours(path.back());
            // Neighbours are tried from a random one onwards and around: of six, beginning at 4,
            // in the order 4, 5, 0, 1, 2, 3.
            const int first = mChance.below(static_cast<int>(neighbours.size()));
            goesOn = false;
            for (std::size_t i = 0; i < neighbours.size() && !goesOn; ++i) {
                const int next = neighbours[(static_cast<std::size_t>(first) + i) % neighbours.size()];
                // Adding comes last, so that only a cell of the group within reach enters the
                // path. When no neighbour can be added, the walk ends.
                goesOn = group.contains(next) && isFree(next) && path.add(next);
            }
        }
        if (path.size() > longest.size())
            longest = path;
    }
    return longest;
}

// -- What a press will change --

void Player::expect(const Thing& thing)
{
    // Hands the rest of the id to the method as the item's name, and tells whether the beginning
    // fitted, so that the chain at the end stops at the first match.
    const auto buy = [&](std::string_view prefix, void (Player::*pay)(const std::string&)) {
        if (thing.id.starts_with(prefix))
            (this->*pay)(thing.id.substr(prefix.size()));
        return thing.id.starts_with(prefix);
    };
    const std::string& id = thing.id;
    // Whole ids are compared before beginnings, so that a video's button isn't taken for a
    // purchase.
    if (id == FeedScreen::BTN_ID_FEED_SCREEN_FEED)
        feedPet();
    else if (id == MessagesScreen::BTN_ID_MESSAGES_ACCEPT)
        readMessages();
    else if (id == ShopScreenDefinition::BTN_ID_SHOP_LIVES_VID)
        watchVideo({"life", 1});
    else if (id == ShopScreenDefinition::BTN_ID_SHOP_FOOD_VID)
        watchVideo({"food", ShopConfig::FOOD_PER_VID_WATCH});
    else if (id == "BTN_ID_POSTGAME_MORE_TURNS")
        buyWithGold("more_turns");
    else if (id == "BTN_ID_GATE_LOCKED_UNLOCK")
        buyWithGold("gate_unlock");
    else if (id == "BTN_ID_PETS_UNLOCK_PREMIUM")
        buyWithGold(topAs<PetsMenu>()->getPetFamilyId() == "ID_PET_FAMILY_6" ? "pet_6_unlock" : "pet_7_unlock");
    else if (id == OfferScreen::BTN_ID_OFFER_BUY)
        buyWithMoney(top()->mDefinition->mData.object<ShopItemData>()->mId);
    else if (id.starts_with("BTN_ID_LIKE_"))
        for (const auto& [page, reward] : *table("fb_like_items.json").record()) {
            // Compared in lower case, as the table and the button may spell the page differently.
            if (lowerCase(id) == lowerCase("BTN_ID_LIKE_" + page))
                mBooks.add("likes " + page, reward["type"].text(), reward["amount"].integer());
        }
    else if (const Value day = table("daily_rewards.json")[id]; day.record())
        mBooks.await("daily reward", {{day["type"].text(), day["amount"].integer()}});
    else
        buy("BTN_ID_SHOP_GOLD_", &Player::buyWithMoney) || buy("BTN_ID_SHOP_FOOD_", &Player::buyWithGold)
            || buy("BTN_ID_SHOP_LIVES_", &Player::buyWithGold);
}

void Player::buyWithGold(const std::string& itemId)
{
    const Value item = table("store.json")[itemId];
    const int price = item["priceInGold"].integer();
    // The books decide whether he can pay, not the save.
    if (!item.record() || mBooks.gold() < price) // else he asks friends, or gets to see the shop
        return;
    // Gold and goods change hands at once, so both are booked and nothing is awaited.
    mBooks.add(itemId, "gold", -price);
    mBooks.add(itemId, itemId == "life_slot" ? "lives_slot" : item["type"].text(), item["amount"].integer());
}

// However the store answers, what it took money for must come.
void Player::buyWithMoney(const std::string& itemId)
{
    constexpr const char* PAID[] = {"paid", "paid", "paid", "twice", "late", "owned", "no_order", "malformed"};
    constexpr const char* NOT_PAID[] = {"unknown", "cancelled", "failed", "silent"};
    const bool pays = mChance.chance(0.7);
    // The outcome is set before the tap that makes the store act on it. In seven of ten purchases
    // it is one that takes his money, though the game may see it late or unreadable.
    ScriptedStore::OUTCOMES =
        pays ? PAID[mChance.below(std::size(PAID))] : NOT_PAID[mChance.below(std::size(NOT_PAID))];
    note("buys " + itemId + ": " + ScriptedStore::OUTCOMES);
    const Value item = table("store.json")[itemId];
    Goods goods;
    // A bundle lists its parts; any other item is its own single part.
    if (const Value::List* parts = item["items"].list())
        for (const Value& part : *parts)
            goods.push_back({part["type"].text(), part["amount"].integer()});
    else
        goods.push_back({item["type"].text(), item["amount"].integer()});
    // Only remembered here. Whether it is owed is settled in countOrders(), and an empty list
    // means that no money was taken.
    mWanted = {itemId, pays ? goods : Goods()};
}

// The store's own account tells whether it has taken his money.
void Player::countOrders()
{
    const int orders = mHand.storage.open("scripted_store").get("ORDERS").integer();
    // The exchange comes first, so the count stays current even when nothing is wanted. Otherwise
    // a later purchase could be taken for paid because of an old order.
    if (std::exchange(mNumOrders, orders) != orders && !mWanted.second.empty())
        mBooks.await(mWanted.first, mWanted.second, true);
}

void Player::watchVideo(const Good& reward)
{
    constexpr const char* ENDS[] = {"watched", "watched", "skipped", "hidden", "refused", "silent"};
    // Two outcomes in six are "watched", and those alone bring a reward. It is awaited and not
    // added, since it comes some time after the press.
    ScriptedPhone::VIDEOS = ENDS[mChance.below(std::size(ENDS))];
    note("watches a video: " + ScriptedPhone::VIDEOS);
    if (ScriptedPhone::VIDEOS == "watched")
        mBooks.await("video", {reward});
}

void Player::feedPet()
{
    const auto screen = topAs<FeedScreen>();
    // He needs food for the whole portion, but what is booked is only as much as the pet can still
    // take.
    const int amount = screen->getMaxRemainingFeedAmount(screen->getFeedAmount());
    if (mBooks.food() >= screen->getFeedAmount())
        mBooks.add("fed", "food", -amount);
}

void Player::readMessages()
{
    // Only chosen gifts of lives count. With all slots full the entry is written, but the number
    // of lives stays.
    for (const Ref<MessageItem>& message : topAs<MessagesScreen>()->getMessageItems())
        if (message->isSelected() && message->getType() == MessageRequest::TYPE_GIFT_LIVES)
            mBooks.add("a friend", "lives", 1);
}

// He sees that he is logged in to Facebook, and how many friends he has invited. Both pay once.
void Player::receiveOnce()
{
    const ProfileMossbud& profile = ProfileMossbud::getInstance();
    // The condition stands before the insertion. The other way round the reward would be marked as
    // received before it was earned, and never be booked.
    if (profile.havePrevLoggedInWithFB() && mReceived.insert("first log-in").second)
        mBooks.add("first log-in", "gold", Config::FB_LOGIN_GOLD_AMOUNT);
    const int invited = profile.getNumInvitesSent();
    for (const auto& [id, reward] : *table("invite_rewards.json").record())
        if (invited >= reward["requirement"].integer() && mReceived.insert(id).second)
            mBooks.add(id, reward["type"].text(), reward["amount"].integer());
}

// -- What he sees meanwhile --

// Once a frame.
void Player::watch()
{
    const Ref<KSScreen> screen = top();
    if (!screen)
        return;
    spreadNews(screen);
    if (const auto gate = std::dynamic_pointer_cast<GateRewardScreen>(screen); gate && gate->mIsBuilt) {
        const std::string& id = std::static_pointer_cast<GateRewardScreenDefinition>(gate->mDefinition)->mObjectiveId;
        // The screen stays for many frames, and the insertion lets only the first one book it.
        // Rewards of another type are marked but not booked.
        if (mReceived.insert(id).second && gate->getRewardType() == ObjectivesConfig::REWARD_TYPE_FOOD)
            mBooks.add(id, "food", gate->getRewardAmount());
    }
    // Looked for among all screens and not just on top, as the level must also be watched when
    // another screen lies over it.
    const auto game =
        std::dynamic_pointer_cast<CoreGameScreen>(AppStateManager::getInstance().getScreenType<CoreGameView>());
    if (game && game->mIsBuilt)
        watchLevel(game);
}

// Screens hear it at any moment, and all the time while something is under way that they might cut short.
void Player::spreadNews(const Ref<KSScreen>& screen)
{
    const CalloutManager& hints = *screen->mCalloutManager;
    // Compares with the frame before: the same screen showed a hint that left touches free, and
    // now it has none.
    if (mHint.first.lock() == screen && !hints.calloutOnScreen())
        throw std::runtime_error("the hint " + mHint.second + " has vanished before his eyes");
    // A hint that still holds back touches is stored as no screen, so it may go without complaint.
    mHint = {hints.calloutOnScreen() && !hints.holdsTouches() ? screen : nullptr, hints.getCurrentCalloutID()};
    if (AppManager::getInstance().isSuspendedForIAP() && !LoadingAnim::hasInstance())
        throw std::runtime_error("he can leave the shop while the store is at work");
    // In each frame while a hint or the loading animation is there, otherwise in about one of a
    // hundred.
    if (hints.calloutOnScreen() || LoadingAnim::hasInstance() || mMischief.chance(0.01))
        AppStateManager::getInstance().tellNews();
}

void Player::watchLevel(const Ref<CoreGameScreen>& game)
{
    // Another screen means another attempt, with a fresh record. A screen that is gone gives null
    // here and so differs too.
    if (mLevel.screen.lock() != game)
        mLevel = {.screen = game, .id = game->levelId()};
    const Board& board = *static_cast<CoreGameView&>(*game->mView).mBoard;
    const bool isOver = game->mEndGameData->mIsWinSaved || board.getState() == Board::STATE_FINISHED;
    // The life is booked once, when the board has come to rest after a match, or when the level is
    // over and the board may not rest again.
    if (!mLevel.hasMatched && board.game().mMatches > 0 && (board.isIdle() || isOver)) {
        mLevel.hasMatched = true;
        mBooks.matchFirst(mClock.deviceTime());
    }
    if (game->mEndGameData->mIsWinSaved) {
        // Copied in each frame once the win is saved, so that the latest score is the one booked.
        mLevel.isWon = true;
        mLevel.score = static_cast<int>(game->mEndGameData->mScore);
    }
    if (top()->mDefinition->mId != ScreenData::ID_POSTGAME)
        return;
    // The final screen is seen for many frames, but the level counts once, won or lost.
    if (!std::exchange(mLevel.hasEnded, true)) {
        ++mNumLevels;
        onLevel();
    }
    if (mLevel.isWon)
        bookWin();
}

void Player::bookWin()
{
    // Both the final screen and end() lead here, and the flag keeps the win from being paid twice.
    if (!std::exchange(mLevel.isBooked, true))
        mBooks.win(mLevel.id, mLevel.score, mClock.deviceTime());
}
