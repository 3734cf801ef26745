/*
 * Takes the events that a game sends, in batches or singly, keeps the accepted ones in their order
 * and serves the differences in settings that make up the running tests. Both ways in compare the
 * names with mRefused before anything is kept, and then pass through take. The public methods that
 * touch this state take the server's lock; the route handlers don't take it themselves.
 */
#include "server/AnalyticsServer.h"

#include "base/Json.h"

#include <algorithm>

namespace {

StandInServer::Answer refusal(const std::string& why)
{
    StandInServer::Answer answer(400, "");
    answer.headers.emplace_back("X-Swrve-Error", why);
    return answer;
}

// Whose event it is comes with each one that comes alone.
Value withoutSender(const Value& sent)
{
    // In a batch these stand once beside the list of events. Dropping them here gives single
    // events the same shape as those from a batch.
    constexpr std::string_view SENDER[] = {"user", "version", "app_version", "session_token", "api_key"};
    Value event = Value::Record();
    for (const auto& [name, value] : *sent.record())
        if (std::ranges::find(SENDER, name) == std::end(SENDER))
            event.set(name, value);
    return event;
}

std::string nameOf(const Value& event) { return event["name"].isNull() ? event["type"].text() : event["name"].text(); }

} // namespace

AnalyticsServer::AnalyticsServer(StandInServer& server) : mServer(server)
{
    // The address of a batch fits the second pattern too, so its own route stands first. What the
    // last star matches becomes the type of a single event.
    server.add({
        {"POST", "/analytics/*/1/batch", std::bind_front(&AnalyticsServer::takeBatch, this)},
        {"POST", "/analytics/*/1/*", std::bind_front(&AnalyticsServer::takeOne, this)},
        {"GET", "/analytics/*/api/1/user_resources_diff", [this](const Request&) { return Answer(mDiffs); }},
    });
}

void AnalyticsServer::refuse(const std::string& name)
{
    const auto lock = mServer.lock();
    mRefused.insert(name);
}

void AnalyticsServer::accept()
{
    const auto lock = mServer.lock();
    mRefused.clear();
}

void AnalyticsServer::setDiffs(const Value& resources)
{
    const auto lock = mServer.lock();
    mDiffs = resources;
}

bool AnalyticsServer::obey(const std::string& line)
{
    // With "test CONFIG.SHOW_ADS=false" blank is 4, dot 11 and equals 20, which gives the section
    // CONFIG and the name SHOW_ADS. A sign that is missing is npos, the greatest value, so the
    // chain of comparisons below also proves that all three are there. The first dot and equals
    // count, so the value may contain more of them.
    const auto blank = line.find(' '), dot = line.find('.'), equals = line.find('=');
    const std::string order = line.substr(0, blank), rest = blank == line.npos ? "" : line.substr(blank + 1);
    if (order == "accept")
        accept();
    else if (order == "refuse" && !rest.empty())
        refuse(rest);
    else if (line == "test")
        setDiffs(Value::List());
    else if (order == "test" && blank < dot && dot < equals && equals != line.npos) {
        const std::string section = line.substr(blank + 1, dot - blank - 1),
                          name = line.substr(dot + 1, equals - dot - 1);
        // A text goes by the name of its id, which stands in the place of the old value.
        const Value diff = Value::Record{{"new", line.substr(equals + 1)}, {"old", name}};
        // Reading the old list and storing the longer one happen under one lock. New settings are
        // added to those before, while setDiffs replaces them all.
        const auto lock = mServer.lock();
        Value::List all = mDiffs.list() ? *mDiffs.list() : Value::List();
        all.emplace_back(Value::Record{{"uid", "FRONTEND." + section}, {"diff", Value::Record{{name, diff}}}});
        mDiffs = all;
    } else
        return false;
    return true;
}

std::vector<Value> AnalyticsServer::events() const
{
    const auto lock = mServer.lock();
    return mEvents;
}

std::vector<std::string> AnalyticsServer::names() const
{
    std::vector<std::string> names;
    // events() hands over a copy, so the lock is not held while the names are collected.
    for (const Value& event : events())
        names.push_back(nameOf(event));
    return names;
}

void AnalyticsServer::forget()
{
    const auto lock = mServer.lock();
    mEvents.clear();
}

bool AnalyticsServer::isRefused(const Value& event) const
{
    return mRefused.contains("*") || mRefused.contains(nameOf(event));
}

// Callers have checked for refusal by now. The event is in the list before onEvent hears of it.
void AnalyticsServer::take(const Value& event)
{
    mEvents.push_back(event);
    if (onEvent)
        onEvent(event);
}

AnalyticsServer::Answer AnalyticsServer::takeBatch(const Request& request)
{
    const Value data = request.data();
    const Value::List* events = data["data"].list();
    if (!events || data["session_token"].text().empty() || data["user"].text().empty())
        return refusal("no batch");
    // A batch is taken whole or not at all: one refused event among three keeps the other two out
    // as well, so the check has to be finished before the first take.
    if (std::ranges::any_of(*events, [this](const Value& each) { return isRefused(each); }))
        return refusal("bad event");
    for (const Value& each : *events)
        take(each);
    return Answer(200, "");
}

AnalyticsServer::Answer AnalyticsServer::takeOne(const Request& request)
{
    Value event = request.data(); // purchases with money come as JSON, all others as a form
    if (!event.record()) {
        event = Value::Record();
        // A form has only texts, so a payload is JSON inside one. If it can't be read, it stays
        // the text it was.
        for (const auto& [name, value] : request.variables)
            event.set(name, name == "payload" ? readJson(value).value_or(value) : Value(value));
    }
    event = withoutSender(event);
    // Set after the sender is removed and before the check, because an event without a name is
    // refused by its type.
    event.set("type", request.gaps.back());
    if (isRefused(event))
        return refusal("bad event");
    take(event);
    return Answer(200, "");
}
