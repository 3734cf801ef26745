/*
 * Runs the curl client against small servers on this device and checks results, headers,
 * redirects, refusals and cancelling. send() files each answer in its own Heard record and run()
 * turns frames until each record has one, so a request that was cancelled needs its own loop
 * instead. Both also time their calls into the client, because a frame must not wait for the
 * network. The last tests cover the silent client and the page that a browser sends back.
 */
#include "LoopbackServer.h"
#include "platform/BrowserView.h"
#include "platform/CurlHttpClient.h"
#include "platform/SilentDevice.h"
#include "platform/SilentHttpClient.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace {

using Time = std::chrono::steady_clock;

double millisecondsSince(Time::time_point start)
{
    return std::chrono::duration<double, std::milli>(Time::now() - start).count();
}

std::string page(const std::string& status, const std::string& body, const std::string& headers = "")
{
    // The extra headers must each end with their own line break, as the length follows directly.
    return "HTTP/1.1 " + status + "\r\n" + headers + "Content-Length: " + std::to_string(body.size()) + "\r\n\r\n"
        + body;
}

class HttpClientTest : public testing::Test {
protected:
    struct Heard {
        int times = 0;
        HttpAnswer answer;
    };

    // Frames run until everybody has an answer, then a little longer: nobody may get a second one.
    void run(int extraFrames = 5)
    {
        // Patience covers 5000 frames of at least 4 ms, about 20 seconds, before a missing answer
        // is left to the checks. The extra frames are counted down only once everybody has been
        // answered.
        for (int patience = 5000; extraFrames > 0 && patience > 0; --patience) {
            const auto frame = Time::now();
            handling = 0;
            client.update();
            // Time spent in the handlers is taken off, so copying a large answer isn't blamed on
            // the client.
            frames.push_back(millisecondsSince(frame) - handling);
            std::this_thread::sleep_for(std::chrono::milliseconds(4));
            if (std::ranges::all_of(heard, [](const auto& each) { return each->times > 0; }))
                --extraFrames;
        }
    }

    Heard& send(HttpRequest request)
    {
        // Each record has its own allocation, so the handler's pointer and the returned reference
        // stay valid when the vector grows.
        const auto& to = heard.emplace_back(std::make_unique<Heard>());
        const auto start = Time::now();
        lastCall = client.send(std::move(request), [this, to = to.get()](const HttpAnswer& answer) {
            const auto begun = Time::now();
            ++to->times;
            to->answer = answer;
            handling += millisecondsSince(begun);
        });
        frames.push_back(millisecondsSince(start));
        return *to;
    }

    HttpAnswer get(const std::string& address)
    {
        Heard& to = send({.address = address});
        // This waits for all requests sent so far in the test, not just for this one.
        run(1);
        return to.answer;
    }

    CurlHttpClient client;
    HttpClient::Call lastCall = 0;
    std::vector<std::unique_ptr<Heard>> heard;
    std::vector<double> frames; // how long each call into the client took, without the handlers
    double handling = 0;
};

} // namespace

