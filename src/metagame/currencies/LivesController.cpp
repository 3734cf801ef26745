/*
 * Gives and takes lives in the profile and runs the one timer that brings the next. The timer's
 * start is saved too, and from it init() works out what has come in the meantime. The number
 * changes through incLivesRemaining(), which leaves the timer alone, so its callers start or clear
 * the timer afterwards. When the timer ends, addLife() gives a life and starts the next period,
 * until the slots are full.
 */
#include "metagame/currencies/LivesController.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/services/FacebookUsers.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/utils/KSUtils.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/profile/SessionData.h"

#include <algorithm>
#include <cmath>

FIELDS(LivesController, Object, FIELD(TIME_PER_LIFE, Within{1000, 1e9}),
       Field("STARTING_LIVES", &GameSave::STARTING_LIVES, Within{0, 1000}), FIELD(MAX_LIFE_SLOTS, Within{1, 1000}),
       FIELD(LIVES_ACTIVE_LEVEL))

namespace {

constexpr int LIVES_SHOP = 1;
constexpr std::string_view ID_LIVES_INTRO = "ID_LIVES_INTRO";

} // namespace

LivesController::LivesController() : LivesController(AppManager::getInstance().getRealTimeObjMgr()) {}

double LivesController::now() const { return profile().now(); }

void LivesController::init()
{
    mTimers.onClockLeap = {this, &LivesController::init};
    // checkStartNewLifeTimer() does nothing while a timer is held, so the old one has to go before
    // a new start can count.
    clearNewLiveTimer();
    if (getLivesRemaining() >= getMaxLives())
        return;
    // A clock that was set back gives nothing, and the wait until the next life grows.
    const double elapsed = now() - getLivesTimestamp();
    // After 75 minutes at 30 for each life this gives 2. The clamp comes before the cast to int,
    // so that even a very long absence fits.
    const double lives = std::clamp<double>(std::trunc(elapsed / TIME_PER_LIFE), 0, getMaxLives());
    incLivesRemaining(static_cast<int>(lives));
    // The part of a period that gave no life is not lost: of those 75 minutes 15 remain, and the
    // new period began 15 minutes ago.
    checkStartNewLifeTimer(now() - std::fmod(elapsed, TIME_PER_LIFE));
}

bool LivesController::livesActive() const
{
    // Compares places in the sequence of levels; as text, "ID_LEVEL_10" would come before
    // "ID_LEVEL_4".
    return ObjectivesConfig::getLevelIndex(profile().getHighestLevelId())
        >= ObjectivesConfig::getLevelIndex(LIVES_ACTIVE_LEVEL);
}

int LivesController::getLivesRemaining() const { return profile().getLivesRemaining(); }

int LivesController::getMaxLives() const { return profile().getMaxLives(); }

double LivesController::getLivesTimestamp() const { return profile().getLivesTimestamp(); }

void LivesController::setLivesTimestamp(double time) { profile().setLivesTimestamp(time); }

void LivesController::startLevelRemoveLife()
{
    if (!livesActive())
        return;
    // Analytics hears nothing yet: levelFail() reports the life once the level is lost, and would
    // otherwise report it twice.
    incLivesRemaining(-1, false);
    // Starts a period only if none is running; a second lost life does not reset the wait for the
    // first.
    checkStartNewLifeTimer(now());
}

void LivesController::levelFail()
{
    sendAction(Actions::SWRVE_LIFE_CONSUME, 1);
    SessionData::getInstance().incLivesUsed(1);
    if (getLivesRemaining() == 0)
        sendAction(Actions::SWRVE_LIVES_EMPTY);
}

void LivesController::incLivesRemaining(int value, bool sendSwrveEvent)
{
    const int previous = getLivesRemaining();
    // With 4 lives and 5 slots, adding 3 gives 5. The inner max keeps the upper bound from falling
    // below the lower, which clamp does not allow.
    const int next = std::clamp(previous + value, 0, std::max(getMaxLives(), 0));
    // At the limit nothing is saved and no event goes out.
    if (next == previous)
        return;
    if (sendSwrveEvent)
        tellChange(previous, next); // with the number before it
    profile().setLivesRemaining(next);
}

// Reports the change that took place after clamping, not the one that was asked for.
void LivesController::tellChange(int previous, int next)
{
    if (next > previous)
        return sendAction(Actions::SWRVE_LIVES_GIVEN, next - previous);
    sendAction(Actions::SWRVE_LIFE_CONSUME, previous - next);
    SessionData::getInstance().incLivesUsed(previous - next);
    if (next == 0)
        sendAction(Actions::SWRVE_LIVES_EMPTY);
}

