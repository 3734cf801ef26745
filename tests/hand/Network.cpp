/*
 * Sends requests at once but holds their answers back until the handed clock says that they are
 * due. update() first waits in real time until no open call lacks its answer, so that game time
 * doesn't depend on the speed of the machine, and then delivers what is due.
 */
#include "hand/Network.h"

#include <algorithm>
#include <thread>

namespace {

constexpr int WAY = 60; // milliseconds until an answer is there
constexpr int LATE = 12'000;

} // namespace

std::vector<std::string> Network::faults()
{
    std::vector<std::string> names = StandInServer::faults(); // its own "late" and "silent" know only the real clock
    names.insert(names.end(), {"gone", "unheard"});
    return names;
}

HttpClient::Call Network::send(HttpRequest request, Answered answered)
{
    if (onRequest)
        onRequest();
    const Call call = ++mLast;
    Open& open = mOpen[call] = {.due = mClock.milliseconds() + WAY, .answered = std::move(answered)};
    // Taken out, so that a fault strikes one request only.
    const std::string fault = std::exchange(mNextFault, {});
    open.isSpoilt = !fault.empty();
    if (open.isSpoilt)
        mLastFault = fault;
    if (fault == "gone" || fault == "silent") { // both end as errors, sooner or later
        open.hasAnswer = true;
        // Neither reaches the servers. With a timeout of 10,000 "silent" fails after 10,060
        // milliseconds, "gone" after 60.
        open.due += fault == "silent" ? request.timeout : 0;
        return call;
    }
    if (fault == "late")
        open.due += std::min(LATE, request.timeout);
    else if (!fault.empty() && fault != "unheard")
        mServers->spoil(fault);
    mNetwork->send(std::move(request), [this, call, isHeard = fault != "unheard"](const HttpAnswer& answer) {
        // Looked up anew, because the call may have been cancelled meanwhile.
        if (const auto found = mOpen.find(call); found != mOpen.end()) {
            if (isHeard)
                found->second.answer = answer;
            found->second.hasAnswer = true;
        }
    });
    return call;
}

void Network::cancel(Call call) { mOpen.erase(call); }

void Network::forget()
{
    mOpen.clear();
    mNetwork.emplace(); // nothing leaves after the end
}

void Network::wakeUp()
{
    for (auto& [call, open] : mOpen) {
        open.due = mClock.milliseconds();
        if (open.isSpoilt)
            open.answer = {};
    }
}

void Network::forgetFaults()
{
    if (std::ranges::none_of(mOpen, [](const auto& open) { return open.second.isSpoilt; }))
        mLastFault.clear();
}

void Network::update()
{
    const auto isWaiting = [](const auto& open) { return !open.second.hasAnswer; };
    // With 50 microseconds each, at least ten seconds.
    int patience = 200'000; // no time: a busy machine may need more of it
    for (mNetwork->update(); std::ranges::any_of(mOpen, isWaiting); mNetwork->update()) {
        if (--patience == 0)
            throw std::runtime_error("the stand-in servers don't answer");
        std::this_thread::sleep_for(std::chrono::microseconds(50));
    }
    // Collected first, as an answer may send or cancel and so change the map. They are delivered
    // in the order of sending, not of their due times.
    std::vector<Call> due;
    for (const auto& [call, open] : mOpen)
        if (open.due <= mClock.milliseconds())
            due.push_back(call);
    for (const Call call : due)
        if (auto open = mOpen.extract(call)) // an answer before it may have cancelled it
            open.mapped().answered(open.mapped().answer);
}
