/*
 * Sends simulated players down the road to see how many games it takes. No board is played here:
 * each game is drawn from those that a level's trial has recorded. walkTheRoad leads all walkers
 * through a level and then through the gate behind it, if there is one, where they replay old
 * levels for missing stars. A walker remembers its best stars for each level, so the levels must
 * be passed in order, beginning with 0.
 */
#include "Walk.h"

#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "platform/Random.h"

namespace {

constexpr int NUM_PLAYERS = 300;

// Keeps only a reference to the trials, so they must outlive it.
class Walker {
public:
    Walker(const std::vector<Trial>& trials, std::uint64_t seed) : mTrials(trials), mRandom(seed) {}

    // Counts the winning try too. After MAX_TRIES the walker moves on even without a win, so a
    // level that is never won can't hang the walk.
    int passLevel(std::size_t level)
    {
        int tries = 0;
        // Must come before play, which writes to the entry of this level.
        mStars.push_back(0);
        for (bool won = false; !won && tries < MAX_TRIES; ++tries)
            won = play(level);
        return tries;
    }

    // Returns 0 when the stars on arrival are enough.
    int passGate(int starsNeeded)
    {
        int plays = 0;
        for (; numStars() < starsNeeded && plays < MAX_TRIES; ++plays)
            play(mostPromisingLevel());
        return plays;
    }

    int numStars() const
    {
        int sum = 0;
        for (const int stars : mStars)
            sum += stars;
        return sum;
    }

private:
    static constexpr int MAX_TRIES = 200;

    bool play(std::size_t level)
    {
        const PlayedGame& game = mTrials[level].games[static_cast<std::size_t>(mRandom.below(Trial::NUM_GAMES))];
        // A worse game never takes stars away.
        mStars[level] = std::max(mStars[level], mTrials[level].stars(game));
        return game.won;
    }

    std::size_t mostPromisingLevel() const
    {
        std::size_t best = 0;
        double most = -1;
        for (std::size_t level = 0; level < mStars.size(); ++level) {
            double gain = 0;
            // Win rate times share of wins is the chance that one game reaches this many stars.
            // Summed over the stars still missing, it is the gain to expect: with 1 star, a win
            // rate of 0.5 and shares of 0.6 and 0.2 for two and three stars, it is 0.3 + 0.1 =
            // 0.4.
            for (int stars = mStars[level] + 1; stars <= Trial::NUM_TIERS; ++stars)
                gain += mTrials[level].winRate() * mTrials[level].shareOfWins(stars);
            // In a tie the earliest level stays.
            if (gain > most) {
                most = gain;
                best = level;
            }
        }
        return best;
    }

    const std::vector<Trial>& mTrials;
    std::vector<int> mStars;
    Random mRandom;
};

} // namespace

Walk walkTheRoad(const std::vector<Trial>& trials)
{
    const ObjectivesConfig& catalogue = ObjectivesConfig::getInstance();
    std::vector<Walker> walkers;
    for (std::uint64_t seed = 1; seed <= NUM_PLAYERS; ++seed)
        walkers.emplace_back(trials, seed);

    Walk walk;
    for (std::size_t level = 0; level < trials.size(); ++level) {
        double tries = 0;
        for (Walker& walker : walkers)
            tries += walker.passLevel(level);
        walk.tries.push_back(tries / NUM_PLAYERS);
        walk.numGames += walk.tries.back();

        // The number of gates passed is also the index of the next one, so a gate must be added to
        // the list before the one after it can be found.
        const auto gate = catalogue.getGate(static_cast<int>(walk.gates.size()));
        if (!gate || gate->mGateLevel != ObjectivesConfig::levelId(static_cast<int>(level) + 1))
            continue;
        Walk::Gate passed{.id = gate->mId,
                          .level = static_cast<int>(level) + 1,
                          .stars = static_cast<int>(gate->getGoal(ObjectivesConfig::REQ_STARS))};
        std::vector<int> plays;
        for (Walker& walker : walkers) {
            // Has to be read before passGate, which raises the stars.
            passed.starsOnArrival += double(walker.numStars()) / NUM_PLAYERS;
            plays.push_back(walker.passGate(passed.stars));
            passed.meanPlays += double(plays.back()) / NUM_PLAYERS;
        }
        std::ranges::sort(plays);
        // With 300 walkers this is index 270 of the sorted plays, so at least nine in ten need no
        // more.
        passed.mostPlays = plays[plays.size() * 9 / 10];
        walk.numGames += passed.meanPlays;
        walk.gates.push_back(passed);
    }
    return walk;
}
