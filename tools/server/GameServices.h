// The game's own services, in memory: accounts, records, what friends may see, leaderboards, and documents of the
// remote configuration.
#pragma once

#include "server/StandInServer.h"

#include <map>

class GameServices {
public:
    explicit GameServices(StandInServer& server, bool isOnePlayer = false);
    ~GameServices() { mServer.forgetRoutes(); }

    // A player's record, what friends may see of him, and what the next log-ins tell of him beside his id.
    Value record(const std::string& uid) const;
    Value slot(const std::string& uid) const;
    void setRecord(const std::string& uid, const Value& record);
    void setSlot(const std::string& uid, const std::string& text); // also broken text
    void setAccount(const std::string& uid, const Value& facts);
    // Makes somebody a player whom Facebook knows under this id.
    void setScore(const std::string& fbid, const std::string& level, int score, const std::string& petId);
    void setDocument(const std::string& path, const Value& document); // below /config/

    void setTime(double seconds); // since 1970; before that, the device's
    void forgetSessions();        // every cookie is worth nothing any more

private:
    struct Score {
        int score = 0;
        Value userData;
    };
    struct Player {
        std::string uid, fbid;
        Value account = Value::Record();
        Value record = Value::Record();
        std::string slot;
        std::map<std::string, Score> scores; // by their boards
    };
    using Request = StandInServer::Request;
    using Answer = StandInServer::Answer;
    using Work = Value (GameServices::*)(Player&, const Request&);

    // Only for whoever brings the player's cookie.
    std::function<Answer(const Request&)> own(Work work);
    const Player* session(const Request& request) const;
    Player& player(const std::string& uid);
    const Player* find(const std::string& uid) const;

    Answer logIn(const Request& request);
    Answer friendsUids(const Request& request);
    Answer document(const Request& request) const;
    Answer validatePurchase(const Request& request) const;
    Value readRecord(Player& player, const Request&) { return player.record.copy(); }
    Value replaceRecord(Player& player, const Request& request);
    Value mergeRecord(Player& player, const Request& request);
    Value readSlot(Player& player, const Request&);
    Value replaceSlot(Player& player, const Request& request);
    Value mergeSlot(Player& player, const Request& request);
    Value friendsSlots(Player&, const Request& request);
    Value status(Player&, const Request&);
    Value board(Player& player, const Request& request);
    Value post(Player& player, const Request& request);
    Value postAll(Player& player, const Request& request);
    Value scores(const std::string& level, const Value& uids) const; // the best first
    static void keepBest(Player& player, const Value& row, const std::string& level);

    StandInServer& mServer;
    bool mIsOnePlayer;
    std::map<std::string, Player> mPlayers;
    std::map<std::string, std::string> mSessions; // uids by their cookies
    std::map<std::string, Value> mDocuments;
    std::optional<double> mTime;
    int mMade = 0;
};
