// A level played by the automatic player with the real rules, and its limits chosen by how that went.
#pragma once

#include "Road.h"

// The power that a player's pet has by the time he gets to a level.
struct PetPower {
    int family = 0; // 0: no pet yet
    int level = 0;
    int power = -1;
    int numBlocks = 0; // that charge it
};

// Of all levels. The newest pet that the gates have given eats all the food of the stars earned since.
std::vector<PetPower> petsOnTheRoad();

struct PlayedGame {
    bool won = false;
    int turns = 0;       // until the goal was reached, or the game lost
    int score = 0;       // with the bonus run
    int deadStretch = 0; // the most turns in a row that brought the goal no nearer
    int bareCells = 0;   // that no berry could reach at the end
};

// Plain data: it crosses from one process to another.
struct Trial {
    static constexpr int NUM_GAMES = 400;
    static constexpr int MAX_TURNS = 45; // no level asks for more
    static constexpr int NUM_TIERS = 3;

    int turns = 0;
    int points = 0;
    std::array<int, NUM_TIERS> tiers{};
    std::array<PlayedGame, NUM_GAMES> games{};

    double winRate() const;
    double shareOfWins(int numStars) const; // with at least so many stars
    int stars(const PlayedGame& game) const;
    int numWins() const;
};

// Chooses what the plan leaves open, then plays the level as it is.
Trial tryOut(const LevelPlan& level, const PetPower& pet);
