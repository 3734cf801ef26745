/*
 * Writes the results of the trials and of the walk as text in columns. reportHeading explains the
 * columns, reportLine fills them for one level, and report adds the gates. The figures for a
 * typical or an extreme game come from nthOf, and complaints holds them against fixed bounds and
 * the planned win rate. Headings and format strings are separate texts, so a column changed in one
 * must be changed in the other.
 */
#include "Output.h"

#include "metagame/catalogue/GoalKind.h"

namespace {

constexpr const char* LEGEND = R"(
won      of all games
new      won by beginners, who see only a few of the groups
tiers    the scores of the stars
3 stars  of all wins
tries    until the level is won
dead     turns in a row that bring the goal no nearer; nine games in ten have no longer stretch. Where points are the
         goal, matches of three are dead.
bare     cells that no berry reaches any more at the end, in the middle game
pet      its family and level
<        what the level misses that its row of the road asks for

level  goal      points  turns   won   new  median         tiers        3 stars  tries  dead  bare  pet  board
)";

// The values pass through C varargs, so strings must come as c_str() and the types must fit the
// format. A row longer than 255 characters is cut off; the level's name and the complaints are
// joined on outside, where no such bound holds.
template <class... Values>
std::string row(const char* format, Values... values)
{
    std::array<char, 256> text{};
    std::snprintf(text.data(), text.size(), format, values...);
    return text.data();
}

// Sorts one field of the games and takes the value at that share of the way. With 400 games a
// share of 0.5 gives index 199 and 0.9 gives 359. Without any game to count the result is 0.
template <class Field>
int nthOf(const Trial& trial, Field field, double share, bool onlyWins = false)
{
    std::vector<int> values;
    for (const PlayedGame& game : trial.games)
        if (game.won || !onlyWins)
            values.push_back(game.*field);
    if (values.empty())
        return 0;
    std::ranges::sort(values);
    return values[static_cast<std::size_t>(share * static_cast<double>(values.size() - 1))];
}

std::string complaints(const LevelPlan& level, const Trial& trial)
{
    // The tolerance is in shares of all games: a plan of 0.58 is too hard below 0.46 and, after
    // level 10, too easy above 0.70.
    constexpr double TOLERANCE = 0.12, LEAST_FOR_BEGINNERS = 0.6;
    constexpr int FEWEST_TURNS = 8, MOST_BARE_CELLS = 8, LONGEST_STRETCH = 20;
    std::string text;
    if (trial.winRate() < level.winRate - TOLERANCE)
        text += " too hard";
    if (level.number > 10 && trial.winRate() > level.winRate + TOLERANCE)
        text += " too easy";
    // The first ten levels may be as easy as they like, but beginners must win them too.
    if (level.number <= 10 && trial.beginnersWinRate < LEAST_FOR_BEGINNERS)
        text += " hard on beginners";
    // chooseTurns ends up at this maximum when too few games reach the goal before it.
    if (trial.turns >= Trial::MAX_TURNS)
        text += " too long";
    if (trial.turns != BoardGame::NO_LIMIT && trial.turns < FEWEST_TURNS)
        text += " too short";
    // Looks at the quickest twentieth of the wins. The bound is 8 / 3, so 2 turns are marked and 3
    // are not.
    if (nthOf(trial, &PlayedGame::turns, 0.05, true) < FEWEST_TURNS / 3.0)
        text += " wins itself";
    if (nthOf(trial, &PlayedGame::deadStretch, 0.9) > LONGEST_STRETCH)
        text += " stands still";
    if (nthOf(trial, &PlayedGame::bareCells, 0.5) > MOST_BARE_CELLS)
        text += " bare";
    return text.empty() ? text : "  <" + text;
}

} // namespace

std::string reportHeading()
{
    return "The automatic player has played every level " + std::to_string(Trial::NUM_GAMES)
        + " times, with the newest pet that the gates give by then.\n" + LEGEND;
}

std::string reportLine(const LevelPlan& level, const PetPower& pet, const Trial& trial, double tries)
{
    const std::string points = level.goal == Goal::Score ? std::to_string(trial.points) : "-";
    const std::string turns = trial.turns == BoardGame::NO_LIMIT ? "-" : std::to_string(trial.turns);
    // The arguments must keep the order of the columns. The median score counts wins only, while
    // the dead and bare columns count lost games as well.
    return row("%5d  %-8s %7s %6s %4.0f%% %4.0f%% %7d %6d %6d %6d %7.0f%% %6.1f %5d %5d  %d.%d  ", level.number,
               std::string(GoalKind::of(level.goal).name).c_str(), points.c_str(), turns.c_str(), 100 * trial.winRate(),
               100 * trial.beginnersWinRate, nthOf(trial, &PlayedGame::score, 0.5, true), trial.tiers[0],
               trial.tiers[1], trial.tiers[2], 100 * trial.shareOfWins(Trial::NUM_TIERS), tries,
               nthOf(trial, &PlayedGame::deadStretch, 0.9), nthOf(trial, &PlayedGame::bareCells, 0.5), pet.family,
               pet.level)
        + level.name + complaints(level, trial) + "\n";
}

std::string report(const Walk& walk)
{
    std::string text = row("\nThe whole road takes %.0f games.\n\n", walk.numGames)
        + "gate       behind  stars asked  on arrival  extra plays  nine in ten need at most\n";
    for (const Walk::Gate& gate : walk.gates)
        text += row("%-10s %6d %12d %11.1f %12.1f %25d\n", gate.id.c_str(), gate.level, gate.stars, gate.starsOnArrival,
                    gate.meanPlays, gate.mostPlays);
    return text;
}
