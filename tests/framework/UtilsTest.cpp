/*
 * Pins down the exact results of small helpers: random numbers, text and number formatting, plain
 * data, stack traces, the emptying of credentials and a loader that tries twice. Most tests call a
 * function and compare with a written-out result. The seeded generator and the offline switch are
 * global, so the tests that use them set the seed first or put the switch back at the end.
 */
#include "base/Log.h"
#include "framework/settings/Connection.h"
#include "framework/settings/GameSettings.h"
#include "framework/utils/Credentials.h"
#include "framework/utils/KSString.h"
#include "framework/utils/KSUtils.h"
#include "framework/utils/SafeLoad.h"
#include "platform/Date.h"
#include "platform/SilentHttpClient.h"

#include <gtest/gtest.h>
#include <set>

using namespace KSUtils;

TEST(Rand, RepeatsASeedAndStaysInRange)
{
    SEEDED_RAND.resetSeed(671);
    EXPECT_EQ(randRangeInt(0, 6, Chance::Seeded), 1);
    // A draw for looks must not use up a number of the seeded sequence, nor must a range with a
    // single value. So the 4 below is the second number after the 1.
    randRangeInt(0, 6, Chance::Looks);
    randRangeInt(3, 3, Chance::Seeded); // nothing to draw
    EXPECT_EQ(randRangeInt(0, 6, Chance::Seeded), 4);

    constexpr auto LEAST = std::numeric_limits<std::int32_t>::min();
    constexpr auto MOST = std::numeric_limits<std::int32_t>::max();
    for (const std::int32_t seed : {0, 1, -1, 671, 161803398, LEAST, MOST}) {
        Rand rand(seed);
        std::set<std::int32_t> drawn;
        for (int i = 0; i < 2000; ++i) {
            drawn.insert(rand.nextMinMax(-3, 3));
            // The width of this range doesn't fit into a signed 32-bit number, so a plain
            // subtraction in the generator would overflow.
            ASSERT_LT(rand.nextMinMax(LEAST, MOST), MOST);
            ASSERT_LT(rand.nextNumber(), 1);
        }
        // The upper bound is left out: -3 to 3 gives six values, and 2000 draws must have met them
        // all.
        EXPECT_EQ(drawn, (std::set{-3, -2, -1, 0, 1, 2})) << seed;
    }
    EXPECT_THROW(Rand(1).nextMinMax(6, 5), std::invalid_argument);
}

TEST(Utils, ChoosesAndShuffles)
{
    const CaughtLog log;
    const std::vector<std::string> items = {"a", "b", "c", "d"};
    // Five are wanted, but only three are left without "b". All three come back, and one line in
    // the log tells of the shortage.
    const auto chosen = ChooseRandomItems(items, 5, std::vector<std::string>{"b"});
    EXPECT_EQ(std::set(chosen.begin(), chosen.end()), (std::set<std::string>{"a", "c", "d"}));
    EXPECT_EQ(log.lines.size(), 1u);

    std::vector<int> list = {1, 2, 3, 4, 5};
    sortRand(list);
    // A set drops duplicates, so a size of 5 shows that no number was lost or doubled. The new
    // order isn't checked.
    EXPECT_EQ(std::set(list.begin(), list.end()).size(), 5u);
    EXPECT_EQ(generateRandomUid("dev", 1000, 0), "ZGV2MTAwMA==");
    // The byte 0xff is negative where char is signed, and must still be encoded as 255.
    EXPECT_EQ(encodeBase64("\xff\x01"), "/wE=");
    EXPECT_EQ(generateRandomString(30).size(), 30u);
}

