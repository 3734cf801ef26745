// Asks Facebook's Graph interface, and holds the session that the player's log-in has opened there. The token goes to
// that interface only, and into no log.
#pragma once

#include "framework/services/IFacebook.h"
#include "platform/HttpClient.h"

class GraphClient : public IFacebook {
public:
    explicit GraphClient(HttpClient& http) : mHttp(http) {}

    struct Session {
        std::string token;
        Value user; // the player's own record
    };
    std::optional<Session> mSession;
    // Opens one with a token. The answer is the player's record.
    void open(const std::string& token, Answer answer);

    void api(const Call& call, Answer answer) override;
    // An item is the answer to a call, or none where it failed.
    void batchRequest(const std::vector<Call>& calls, Answer answer = {}) override;
    void deleteObject(const std::string& id, Answer answer = {}) override;

    bool hasNext(const Value& result) const override { return !result["paging"]["next"].text().empty(); }
    void nextPage(const Value& result, Answer answer) override { follow(result["paging"]["next"].text(), answer); }
    bool hasPrevious(const Value& result) const override { return !result["paging"]["previous"].text().empty(); }
    void previousPage(const Value& result, Answer answer) override
    {
        follow(result["paging"]["previous"].text(), answer);
    }
    std::string getImageUrl(const std::string& id, std::string_view type) const override;

private:
    void follow(const std::string& address, const Answer& answer);
    void send(HttpRequest request, const Answer& answer);

    HttpClient& mHttp;
};
