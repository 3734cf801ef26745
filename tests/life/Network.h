// The way to the stand-in servers, by the clock that the game is handed: real requests, whose answers come some frames
// later, late or never. It knows which faults the game has met.
#pragma once

#include "platform/Clock.h"
#include "platform/CurlHttpClient.h"
#include "server/StandInServer.h"

#include <map>

class Network : public HttpClient {
public:
    Network(const Clock& clock, StandInServer& servers) : mClock(clock), mServers(servers) {}

    Call send(HttpRequest request, Answered answered) override;
    void cancel(Call call) override;
    void update() override;
    void forget(); // the device has been put away

    // For the answer to the next request: "gone", "silent", "late" or one of the stand-ins' own.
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
    StandInServer& mServers;
    CurlHttpClient mNetwork;
    std::map<Call, Open> mOpen;
    Call mLast = 0;
    std::string mNextFault, mLastFault;
};
