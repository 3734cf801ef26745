/*
 * Plays through calendar days and hours on a hand-moved clock, to check when a daily reward is due
 * and when the player is asked to rate the game. The fixture starts a game at level 7 with the
 * daily table read from disk. collect() then asks whether something is due and writes the index
 * and day back to the profile, which the next question depends on. The time zone and the store
 * address are process-wide, so TearDown puts both back.
 */
#include "Player.h"

#include "configs/Config.h"
#include "metagame/rewards/DailyRewardsConfigManager.h"
#include "metagame/rewards/RateGameController.h"
#include "platform/Files.h"

namespace {

using Days = DailyRewardsConfigManager;

class RewardsTest : public Player {
protected:
    void SetUp() override
    {
        start();
        profile().setHighestLevelId("ID_LEVEL_7");
        days().setOwnTable(*readJson(*readFile(TABLES "daily_rewards.json")));
        days().setLoaded(true, true, false);
    }
    void TearDown() override
    {
        Config::APP_STORE_URL.clear();
        useTimeZone("UTC0");
        Player::TearDown();
    }

    static Days& days() { return Days::getInstance(); }
    static void useTimeZone(const char* zone)
    {
        setenv("TZ", zone, 1);
        tzset();
    }
    // The widening comes first because an int of milliseconds overflows from 597 hours on, and the
    // rating test passes 1000.
    void passHours(int hours) { clock.advance(std::int64_t{hours} * 3600 * 1000); }
    // What the pop-up does.
    std::string collect()
    {
        if (!days().checkShowDailyRewardScreen())
            return "-";
        const int index = days().getActiveDayIndex();
        // Index and day are stored together: the day makes a second call on the same day return
        // "-", the index decides which reward follows.
        profile().setDailyRewardDayIndex(index);
        profile().setDailyRewardDayCount(profile().getServerDayCount());
        return std::to_string(index + 1);
    }
};

} // namespace

TEST_F(RewardsTest, TheDaysFollowOneAnother)
{
    // Five indexes go round, so 4 is followed by 0. A gap or an unset day starts again at 0, while
    // a calendar one day back steps one index back, from 0 to 4. The largest int is reduced before
    // adding: 2147483647 % 5 is 2, so 3 follows without overflow.
    const struct {
        int last, lastDay, today, next;
    } cases[] = {
        {0, 100, 101, 1},
        {4, 100, 101, 0},
        {2, 100, 103, 0},
        {0, 100, 99, 4},
        {3, 100, 98, 0},
        {2, -1, 100, 0},
        {std::numeric_limits<int>::max(), 100, 101, 3},
    };
    for (const auto& each : cases)
        EXPECT_EQ(Days::getNextDayIndex(each.last, each.lastDay, each.today), each.next)
            << each.last << " " << each.lastDay << " " << each.today;
}

// Wherever he lives, and whenever he plays: one a day by his own calendar.
TEST_F(RewardsTest, AYearOfDaysBringsAsManyRewards)
{
    for (const char* zone : {"UTC0", "EAST-13", "WEST8", "HALF-5:30"}) {
        SCOPED_TRACE(zone);
        useTimeZone(zone);
        passHours(24 * 3);
        profile().setDailyRewardDayCount(profile().getServerDayCount());
        // Index 0 counts as taken today, so the first reward collected is day 2.
        profile().setDailyRewardDayIndex(0);
        int collected = 0;
        std::string order;
        for (int hour = 0; hour < 24 * 365; ++hour) {
            passHours(1);
            const std::string day = collect();
            collected += day != "-";
            if (order.size() < 7 && day != "-")
                order += day;
        }
        EXPECT_EQ(collected, 365);
        EXPECT_EQ(order, "2345123");
    }
    passHours(24 * 2);
    EXPECT_EQ(collect(), "1"); // a day was left out
    EXPECT_EQ(collect(), "-");
}

TEST_F(RewardsTest, NothingIsDueWithoutAReward)
{
    passHours(24);
    profile().setDailyRewardDayIndex(0);
    // Index 0 was taken yesterday, which makes day_2 the entry that decides below.
    profile().setDailyRewardDayCount(profile().getServerDayCount() - 1);
    EXPECT_TRUE(days().checkShowDailyRewardScreen());
    // An unknown type takes the reward away, but an entry that lacks only its amount still counts.
    days().onConfigLoaded(*readJson(R"({"version": 3, "day_2": {"type": "moon", "amount": 5}})"));
    EXPECT_FALSE(days().checkShowDailyRewardScreen());
    days().onConfigLoaded(*readJson(R"({"day_2": {"type": "food"}})"));
    EXPECT_TRUE(days().checkShowDailyRewardScreen());
    profile().setHighestLevelId("ID_LEVEL_6");
    EXPECT_FALSE(days().checkShowDailyRewardScreen());
}

TEST_F(RewardsTest, WhoSaidNoIsAskedToRateAfterLevelsSessionsAndHours)
{
    const RateGameController& rating = RateGameController::getInstance();
    profile().setHighestLevelId("ID_LEVEL_11");
    EXPECT_FALSE(rating.checkForceRateGameScreen()); // there is no store
    Config::APP_STORE_URL = "https://example.com";
    EXPECT_TRUE(rating.checkForceRateGameScreen());
    profile().setHighestLevelId("ID_LEVEL_10");
    EXPECT_FALSE(rating.checkForceRateGameScreen());

    // Round 0 meets the three conditions exactly: 3 levels, 10 sessions and 3 hours since the
    // refusal at level 13. Each later round falls one short in a single condition.
    for (int missing = 0; missing < 4; ++missing) {
        profile().setHighestLevelId("ID_LEVEL_13");
        RateGameController::getInstance().setRateGameShown(false);
        profile().setHighestLevelId(missing == 1 ? "ID_LEVEL_15" : "ID_LEVEL_16");
        profile().setNumSessions(profile().getNumSessions() + (missing == 2 ? 9 : 10));
        passHours(missing == 3 ? 2 : 3);
        EXPECT_EQ(rating.checkForceRateGameScreen(), missing == 0) << missing;
    }
    RateGameController::getInstance().setRateGameShown(true);
    passHours(1000);
    profile().setNumSessions(1000);
    profile().setHighestLevelId(ObjectivesConfig::SEQUENCE_LEVELS.back());
    EXPECT_FALSE(rating.checkForceRateGameScreen());
}
