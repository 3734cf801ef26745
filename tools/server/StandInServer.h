// Stands in for the servers that the game talks to, on this very device. Each service brings a table of routes, in a
// file of its own: see GameServices.h. Tests read what has arrived, and spoil the answers.
#pragma once

#include "base/Value.h"

#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>

namespace httplib {
class Server;
}

class StandInServer {
public:
    struct Request {
        std::string method; // the one that is meant
        std::string sentAs; // the one on the wire: GET or POST
        std::string path;
        std::vector<std::string> gaps{}; // what stands at the stars of the route's path
        std::vector<std::pair<std::string, std::string>> headers, variables;
        std::string body;

        std::string header(std::string_view name) const; // whatever the case; empty when it is missing
        std::string variable(std::string_view name) const;
        Value data() const;       // the body's document, or none
        std::string text() const; // all of it, to be searched
    };
    struct Answer {
        Answer(const Value& document);
        Answer(int status, std::string body) : body(std::move(body)), status(status) {}

        std::string body;
        int status = 200;
        std::string type = "application/json";
        std::vector<std::pair<std::string, std::string>> headers;
    };
    struct Route {
        std::string method;
        std::string path; // "/v1/user/*": a star is any one part
        std::function<Answer(const Request&)> answer;
    };

    explicit StandInServer(int port = 0); // 0: any that is free
    ~StandInServer();

    std::string address(std::string_view path = {}) const;

    // The first that fits answers; without any the answer is status 404. Routes run one at a time.
    void add(std::vector<Route> routes);
    void forgetRoutes(); // a service ends, and the others with it: no request reaches them any more
    // For whoever looks at a service while the server runs.
    std::unique_lock<std::mutex> lock() const { return std::unique_lock(mMutex); }

    // What can go wrong, by names that can be typed: "late", "silent", "cut", "status 500" ...
    static std::vector<std::string> faults();
    // Spoils the next answer, or the next whose path holds this text. False when there is no such fault.
    bool spoil(std::string_view fault, std::string inPath = {});
    void mend(); // forgets the faults that nobody has met yet

    std::vector<Request> requests() const;                       // all that arrived, the oldest first
    void forget();                                               // those so far, when it runs for days
    std::function<void(const Request&, const Answer&)> onAnswer; // on another thread

private:
    struct Fault;
    static const std::vector<Fault>& knownFaults();

    Answer answer(Request request);
    void wait(std::chrono::milliseconds time); // ends early when the server does

    std::unique_ptr<httplib::Server> mServer;
    int mPort = 0;
    std::thread mThread;

    mutable std::mutex mMutex;
    std::condition_variable mEnd;
    bool mEnding = false;
    std::vector<Route> mRoutes;
    std::vector<Request> mRequests;
    std::vector<std::pair<const Fault*, std::string>> mSpoilt;
};
