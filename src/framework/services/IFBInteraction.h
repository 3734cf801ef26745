// The player's log-in at Facebook, and what he does there himself. As it stands there is no way to log in.
#pragma once

#include "base/Replaceable.h"
#include "base/Value.h"

class IFBInteraction : public Object, public Replaceable<IFBInteraction> {
public:
    static constexpr const char* CLOSED_LOGIN_FAILED = "CLOSED_LOGIN_FAILED";
    static constexpr const char* CLOSED_LOGIN_CANCELLED = "CLOSED_LOGIN_CANCELLED";

    using Answer = Callback<const Value&>;
    // The player's own record (id, name, email, gender, liked), or why there is none.
    using LoggedIn = Callback<const Value&, const std::string&>;

    virtual bool isDummyConnection() const { return true; } // nobody can log in here

    virtual void login(LoggedIn onReturn) { onReturn({}, CLOSED_LOGIN_FAILED); }
    virtual void cancelLogin() {}
    virtual bool isPlayerAtLogin() const { return false; } // outside of the game, where he may take his time
    virtual void logout(Callback<> onReturn = {}) { onReturn(); }
    // Gives up the page of the web that the game waits for. False when there is none.
    virtual bool closePage() { return false; }

    virtual bool isFacebookLogin() const { return false; }
    virtual std::string id() const { return {}; }
    virtual Value me() const { return {}; }                   // his own record, as the log-in has given it
    virtual std::string getAccessToken() const { return {}; } // empty without a log-in
    // A token of an earlier run, with which the next log-in asks the player nothing. An empty one forgets it.
    virtual void setAccessToken(const std::string&) {}
    // Whether such a token still opens this game's log-in, as far as Facebook can be reached.
    enum class TokenState { Good, Unknown, Refused };
    virtual void testAccessToken(const std::string& /*token*/, Callback<TokenState> onTested)
    {
        onTested(TokenState::Unknown);
    }

    // Requests of friends that wait at Facebook, by their ids: collects them and answers after each page with all so
    // far. They are kept, here and at Facebook, until the save has them.
    virtual void processAllOutstandingRequests(Answer answer) { answer({}); }
    virtual Value getLocalRequestsData() const { return {}; }
    // Forgets them all here, and these at Facebook too. Hears each id that is gone there: until then it may come again.
    virtual void deleteLocalRequestsData(const std::vector<std::string>& /*ids*/, Callback<const std::string&>) {}

    struct Request {
        std::string to; // ids, with commas between them; empty: the player chooses
        std::string title, message;
        Value data = {};
        std::string answeredId = {}; // of the friend's message, if it answers one
    };
    // The answer has "request" and "to" when it was sent. Whoever sends the same again before it has come is a player
    // who presses twice: it goes out once, and the latest caller hears.
    virtual void sendRequest(const Request&, Answer answer) { answer({}); }

    // Asks the player for those that he hasn't granted yet.
    virtual void checkPermissions(const std::vector<std::string>& /*permissions*/, Callback<bool> onAnswer)
    {
        onAnswer(false);
    }
};
