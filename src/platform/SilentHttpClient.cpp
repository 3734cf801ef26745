/*
 * Gives the waiting requests, in the order sent, the answers laid ready, or an error once these
 * run out.
 */
#include "platform/SilentHttpClient.h"

#include "base/UncaughtErrors.h"

void SilentHttpClient::update()
{
    const Call last = requests.size(); // what the handlers send meanwhile waits for the next update
    while (!mWaiting.empty() && mWaiting.begin()->first <= last) {
        // Taken out before its handler runs, so that the handler may send or cancel freely.
        const auto waiting = mWaiting.extract(mWaiting.begin());
        HttpAnswer answer{.error = "There is no network"};
        if (!mAnswers.empty()) {
            answer = std::move(mAnswers.front());
            mAnswers.pop_front();
            answer.readDocument();
        }
        UncaughtErrors::guard([&] { waiting.mapped()(answer); });
    }
}
