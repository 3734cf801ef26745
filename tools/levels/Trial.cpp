/*
 * Plays levels with the game's own rules and derives their limits from the results. tryOut settles
 * the turns first, then the points, which depend on the turns, and then plays the games that
 * count; each pass overwrites the games of the one before. play runs a single game and is the base
 * of all of this. It reseeds chance sources that the whole process shares, so two games must not
 * run at once in one process.
 */
#include "Trial.h"

#include "Beginner.h"
#include "framework/utils/KSUtils.h"
#include "game/rules/GameChance.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "metagame/catalogue/PetConfig.h"

#include <numeric>

namespace {

using Outcome = BoardGame::Outcome;

// With a score goal this high no game is won early, so all of them use up their turns and their
// scores can be compared.
constexpr int OUT_OF_REACH = 1'000'000'000;
constexpr double WEIGHT_BELOW_EGG = 10;
constexpr int CHARGED_LEVEL = 5; // its tutorial begins with a charged pet

struct Limits {
    int turns;
    int points;
};

// How far the goal still is. Eggs come nearer row by row.
double distance(const BoardGame& game)
{
    double rows = 0;
    if (game.mLevel.mGoal == Goal::Eggs)
        for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
            if (game.mBoardLogic.cell(position).mColor == BoardConstants::COLOR_EGG)
                rows += BoardLogic::NUM_ROWS - HexGeometry::row(position);
    // One unit of the target weighs as much as an egg in row 0 adds, so an egg that newly appears
    // there can't outweigh a unit gained.
    return game.getTargetRemaining() * BoardLogic::NUM_ROWS + rows;
}

// A short match counts as a dead turn where points are the goal.
bool isDead(const BoardGame& game, double before)
{
    // For other goals a turn that leaves the distance unchanged is dead too, not only one that
    // increases it.
    return game.mLevel.mGoal == Goal::Score ? game.mLastMatchSize <= BoardConstants::MIN_MATCH_SIZE
                                            : distance(game) >= before;
}

int countBareCells(const BoardGame& game)
{
    return static_cast<int>(std::ranges::count(game.mBoardLogic.mCells, true, &Cell::mRemove));
}

enum class Player { Automatic, Beginner };

// Settles a fresh board, then lets the chosen player take turns until the goal is reached, the
// turns are used up or no move is possible. Only a won game goes on to the blitz.
PlayedGame play(const LevelPlan& level, const Value& layout, const PetPower& pet, Limits limits, int number,
                Player who = Player::Automatic)
{
    // Level 12, game 7 gives 120007. As long as a level has fewer than 10,000 games, no two games
    // of the road share a seed. Beginners get the same seeds as the automatic player.
    const int seed = level.number * 10'000 + number;
    // A seed in the plan fixes this source alone; the one for the rules still changes with the
    // number of the game.
    KSUtils::SEEDED_RAND.resetSeed(level.seed ? level.seed : seed);
    KSUtils::RANDOM_SOURCES.rules.seed(static_cast<std::uint64_t>(seed));

    GameChance chance;
    BoardGame game(layout,
                   {.mGoal = level.goal,
                    .mScoreGoal = limits.points,
                    .mNumTurns = limits.turns,
                    .mEggsTotal = level.numEggs > 0 ? level.eggsTotal() : 0,
                    .mEggsMaxOnBoard = level.eggsAtOnce},
                   chance);
    game.mPowerController.mCurrentPower = pet.power;
    game.mPowerController.mBlocksToActivatePet = pet.numBlocks;
    if (level.number == CHARGED_LEVEL)
        game.mPowerController.incPetProgress(pet.numBlocks);
    game.settle(chance);

    AutoTest player(game);
    player.mWeightBelowEgg = WEIGHT_BELOW_EGG;
    Beginner beginner(game, static_cast<std::uint64_t>(seed));
    PlayedGame played;
    // A level without a limit still has to end here, so it stops after Trial::MAX_TURNS.
    const int maxTurns = limits.turns == BoardGame::NO_LIMIT ? Trial::MAX_TURNS : limits.turns;
    // The count goes up after the turn, so the winning turn is included: a win with the first
    // match has 1 turn.
    for (int dead = 0; !played.won && played.turns < maxTurns && game.outcome() != Outcome::NoMovePossible;
         ++played.turns) {
        // Taken before the turn, as isDead compares it with the distance afterwards.
        const double before = distance(game);
        game.playTurn(who == Player::Beginner ? beginner.findMatch() : player.findBestMatch(), chance);
        // A turn that helps sets the run back to 0, and the longest run is kept: dead, dead, good,
        // dead gives 2.
        dead = isDead(game, before) ? dead + 1 : 0;
        played.deadStretch = std::max(played.deadStretch, dead);
        played.won = game.outcome() == Outcome::Won;
    }
    // Counted before the blitz, so it tells how the board looked when the turns ended.
    played.bareCells = countBareCells(game);
    if (played.won) {
        game.startBlitz();
        game.settle(chance);
    }
    // Read last, so that a win includes the points of its blitz, while a lost game keeps what its
    // turns brought.
    played.score = static_cast<int>(game.mScoreLogic.mScore);
    return played;
}

// Fills the span in place. The layout is built once, as it is the same for all games.
void playAll(const LevelPlan& level, const PetPower& pet, Limits limits, std::span<PlayedGame> games)
{
    const Value layout = level.layout();
    for (std::size_t i = 0; i < games.size(); ++i)
        games[i] = play(level, layout, pet, limits, static_cast<int>(i));
}

double beginnersWinRate(const LevelPlan& level, const PetPower& pet, Limits limits)
{
    const Value layout = level.layout();
    int wins = 0;
    for (int i = 0; i < Trial::NUM_BEGINNERS; ++i)
        wins += play(level, layout, pet, limits, i, Player::Beginner).won ? 1 : 0;
    return double(wins) / Trial::NUM_BEGINNERS;
}

// The value that this share of the sorted ones is below.
int quantile(const std::vector<int>& sorted, double share)
{
    // A share of 0.25 of 10 values gives index 2, the third smallest. A share of 1 would point
    // behind the end and is held to the last value.
    const auto index = static_cast<std::size_t>(share * static_cast<double>(sorted.size()));
    return sorted.empty() ? 0 : sorted[std::min(index, sorted.size() - 1)];
}

int roundStep(int points) { return points < 5'000 ? 100 : points < 20'000 ? 250 : 500; }
// 4,960 becomes 4,900 and 12,345 becomes 12,250. The result is at least 100, so a chosen goal
// can't be 0, which in a plan means that it is still open.
int roundDown(int points) { return std::max(points - points % roundStep(points), roundStep(0)); }

// Played without an end, the games show how many turns the goal takes.
int chooseTurns(const LevelPlan& level, const PetPower& pet, std::span<PlayedGame> games)
{
    playAll(level, pet, {Trial::MAX_TURNS, 0}, games);
    std::vector<int> turns;
    // A game that isn't won counts as the maximum and sorts to the end, so it pushes the chosen
    // limit up instead of dropping out.
    for (const PlayedGame& game : games)
        turns.push_back(game.won ? game.turns : Trial::MAX_TURNS);
    std::ranges::sort(turns);
    // At least the planned share of these games has the goal by the turn picked, unless that turn
    // is the maximum itself.
    return quantile(turns, level.winRate);
}

int choosePoints(const LevelPlan& level, const PetPower& pet, int turns, std::span<PlayedGame> games)
{
    playAll(level, pet, {turns, OUT_OF_REACH}, games);
    std::vector<int> scores;
    for (const PlayedGame& game : games)
        scores.push_back(game.score);
    std::ranges::sort(scores);
    // For a win rate of 0.7 this is the score that about three games in ten stay below. These
    // games were never won, so no blitz is in their scores, just as none helps a player to reach
    // the goal.
    return roundDown(quantile(scores, 1 - level.winRate));
}

// Two wins in three reach the third. The others stand well apart on the score bar, and nearly every win reaches the
// first.
void chooseTiers(Trial& trial, Goal goal)
{
    constexpr double BELOW_FIRST = 0.01, BELOW_THIRD = 0.3, FIRST_OF_THIRD = 0.4;
    std::vector<int> scores;
    for (const PlayedGame& game : trial.games)
        if (game.won)
            scores.push_back(game.score);
    std::ranges::sort(scores);

    auto& [first, second, third] = trial.tiers;
    // For example, a score of 10,100 at this share gives a third tier of 10,000. If the lowest
    // wins lie at 5,000 and points aren't the goal, the first is 4,000, which is 0.4 of the third,
    // and the second 7,000, halfway between.
    third = roundDown(quantile(scores, BELOW_THIRD));
    // Where points are the goal, winning means reaching them, so every win has its first star.
    first = goal == Goal::Score
        ? trial.points
        : roundDown(std::min<int>(quantile(scores, BELOW_FIRST), static_cast<int>(third * FIRST_OF_THIRD)));
    // At least one step lies between neighbours, which keeps the tiers rising even when the scores
    // are close together. Without any win, and with another goal than points, they become 100, 200
    // and 300.
    second = std::max(roundDown((first + third) / 2), first + roundStep(first));
    third = std::max(third, second + roundStep(second));
}

} // namespace

