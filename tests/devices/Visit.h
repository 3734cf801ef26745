// What somebody does with one of his devices until he puts it away. He wins levels, opens gates, buys, invites friends,
// gets gifts and rewards, or only looks around, with a network that may lose what is sent and what is answered.
#pragma once

#include "hand/Hand.h"
#include "hand/Network.h"
#include "metagame/profile/ProfileMossbud.h"
#include "platform/Random.h"

#include <set>

// All that a save holds and that nobody can take away again: "open ID_LEVEL_4", "star 2 of ID_LEVEL_3", "gate 1",
// "order 1000001", "reward gold 77 1", "gift 5", "key 0 of friend 3" (for the gate that comes next).
std::set<std::string> listThings(const Value& save);

class Visit {
public:
    explicit Visit(int device);

    // The plan: seed, time (milliseconds since 1970), server (its address), faults (how many of the requests meet one),
    // isIdle (he changes nothing), isEnded (the game, since the last visit), isLong (the servers have time to answer),
    // isLeftOpen (afterwards, as on a desktop) and gifts (ids that wait at Facebook). The report: save, seen (things
    // that he had at any moment), orders (paid for so far), gifts (that Facebook still has) and problem.
    Value make(const Value& plan);

private:
    void start(const std::string& server);
    void end();
    void comeBack();
    void act();
    void look();
    void win();
    void buy();
    void buyWithGold();
    void invite();
    void getReward();
    void getKey();
    void touch();
    void readMessages();
    void seeOffer();
    const Value& save() { return mHand.storage.open(ProfileMossbud::CLIENT_SAVE_PACKAGE_NAME).all(); }
    std::string findProblem() const;

    int mDevice;
    bool mIsLeftOpen = false;
    Random mChance;
    double mFaults = 0;
    ManualClock mClock;
    Network mNetwork{mClock};
    Hand mHand{mClock, mNetwork};
    std::set<std::string> mGifts; // at Facebook
    std::set<std::string> mSeen;
    std::string mTouched;
};
