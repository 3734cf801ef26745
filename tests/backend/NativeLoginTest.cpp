#include "backend/facebook/ExtFBInteraction.h"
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

    void report(std::string_view code, std::string_view level)
    {
        extension->report(code, level);
        extension->update();
    }
    void answer(int status, const char* body)
    {
        http.answerNext(
            {.result = status < 400 ? HttpResult::Complete : HttpResult::IoError, .status = status, .body = body});
        http.update();
    }
    void logIn()
    {
        layer->login([this](const Value& me, const std::string& reason) { heard += me["id"].text() + reason + " "; });
    }
    std::string calls() // since the last time
    {
        std::string names;
        for (const auto& call : std::exchange(extension->calls, {}))
            names += call.function + " ";
        return names;
    }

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
    report("TOKEN_SUCCESS", "late");
    logIn();
    report("TOKEN_SUCCESS", "token");
    answer(503, R"({"error": {"message": "Please retry your request later", "code": 2}})");
    EXPECT_EQ(heard, "CLOSED_LOGIN_CANCELLED CLOSED_LOGIN_CANCELLED CLOSED_LOGIN_FAILED ");
    FacebookInteraction::APP_ID.clear();
    calls();
    logIn();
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

TEST_F(NativeLoginTest, EachRequestHearsItsOwnAnswerAndASilentOneHoldsUpNobodyForGood)
{
    for (const std::string to : {"7", "8", "9"})
        layer->sendRequest({.to = to}, [this, to](const Value& result) {
            heard += to + (result.has("request") ? " sent, " : " failed, ");
        });
    report("REQUEST_SUCCESS", R"({"request": "1"})");
    window->step();
    clock.advance(10 * 60 * 1000);
    window->step();
    EXPECT_EQ(heard, "7 sent, 8 failed, ");
    report("REQUEST_SUCCESS", R"({"request": "3"})");
    report("REQUEST_SUCCESS", R"({"request": "4"})"); // nobody waits any more
    EXPECT_EQ(heard, "7 sent, 8 failed, 9 sent, ");
    EXPECT_EQ(calls(), "initialise sendRequest sendRequest sendRequest ");
}