std::vector<PetPower> petsOnTheRoad()
{
    constexpr std::size_t NUM_LEVELS_WITH_ALL_STARS = 3;
    constexpr double SHARE_OF_STARS = 0.9; // that gates ask for, and so are earned
    const ObjectivesConfig& catalogue = ObjectivesConfig::getInstance();
    const PetConfig& pets = PetConfig::getInstance();
    Ref<PetFamily> family = pets.getPetFamily(PetConfig::ID_PET_FAMILY_1);
    double food = 0;
    int nextGate = 0;
    std::vector<PetPower> road;
    for (const std::string& id : ObjectivesConfig::SEQUENCE_LEVELS) {
        const Ref<ObjectivesDef> level = catalogue.getObjectives(id);
        const PetLevel& power = *family->getCurPetAndLevel(static_cast<int>(food)).mCurPetLevel;
        // Recorded before this level's own stars and gate are counted, so what it yields helps
        // from the next level on. A negative power means that there is no pet yet. The family
        // number is the last character of its id, which allows for one digit only.
        road.push_back({.family = power.mPowerId < 0 ? 0 : family->mId.back() - '0',
                        .level = power.mLevel,
                        .power = power.mPowerId,
                        .numBlocks = std::max(power.mBlocksToActivatePower, 0)});

        // The current level is already in road, so the first three count in full. After them a
        // reward of 10 adds 9, which is why food is a double.
        for (std::size_t star = 0; star < level->mStarRewardTypes.size(); ++star)
            if (level->mStarRewardTypes[star].starts_with(ObjectivesConfig::REWARD_TYPE_FOOD))
                food +=
                    level->mStarRewardAmounts[star] * (road.size() <= NUM_LEVELS_WITH_ALL_STARS ? 1 : SHARE_OF_STARS);
        // Only the next gate is compared, so the catalogue must list the gates in the order of
        // their levels.
        if (const auto gate = catalogue.getGate(nextGate); gate && gate->mGateLevel == level->mId) {
            ++nextGate;
            // A new family starts hungry: what the last one has eaten doesn't carry over.
            if (const auto reward = pets.getPetFamily(gate->mGateReward)) {
                family = reward;
                food = 0;
            }
            food += gate->mGateRewardAmount;
        }
    }
    return road;
}

