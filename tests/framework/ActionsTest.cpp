/*
 * Sends actions through an ActionsManager to handlers that write down what reaches them, and
 * checks the order, the switch that blocks actions, the configured events and changes made from
 * inside a handler. The handlers append to one string, told, so a single comparison shows who was
 * asked and when. The event dictionary is static and would leak into the next test, so TearDown
 * empties it.
 */
#include "framework/shell/Actions.h"
#include "framework/services/SwrveEventDefinition.h"
#include "framework/shell/ActionsManager.h"

#include <gtest/gtest.h>

namespace {

class Handler : public IActionHandler {
public:
    explicit Handler(std::function<bool(std::string_view, const Value&)> work) : mWork(std::move(work)) {}
    bool handleAction(std::string_view action, const Value& data) override { return mWork(action, data); }

private:
    std::function<bool(std::string_view, const Value&)> mWork;
};

class ActionsTest : public testing::Test {
protected:
    void TearDown() override { SwrveEventsConfig::SWRVE_EVENT_DICT = Value::Record(); }

    void addHandler(std::function<bool(std::string_view, const Value&)> work)
    {
        actions->addActionHandler(std::make_shared<Handler>(std::move(work)));
    }
    // Notes what arrives and takes what it is told to.
    void addHandler(std::string name, std::string_view takes = {})
    {
        // The handler outlives this call, so name is copied into it. takes is copied as a view, so
        // its text must live as long as the handler, as a literal does.
        addHandler([=, this](std::string_view action, const Value&) {
            told += name + ":" + std::string(action) + " ";
            return action == takes;
        });
    }

    ManualClock clock;
    Ref<ActionsManager> actions = create<ActionsManager>(clock);
    std::string told;
};

} // namespace

TEST_F(ActionsTest, GoAlongTheChainUntilTaken)
{
    addHandler("1");
    addHandler("2", "MAP");
    addHandler("3");
    actions->handleActions(std::vector<std::string>{"OPTIONS", "MAP", "RATE_GAME"});
    EXPECT_EQ(told, "1:OPTIONS 2:OPTIONS 3:OPTIONS 1:MAP 2:MAP 1:RATE_GAME 2:RATE_GAME 3:RATE_GAME ");
    // Three were sent, but the list has room for two names: OPTIONS has dropped out.
    EXPECT_EQ(actions->mLastActions, "MAP, RATE_GAME");
    EXPECT_EQ(actions->mLastAction, "RATE_GAME");
}

TEST_F(ActionsTest, OnlyForcedOnesPassWhileSwitchedOff)
{
    SwrveEventsConfig::SWRVE_EVENT_DICT = Value::Record{{"a", Value::Record{{"mAction", "RELOAD_PAGE"}}}};
    addHandler("1");
    actions->allowHandleActions(false);
    clock.advance(7);
    actions->handleAction("MAP");
    EXPECT_EQ(actions->mLastAction, "");
    // The refused action leaves no name, yet its time is noted.
    EXPECT_EQ(actions->mLastActionsTime, 7);
    actions->handleAction(Actions::RELOAD_APP, {}, true);
    EXPECT_EQ(told, "1:RELOAD_PAGE "); // without the event that is tied to it
}

TEST_F(ActionsTest, ConfiguredEventsGoFirstAndNeverForEver)
{
    const auto event = [](std::string name, std::string action) {
        return Value::Record{{"mName", name}, {"mAction", action}, {"mPayload", Value::Record{{"a", 1}}}};
    };
    // Entries 1 and 4 are tied to MAP. Entry 2 must be skipped without harm, and "loop" must not
    // turn up among what is heard.
    SwrveEventsConfig::SWRVE_EVENT_DICT = Value::Record{{"1", event("first", "MAP")},
                                                        {"2", "no record"},
                                                        {"3", event("loop", "SWRVE_CONFOG_EVENT")},
                                                        {"4", event("last", "MAP")}};
    addHandler([&](std::string_view action, const Value& data) {
        const auto definition = data.object<SwrveEventDefinition>();
        told += (definition ? definition->mName : std::string(action)) + " ";
        // Emptied while the events are still being sent: "last" has to arrive all the same, so the
        // sending can't lean on the live dictionary.
        SwrveEventsConfig::SWRVE_EVENT_DICT.record()->clear();
        return false;
    });
    actions->handleAction("MAP");
    EXPECT_EQ(told, "first last MAP ");
    EXPECT_EQ(actions->mLastAction, "MAP");
}

TEST_F(ActionsTest, HandlersSendAddAndReleaseFromInside)
{
    std::string action = "OPEN";
    addHandler([&](std::string_view name, const Value& data) {
        told += std::string(name) + "(" + data.text() + ") ";
        if (name != "OPEN")
            return true;
        action = "something else and much longer than before"; // the sender's own text changes
        // The list of handlers grows while it is being walked.
        for (int i = 0; i < 20; ++i)
            addHandler([](std::string_view, const Value&) { return false; });
        // The inner action runs to its end before the outer one goes on, hence CLOSE between the
        // two OPEN entries.
        actions->handleAction("CLOSE", 2);
        // Drops the fixture's reference in the middle of a call; name and data must stay readable
        // until the handler returns.
        actions.reset();
        told += std::string(name) + "(" + data.text() + ") ";
        return false;
    });
    actions->handleAction(action, 1);
    EXPECT_EQ(told, "OPEN(1) CLOSE(2) OPEN(1) ");
    EXPECT_FALSE(actions);
}