TEST_F(HttpClientTest, EveryRequestGetsItsOneAnswerFromTheWorstOfServers)
{
    LoopbackServer server([&](const std::string& request) -> std::string {
        // The path starts after the four characters of "GET " and ends at the next space.
        const std::string path = request.substr(4, request.find(' ', 4) - 4);
        // The wait is far longer than the request's timeout of 2 seconds.
        if (path == "/stall")
            server.wait(60'000);
        if (path == "/late")
            server.wait(150);
        // The head takes 39 bytes, so 43 leave "half" of the ten bytes that were announced.
        if (path == "/cut")
            return page("200 OK", "half of it").substr(0, 43);
        if (path == "/garbage")
            return "\x01\x02 what is this \r\n\r\n\xff";
        if (path == "/404")
            return page("404 Not Found", "nothing here");
        if (path == "/500")
            return page("500 Oops", "{\"error\":1}");
        // Three times what the request accepts as its largest body.
        if (path == "/large")
            return page("200 OK", std::string(300'000, 'x'));
        if (path == "/lie")
            return "HTTP/1.1 200 OK\r\nContent-Length: -5\r\nContent-Encoding: gzip\r\n\r\nnot zipped";
        return path == "/nothing" || path == "/stall" ? "" : page("200 OK", path);
    });

    struct Case {
        std::string path;
        HttpResult result;
        int status;
        std::string body;
    };
    // A status such as 404 makes the result an IoError, but status and body are still handed over.
    // A "*" leaves the body open, since how much of it was kept doesn't matter.
    const std::vector<Case> cases = {
        {"/good", HttpResult::Complete, 200, "/good"},
        {"/late", HttpResult::Complete, 200, "/late"},
        {"/stall", HttpResult::IoError, 0, ""},
        {"/cut", HttpResult::IoError, 200, "half"},
        {"/garbage", HttpResult::IoError, 0, ""},
        {"/nothing", HttpResult::IoError, 0, ""},
        {"/404", HttpResult::IoError, 404, "nothing here"},
        {"/500", HttpResult::IoError, 500, "{\"error\":1}"},
        {"/large", HttpResult::IoError, 200, "*"},
        {"/lie", HttpResult::IoError, 200, ""},
    };
    // Fifty requests are under way together, so a stalled one must not hold up the others.
    for (int round = 0; round < 5; ++round)
        for (const Case& each : cases)
            send({.address = server.address(each.path), .timeout = 2000, .largestBody = 100'000});
    run();

    for (std::size_t i = 0; i < heard.size(); ++i) {
        // The records follow the order of sending, so the remainder finds the case again.
        const auto& [path, result, status, body] = cases[i % cases.size()];
        const auto& [times, answer] = *heard[i];
        EXPECT_EQ(times, 1) << path;
        EXPECT_EQ(answer.result, result) << path << ": " << answer.error;
        EXPECT_EQ(answer.status, status) << path;
        EXPECT_TRUE(body == "*" || answer.body == body) << path << ": " << answer.body;
        EXPECT_EQ(answer.error.empty(), result == HttpResult::Complete) << path;
    }
    std::ranges::sort(frames);
    RecordProperty("longest", std::to_string(frames.back()));
    std::printf("frames: %zu, median %.3f ms, longest %.3f ms\n", frames.size(), frames[frames.size() / 2],
                frames.back());
    // With 200 timings this looks at index 190 of the sorted list, which leaves out the slowest
    // few.
    EXPECT_LT(frames[frames.size() * 95 / 100], 2); // the longest tell of a busy machine
}

TEST_F(HttpClientTest, SendsWhatItIsGivenAndHearsTheHeaders)
{
    // The server returns the request as its body, so the test can read what was really sent.
    LoopbackServer server([](const std::string& request) {
        return page("201 Created", request, "set-COOKIE: a=1\r\nX-Empty:\r\nSet-Cookie: b=2\r\n");
    });
    // The body's length is given because the zero byte in it would otherwise end the string. The
    // empty header must be sent too, though curl drops one that is written as a bare "Name:".
    const Heard& posted = send({.address = server.address("/save?a=1"),
                                .method = "POST",
                                .headers = {{"Content-Type", "application/json"}, {"X-None", ""}},
                                .body = std::string("{\"zero\":\"\0\"}", 12)});
    // Sent as it stands, the line break would turn the value into a second header, so the request
    // must fail.
    const Heard& smuggled = send({.address = server.address("/"), .headers = {{"A", "1\r\nCookie: x"}}});
    run();

    const HttpAnswer& answer = posted.answer;
    EXPECT_EQ(answer.result, HttpResult::Complete);
    EXPECT_EQ(answer.status, 201);
    // Names are found in any case, and of two equal ones the first counts. An empty header gives
    // an empty text, a missing one null.
    EXPECT_EQ(*answer.headers.find("Set-Cookie"), "a=1");
    EXPECT_EQ(*answer.headers.find("x-empty"), "");
    EXPECT_EQ(answer.headers.find("none"), nullptr);
    EXPECT_TRUE(answer.body.starts_with("POST /save?a=1 HTTP/1.1\r\n"));
    EXPECT_NE(answer.body.find("\r\nContent-Type: application/json\r\n"), answer.body.npos);
    EXPECT_NE(answer.body.find("\r\nX-None:\r\n"), answer.body.npos);
    // Twelve bytes of body follow the four that end the headers, which makes 16.
    EXPECT_TRUE(answer.body.ends_with(std::string("\r\n\r\n{\"zero\":\"\0\"}", 16)));
    EXPECT_EQ(smuggled.answer.result, HttpResult::IoError);
}

TEST_F(HttpClientTest, FollowsRedirectsForGetWithoutTellingSecretsToOthers)
{
    // The second server has another port, which already makes it somebody else for cookies and
    // authorization.
    LoopbackServer other([](const std::string& request) { return page("200 OK", request); });
    // The same place under a name that isn't known to be this device.
    const std::string unprotected = "http://[::ffff:127.0.0.1]" + other.address("/").substr(16);
    LoopbackServer server([&](const std::string& request) {
        const bool out = request.find("/out ") != request.npos;
        return page("302 Found", "moved", "Location: " + (out ? unprotected : other.address("/")) + "\r\n");
    });
    const HttpHeaders secrets = {{"Cookie", "secret"}, {"Authorization", "secret"}, {"X-Plain", "told"}};
    const Heard& got = send({.address = server.address("/"), .headers = secrets});
    // A POST isn't repeated elsewhere: the caller gets the 302 itself, with its body.
    const Heard& posted = send({.address = server.address("/"), .method = "POST", .headers = secrets, .body = "x"});
    // The rule for unprotected addresses holds for the target of a redirect as well, not just for
    // the first address.
    const Heard& led = send({.address = server.address("/out")});
    run();

    EXPECT_EQ(got.answer.status, 200);
    EXPECT_NE(got.answer.body.find("told"), std::string::npos);
    EXPECT_EQ(got.answer.body.find("secret"), std::string::npos) << got.answer.body;
    EXPECT_EQ(posted.answer.status, 302);
    EXPECT_EQ(posted.answer.body, "moved");
    EXPECT_NE(led.answer.result, HttpResult::Complete);
}

TEST_F(HttpClientTest, RefusesWhatIsNotProtected)
{
    // Plain http is accepted only for this device itself. Two of these merely look local: one is a
    // longer host name, the other has localhost as the user name before the @.
    for (const char* address : {"http://example.com/", "http://127.0.0.1.example.com/", "http://localhost@example.com/",
                                "file:///etc/hostname", "ftp://localhost/", "", "http://"})
        EXPECT_NE(get(address).result, HttpResult::Complete) << address;
    EXPECT_EQ(get("http://example.com/").result, HttpResult::SecurityError);
}

TEST_F(HttpClientTest, RefusesAServerThatCannotProveWhoItIs)
{
    // A certificate that the server made for itself. It serves one guest, then ends.
    const std::string file = testing::TempDir() + "certificate.pem";
    // The name in the certificate matches the address, so only its unknown signer can be the
    // reason for refusing. With port 0 the system picks a free one, and the timeout ends a server
    // that nobody visits.
    const std::string command = "openssl req -x509 -newkey ec -pkeyopt ec_paramgen_curve:prime256v1 -nodes -subj "
                                "/CN=localhost -days 2 -keyout "
        + file + " -out " + file
        + " 2>/dev/null && "
          "timeout 10 openssl s_server -accept 127.0.0.1:0 -naccept 1 -www -cert "
        + file + " 2>&1";
    FILE* server = popen(command.c_str(), "r");
    std::string port;
    char line[200];
    while (port.empty() && fgets(line, sizeof line, server))
        if (std::string_view(line).starts_with("ACCEPT 127.0.0.1:"))
            port = std::to_string(std::atoi(line + 17));
    ASSERT_FALSE(port.empty());
    const HttpAnswer answer = get("https://localhost:" + port + "/");
    EXPECT_EQ(answer.result, HttpResult::SecurityError) << answer.error;
    // The connection failed before any HTTP answer was read.
    EXPECT_EQ(answer.status, 0);
    pclose(server);
}

TEST_F(HttpClientTest, CancelledRequestsStaySilent)
{
    LoopbackServer server([&](const std::string&) {
        // The delay keeps the requests open long enough to be cancelled.
        server.wait(30);
        return page("200 OK", "");
    });
    int answers = 0;
    HttpClient::Call second = 0;
    // Both have arrived when the first one's handler drops the second.
    client.send({.address = server.address("/")}, [&](const HttpAnswer&) {
        ++answers;
        // Handlers run only within update(), so second has its number by now. Whichever answer
        // comes first drops the other, hence exactly one is expected.
        client.cancel(second);
    });
    second = client.send({.address = server.address("/")}, [&](const HttpAnswer&) {
        ++answers;
        // Calls are numbered one after another, so the first request is one below the second.
        client.cancel(second - 1);
    });
    const Heard& early = send({.address = server.address("/")});
    client.cancel(lastCall);
    // Cancelling twice must do no harm.
    client.cancel(lastCall);
    // No frame runs during this sleep, so both answers pile up and are handled in the same update.
    std::this_thread::sleep_for(std::chrono::milliseconds(300));
    for (int frame = 0; frame < 10'000 && answers == 0; ++frame) {
        client.update();
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    // A late answer to a dropped request would show up here.
    client.update();
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(early.times, 0);
}

TEST(SilentHttpClient, AnswersWhatATestLaidReady)
{
    SilentHttpClient client;
    std::string heard;
    const auto listen = [&](const HttpAnswer& answer) { heard += answer.body + answer.error + ";"; };
    client.answerNext({.result = HttpResult::Complete, .status = 200, .body = "hello"});
    client.send({.address = "https://a"}, listen);
    // The prepared answer has gone to the first request, and this one is dropped without a word.
    // The third finds nothing ready and gets the error.
    client.cancel(client.send({.address = "https://b"}, listen));
    client.send({.address = "https://c"}, listen);
    EXPECT_EQ(heard, "");
    client.update();
    EXPECT_EQ(heard, "hello;There is no network;");
    // Cancelled requests stay in the record.
    EXPECT_EQ(client.requests.size(), 3U);
}

// The log-in page's answer comes from the player's browser, and whoever finds the port may send something, too.
TEST_F(HttpClientTest, AReturningPageIsSmall)
{
    SilentDevice device;
    // The clock stands still, so no time limit set through the timer can run out during the test.
    const ManualClock clock;
    PlatformTimer timer(clock);
    const auto view = create<BrowserView>(device, timer);
    const auto post = [&](const std::string& body) -> const HttpAnswer& {
        Heard& to = send({.address = view->redirectAddress(),
                          .method = "POST",
                          .headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
                          .body = body});
        run(1);
        return to.answer;
    };
    // The state is right and only the 8 MiB are too much, so size alone must be the reason for
    // refusing.
    EXPECT_NE(post("state=" + view->state() + "&more=" + std::string(8 << 20, 'x')).result, HttpResult::Complete);
    EXPECT_EQ(post("state=wrong").status, 403);
    // The page is still accepted after two refused ones, so a wrong visitor doesn't end the
    // waiting.
    EXPECT_EQ(post("state=" + view->state() + "&token=1").status, 200);
    view->dispose();
}
