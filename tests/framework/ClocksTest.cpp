/*
 * Drives KSTimer and KSRealTimeObjMgr from one shared clock and checks when, how often and in what
 * order their calls come. Callbacks append text to `told`, so a single string shows both order and
 * count. Each test arms timers, lets time pass and compares the string; some callbacks also
 * cancel, re-arm, throw or release the timer from inside an update.
 */
#include "base/Log.h"
#include "base/UncaughtErrors.h"
#include "framework/shell/Events.h"
#include "framework/shell/KSRealTimeObjMgr.h"
#include "framework/shell/KSTimer.h"

#include <gtest/gtest.h>

namespace {

class ClocksTest : public testing::Test {
protected:
    // One call is one frame: however long the step, each manager is updated once, the timer before
    // the real-time one.
    void pass(int milliseconds)
    {
        clock.advance(milliseconds);
        timer->update();
        realTime->update();
    }
    Callback<> note(std::string text)
    {
        return [this, text] { told += text; };
    }

    // Both managers are built from the clock and the dispatcher, so these two have to be declared
    // above them.
    ManualClock clock;
    Ref<EventDispatcher> application = create<EventDispatcher>();
    Ref<KSTimer> timer = create<KSTimer>(clock, application.get());
    Ref<KSRealTimeObjMgr> realTime = create<KSRealTimeObjMgr>(clock, application.get());
    std::string told;
};

class Lamp : public Object {
public:
    int switched = 0;
    void toggle(int times) { switched += times; }
    void end() { dispose(); }
};

} // namespace

TEST_F(ClocksTest, CallsOnceSomeTimesOrWithoutEnd)
{
    pass(500); // the first update begins at 0
    timer->setTimeout(note("a"), 100);
    timer->setTimeout(note("b"), 100);
    timer->setTimeout(note("c"), 100, 2);
    const auto endless = timer->setTimeout(note("d"), 100, 0);
    pass(99);
    EXPECT_EQ(told, "");
    pass(1);
    EXPECT_EQ(told, "dcba"); // the newest first
    // Ten intervals go by in this single update, yet "c" and "d" are told once each. For "c" that
    // is the second and last of its 2 calls.
    pass(1000);
    EXPECT_EQ(told, "dcbadc"); // never catches up
    pass(99);
    pass(1);
    EXPECT_EQ(told, "dcbadcd");
    EXPECT_EQ(endless->mCurrentCount, 3);
    timer->clearTimerObject(endless);
    pass(100);
    EXPECT_EQ(told, "dcbadcd");
}

// "game" counts 50 ms, skips the 10 paused and the 10,000 suspended ones, then reaches 99 and
// finally 100. "life" isn't held by timer->pause(), but stays silent during the suspension
// although its 100 ms are over on the clock.
TEST_F(ClocksTest, StandStillWhilePausedOrSuspended)
{
    pass(0);
    timer->setTimeout(note("game"), 100);
    realTime->addRealTimeObj("life", static_cast<double>(clock.deviceTime()), 100, note("life"));
    pass(50);
    timer->pause();
    pass(10);
    timer->unpause();
    application->dispatchEventWith(Events::SUSPEND);
    pass(10'000);
    EXPECT_EQ(told, "");
    application->dispatchEventWith(Events::RESUME);
    pass(49);
    EXPECT_EQ(told, "life");
    pass(1);
    EXPECT_EQ(told, "lifegame");
}

TEST_F(ClocksTest, CallsMayCancelArmAndReleaseAnything)
{
    pass(0);
    const auto lamp = create<Lamp>();
    // Names object and method without the bound argument, so it also matches the callback that
    // carries 5.
    const CallbackId toggle(lamp.get(), &Lamp::toggle);
    timer->setTimeout(Callback<>(lamp.get(), &Lamp::toggle, 5), 1, 0);
    timer->setTimeout([&] { timer->clearTimeout(toggle); }, 1); // newer, so first
    pass(1);
    EXPECT_EQ(lamp->switched, 0);

    // Ends itself, is armed again by its own call, and outlives its owner.
    timer->setTimeout(Callback<>(lamp.get(), &Lamp::toggle, 1), 1, 0);
    pass(1);
    EXPECT_EQ(lamp->switched, 1);
    Callback<> again;
    // Captures itself by reference to clear and arm itself. One dot for each pass shows that a 0
    // ms timer armed during an update waits for the next one.
    again = [&] {
        told += ".";
        timer->clearTimeout(again);
        timer->setTimeout(again, 0);
    };
    timer->setTimeout(again, 0);
    timer->setTimeout(Callback<>(lamp.get(), &Lamp::end), 0);
    pass(1);
    pass(1);
    EXPECT_EQ(told, "..");
    EXPECT_EQ(lamp->switched, 1);

    // Drops `again`, which is still armed and would add another dot.
    timer->clearAll();
    timer->setTimeout(note("never"), 0);
    // Runs before "never" and releases the timer in the middle of its own update(). `timer` is
    // null afterwards, so pass() can't be used again in this test.
    timer->setTimeout([&] { timer->clearAll(), timer.reset(); }, 0);
    clock.advance(1);
    timer->update();
    EXPECT_EQ(told, "..");
}

TEST_F(ClocksTest, WallClockTimersReplaceOneAnother)
{
    const CaughtLog log;
    const auto now = static_cast<double>(clock.deviceTime());
    realTime->addRealTimeObj("a", now, 100, note("old"));
    const auto offer = realTime->addRealTimeObj("a", now, 50, [&] {
        told += "a";
        realTime->clearRealTimeObj("b");
        // Already over when added, but told only in the next update. The old "b", due in this same
        // update, is cleared before its turn.
        realTime->addRealTimeObj("b", now - 500, 0, note("new b"));
        realTime->addRealTimeObj("a", now - 500, 0, note("next a"));
    });
    realTime->addRealTimeObj("b", now, 50, note("b"));
    EXPECT_EQ(log.lines.size(), 1u);
    EXPECT_EQ(offer->getTimeRemaining(), 50);
    pass(50);
    EXPECT_EQ(told, ""); // not before its end has passed
    pass(1);
    EXPECT_EQ(told, "a");
    EXPECT_EQ(offer->getTimeRemaining(), 0);
    pass(0);
    EXPECT_EQ(told, "anext anew b");
}

TEST_F(ClocksTest, AnErrorKeepsNobodyElseWaiting)
{
    int errors = 0;
    UncaughtErrors::handler = [&](const std::exception&) { ++errors; };
    const auto now = static_cast<double>(clock.deviceTime());
    realTime->addRealTimeObj("a", now, 0, [] { throw std::runtime_error("no life"); });
    realTime->addRealTimeObj("b", now, 0, note("offer"));
    // An object of length 0 still needs the clock to move beyond its start.
    pass(1);
    // The handler is global and refers to the local `errors`, so it has to go before the test
    // returns.
    UncaughtErrors::handler = nullptr;
    EXPECT_EQ(errors, 1);
    EXPECT_EQ(told, "offer");
}