int Trial::numWins() const { return static_cast<int>(std::ranges::count(games, true, &PlayedGame::won)); }
double Trial::winRate() const { return double(numWins()) / NUM_GAMES; }

int Trial::stars(const PlayedGame& game) const
{
    // A lost game has no stars, however high its score.
    return game.won ? static_cast<int>(std::ranges::count_if(tiers, [&](int tier) { return game.score >= tier; })) : 0;
}

double Trial::shareOfWins(int numStars) const
{
    // Meant for 1 star and more, since a lost game has 0 and would count as well. Without wins the
    // divisor is 1, and the share is 0.
    const auto reached = std::ranges::count_if(games, [&](const PlayedGame& game) { return stars(game) >= numStars; });
    return double(reached) / std::max(numWins(), 1);
}

Trial tryOut(const LevelPlan& level, const PetPower& pet)
{
    Trial trial{.turns = level.turns, .points = level.points};
    if (trial.turns == 0)
        trial.turns = chooseTurns(level, pet, trial.games);
    if (trial.points == 0 && level.goal == Goal::Score)
        trial.points = choosePoints(level, pet, trial.turns, trial.games);
    // The games so far ran under other limits, so they are played again with the final ones. Win
    // rate and tiers are taken from this pass.
    playAll(level, pet, {trial.turns, trial.points}, trial.games);
    trial.beginnersWinRate = beginnersWinRate(level, pet, {trial.turns, trial.points});
    // The plan's own tiers are taken as they are; there must be no more than NUM_TIERS, for that
    // is the room they are copied into.
    if (level.tiers.empty())
        chooseTiers(trial, level.goal);
    else
        std::ranges::copy(level.tiers, trial.tiers.begin());
    return trial;
}
