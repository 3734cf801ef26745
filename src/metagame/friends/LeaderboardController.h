// The best scores of the player and his friends on one level, best first, as the menus before and after it show them.
// New best scores of the player go to the game's server here.
#pragma once

#include "base/EventDispatcher.h"
#include "base/Singleton.h"
#include "metagame/friends/LeaderboardData.h"
#include "metagame/friends/LeaderboardEntry.h"

class LeaderboardController : public EventDispatcher, public Singleton<LeaderboardController> {
public:
    static constexpr std::string_view INVITE_BTN_ID = "BTN_ID_LEADERBOARD_CONTROLLER_INVITE";

    void init() override; // from here on it takes new best scores

    // Fetches that level's scores, unless they are there. LEADERBOARD_LOADED tells, here, whenever they are new.
    void setupLeaderboard(const std::string& leaderboardId, bool force = false);
    bool isLoaded() const { return mLeaderboardLoaded; }
    bool hasAnswer() const { return mHasAnswer; }                              // else nobody knows the scores
    const Value& getLeaderboardEntries() const { return mLeaderboardEntries; } // always the same list, refilled
    int getLeaderboardIndex(std::string_view uid) const;                       // -1: not among them

    static bool isLoggedIn() { return FacebookUsers::getInstance().isLoggedIn(); }

    void postToServer(std::string_view levelId, int score, std::string_view petId);
    // The player's row in an answer of the server, or none.
    Ref<LeaderboardData> getLeaderboardData(const Value& rows, std::string_view uid) const;

    // What can be done where the scores are shown.
    void loginToFacebook();
    void onInvitePressed();

private:
    void reset();
    void ask();
    void askAgain();
    void onLoaded(const Value& rows, const std::string& leaderboardId);
    void onPosted(const Value& rows, const std::string& leaderboardId);
    void onTimeout();
    void updateLeaderboard(const Value& rows);
    void addEntry(const LeaderboardData& row);
    void addInvitation();
    void postIfUnposted();
    void complete();
    Ref<LeaderboardEntry> entry(int index) const;

    std::string mLeaderboardId; // empty: none
    Value mLeaderboardEntries = Value::List();
    bool mLeaderboardLoaded = false, mHasAnswer = false;
    bool mMayBeginSession = false; // once for each fetch
};