TEST(Utils, NumbersAndTimesAsText)
{
    EXPECT_EQ(formatNumber(999), "999");
    EXPECT_EQ(formatNumber(-100), "-100");
    EXPECT_EQ(formatNumber(-1234567.25), "-1,234,567.25");
    EXPECT_EQ(formatTimeString(61'000), "01:01");
    // Minutes go on past 59, with no hours: 6,000,000 milliseconds are 100 minutes. The next line
    // shows that parts of a second are cut off, not rounded.
    EXPECT_EQ(formatTimeString(6'000'000), "100:00");
    EXPECT_EQ(formatTimeString(59'999), "00:59");
    EXPECT_EQ(getTimeFromMillisecs(3'723'000), "1:2:03");
    EXPECT_EQ(timeToMilleseconds(1, 0, 0.5), 3'600'500);
    // Each channel is scaled by itself: 0xFF halves to 127.5 and is cut to 0x7F, and 0x80 becomes
    // 0x40. Below, doubling 0x80 would give 0x100, so it stops at 0xFF.
    EXPECT_EQ(modColor(0xFF8000, -0.5), 0x7F4000u);
    EXPECT_EQ(modColor(0x108000, 1), 0x20FF00u);
}

TEST(Utils, PlainData)
{
    const Value made = MakeDict(std::array<std::string_view, 2>{"a", "b"}, 1);
    EXPECT_EQ(made["a"]["b"], Value(1));
    // Setting a value at "a", "c" must leave its neighbour at "a", "b" in place.
    EXPECT_EQ(AlterDict(made, std::array<std::string_view, 2>{"a", "c"}, 2)["a"]["b"], Value(1));
    EXPECT_EQ(setDefault({}, "k", 1)["k"], Value(1));
    EXPECT_EQ(setDefault(Value::Record{{"k", 2}}, "k", 1)["k"], Value(2));
    EXPECT_EQ(setDefault(Value::Record{{"k", Value::List{1}}}, "k", 2, true)["k"], Value(Value::List{1, 2}));
    // EqualToAny takes the number 5 and the text "5" for equal, while Contains on the next line
    // doesn't.
    EXPECT_TRUE(EqualToAny(5, Value::List{"x", "5"}));
    EXPECT_FALSE(Contains(Value::List{"5"}, 5));
    EXPECT_EQ(countInString(",", "1,2,3"), 2);
    EXPECT_EQ(substitute("{1} {0} {0}", Value::List{"a", 2}), "2 a {0}");
    std::vector<int> target = {2};
    // With true, duplicates are skipped, both those already in the target and those within the
    // source: of 1, 2, 2 only the 1 is added.
    concatVectors(std::vector{1, 2, 2}, target, true);
    EXPECT_EQ(target, (std::vector{2, 1}));
}

TEST(Format, FillsHoles)
{
    using KSString::format;
    // 3.9 is cut to 3, text is read as a number, and a hole without an argument becomes 0.
    EXPECT_EQ(format("%d %d %d", 3.9, "12"), "3 12 0");
    EXPECT_EQ(format("[%5s][%5s][%s]", "ab", ""), "[   ab][    ][]");
    // The width counts characters, not bytes: the letter takes two bytes in UTF-8 and still gets
    // two spaces.
    EXPECT_EQ(format("%3s", "\u00e9"), "  \u00e9");
    EXPECT_EQ(format("%02d %02d %12s", 7, 123, "ab"), "07 123 ab");
    EXPECT_EQ(format("%n/%n $%.2f", 1000, 12, 0.5), "1,000/12 $0.50");
    EXPECT_EQ(format("%x %o", 255, 8), "0xff 010");
    EXPECT_EQ(format("100% %%d %123d %", 5), "100% %5 %123d %");
    EXPECT_EQ(format("%(score)d %d", Value::Record{{"score", 12}}), "12 0");
    EXPECT_EQ(format("%(a)s %s", "x"), "%(a)s ");
    EXPECT_EQ(format("%S%q", 5), "%q");
    EXPECT_EQ(format("%Y %y%I%p", create<Date>(0, Date::Zone::Utc), create<Date>(0, Date::Zone::Utc)), "1970 70");
}

TEST(StackTrace, ReadsFrames)
{
    struct Case {
        const char* text;
        const char* file;
        const char* func;
        int line;
    };
    // What a frame lacks is filled in: no file gives "unknown", and a line that is absent or no
    // number gives 1. In "a/b()[Baz:x]" the path wins over the name in brackets, while
    // "baz()[Baz:7]" has only the brackets to go by.
    for (const Case& each :
         {Case{"com.kestrune.game::Board/update()[Board:120]", "com/kestrune/game/Board", "update()", 120},
          Case{"com.kestrune.Foo$/bar()", "com/kestrune/Foo", "bar() (static)", 1},
          Case{"baz()", "unknown", "baz()", 1}, Case{"baz()[Baz:7]", "Baz", "baz()", 7},
          Case{"a/b()[Baz:x]", "a", "b()", 1}, Case{"", "unknown", "", 1}}) {
        const StackTraceLine line = StackTraceLine::FromLine(each.text);
        EXPECT_EQ(line.file, each.file) << each.text;
        EXPECT_EQ(line.func, each.func) << each.text;
        EXPECT_EQ(line.line, each.line) << each.text;
    }
    // All that stands before the first "at" is the message, whose tabs and line breaks shrink to
    // single spaces.
    const StackTrace trace = StackTrace::FromStackTraceString("Error:\ta\n  b\n\tat A/c()[A:3]\n\tat d()", 5, "Error");
    EXPECT_EQ(trace.toString(), "Error: a b (Error: 5)\nA:c() (line 3)\nunknown:d() (line 1)");
    EXPECT_EQ(StackTrace().getFile(), "unknown");
}

// Not in an unnamed namespace: only names that the linker knows can be told.
struct Caller {
    [[gnu::noinline]] static StackTrace inner()
    {
        // Kept in a variable first, because a directly returned call may become a tail call, and
        // this function's frame would vanish from the stack. outer does the same, and noinline
        // serves the same end.
        StackTrace trace = StackTrace::GenerateNew();
        return trace;
    }
    [[gnu::noinline]] static StackTrace outer(int)
    {
        StackTrace trace = inner();
        return trace;
    }
};

TEST(StackTrace, BeginsAtTheCallersCaller)
{
    const StackTrace trace = Caller::outer(1);
    EXPECT_EQ(trace.getFile(), "Caller");
    // inner, which made the trace, is left out, and the parameter's type isn't part of the name.
    EXPECT_EQ(trace.getFunction(), "outer()");

    const StackTrace caught = StackTrace::FromError(std::out_of_range("no\nsuch"), 3);
    EXPECT_EQ(caught.title, "std::out_of_range: nosuch");
    EXPECT_GT(caught.lines.size(), 1u);
}

TEST(Credentials, AreLeftEmpty)
{
    // The name stays and only the value goes. A parameter's value ends at the &, but a cookie's
    // runs to the end of the line.
    EXPECT_EQ(withoutCredentials("http://a/b?access_token=abc&x=1 Cookie: a=b; c=d\nnext"),
              "http://a/b?access_token=&x=1 Cookie: \nnext");
    // An escaped quote doesn't end a value, a number is emptied like a text, and JSON inside a
    // string is searched as well.
    EXPECT_EQ(withoutCredentials(R"({"fbaccess_token": "a\"b", "API_KEY":12, "d":"{\"session_token\":\"x\"}"})"),
              R"({"fbaccess_token": "", "API_KEY":, "d":"{\"session_token\":\"\"}"})");
    EXPECT_EQ(withoutCredentials(R"({"receipt":"abc","receipt_signature":"def","transaction_id":"order"})"),
              R"({"receipt":"","receipt_signature":"","transaction_id":"order"})");
    // A name that no value follows is left alone.
    EXPECT_EQ(withoutCredentials("no cookies, api_key"), "no cookies, api_key");
    EXPECT_EQ(withoutCredentials("cookie:"), "cookie:");
}

TEST(SafeLoad, TriesOnceMoreThenReports)
{
    const CaughtLog log;
    ManualClock clock;
    SilentHttpClient http;
    PlatformTimer timer(clock);
    std::string told;
    const auto loader =
        create<SafeLoad>(http, timer, SafeLoad::Failed([&](const std::string& error) { told += error; }));
    const SafeLoad::Loaded loaded = [&](const Value& value) { told += value["a"].text() + value.text(); };
    // The order matters: the timer needs the new time, and the client comes last so that a request
    // the timer has just started is answered in the same pass.
    const auto pass = [&](int milliseconds) {
        clock.advance(milliseconds);
        timer.update();
        http.update();
    };

    http.answerNext({.status = 500, .body = "first"});
    http.answerNext({.result = HttpResult::Complete, .status = 200, .body = "{\"a\": 1}"});
    loader->load("https://127.0.0.1/a", loaded);
    pass(0);
    // The first answer failed, and the second try waits 2000 milliseconds: nothing happens at
    // 1999, and one more brings the value.
    pass(1999);
    EXPECT_EQ(told, "");
    pass(1);
    EXPECT_EQ(told, "1");

    told.clear();
    // With false there is no second try, and the failure is reported in the same pass. The address
    // in the report has its key emptied.
    loader->load("https://127.0.0.1/a?api_key=k", loaded, false);
    pass(0);
    EXPECT_TRUE(told.starts_with("[URLLoader Error]\nURL: https://127.0.0.1/a?api_key=\nRESPONSE1: \n")) << told;
    told.clear();
    // The second false also silences the report.
    loader->load("https://127.0.0.1/a", loaded, false, false);
    pass(0);
    EXPECT_EQ(told, "");
}

TEST(Utils, ConnectionCanBeSwitchedOff)
{
    EXPECT_TRUE(hasConnection());
    GameSettings::OFFLINE_MODE = true;
    EXPECT_FALSE(hasConnection());
    // The switch is global, and tests that run later in the same process need it off.
    GameSettings::OFFLINE_MODE = false;
}
