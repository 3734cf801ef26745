/*
 * Checks what ErrorHandler does with a failure: which reports it posts, which popup action it
 * sends and what it leaves out of the reports. Errors arrive either as exceptions caught by
 * UncaughtErrors::guard or by direct calls to the handler. The HTTP client keeps the requests and
 * Heard keeps the actions, so the tests read both afterwards. Singletons and global settings are
 * shared by all of this, so the fixture sets them up and puts them back.
 */
#include "base/Json.h"
#include "base/UncaughtErrors.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/ErrorHandler.h"
#include "framework/stack/ScreenData.h"
#include "platform/Clock.h"
#include "platform/SilentHttpClient.h"

#include <gtest/gtest.h>

namespace {

class Heard : public IActionHandler {
public:
    bool handleAction(std::string_view action, const Value&) override
    {
        // The two conditions are independent: a stop is obeyed and recorded too. Only the crash
        // action is left out of the list.
        if (action == Actions::STOP_HANDLING_ACTIONS)
            ActionsManager::getInstance().allowHandleActions(false);
        if (action != Actions::SWRVE_CRASH_OCCURRED)
            actions.emplace_back(action);
        return false;
    }
    std::vector<std::string> actions;
};

class Errors : public testing::Test {
protected:
    Errors()
    {
        // The manager with the test's clock has to be in place before getInstance() is asked for
        // it.
        ActionsManager::use(std::make_shared<ActionsManager>(clock));
        ActionsManager::getInstance().addActionHandler(heard);
        handler().listen(&http, [] { return ErrorDetails::Facts{.screenTrace = "[class MapScreen]:"}; });
        // Keeps the old address for the destructor, as a test may overwrite the setting again.
        address = std::exchange(GameSettings::SNOWY_REAL_API, "https://errors.example.com/v1/");
    }
    ~Errors() override
    {
        // Runs while `clock` and `http` still exist; members are destroyed only after this body,
        // and the singletons were given both.
        Singletons::clear();
        GameSettings::SNOWY_REAL_API = address;
    }
    static ErrorHandler& handler() { return ErrorHandler::getInstance(); }

    ManualClock clock;
    SilentHttpClient http;
    Ref<Heard> heard = std::make_shared<Heard>();
    std::string address;
};

} // namespace

// Not in the unnamed namespace: only names that the linker knows can be told.
struct Thrower {
    // Has to stay a real function of its own, because the first test expects it as the top frame
    // of the trace, reported as "fail()" without class or parameters.
    [[gnu::noinline]] static void fail(const char* what)
    {
        if (what) // so an optimised build puts what throws elsewhere
            throw std::runtime_error(what);
    }
};

TEST_F(Errors, ThePlayerSeesTheFirstOneOnceScreensCanShowIt)
{
    UncaughtErrors::guard([] { Thrower::fail("first"); });
    // One error makes two requests: the first holds the error's text, the second its trace. The
    // assertion stops the test before a missing element is read.
    ASSERT_EQ(http.requests.size(), 2u); // the report doesn't wait
    EXPECT_EQ(readJson(http.requests[1].body).value()["trace"][0]["method"].text(), "fail()");
    EXPECT_TRUE(readJson(http.requests[0].body).value()["error"].text().starts_with(
        "Error Text: std::runtime_error: first\n"));
    // Not a std::exception, and thrown while the first error still stands: neither a report nor a
    // popup is added.
    UncaughtErrors::guard([] { throw 2; });
    EXPECT_EQ(http.requests.size(), 2u);
    EXPECT_EQ(heard->actions, std::vector<std::string>{"ERROR_POPUP_CATCHALL"}); // the stack holds it back

    // The error state and the permission to handle actions are separate, so both are reset before
    // the next popup is expected.
    handler().leaveErrorState();
    ActionsManager::getInstance().allowHandleActions(true);
    heard->actions.clear();
    handler().handleUnableToSave("profile");
    EXPECT_EQ(heard->actions.front(), ScreenData::ID_ERROR_POPUP_UNABLE_TO_SAVE);
}

TEST_F(Errors, AFailedUploadStopsNothing)
{
    // With false as the last argument the error is only reported: no action is sent and the error
    // state isn't entered.
    handler().handleError({std::nullopt, "batch", {}}, false);
    EXPECT_TRUE(heard->actions.empty());
    EXPECT_FALSE(handler().isInErrorState());
    // Without a trace there is still a report.
    const Value report = readJson(http.requests.back().body).value();
    EXPECT_EQ(report["error"]["filepath"].text(), "unknown");
    EXPECT_EQ(report["error"]["line"].integer(), 0);
    // The screen comes from the facts that the fixture's constructor hands to listen().
    EXPECT_NE(report["additional_info"].text().find("MapScreen"), std::string::npos);
}

TEST_F(Errors, ReportsHoldNoSecret)
{
    const StackTrace trace = StackTrace::FromError(std::runtime_error("GET https://a.com/?access_token=SECRET failed"));
    // Three forms at once: JSON fields, a header line and, through the trace above, a URL
    // parameter. The harmless "kept" has to survive, so dropping the whole text wouldn't pass.
    const std::string sent = R"({"session_token": "SECRET", "api_key": "SECRET", "text": "kept"})"
                             "\nCookie: id=SECRET";
    // Both report formats are tried, with two requests each, hence the 4 below.
    for (const bool v1 : {true, false}) {
        const bool before = std::exchange(GameSettings::SNOWY_API_V1, v1);
        handler().handleError({trace, sent, {}}, false);
        GameSettings::SNOWY_API_V1 = before;
    }
    ASSERT_EQ(http.requests.size(), 4u);
    for (const HttpRequest& request : http.requests) {
        EXPECT_EQ(request.body.find("SECRET"), std::string::npos) << request.body;
        EXPECT_NE(request.body.find("kept"), std::string::npos);
    }
    EXPECT_NE(http.requests[1].headers.find("Authorization"), nullptr);

    GameSettings::SNOWY_REAL_API = "http://errors.example.com/v1/"; // everybody could read the account's key there
    handler().handleError({trace, sent, {}}, false);
    EXPECT_EQ(http.requests.back().headers.find("Authorization"), nullptr);
}
