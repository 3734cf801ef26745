// What the player must own by all that he has seen and done. It never asks the save; after each of his steps the two
// are compared.
#pragma once

#include "metagame/profile/Goods.h"

#include <cstdint>
#include <deque>
#include <map>
#include <set>
#include <string>
#include <vector>

class Books {
public:
    Books();

    // What a step has changed for certain.
    void add(const std::string& reason, const std::string& type, int amount); // "gold", "food", "lives", "lives_slot"
    void matchFirst(std::int64_t now);                                        // of a level: it takes a life
    void win(const std::string& level, int score,
             std::int64_t now); // his stars, with what each of them pays, and the life

    // What comes later, perhaps: bought for money, asked of friends, or a reward that still flies.
    void await(const std::string& reason, const Goods& goods, bool isPaid = false);
    void forget(const std::string& reason); // it can't come any more
    // After a visit in which the shop could deliver whatever is paid for: what it still owes after several of them.
    std::string findOverdue();

    // Whether the save says the same, now that the clock shows this. Otherwise what differs.
    std::string compare(std::int64_t now);

    int gold() const { return mOwned.gold; }
    int food() const { return mOwned.food; }
    int lives() const { return mOwned.lives; }
    int slots() const { return mOwned.slots; }
    int stars() const;
    std::string text() const;
    const std::deque<std::string>& entries() const { return mEntries; } // the latest, with their reasons

private:
    struct Owned {
        int gold = 0, food = 0, lives = 0, slots = 0;
        friend bool operator==(const Owned&, const Owned&) = default;
    };
    struct Awaited {
        std::string reason;
        Goods goods;
        bool isPaid;
        int chances = 0;
    };

    enum class Use { Full, None };
    static void give(Owned& owned, const Good& good, Use use);
    bool explain(const Owned& owned, const Owned& saved, std::int64_t now, std::size_t first = 0);
    void letLivesGrow(std::int64_t now);
    bool areLivesActive() const { return mStars.contains("ID_LEVEL_3"); }

    void write(const std::string& reason, const std::string& type, int amount);

    Owned mOwned;
    std::int64_t mLifeTime = 0; // when the period of the next life began
    std::map<std::string, int> mStars;
    std::vector<Awaited> mAwaited;
    std::deque<std::string> mEntries;
};
