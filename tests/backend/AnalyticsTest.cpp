// The analytics client against a real server on this device.
#include "backend/analytics/SwrveClient.h"
#include "base/Json.h"
#include "configs/Config.h"
#include "framework/services/ExtAnalytics.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/ActionsManager.h"
#include "metagame/profile/ProfileMossbud.h"
#include "platform/CurlHttpClient.h"
#include "server/AnalyticsServer.h"

#include <gtest/gtest.h>
#include <map>
#include <random>
#include <set>
#include <thread>

namespace {

// Knows how many answers are still to come, and what was sent without one: the service may have it all the same.
class CountingHttpClient : public CurlHttpClient {
public:
    // Notes the body before the request is moved away, then wraps the answer so that the books are
    // right before the client hears of it. The client may send again from inside its callback,
    // which raises numOpen once more and keeps talk() waiting.
    Call send(HttpRequest request, Answered answered) override
    {
        // Replaces the timeout of the caller, so that a test can shorten the wait for a server
        // that stays silent.
        request.timeout = patience;
        const int number = ++mNumSent;
        unanswered[number] = request.body;
        ++numOpen;
        return CurlHttpClient::send(std::move(request), [this, number, answered](const HttpAnswer& answer) {
            --numOpen;
            // A refusal may come with a failed result, but the server has spoken all the same, so
            // the body counts as answered.
            const bool isRefusal = answer.headers.find("X-Swrve-Error") != nullptr;
            // If the asker is gone, the body stays listed although an answer came: nobody learned
            // of it, so its events may be sent a second time.
            if (!answered.isOver() && (answer.result == HttpResult::Complete || isRefusal))
                unanswered.erase(number);
            answered(answer);
        });
    }
    void cancel(Call call) override
    {
        // The wrapped callback isn't counted on after a cancel, so the call is taken off here. Its
        // body stays in unanswered, since the server may have received it. The call must still be
        // open, or it would be taken off twice.
        --numOpen;
        CurlHttpClient::cancel(call);
    }
    // Counts bodies, not mentions. The quotes keep "kept" from being found inside "kept too".
    long timesUnanswered(const std::string& name) const
    {
        return std::ranges::count_if(
            unanswered, [&](const auto& each) { return each.second.find('"' + name + '"') != std::string::npos; });
    }

    int patience = 30'000; // milliseconds
    int numOpen = 0;
    std::map<int, std::string> unanswered;

private:
    int mNumSent = 0;
};

class BrokenExtension : public NativeExtension {
public:
    Value call(std::string_view, const Value::List&) override { throw std::runtime_error("broken"); }
};

// Joins a real HTTP client and a local server to a clock that moves by hand. Events go from the
// client through http to the server, where the service lists their names. A test moves time with
// tick() and compares that list with what it told.
class Analytics : public testing::Test {
protected:
    Analytics()
    {
        // The addresses and singletons must be in place before start(), because the client works
        // with them from then on. They are static, so the destructor switches the service off and
        // clears the singletons.
        ConfigFramework::SWRVE_ENABLED = true;
        ConfigFramework::SWRVE_LIVE_DOMAIN = server.address("/analytics/{app_id}");
        ConfigFramework::SWRVE_ABTEST_DOMAIN = server.address("/analytics/{app_id}/api/1/");
        ConfigFramework::CONFIG_CLASSES = {{"CONFIG", &Config::info()}};
        ActionsManager::use(std::make_shared<ActionsManager>(clock));
        ProfileMossbud::use(std::make_shared<ProfileMossbud>(device, clock));
        start();
    }
    ~Analytics() override
    {
        client->dispose();
        ConfigFramework::SWRVE_ENABLED = false;
        Singletons::clear();
    }
    // Also plays the next run of the game: a new client on the same storage finds what the
    // previous one had saved there.
    void start()
    {
        client = create<SwrveClient>(http, device, clock, *timer, SwrveClient::Account{"game", "secret key"});
        client->onError = [this](const ErrorInfo& error) {
            reports.push_back(error.mStackTrace->title + error.mExtra);
        };
        SwrveService::use(client);
        client->start("1.0");
        timer->update();
    }
    // Until the server has said all that it has to say.
    void talk()
    {
        // The network runs in real time, whatever the manual clock says, hence the real sleep.
        // http.update() hands out the answers on this thread. The loop ends because a call without
        // an answer runs into its timeout.
        while (http.numOpen > 0) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            http.update();
        }
    }
    // Moves the clock in one jump and updates the timer once, then waits for the answers. So
    // tick(120) isn't the same as two calls of tick(60).
    void tick(int seconds)
    {
        clock.advance(seconds * 1000);
        timer->update();
        talk();
    }
    void tell(const std::string& name) { client->event(name, {}); }
    bool hasArrived(const std::string& name) const { return times(name) > 0; }
    long times(const std::string& name) const
    {
        const auto names = service.names();
        return std::ranges::count(names, name);
    }

