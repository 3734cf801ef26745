/*
 * Checks what a saved profile becomes when a game starts from it, and how it is kept, pushed and
 * dated afterwards. Saves of versions 0 to 4 are read from JSON files, put into a fresh storage
 * and picked up by a new profile. The tests compare the values in memory, or have them written and
 * look at the stored keys; a restart from a copy of the storage shows what lasts. Others move the
 * clock to see how days, sessions and dated entries bear a jump.
 */
#include "Player.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"

#include <fstream>

namespace {

class ProfileTest : public Player {
protected:
    void startWithVersion(int version)
    {
        // SAVES has to be a string literal, as it is joined with the one after it. If the file
        // doesn't hold valid JSON, ASSERT_TRUE leaves only this helper: the test goes on, with no
        // game started from that save.
        const std::string path = SAVES "version" + std::to_string(version) + ".json";
        std::ifstream file(path);
        const auto save = readJson(std::string{std::istreambuf_iterator<char>(file), {}});
        ASSERT_TRUE(save) << path;
        startWith(*save);
    }
    const Value& saved(std::string_view key) { return storage->open("com.kestrune.mossbud").get(key); }

    // Status, attempts, completions, best score, its pet, stars.
    static std::string level(std::string_view id)
    {
        const auto& levels = profile().getLevelsSaveData();
        return levels.contains(id) ? writeJson(levels.find(id)->second.toObj()) : "none";
    }
};

} // namespace

TEST_F(ProfileTest, BeginsWithWhatANewPlayerHas)
{
    start();
    EXPECT_TRUE(profile().mClientSaveDataEmptyOnStart);
    EXPECT_EQ(level("ID_LEVEL_1"), R"({"S":2,"NA":0,"NC":0,"HS":0,"P":"ID_NONE","ST":0})");
    EXPECT_EQ(profile().getLevelStatus("ID_LEVEL_2"), LevelProfileData::LEVEL_STATUS_LOCKED);
    EXPECT_EQ(profile().getLivesRemaining(), 5);
    EXPECT_EQ(profile().getGold(), 5);
    EXPECT_EQ(pets().getCurPetId(), "ID_PET_0");
    EXPECT_EQ(profile().getUpdateRewardStatus("ID_UPDATE_REWARD_1"), 0);

    // The second call must add nothing: each starting gift is told once, though the data is read
    // twice.
    for (int i = 0; i < 2; ++i)
        profile().postReadPrivateServerData();
    EXPECT_EQ(actions,
              "ADD_DEVICE_INFO; SWRVE_USER_DEVICE_INFO ; SWRVE_LIVES_GIVEN 5; SWRVE_GOLD_GIVEN 5; "
              "SWRVE_FOOD_GIVEN 0; ");
}

TEST_F(ProfileTest, BringsVersion0UpToDate)
{
    startWithVersion(0);
    EXPECT_EQ(profile().mNumLaunches, 7);
    EXPECT_EQ(level("ID_LEVEL_1"), R"({"S":2,"NA":1,"NC":1,"HS":900,"P":"ID_PET_0","ST":3})");
    EXPECT_EQ(level("ID_LEVEL_2"), R"({"S":2,"NA":4,"NC":2,"HS":760,"P":"ID_PET_2_1","ST":2})");
    EXPECT_EQ(profile().getSelectedPetFamilyId(), "ID_PET_FAMILY_2");
    EXPECT_EQ(pets().getPetFamilyFeedLevel("ID_PET_FAMILY_1"), 388);
    EXPECT_FALSE(pets().isPetFamilyLocked("ID_PET_FAMILY_2"));
    EXPECT_EQ(profile().getFoodUnits(), 75);
    EXPECT_EQ(profile().getUpdateRewardStatus("ID_UPDATE_REWARD_1"), 1);

    EXPECT_EQ(pets().getRetroPetFamilyIdToUnlock(), "ID_PET_FAMILY_3");
    // Unlocks the family named just before and selects it as well, which is why its pet stands in
    // the save below.
    pets().setRetroPetFamilyUnlocked();
    EXPECT_FALSE(pets().isPetFamilyLocked("ID_PET_FAMILY_3"));
    EXPECT_EQ(saved("VERSION_KEY").integer(), 4);
    EXPECT_EQ(saved("PET_SELECTED_ID_KEY").text(), "ID_PET_3_1");
}

