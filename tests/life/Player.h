// Somebody who plays the game, day after day: levels from the map, pets, gates, the shop, messages. He touches what he
// finds on the screen, leaves whenever he likes and comes back when he has time again.
#pragma once

#include "Books.h"
#include "base/Log.h"
#include "game/rules/CellList.h"
#include "hand/Hand.h"
#include "hand/Network.h"
#include "platform/Random.h"
#include "server/AnalyticsServer.h"
#include "server/FacebookServer.h"
#include "server/GameServices.h"

#include <deque>

class Board;
class CoreGameScreen;
class KSScreen;

class Player {
public:
    Player(std::uint64_t seed, const std::filesystem::path& assets);

    // Until he has played so many levels to their end, in all his life. Throws what went wrong.
    void playLevels(int count);

    int numLevels() const { return mNumLevels; }
    std::string tellState() const;   // where he is, and what he owns
    std::string tellHistory() const; // the screens, what he did last, and what the game has told of it
    Callback<> onLevel;              // one more
    Callback<const std::string&> onDeed;

private:
    using Thing = Hand::Thing;

    // His days.
    void start();
    void end();
    void putAway(); // the game goes on from where it was
    void beAway();
    void countChance();
    void hearFriends();

    // One thing after another.
    void step();
    void waitForGame();
    bool isReady();
    void checkStep();
    void checkBooks();
    static bool isFailureTold();
    void checkForStandstill();
    void note(const std::string& deed);

    // Screens.
    void answerHint();
    void touchSomething();
    void walkOnMap();
    void playLevel();
    CellList findPath(const Board& board);
    static Point placeOf(const Board& board, int cell);
    void press(const Thing& thing);
    double wish(const Thing& thing) const;

    // What a press will change.
    void expect(const Thing& thing);
    void buyWithGold(const std::string& itemId);
    void buyWithMoney(const std::string& itemId);
    void countOrders();
    void watchVideo(const Good& reward);
    void feedPet();
    void readMessages();
    void receiveOnce();

    // What he sees meanwhile.
    void watch();
    void spreadNews(const std::shared_ptr<KSScreen>& screen);
    void watchLevel(const std::shared_ptr<CoreGameScreen>& game);
    void bookWin();

    Random mChance, mMischief; // the player's, and the network's
    StandInServer mServer;
    GameServices mServices{mServer};
    const struct Phone { // logs in to Facebook as the same user each time
        explicit Phone(StandInServer& server);
    } mPhone{mServer};
    FacebookServer mFacebook{mServer};
    AnalyticsServer mAnalytics{mServer};
    ManualClock mClock;
    Network mNetwork{mClock, &mServer};
    Hand mHand{mClock, mNetwork};
    Books mBooks;
    CaughtLog mLog;

    double mFaults = 0; // how many of the requests meet one
    int mFrame = 17;    // milliseconds: not every phone is fast
    int mNumLevels = 0, mNumVisits = 0;
    std::set<std::string> mReceived; // rewards that come once, of gates and friends
    std::deque<std::string> mDeeds;
    std::string mLastSight;
    int mSameSights = 0;
    bool mWasRefused = false;              // his last path
    std::pair<std::string, Goods> mWanted; // from the store: an item, and what it gives if it is paid for
    int mNumOrders = 0;
    bool mMustUpdate = false; // the servers don't speak with this game any more

    std::pair<std::weak_ptr<KSScreen>, std::string> mHint; // that he can read, and where
    struct Level {
        std::weak_ptr<CoreGameScreen> screen;
        std::string id;
        bool hasMatched = false, hasEnded = false, isWon = false, isBooked = false;
        int score = 0;
    } mLevel;
};
