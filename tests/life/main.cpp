// Lives the life of a player, from a fresh install on.
//     life [LEVELS [SEED [all]]]
// It tells now and then where he is, or all that he does, and stops at the first thing that is wrong: with what he did
// last, and the seed that brings him there again.
#include "AllocatedBytes.h"
#include "Player.h"

#include <cstdio>

int main(int argc, char** argv)
{
    const int levels = argc > 1 ? std::atoi(argv[1]) : 50;
    const auto seed = static_cast<std::uint64_t>(argc > 2 ? std::atoll(argv[2]) : 1);
    const std::filesystem::path assets = std::filesystem::absolute(ASSETS_DIR);
    Player player(seed, std::filesystem::exists(assets / "res") ? assets : std::filesystem::path());
    const auto tell = [&] {
        std::printf("%s, %zu KiB\n", player.tellState().c_str(), allocatedBytes() / 1024);
        std::fflush(stdout);
    };
    constexpr int PERIOD = 25;
    if (argc > 3)
        player.onDeed = [](const std::string& deed) { std::printf("%s\n", deed.c_str()); };
    player.onLevel = [&] {
        if (player.numLevels() % PERIOD == 0)
            tell();
    };
    try {
        player.playLevels(levels);
        tell();
        return 0;
    } catch (const std::exception& error) {
        tell();
        std::printf("Seed %llu: %s\n%s", static_cast<unsigned long long>(seed), error.what(),
                    player.tellHistory().c_str());
        return 1;
    }
}
