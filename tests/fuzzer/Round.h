// One player with hostile files on the device and hostile servers behind it. The game starts, levels are played, the
// game ends and starts again with what it has kept.
#pragma once

#include "Spoiler.h"
#include "hand/Hand.h"

#include <map>

class Round : private HttpClient {
public:
    explicit Round(std::uint64_t seed);

    // Throws what went wrong: an error that the player was told of, or a screen that no touch removes.
    void play();
    std::string documents() const;

private:
    // Documents as servers send them, by the last part of their addresses; the game's own server has one answer.
    Call send(HttpRequest request, Answered answered) override;
    void cancel(Call call) override { mCalls.erase(call); }
    void update() override;

    Value settings();
    Value callouts();
    Value screens();
    Value save();
    Value levels();
    Value achievements();
    Value account();

    void playLevel(const std::string& levelId);
    void visitScreens();
    void leaveScreen();
    static void checkForErrors();

    Spoiler mSpoiler;
    std::map<std::string, std::string, std::less<>> mDocuments;
    std::map<Call, std::pair<std::string, Answered>> mCalls;
    Call mLastCall = 0;
    Value mLevels, mSave;

    ManualClock mClock;
    Hand mHand{mClock, *this};
};
