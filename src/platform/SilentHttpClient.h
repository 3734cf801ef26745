// Reaches nobody: for a game without a network, and for tests, which lay answers ready and read what was asked.
#pragma once

#include "platform/HttpClient.h"

#include <deque>
#include <map>

class SilentHttpClient : public HttpClient {
public:
    // What the next request that has no answer yet will hear; without one it hears that there is no network.
    void answerNext(HttpAnswer answer) { mAnswers.push_back(std::move(answer)); }
    std::vector<HttpRequest> requests; // everything ever sent

    Call send(HttpRequest request, Answered answered) override
    {
        requests.push_back(std::move(request));
        mWaiting.emplace(requests.size(), std::move(answered));
        return requests.size();
    }
    void cancel(Call call) override { mWaiting.erase(call); }
    void update() override;

private:
    std::map<Call, Answered> mWaiting;
    std::deque<HttpAnswer> mAnswers;
};