    // Members are destroyed in reverse order, so the client goes before the timer, server, http,
    // storage and clock that it works with.
    ManualClock clock;
    LocalStorage device;
    CountingHttpClient http;
    StandInServer server;
    AnalyticsServer service{server};
    Ref<KSTimer> timer = create<KSTimer>(clock);
    Ref<SwrveClient> client;
    std::vector<std::string> reports;
};

} // namespace

TEST_F(Analytics, TellWhatHappensInBatches)
{
    ExtAnalytics::use(create<ExtAnalytics>(create<BrokenExtension>()));
    tell("before");
    tick(60);
    EXPECT_TRUE(service.events().empty()); // no session yet
    client->sessionStart([] { return Value::Record{{"paid", false}}; });
    // A purchase with a price gives two events, "purchase" and "food.buy". The free one below
    // gives none, and a payload that throws costs just its own event.
    client->purchaseEvent("food.buy", {.item = "food1", .cost = 5, .currency = "gold"}, {});
    client->purchaseEvent("free", {.item = "nothing", .cost = 0, .currency = "gold"}, {});
    client->currencyGivenEvent("won", 3, "gold", 8, {});
    client->event("broken", []() -> Value { throw std::runtime_error("no payload"); });
    EXPECT_TRUE(server.requests().empty());
    tick(60);
    // The order of telling is kept: "before" waited for the session and still comes first. All
    // eight names travel in one request, so data[1] below is the session's start with its payload.
    EXPECT_EQ(service.names(),
              (std::vector<std::string>{"before", "session_start", "first_launch.load_started", "purchase", "food.buy",
                                        "currency_given", "won", "gold.given_flurry"}));
    EXPECT_EQ(server.requests().size(), 1u);
    const Value sent = server.requests().front().data();
    EXPECT_EQ(sent["version"], Value("2"));
    EXPECT_TRUE(sent["session_token"].text().starts_with("game=" + client->uid() + "="));
    EXPECT_EQ(writeJson(sent["data"][1]["payload"]), R"({"paid":false})");
}

TEST_F(Analytics, LoseNothingWhenNobodyAnswers)
{
    client->sessionStart({});
    tell("first");
    // Sends the events to a port where no answer is expected and keeps the right address for
    // later.
    const std::string domain = std::exchange(ConfigFramework::SWRVE_LIVE_DOMAIN, "http://127.0.0.1:1/{app_id}");
    tick(60);
    EXPECT_FALSE(hasArrived("first"));
    tell("second");
    ConfigFramework::SWRVE_LIVE_DOMAIN = domain;
    tick(120); // now it asks less often
    // Exactly once: the events that failed are sent again, but not doubled.
    EXPECT_EQ(times("first"), 1);
    EXPECT_EQ(times("second"), 1);

    tell("third");
    // The orderly end: "third" hasn't been sent yet and must reach the next client through the
    // storage.
    client->dispose();
    client = nullptr;
    start(); // the next run
    client->sessionStart({});
    tick(120);
    EXPECT_EQ(times("first"), 1);
    EXPECT_EQ(times("third"), 1);
    EXPECT_TRUE(reports.empty());
}

TEST_F(Analytics, AKilledGameLosesTheLastMinuteAtMost)
{
    client->sessionStart({});
    // The server can't be reached during the whole first run, so whatever arrives later must have
    // come from the storage.
    const std::string domain = std::exchange(ConfigFramework::SWRVE_LIVE_DOMAIN, "http://127.0.0.1:1/{app_id}");
    tell("kept");
    tick(60);
    tell("kept too"); // now it asks less often
    tick(60);
    // No tick follows, so this one exists in memory alone when the client is dropped without
    // dispose().
    tell("lost");
    ConfigFramework::SWRVE_LIVE_DOMAIN = domain;
    client = nullptr; // without a goodbye
    start();
    client->sessionStart({});
    tick(60);
    EXPECT_EQ(times("kept"), 1);
    EXPECT_EQ(times("kept too"), 1);
    EXPECT_EQ(times("lost"), 0);
}

