// The client that reaches real servers. A thread of its own does the talking: looking up a name or checking a
// certificate takes longer than a frame has.
#pragma once

#include "platform/HttpClient.h"

#include <map>
#include <memory>

class CurlHttpClient : public HttpClient {
public:
    CurlHttpClient();
    ~CurlHttpClient() override;

    Call send(HttpRequest request, Answered answered) override;
    void cancel(Call call) override;
    void update() override;

private:
    class Talker;

    std::map<Call, Answered> mWaiting;
    Call mLast = 0;
    std::unique_ptr<Talker> mTalker;
};
