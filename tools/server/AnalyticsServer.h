// The analytics service: takes events in batches or one by one, refuses those that it is told to, and knows the tests
// that its players take part in.
#pragma once

#include "server/StandInServer.h"

#include <set>

class AnalyticsServer {
public:
    explicit AnalyticsServer(StandInServer& server);
    ~AnalyticsServer() { mServer.forgetRoutes(); }

    std::vector<Value> events() const;      // all that it has accepted, in their order
    std::vector<std::string> names() const; // of those that have one, else their types
    void forget();                          // those so far
    std::function<void(const Value& event)> onEvent;

    void refuse(const std::string& name); // "*": everything
    void accept();
    void setDiffs(const Value& resources);

    // Does what somebody types: "refuse core.start", "refuse *", "accept", or "test CONFIG.SHOW_ADS=false" to change a
    // setting for everybody, "test TEXT_IDS.ALL_PLAY=Go!" a text; "test" alone ends all tests. False when it is none of
    // these.
    bool obey(const std::string& line);

private:
    using Request = StandInServer::Request;
    using Answer = StandInServer::Answer;

    Answer takeBatch(const Request& request);
    Answer takeOne(const Request& request);
    bool isRefused(const Value& event) const;
    void take(const Value& event);

    StandInServer& mServer;
    std::vector<Value> mEvents;
    std::set<std::string> mRefused;
    Value mDiffs = Value::List();
};