TEST_F(Analytics, AnHourOfFaultsLosesNothing)
{
    constexpr int MINUTES = 60;
    http.patience = 100; // the clock here runs faster than the network
    // A fixed seed and plain remainders give the same faults in each run, so a failure can be
    // repeated. chance(1, 10) is true when the number drawn is divisible by 10.
    std::mt19937 random(25);
    const auto chance = [&](unsigned one, unsigned of) { return random() % of < one; };
    std::vector<std::string> told, lastMinute;
    std::set<std::string> mayBeLost;
    const auto say = [&](const std::string& name) { tell(told.emplace_back(name)), lastMinute.push_back(name); };
    service.refuse("bad");
    client->sessionStart({});
    for (int minute = 1; minute <= MINUTES; ++minute) {
        for (int i = 0; i < 5; ++i)
            say("event " + std::to_string(minute) + "." + std::to_string(i));
        // Told directly and not through say(), because it must not be among the events that are
        // expected to arrive.
        if (chance(1, 10))
            tell("bad");
        if (chance(1, 2))
            server.spoil(std::vector{"late", "cut", "status 500"}.at(random() % 3), "/1/");
        // In minutes 20, 40 and 60. Such a call costs the whole patience in real time, which is
        // why that is short here.
        if (minute % 20 == 0)
            server.spoil("silent", "/1/");
        // The kill comes after the events of this minute were told and before its tick, so these
        // five are the ones that may be lost.
        if (chance(1, 8)) { // killed
            mayBeLost.insert(lastMinute.begin(), lastMinute.end());
            if (chance(1, 2))
                client->batchSend(); // nobody will hear the answer
            client = nullptr;
            start();
            client->sessionStart({});
        }
        // The tick below secures the events of this minute, so a later kill can't take them any
        // more.
        lastMinute.clear();
        tick(60);
    }
    server.mend();
    http.patience = 30'000;
    // After faults the client asks less often, so it gets several long ticks to deliver the rest.
    for (int i = 0; i < 3; ++i)
        tick(120);
    const std::vector<std::string> arrived = service.names();
    for (const std::string& name : told) {
        const long times = std::ranges::count(arrived, name);
        EXPECT_TRUE(times > 0 || mayBeLost.contains(name)) << name;
        // An event may arrive twice only if a body that held it went unanswered. With one such
        // body the limit is 2, with none it is 1.
        EXPECT_LE(times, 1 + http.timesUnanswered(name)) << name;
    }
    EXPECT_EQ(times("bad"), 0);
    // Sixty minutes with five events each make 300, so the limit is 120 + 300 = 420 requests.
    EXPECT_LE(server.requests().size(), 2 * MINUTES + told.size());
}

TEST_F(Analytics, LoseOnlyWhatIsRefused)
{
    client->sessionStart({});
    for (const char* name : {"good", "bad", "better"})
        tell(name);
    // The refused event lies between two good ones told in the same minute, and both must still
    // get through.
    service.refuse("bad");
    tick(60);
    EXPECT_EQ(times("good"), 1);
    EXPECT_EQ(times("better"), 1);
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_NE(reports[0].find("\"bad\""), std::string::npos);

    service.refuse("*");
    for (int i = 0; i < 10; ++i)
        tell("any");
    tick(60);
    EXPECT_EQ(reports.size(), 2u); // one for all of them
    const std::size_t requests = server.requests().size();
    tick(60);
    EXPECT_EQ(server.requests().size(), requests); // and they don't come again
    // The key is the one given to the account in start(). Reports leave the game, so it must not
    // appear in them.
    for (const std::string& report : reports)
        EXPECT_EQ(report.find("secret key"), std::string::npos);
}

TEST_F(Analytics, TestsChangeSettings)
{
    const int turns = Config::SWRVE_FUNNEL_LEVEL_SPECIFIC_EVENTS;
    const auto diff = [](const char* next, const char* old) { return Value::Record{{"new", next}, {"old", old}}; };
    // Just the first entry may take effect, and its lower-case name still finds the setting.
    // "many" has the wrong type, the key is not open to tests, the fourth name is unknown, and the
    // last record belongs to the backend, so FB_LOGIN_GOLD_AMOUNT stays at 5.
    service.setDiffs(Value::List{
        Value::Record{{"uid", "FRONTEND.config"},
                      {"diff",
                       Value::Record{{"swrve_funnel_level_specific_events", diff("7", "25")},
                                     {"FB_LOGIN_GOLD_AMOUNT", diff("\"many\"", "5")},
                                     {"SWRVE_API_KEY", diff("\"stolen\"", "\"\"")},
                                     {"NO_SUCH_SETTING", diff("1", "2")}}}},
        Value::Record{{"uid", "BACKEND.config"}, {"diff", Value::Record{{"FB_LOGIN_GOLD_AMOUNT", diff("99", "5")}}}}});
    int answers = 0;
    const auto count = [&answers] { ++answers; };
    const std::string joined = std::to_string(clock.deviceTime());
    clock.advance(5000);
    client->applyDiffs(count);
    talk();
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(server.requests().front().variable("joined"), joined); // the first start, not the first question
    EXPECT_EQ(Config::SWRVE_FUNNEL_LEVEL_SPECIFIC_EVENTS, 7);
    EXPECT_EQ(Config::FB_LOGIN_GOLD_AMOUNT, 5);
    EXPECT_NE(Config::SWRVE_API_KEY, "stolen");
    EXPECT_EQ(client->getDiffParamVals("CONFIG", "SWRVE_FUNNEL_LEVEL_SPECIFIC_EVENTS")["old"].integer(), turns);

    // Put back by hand, so that a 7 afterwards can come only from the second call of applyDiffs.
    Config::SWRVE_FUNNEL_LEVEL_SPECIFIC_EVENTS = turns;
    server.spoil("status 500");
    client->applyDiffs(count); // without an answer those of the last time count
    talk();
    EXPECT_EQ(answers, 2);
    EXPECT_EQ(Config::SWRVE_FUNNEL_LEVEL_SPECIFIC_EVENTS, 7);
    Config::SWRVE_FUNNEL_LEVEL_SPECIFIC_EVENTS = turns;
}
