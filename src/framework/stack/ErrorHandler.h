// Hears of every error that nobody else could handle: reports it to the game's makers and shows the player a way on.
// While such a pop-up is open, only its own buttons do anything.
#pragma once

#include "base/Singleton.h"
#include "framework/stack/ErrorDetails.h"
#include "platform/HttpClient.h"

class ErrorHandler : public Object, public Singleton<ErrorHandler> {
public:
    // From here on it hears of whatever is thrown on a frame. Without a client reports go nowhere.
    void listen(HttpClient* http, std::function<ErrorDetails::Facts()> facts);

    void handleUncaughtError(const std::exception& error);
    void handleUnableToSave(const std::string& store); // the device has no room left, for instance
    // Without stopping the game goes on, and without a pop-up the player hears of nothing. A pop-up waits in the stack
    // of screens until it can be shown.
    void handleError(const ErrorInfo& error, bool stop = true);

    bool isInErrorState() const { return mInErrorState; }
    void leaveErrorState() { mInErrorState = false; }

    // Not even a pop-up can be shown. Hears what the player must know.
    Callback<const std::string&> onHopeless;

    void sendErrorDetails(const ErrorInfo& error);
    // Whatever else the makers shall read.
    void sendEmail(const std::string& gameName, const std::string& bit, const std::string& shortStack,
                   const std::string& error);
    void SendTestError(const std::string& message = "test error");

protected:
    void onDispose() override;

private:
    void post(const std::string& address, const std::string& type, std::string body, HttpHeaders headers = {});
    void postFeedback(const Value& feedback);
    void sendErrorLog(const ErrorDetails& details);

    HttpClient* mHttp = nullptr;
    std::function<ErrorDetails::Facts()> mFacts;
    std::string mLastError;
    bool mInErrorState = false;
};
