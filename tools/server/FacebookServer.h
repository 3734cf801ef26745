// Facebook: the pages on which players log in and ask their friends, and the Graph interface. Everybody here is
// everybody's friend, and some of them want something.
#pragma once

#include "server/StandInServer.h"

#include <set>

class FacebookServer {
public:
    // The users play the game; their other friends don't yet.
    explicit FacebookServer(StandInServer& server, int users = 13, int notPlaying = 3);
    ~FacebookServer() { mServer.forgetRoutes(); }

    static std::string idOf(int user) { return std::to_string(1000 + user); } // from 0
    static std::string tokenOf(const std::string& id) { return "token-of-" + id; }

    // A request that waits for its receiver, as the sender's game writes it: "ASK_LIVES". Its id.
    std::string ask(const std::string& from, const std::string& to, const std::string& type);
    std::vector<std::string> waiting(const std::string& to) const; // ids

    int mPageSize = 25;

private:
    using Request = StandInServer::Request;
    using Answer = StandInServer::Answer;
    using Work = Answer (FacebookServer::*)(const std::string& id, const Request&);
    struct User {
        std::string id, name;
    };
    struct Waiting {
        std::string id, from, to, data;
    };

    // Only for whoever brings a token.
    std::function<Answer(const Request&)> own(Work work);
    static std::string idIn(const Request& request);
    const User* find(const std::string& id) const;
    Answer page(const Request& request, const std::string& address, const Value::List& all) const;
    std::string store(const std::string& from, const std::string& to, const std::string& data);

    Answer loginPage(const Request& request) const;
    Answer requestPage(const Request& request) const;
    Answer sendRequest(const Request& request);
    // A phone's own pages ask nobody here: each phone is somebody else, and whoever names no friend means all of them.
    Answer nativeLogin(const Request& request);
    Answer nativeRequest(const Request& request);

    Answer me(const std::string& id, const Request& request);
    Answer friends(const std::string& id, const Request& request);
    Answer invitableFriends(const std::string& id, const Request& request);
    Answer requests(const std::string& id, const Request& request);
    Answer permissions(const std::string& id, const Request& request);
    Answer remove(const std::string& id, const Request& request);
    Answer user(const Request& request) const;

    StandInServer& mServer;
    std::vector<User> mUsers;
    const int mNotPlaying;
    std::set<std::string> mSeen; // who has been logged in
    std::vector<Waiting> mWaiting;
    int mMade = 0;
};
