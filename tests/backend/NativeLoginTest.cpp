/*
 * Plays the native side and the network of a phone's log-in and friend requests by hand. A call on
 * the layer reaches the recording extension, report() gives the extension's reply, and after a
 * token answer() gives the service's reply about the player. The callbacks write into heard and
 * the native calls are listed by calls(), so both can be compared as text.
 */
#include "backend/facebook/ExtFBInteraction.h"
#include "base/Json.h"
#include "framework/shell/AppManager.h"
#include "platform/RecordingExtension.h"
#include "platform/SilentHttpClient.h"

#include <gtest/gtest.h>

namespace {

// A phone's own log-in, whose answers the test gives.
class NativeLoginTest : public testing::Test {
protected:
    NativeLoginTest()
    {
        FacebookInteraction::APP_ID = "mossbud";
        AppManager::getInstance().init(window);
        layer = create<ExtFBInteraction>(http, extension);
    }
    ~NativeLoginTest() override { Singletons::clear(); }

    // Reporting alone isn't enough: the update hands the report on to the layer.
    void report(std::string_view code, std::string_view level)
    {
        extension->report(code, level);
        extension->update();
    }
    void answer(int status, const char* body)
    {
        // From status 400 on the result is a failure, but the body comes along, because the layer
        // has to read the reason from it.
        http.answerNext(
            {.result = status < 400 ? HttpResult::Complete : HttpResult::IoError, .status = status, .body = body});
        http.update();
    }
    // A success adds the player's id and a failure its reason, so one word in heard stands for one
    // finished log-in.
    void logIn()
    {
        layer->login([this](const Value& me, const std::string& reason) { heard += me["id"].text() + reason + " "; });
    }
    std::string calls() // since the last time
    {
        std::string names;
        // Takes the list and leaves an empty one, so a bare calls() serves to forget what came
        // before.
        for (const auto& call : std::exchange(extension->calls, {}))
            names += call.function + " ";
        return names;
    }

    // Must be declared before the window, which is opened with its address.
    ManualClock clock;
    Ref<Window> window = Window::open({.kind = Window::Options::Kind::Silent, .clock = &clock});
    SilentHttpClient http;
    Ref<RecordingExtension> extension = create<RecordingExtension>();
    Ref<ExtFBInteraction> layer;
    std::string heard;
};

} // namespace

TEST_F(NativeLoginTest, ARefusedTokenAsksThePlayerAgain)
{
    logIn();
    EXPECT_EQ(calls(), "initialise doKeyHashCheck login ");
    report("TOKEN_SUCCESS", "old");
    answer(400, R"({"error": {"message": "too old", "code": 190}})");
    // The refused token leads to a log-out and a second log-in without another "initialise". The
    // caller hears nothing of it until the new token has worked.
    EXPECT_EQ(calls(), "logout doKeyHashCheck login ");
    report("TOKEN_SUCCESS", "new");
    answer(200, R"({"id": "7"})");
    EXPECT_EQ(heard, "7 ");
    EXPECT_EQ(layer->getAccessToken(), "new");
}

TEST_F(NativeLoginTest, EveryEndIsToldOnce)
{
    logIn();
    report("ERROR", "CLOSED_LOGIN_CANCELLED");
    report("ERROR", "CLOSED_LOGIN_FAILED"); // nobody waits any more
    logIn();
    layer->cancelLogin();
    // The log-in was cancelled and its caller told, so this token must not bring a second word.
    report("TOKEN_SUCCESS", "late");
    logIn();
    report("TOKEN_SUCCESS", "token");
    answer(503, R"({"error": {"message": "Please retry your request later", "code": 2}})");
    // Three log-ins, three words: cancelled by the report, cancelled by the game, and failed
    // because the service didn't answer properly. The last one doesn't ask the player again,
    // unlike a refused token.
    EXPECT_EQ(heard, "CLOSED_LOGIN_CANCELLED CLOSED_LOGIN_CANCELLED CLOSED_LOGIN_FAILED ");
    FacebookInteraction::APP_ID.clear();
    calls();
    logIn();
    // Without an app id the log-in fails at once and doesn't touch the native side.
    EXPECT_EQ(calls(), "");
    EXPECT_TRUE(heard.ends_with("CLOSED_LOGIN_FAILED CLOSED_LOGIN_FAILED "));
}

