// The board's rules without a screen: whole games on boards thrown together by chance.
#include "../tests/game/RandomBoards.h"
#include "Figure.h"

#include <chrono>

namespace {

// Plays games from the seeds 1 to 1000 with the automatic player and times choosing a path apart
// from playing it. Each board is settled and given its pet before the first turn, and after each
// turn it is checked for a block that could still move.
constexpr int NUM_GAMES = 1000;

double secondsSince(std::chrono::steady_clock::time_point start)
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

} // namespace

int main()
{
    int turns = 0, restless = 0;
    double choosing = 0, playing = 0;
    for (int seed = 1; seed <= NUM_GAMES; ++seed) {
        RandomBoards boards(static_cast<std::uint64_t>(seed));
        GameChance chance;
        BoardGame game(boards.layout(), RandomBoards::LEVEL, chance);
        game.settle(chance);
        boards.givePet(game);
        AutoTest player(game);
        while (game.outcome() == BoardGame::Outcome::Open) {
            const auto start = std::chrono::steady_clock::now();
            const CellList& path = player.findBestMatch();
            // One reading ends the choosing and starts the playing, so no time falls between the
            // two.
            const auto chosen = std::chrono::steady_clock::now();
            choosing += std::chrono::duration<double>(chosen - start).count();
            game.playTurn(path, chance);
            playing += secondsSince(chosen);
            ++turns;
            // A turn counts only if the game has not gone round and a restless cell is found; the
            // search is skipped after going round.
            restless += game.hasGoneRound() || restlessCell(game.mBoardLogic).empty() ? 0 : 1;
        }
    }
    noGoal("games of 25 turns played to their end", NUM_GAMES, "games");
    atMost("turns after which a block could still have moved", restless, "turns", 0);
    atLeast("turns a second, rules alone", turns / playing, "1/s", 20000);
    atLeast("turns a second with the choice of paths", turns / (playing + choosing), "1/s", 2000);
}