TEST_F(ProfileTest, BringsVersion1UpToDate)
{
    startWithVersion(1);
    EXPECT_EQ(level("ID_LEVEL_1"), R"({"S":2,"NA":3,"NC":1,"HS":500,"P":"ID_PET_1_1","ST":2})");
    EXPECT_EQ(level("ID_LEVEL_999"), R"({"S":2,"NA":1,"NC":1,"HS":70,"P":"ID_PET_1_1","ST":0})");
    EXPECT_EQ(profile().getHighestLevelId(), ObjectivesConfig::SEQUENCE_LEVELS.back()); // the saved one is gone
    EXPECT_EQ(pets().getPetFamilyFeedLevel("ID_PET_FAMILY_1"), 1449);
    EXPECT_EQ(pets().getRetroPetFamilyIdToUnlock(), "");

    // The token moves to a file of its own.
    EXPECT_EQ(profile().mFBAccessToken, "token of the account");
    profile().writeClientData();
    EXPECT_FALSE(saved("fbAccessToken").get<std::string>());
    EXPECT_EQ(storage->open("com.kestrune.mossbud.account").get("fbAccessToken").text(), "token of the account");
}

TEST_F(ProfileTest, CountsOldStarsByTheCompleteLevelTable)
{
    startWithVersion(2);
    EXPECT_EQ(level("ID_LEVEL_1"), R"({"S":2,"NA":1,"NC":1,"HS":300,"P":"ID_PET_0","ST":1})");
    // The player leaves before the level file is there: what was counted without it must not last.
    SessionData::getInstance().onSuspend();
    // The entries are copied because startWith() replaces the storage that they come from.
    startWith(storage->open("com.kestrune.mossbud").all().copy());
    // With these tiers two stars mean a best score of at least 4000 and less than 9000.
    AssetManager::addData(Ids::DATA_LEVELS_JSON_ID,
                          *readJson(R"({"ID_LEVEL_45": {"mScoreTiers": [3000, 4000, 9000]}})"));
    levels().initLevelsFromJsonFile();
    // The level table is taken away again, so the two stars after the last start have to come from
    // the save.
    AssetManager::clearAssets();
    EXPECT_EQ(profile().getNumStarsHighscore("ID_LEVEL_45"), 2);
    profile().writeClientData();
    startWith(storage->open("com.kestrune.mossbud").all().copy());
    EXPECT_EQ(profile().getNumStarsHighscore("ID_LEVEL_45"), 2);
}

TEST_F(ProfileTest, TakesVersions3And4AsTheyAre)
{
    startWithVersion(3);
    EXPECT_EQ(profile().getNumStarsHighscore("ID_LEVEL_1"), 0);
    EXPECT_EQ(profile().getNumStarsHighscore("ID_LEVEL_2"), 2);
    EXPECT_EQ(profile().getUpdateRewardStatus("ID_UPDATE_REWARD_1"), 1);

    startWithVersion(4); // with values of the wrong kind
    EXPECT_EQ(profile().getUpdateRewardStatus("ID_UPDATE_REWARD_1"), 2);
    EXPECT_EQ(profile().mNumLaunches, 1);
    EXPECT_EQ(profile().getSelectedPetFamilyId(), "ID_PET_FAMILY_1");
    EXPECT_EQ(pets().getPetLevelNum("ID_PET_FAMILY_2"), 3);
    EXPECT_EQ(profile().getMaxLives(), 6);
    EXPECT_EQ(profile().getCurGateFriendReqFbids(), (std::vector<std::string>{"100", "200"}));
    profile().incPurchases("gold1", 1);
    EXPECT_TRUE(profile().hasPurchasedItem("gold1"));
}

TEST_F(ProfileTest, WipingLeavesANewPlayer)
{
    startWithVersion(0);
    profile().init(true);
    EXPECT_EQ(profile().getHighestLevelId(), "ID_LEVEL_1");
    EXPECT_EQ(profile().getFoodUnits(), 0);
    EXPECT_EQ(pets().getPetFamilyFeedLevel("ID_PET_FAMILY_1"), 0);
    EXPECT_EQ(profile().getUpdateRewardStatus("ID_UPDATE_REWARD_1"), 0);
}

TEST_F(ProfileTest, StaysDirtyUntilTheServerHasIt)
{
    class Server : public GameServer {
    public:
        // Nothing is answered here. The test calls the content and the answer itself, as if the
        // push had its turn at that moment.
        void pushUserInfoToServer(Content content, bool, Answer answer) override
        {
            waiting.emplace_back(std::move(content), std::move(answer));
        }
        std::vector<std::pair<Content, Answer>> waiting;
    };
    start();
    const auto server = std::make_shared<Server>();
    GameServer::use(server);
    profile().mFBAccessToken = "secret";
    profile().setGold(7, false);
    EXPECT_TRUE(profile().haveDirtyClientData());

    profile().writeClientData();
    EXPECT_FALSE(profile().haveDirtyClientData());
    profile().setGold(1, true); // meanwhile
    // Clears the mark that the new gold has left, so that the one found after the answer comes
    // from the refusal.
    profile().setDirtyClientData(false);
    const auto [content, answer] = server->waiting.back();
    const Value push = content();
    // 7 from before the push and 1 added since: the content is made when it is called, not when
    // the push is queued.
    EXPECT_EQ(push["PROFILE"]["GOLD"].integer(), 8); // as it is when its turn comes
    EXPECT_EQ(push["PROFILE"]["fbAccessToken"].text(), "secret");
    answer(Value::Record{{"error_message", "UNAUTHORISED"}});
    EXPECT_TRUE(profile().haveDirtyClientData());

    profile().writeClientData();
    // With pushing turned off, the content that still waits gives null, and the profile counts as
    // dirty again so that the changes aren't forgotten.
    profile().setCanPushDataToServer(false);
    EXPECT_TRUE(server->waiting.back().first().isNull());
    EXPECT_TRUE(profile().haveDirtyClientData());
}

