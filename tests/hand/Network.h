// The way to the stand-in servers, by the clock that the game is handed: real requests, whose answers come some frames
// later, late or never. It knows which faults the game has met.
#pragma once

#include "platform/Clock.h"
#include "platform/CurlHttpClient.h"
#include "server/StandInServer.h"

#include <map>
#include <optional>

class Network : public HttpClient {
public:
    // Without the servers at hand there are no faults but those of the way itself.
    explicit Network(const Clock& clock, StandInServer* servers = nullptr) : mClock(clock), mServers(servers) {}

    Call send(HttpRequest request, Answered answered) override;
    void cancel(Call call) override;
    void update() override;
    void forget(); // the game has ended
    void wakeUp(); // the device has slept: old answers are there at once, and what met a fault has failed

    // For the next request: "gone" and "silent" never arrive, the answer is "late" or "unheard", or it is one of the
    // stand-ins' own faults.
    void spoil(std::string fault) { mNextFault = std::move(fault); }
    static std::vector<std::string> faults();
    const std::string& lastFault() const { return mLastFault; } // that a request has met; empty: none
    void forgetFaults();                                        // unless one still has its effect

    std::function<void()> onRequest; // before it leaves

private:
    struct Open {
        std::int64_t due;
        Answered answered;
        HttpAnswer answer{};
        bool hasAnswer = false, isSpoilt = false;
    };

    const Clock& mClock;
    StandInServer* mServers;
    std::optional<CurlHttpClient> mNetwork{std::in_place};
    std::map<Call, Open> mOpen;
    Call mLast = 0;
    std::string mNextFault, mLastFault;
};
