/*
 * Moves tweens, delayed calls and timelines by hand-picked steps and checks the values they leave
 * behind. Nothing here waits for real time: a Juggler advances by just what advanceTime is given,
 * and KSJuggler reads a ManualClock. Many steps cross the end of a delay, a run or a round on
 * purpose, because the time left over has to count towards what comes next.
 */
#include "scene/Quad.h"
#include "scene/motion/KSJuggler.h"
#include "scene/motion/Timeline.h"

#include <gtest/gtest.h>

namespace {

// Keeps a reference to the counter, which therefore has to outlive the callback.
Callback<> count(int& counter)
{
    return Callback<>([&counter] { ++counter; });
}

} // namespace

TEST(Tween, StartsFromWhatItFindsAndRunsBackAndForth)
{
    const auto juggler = create<Juggler>();
    const auto quad = create<Quad>(10, 10, 0x000000);
    int repeats = 0, ends = 0;
    const auto tween = juggler->tween(quad, 1, {{"x", 10}, {"color", 0xFF8000}});
    tween->delay = 0.5;
    tween->repeatCount = 2;
    tween->repeatDelay = 1;
    tween->reverse = true;
    tween->onRepeat = count(repeats);
    tween->onComplete = count(ends);

    // Set after the tween was made but before it starts. The run must begin at 4, so the start
    // value may be read only once the delay is over.
    quad->x = 4;
    juggler->advanceTime(0.5);
    // Half of the run: x is halfway from 4 to 10, and each colour channel is halved, 0xFF8000 to
    // 0x804000.
    juggler->advanceTime(0.5);
    EXPECT_DOUBLE_EQ(quad->x, 7);
    EXPECT_EQ(quad->color, 0x804000u);
    juggler->advanceTime(1); // ends the first run and waits
    EXPECT_DOUBLE_EQ(quad->x, 10);
    // The first half second uses up the rest of the repeat delay, the second takes the run back
    // from 10 to 7.
    juggler->advanceTime(1);
    EXPECT_DOUBLE_EQ(quad->x, 7);
    // Far more than is left. The tween stops at the start value after its two runs, with a single
    // repeat between them, and leaves the juggler.
    juggler->advanceTime(9);
    EXPECT_DOUBLE_EQ(quad->x, 4);
    EXPECT_EQ(repeats, 1);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(juggler->contains(tween.get()));
    EXPECT_THROW(tween->animate("visible", 1), std::invalid_argument);
    EXPECT_THROW(tween->animate("nothing", 1), std::invalid_argument);
}

TEST(Tween, MovesRecordsAndNeverLoopsForEver)
{
    const auto juggler = create<Juggler>();
    Value record;
    record.set("red", 0);
    int repeats = 0;
    const auto tween = juggler->tween(record, 0, {{"red", 200}});
    // A repeatCount of 0 means without end. With a duration of 0 as well, one step could hold any
    // number of runs, so each advanceTime makes just one: two steps, two repeats.
    tween->repeatCount = 0;
    tween->onRepeat = count(repeats);
    juggler->advanceTime(5);
    juggler->advanceTime(5);
    EXPECT_EQ(record["red"].number(), 200);
    EXPECT_EQ(repeats, 2);

    const auto pulse = juggler->tween(record, 0.25, {{"red", 0}}, "easeInQuad");
    pulse->repeatCount = 0;
    pulse->reverse = true;
    // Otherwise two tweens would write the same field.
    juggler->remove(tween);
    // A million seconds hold 4,000,000 runs of 0.25, an even number, so the tween is going forward
    // again. Half of that run eased by the square is a quarter of the way: 200 - 50 = 150.
    juggler->advanceTime(1e6 + 0.125);
    EXPECT_DOUBLE_EQ(record["red"].number(), 150);
}

