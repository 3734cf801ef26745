/*
 * Checks that timers run once in order of their due time, and that the random numbers repeat for a
 * seed and spread evenly.
 */
#include "platform/PlatformTimer.h"
#include "platform/Random.h"

#include <gtest/gtest.h>

TEST(PlatformTimer, RunsInOrderAndOnce)
{
    ManualClock clock;
    PlatformTimer timer(clock);
    std::string ran;
    const auto note = [&](char name) { return Callback<>([&ran, name] { ran += name; }); };
    // One callback is scheduled twice below, and a single cancel must remove both.
    const Callback<> dropped = note('x');

    timer.after(50, note('c'));
    timer.after(1, note('a'));
    timer.after(1, [&] {
        ran += 'b';
        timer.after(0, note('d')); // not within the same update
        // This one is due in the same update, but b runs before it and can still stop it.
        timer.cancel(dropped);
    });
    timer.after(1, dropped);
    timer.after(40, dropped);

    timer.update();
    EXPECT_EQ(ran, "");
    clock.advance(1);
    timer.update();
    EXPECT_EQ(ran, "ab");
    timer.update();
    EXPECT_EQ(ran, "abd");
    clock.advance(1000);
    timer.update();
    timer.update();
    EXPECT_EQ(ran, "abdc");
}

TEST(Random, RepeatsWithItsSeedAndStaysWithinItsRange)
{
    Random random(7);
    EXPECT_EQ(random.below(1'000'000), 754'385); // stored seeds must mean the same on every device and for ever
    int counts[6] = {};
    for (int i = 0; i < 6000; ++i)
        ++counts[random.below(6)];
    for (const int count : counts)
        EXPECT_NEAR(count, 1000, 150);
    // An empty range gives 0 instead of dividing by zero.
    EXPECT_EQ(random.below(0), 0);
}