TEST_F(ProfileTest, DaysBeginAtMidnightOfThePlayer)
{
    start();
    constexpr std::int64_t HOUR = 3600 * 1000, MIDNIGHT = 19675 * 24 * HOUR; // in Greenwich
    const auto dayAt = [&](const char* zone, std::int64_t time) {
        // The number in TZ is what must be added to local time to reach Greenwich, so West+5 is
        // five hours behind and East-1 one hour ahead. tzset() makes the C library read the
        // variable again.
        setenv("TZ", zone, 1);
        tzset();
        clock.setDeviceTime(time);
        return profile().getServerDayCount();
    };
    EXPECT_EQ(dayAt("UTC", MIDNIGHT - 1), 19674);
    EXPECT_EQ(dayAt("UTC", MIDNIGHT), 19675);
    EXPECT_EQ(dayAt("West+5", MIDNIGHT + 5 * HOUR - 1), 19674); // five hours behind
    EXPECT_EQ(dayAt("West+5", MIDNIGHT + 5 * HOUR), 19675);
    EXPECT_EQ(dayAt("East-1", MIDNIGHT - HOUR), 19675);
    // The zone belongs to the whole process and would carry over into other tests.
    unsetenv("TZ");
    tzset();
}

TEST_F(ProfileTest, CountsSessionsAndDays)
{
    start();
    SessionData& session = SessionData::getInstance();
    constexpr std::int64_t SECOND = 1000, DAY = 24 * 3600 * SECOND;
    // The edges aren't alike: 10 and 60 close a bucket, while 120, 1200 and 1500 open one. At 1200
    // a bucket is one minute wide, from 1201 on five. A negative time falls into the first, and
    // the largest int into the one that holds a billion seconds.
    const std::pair<int, const char*> buckets[] = {{10, "0-10"},        {11, "10-30"},
                                                   {60, "30-60"},       {61, "60-120"},
                                                   {120, "120-180"},    {1200, "1200-1260"},
                                                   {1201, "1200-1500"}, {1500, "1500-1800"},
                                                   {-5, "0-10"},        {2'147'483'647, "999999900-1000000200"}};
    const std::int64_t begin = clock.deviceTime();
    for (const auto& [seconds, bucket] : buckets) {
        clock.setDeviceTime(begin + seconds * SECOND);
        EXPECT_EQ(session.getSessionTimeSecondsBucketed(), bucket);
    }
    session.onSuspend();
    // Each suspend ends a session, but the day retention is told only once.
    session.onSuspend();
    EXPECT_EQ(actions, "SWRVE_SESSION_DAY_RETENTION; ANALYTICS_SESSION_END; ANALYTICS_SESSION_END; ");
    EXPECT_EQ(profile().getNumSessions(), 2);
    clock.setDeviceTime(begin + 400 * DAY);
    // 400 days read as 30, and 400 days before the start as 0 instead of a negative number.
    EXPECT_EQ(session.getCurrentDayRetention(), 30);
    clock.setDeviceTime(begin - 400 * DAY);
    EXPECT_EQ(session.getCurrentDayRetention(), 0);
}

// A device may begin with a wrong date, and a player may try one.
TEST_F(ProfileTest, AClockThatWasSetBackHoldsNothingUpForLong)
{
    constexpr std::int64_t YEAR = 365 * 24 * 3600 * 1000LL;
    const std::int64_t now = clock.deviceTime();
    // The clock is a year ahead before the game starts, so whatever is dated now lies in the
    // future once the clock is right.
    clock.setDeviceTime(now + YEAR);
    start();
    profile().incOptInVideosKey("FOOD", OptInVideoProfileData::COMPLETES_KEY);
    profile().setInvitedFriendsData({"Ann"});
    profile().writeClientData(false);
    EXPECT_EQ(profile().getOptInVideosNumCompletes("FOOD"), 1);

    clock.setDeviceTime(now);
    // The count is gone at the next reading, without a restart. The invited friends are looked at
    // after init() has gone through the saved data again.
    EXPECT_EQ(profile().getOptInVideosNumCompletes("FOOD"), 0);
    profile().init(false);
    EXPECT_TRUE(profile().getInvitedFriendsData().empty());
}