TEST_F(NativeLoginTest, ARequestTellsWhomItReachedOrWhyNot)
{
    const struct {
        const char *code, *level, *to, *error;
    } CASES[] = {
        {"REQUEST_SUCCESS", R"({"request": "1", "to": "8,9"})", "8,9", ""},
        {"REQUEST_SUCCESS", R"({"request": "1", "to": ["8", "9"]})", "8,9", ""},
        {"REQUEST_SUCCESS", R"({"request": "1", "to[0]": "8", "to[1]": "9"})", "8,9", ""},
        {"REQUEST_SUCCESS", "nonsense", "", "No document"},
        {"REQUEST_ERROR", "closed", "", "closed"},
    };
    for (const auto& each : CASES) {
        SCOPED_TRACE(each.level);
        Value result;
        layer->sendRequest({.to = "8,9"}, [&](const Value& given) { result = given; });
        report(each.code, each.level);
        EXPECT_EQ(result["to"].text(), each.to);
        EXPECT_EQ(result["error"]["message"].text(), each.error);
    }
    EXPECT_EQ(extension->calls.back().arguments, (Value::List{"8,9", "", "", ""}));
}

// A request that has opened no dialog, or one that ended without a word.
TEST_F(NativeLoginTest, EachRequestHearsItsOwnAnswerAndASilentOneHoldsUpNobody)
{
    bool isFollowed = false; // whoever hears next sends another one
    const auto send = [&](const std::string& to, const std::string& answeredId = {}) {
        const auto hear = [&, to](const Value& result) {
            heard += to + (result.has("request") ? " sent, " : " failed, ");
            // The flag is taken back as it is read, so just one callback sends another request,
            // from inside the answer to its own.
            if (std::exchange(isFollowed, false))
                layer->sendRequest({.to = "0"}, [this](const Value&) { heard += "the next too, "; });
        };
        layer->sendRequest({.to = to, .answeredId = answeredId}, hear);
    };
    // Steps before and after the jump, so that what is waiting is handled at the old time and what
    // has run out at the new one. Returns what was heard and forgets it.
    const auto wait = [this](int seconds) {
        window->step();
        clock.advance(seconds * 1000);
        window->step();
        return std::exchange(heard, {});
    };
    const std::string dialog = "sendRequest ";
    calls();

    // The same one once more is a second press, but not a reply to a friend who gets something anyway.
    for (const std::string to : {"7", "7", "8"})
        send(to);
    send("7", "message");
    // Four requests, but one dialog: the others wait until it has been answered.
    EXPECT_EQ(calls(), dialog);
    // The second 7 was dropped as a repeated press, so three requests are left: 7, 8 and the reply
    // to 7. The fourth answer finds nobody.
    for (const char* id : {"1", "2", "3", "4"}) // nobody waits for the last one
        report("REQUEST_SUCCESS", writeJson(Value::Record{{"request", id}}));
    EXPECT_EQ(wait(0), "7 sent, 8 sent, 7 sent, ");
    EXPECT_EQ(calls(), dialog + dialog);

    // An error ends it, unless it may be the log-in's.
    send("7");
    report("RECOVERABLE_ERROR", "slow");
    logIn();
    // While a log-in is also waiting, this error could belong to either, so the request stays
    // open. Once the log-in has ended, the next error counts for the request.
    report("ERROR", "no key");
    report("ERROR", "CLOSED_LOGIN_CANCELLED");
    EXPECT_EQ(wait(0), "CLOSED_LOGIN_CANCELLED ");
    report("ERROR", "no dialog");
    EXPECT_EQ(wait(0), "7 failed, ");

    // Who can press again after a while has no dialog before him.
    calls();
    send("7");
    send("8");
    EXPECT_EQ(wait(20), "");
    isFollowed = true;
    // Pressed again after 20 silent seconds, this opens a new dialog instead of being dropped. The
    // 8 that waited behind the old one fails, and so does the request sent from its callback.
    send("7");
    EXPECT_EQ(wait(0), "8 failed, the next too, ");
    EXPECT_EQ(calls(), dialog + dialog);

    // Nothing comes up by itself when he has long gone on.
    send("8");
    isFollowed = true;
    // After ten minutes both the open and the waiting request are given up, and no dialog opens
    // for the 8. The line is free again, so the 9 below gets its dialog at once.
    EXPECT_EQ(wait(10 * 60), "7 failed, 8 failed, the next too, ");
    EXPECT_EQ(calls(), "");
    send("9");
    EXPECT_EQ(calls(), dialog);
}