void LivesController::buyLives(int amount, bool sendSwrveEvent)
{
    incLivesRemaining(amount, sendSwrveEvent);
    // Lives that do not fill the slots leave the running period as it is, so the time already
    // waited still counts.
    if (getLivesRemaining() >= getMaxLives())
        clearNewLiveTimer();
}

void LivesController::incMaxLives(int amount)
{
    // The outer max matters when the limit was lowered: a player with 8 slots and a limit of 6
    // keeps the 8.
    profile().setMaxLives(std::max(getMaxLives(), std::min(getMaxLives() + amount, MAX_LIFE_SLOTS)));
}

void LivesController::buyLifeSlot(bool sendSwrveEvent)
{
    incMaxLives(1);
    // As many lives as there are slots fill them from any number; the clamp drops the surplus.
    buyLives(getMaxLives(), sendSwrveEvent);
    profile().writeClientData(false); // the slot too, when no life was missing
    sendAction(Actions::REFRESH_LIVES_BAR_MENUS);
}

void LivesController::addLife()
{
    incLivesRemaining(1);
    // The timer that has just run out is still held here and would keep the next from starting.
    clearNewLiveTimer();
    checkStartNewLifeTimer(now());
}

void LivesController::clearNewLiveTimer()
{
    mTimers.clearRealTimeObj(std::string(LIFE_TIMER_OBJ_ID));
    mLifeTimerObj = nullptr;
}

void LivesController::checkStartNewLifeTimer(double startTime)
{
    // One timer at a time, and none when there is nothing to wait for.
    if (mLifeTimerObj || getLivesRemaining() >= getMaxLives())
        return;
    mLifeTimerObj = mTimers.addRealTimeObj(std::string(LIFE_TIMER_OBJ_ID), startTime, TIME_PER_LIFE,
                                           {this, &LivesController::addLife});
    // Saved together with the start of the timer, so that init() can go on from the same moment
    // later.
    setLivesTimestamp(startTime);
}

std::string LivesController::getLivesText() const
{
    return mLifeTimerObj ? KSUtils::formatTimeString(static_cast<std::int64_t>(mLifeTimerObj->getTimeRemaining()))
                         : AssetManager::getTextFromId(TextIds::MB_LIVES_FULL);
}

double LivesController::getLivesTimeRemainingSeconds() const
{
    return mLifeTimerObj ? mLifeTimerObj->getTimeRemaining() / 1000 : 0;
}

double LivesController::getFullLivesDelay() const
{
    // With 2 of 5 lives, the timer brings one and 2 more wait behind it: at 10 minutes left that
    // makes 2 * 30 + 10 = 70 minutes.
    const int waiting = std::max(getMaxLives() - getLivesRemaining() - 1, 0); // behind the one that the timer brings
    return waiting * TIME_PER_LIFE + (mLifeTimerObj ? mLifeTimerObj->getTimeRemaining() : 0);
}

bool LivesController::playerHasPassedLivesIntroLevel() const { return profile().calloutShown(ID_LIVES_INTRO); }

void LivesController::onAddLivesPressed() { sendAction(Actions::GOTO_SHOP, LIVES_SHOP); }

void LivesController::askForLives()
{
    if (ConfigFramework::isEmulator())
        return;
    sendAction(Actions::SWRVE_ASK_FRIENDS_FOR_LIFE_INIT);
    if (FacebookUsers::getInstance().isLoggedIn())
        sendAction(Actions::ASK_FOR_LIVES_FB_POPUP, Value::Function(this, &LivesController::onAskedForLives));
    else
        sendAction(Actions::OFFER_LOGIN);
}

void LivesController::onAskedForLives(const Value& reply)
{
    // A reply without "to" counts as a failure, and its error message goes to analytics.
    if (!reply.has("to"))
        return sendAction(Actions::SWRVE_ASK_FRIENDS_FOR_LIFE_FAIL, reply["error"]["message"].text());
    if (!reply["to"].get<std::string>())
        return;
    const std::string friends = reply["to"].text();
    // The friends stand in one text with commas between them: "a,b,c" has two commas and so three
    // friends.
    sendAction(Actions::SWRVE_ASK_FRIENDS_FOR_LIFE_SUCCESS, std::ranges::count(friends, ',') + 1);
}
