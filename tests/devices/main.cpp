// One player with several devices. He takes one of them up, plays or only looks around, puts it away, and goes on with
// another after minutes or days: the server's copy of his save must keep them together.
//     devices [VISITS [SEED]]
// It stops at the first thing that is wrong, with the visits that led there.
#include "Device.h"
#include "Visit.h"
#include "base/Json.h"
#include "server/GameServices.h"

#include <algorithm>
#include <cstdio>
#include <deque>

namespace {

using Things = std::set<std::string>;

Things operator-(const Things& things, const Things& others)
{
    Things rest;
    std::ranges::set_difference(things, others, std::inserter(rest, rest.end()));
    return rest;
}

// Keys go when their gate opens.
Things withoutOldKeys(Things things, const Value& save)
{
    const std::string next = "key " + std::to_string(save["GATE_KEY"].integer()) + " ";
    std::erase_if(things, [&](const std::string& each) { return each.starts_with("key ") && !each.starts_with(next); });
    return things;
}

class Player {
public:
    explicit Player(std::uint64_t seed) : mChance(seed)
    {
        mServices.setDocument("store.json", Hand::table("store.json"));
        const Value entry = Value::Record{{"DATA", mServer.address("/config/store.json")}, {"CONFIG_VERSION", 1}};
        mServices.setDocument("config_urls.json", Value::Record{{"store", entry}});
    }

    void play(int visits)
    {
        while (visits-- > 0)
            visit(mOwned[mChance.chance(0.1) ? 2 : mChance.below(2)], false);
        for (int turn = 0; turn < 2; ++turn)
            for (Owned& each : mOwned)
                visit(each, true);

        Things there = listThings(record());
        for (const Owned& each : mOwned)
            check("in the end a device lacks", there - listThings(each.save));
        for (const Value& gift : mGifts)
            there.insert(gift.text());
        mGivenUp = mEver - there;
        std::erase_if(mGivenUp, [](const std::string& thing) { return !thing.starts_with("good "); });
        check("in the end he lacks", mEver - mGivenUp - there);
        int missing = 0; // the store's count tells of those that never came
        for (const Owned& each : mOwned)
            missing += each.orders;
        for (const std::string& thing : there)
            missing -= thing.starts_with("order ");
        if (missing != 0)
            throw std::runtime_error(std::to_string(missing) + " purchases are missing");
    }

    std::string tell() const
    {
        return std::to_string(listThings(record()).size()) + " things won, bought and given, "
            + std::to_string(mGivenUp.size()) + " goods undone, whose gold he had spent on another device as well";
    }
    const std::deque<std::string>& visits() const { return mVisits; } // the latest

private:
    struct Owned {
        Device device;
        Value save{};
        int orders = 0;
        double leftOpenAt = 0;
    };

    Value record() const { return mServices.record("player")["PROFILE"]; }

    void visit(Owned& owned, bool isLast)
    {
        constexpr int MINUTE = 60, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
        mTime += mChance.chance(0.5) ? mChance.below(40) * MINUTE
            : mChance.chance(0.7)    ? mChance.below(24) * HOUR
                                     : mChance.below(5) * DAY;
        mServices.setTime(mTime);
        mServer.forget();
        if (mChance.chance(0.3))
            mGifts.push_back("gift " + std::to_string(++mNumGifts));
        const bool isCalm = isLast || owned.save.isNull(); // a new device goes on from the server's copy
        const double faults = isCalm || mChance.chance(0.6) ? 0 : mChance.chance(0.4) ? 1 : 0.3 * mChance.next();
        const bool isLong = isCalm || mChance.chance(0.7);
        // What two devices send within minutes, without having been put away, can replace one another until the other
        // one asks.
        const bool wasLeftOpen = owned.leftOpenAt > 0;
        const bool collides = mTime - owned.leftOpenAt < 12 * MINUTE;
        const bool isLeftOpen = !isLast && mChance.chance(0.1);
        owned.leftOpenAt = isLeftOpen ? mTime : 0;
        const Value plan = Value::Record{{"seed", mChance.below(1 << 30)},
                                         {"time", mTime * 1000},
                                         {"server", mServer.address()},
                                         {"faults", faults},
                                         {"isIdle", isLast || mChance.chance(0.3)},
                                         {"isEnded", isLast || mChance.chance(0.2)},
                                         {"isLong", isLong},
                                         {"isLeftOpen", isLeftOpen},
                                         {"gifts", mGifts}};
        constexpr std::size_t MOST = 20;
        mVisits.push_back("device " + std::to_string(&owned - mOwned) + ": " + writeJson(plan));
        if (mVisits.size() > MOST)
            mVisits.pop_front();
        const Value report = owned.device.visit(plan);
        if (const std::string problem = report["problem"].text(); !problem.empty())
            throw std::runtime_error(problem);
        owned.save = report["save"];
        owned.orders = report["orders"].integer();
        mGifts = *report["gifts"].list();

        const Things here = listThings(owned.save), there = listThings(record());
        const Things lost = std::exchange(mKept, there) - there;
        if (faults == 0 && isLong && !wasLeftOpen)
            check("the device hasn't got", there - here);
        if (!collides)
            check("the server has lost", lost);
        mEver.insert(here.begin(), here.end());
        for (const Value& thing : *report["seen"].list())
            mEver.insert(thing.text());
    }

    void check(const std::string& what, const Things& missing) const
    {
        const Things things = withoutOldKeys(missing, record());
        std::string all;
        for (const std::string& thing : things)
            all += (all.empty() ? " " : ", ") + thing;
        if (!things.empty())
            throw std::runtime_error(what + all);
    }

    Owned mOwned[3] = {{Device(1)}, {Device(2)}, {Device(3)}}; // before the server has threads
    StandInServer mServer;
    GameServices mServices{mServer, true};
    Random mChance;
    double mTime = 1'800'000'000; // seconds since 1970
    Things mEver, mKept;          // by him, by the server
    Things mGivenUp;              // goods that two devices have bought with the same gold
    Value::List mGifts;           // that wait at Facebook
    int mNumGifts = 0;
    std::deque<std::string> mVisits;
};

} // namespace

int main(int argc, char** argv)
{
    const int visits = argc > 1 ? std::atoi(argv[1]) : 1000;
    const int seed = argc > 2 ? std::atoi(argv[2]) : 1;
    Player player(static_cast<std::uint64_t>(seed));
    try {
        player.play(visits);
        std::printf("%d visits: %s\n", visits, player.tell().c_str());
        return 0;
    } catch (const std::exception& error) {
        std::printf("Seed %d: %s\n", seed, error.what());
        for (const std::string& visit : player.visits())
            std::printf("  %s\n", visit.c_str());
        return 1;
    }
}