TEST(Juggler, CallsRemoveRestartAndReleaseOneAnother)
{
    const auto juggler = create<Juggler>();
    auto quad = create<Quad>(10, 10);
    int late = 0, ends = 0, again = 0;
    const Ref<IAnimatable> cancelled = juggler->delayCall(count(late), 0.1);
    juggler->remove(juggler->delayCall(count(late), 0));
    EXPECT_FALSE(juggler->contains(nullptr));
    // Runs in the first step and takes away a call that is due only in the second.
    juggler->delayCall([&] { juggler->remove(cancelled); }, 0);
    juggler->delayCall([&] { juggler->delayCall(count(again), 0); }, 0.05);
    const auto first = juggler->tween(quad, 0.1, {{"x", 10}});
    const auto second = juggler->tween(quad, 0.1, {{"y", 10}});
    // Releases the quad at the first update, while the second tween still has it as its target.
    first->onUpdate = Callback<>([&] { quad->dispose(); });
    second->onComplete = count(ends);
    const auto phoenix = juggler->tween(create<Quad>(1, 1), 0.1, {{"x", 1}});
    phoenix->onComplete = Callback<>([&] {
        // Restarts the tween from inside its own completion and then replaces the very callback
        // that is running.
        phoenix->reset(create<Quad>(1, 1), 0.1);
        phoenix->onComplete = count(again);
    });

    juggler->advanceTime(0.05);
    juggler->advanceTime(0.06);
    EXPECT_EQ(late, 0);
    EXPECT_EQ(quad->y, 0); // nobody touches what is released, yet the end is told
    EXPECT_EQ(ends, 1);
    // This one comes from the call that was added by another call; the restarted tween adds its
    // own after the next 0.1.
    EXPECT_EQ(again, 1);
    juggler->advanceTime(0.1);
    EXPECT_EQ(again, 2);

    // Stands before the next call and is due in the same step, so purge has to stop calls the
    // running step has not reached yet.
    juggler->delayCall([&] { juggler->purge(); }, 0);
    juggler->delayCall(count(late), 0);
    juggler->advanceTime(1);
    EXPECT_EQ(late, 0);
}

TEST(KSJuggler, MeasuresItsOwnTime)
{
    ManualClock clock;
    const auto application = create<EventDispatcher>();
    const auto juggler = create<KSJuggler>(clock, application.get());
    const auto quad = create<Quad>(10, 10);
    // Covers 100 in 100 seconds, so x reads as the seconds that the juggler has counted.
    juggler->tween(quad, 100, {{"x", 100}});
    EXPECT_EQ(KSJuggler::getCurrent(), juggler);
    const auto step = [&](int milliseconds) {
        clock.advance(milliseconds);
        juggler->update();
        return quad->x;
    };
    EXPECT_NEAR(step(1000), 1, 1e-9);
    // Pausing and suspending are separate stops, and time runs again only when both are lifted.
    // What passes meanwhile is not made up later.
    juggler->pause();
    application->dispatchEventWith(KSJuggler::APP_SUSPEND);
    step(1000);
    juggler->unpause();
    EXPECT_NEAR(step(1000), 1, 1e-9); // still suspended
    application->dispatchEventWith(KSJuggler::APP_RESUME);
    juggler->timeMult = 2;
    // One second at double speed on top of the one counted before: 1 + 2 = 3.
    EXPECT_NEAR(step(1000), 3, 1e-9);

    juggler->dispose();
    EXPECT_FALSE(application->hasEventListener(KSJuggler::APP_SUSPEND));
}

TEST(Timeline, FollowsItsPathAgainAndAgain)
{
    const auto juggler = create<Juggler>();
    const auto hand = create<Quad>(10, 10);
    const auto timeline = create<Timeline>();
    int rounds = 0;
    timeline->repeats = true;
    // Steps run in the order they are added, so each round begins with this pause and its onStart
    // counts the rounds.
    timeline->pause(0.5)->onStart = count(rounds);
    // The path is 30 + 10 = 40 long and takes 2 seconds, which makes 20 a second: after 1 second x
    // is 20, after 1.75 the hand is 5 down the second leg.
    timeline->add(tweenAlong(hand, Path({{0, 0}, {30, 0}, {30, 10}}), 2));
    timeline->add(create<Tween>(hand, 0.5))->fadeTo(0);
    juggler->add(timeline);
    juggler->advanceTime(0.5 + 1);
    EXPECT_EQ(hand->x, 20);
    juggler->advanceTime(0.75);
    EXPECT_EQ(hand->y, 5);
    // A quarter of a second ends the path, the other quarter is half of the fade.
    juggler->advanceTime(0.5);
    EXPECT_EQ(hand->alpha, 0.5);
    // Ends the fade, waits through the pause of the second round and follows the path for half a
    // second, to x 10.
    juggler->advanceTime(0.25 + 0.5 + 0.5);
    EXPECT_EQ(hand->x, 10);
    EXPECT_EQ(rounds, 2);
    timeline->stop();
    juggler->advanceTime(1);
    EXPECT_FALSE(juggler->contains(timeline.get()));
}
