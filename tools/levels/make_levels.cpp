// Makes the table of levels from the drawings and the road beside this file:
//
//     make_levels SOURCES DATA [SHEET.svg]
//
// writes levels.json and the report on it into the folder DATA, and a picture of all boards if asked to.
#include "Output.h"
#include "Processes.h"

#include <fstream>
#include <iostream>

namespace {

void write(const std::string& file, const std::string& text)
{
    if (!(std::ofstream(file, std::ios::binary) << text).flush())
        throw std::runtime_error("cannot write " + file);
}

} // namespace

int main(int argc, char** argv)
try {
    if (argc < 3) {
        std::cerr << "make_levels SOURCES DATA [SHEET.svg]\n";
        return 2;
    }
    const std::string sources = argv[1], data = argv[2];
    const std::vector<LevelPlan> road = readRoad(sources + "/road.txt", Drawings(sources + "/drawings.txt"));
    const std::vector<PetPower> pets = petsOnTheRoad(static_cast<int>(road.size()));
    const std::vector<Trial> trials =
        runInProcesses<Trial>(road.size(), [&](std::size_t level) { return tryOut(road[level], pets[level]); });

    const std::string result = report(road, pets, trials, walkTheRoad(trials));
    std::cout << result;
    write(data + "/levels.json", levelTable(road, trials));
    write(data + "/levels_report.txt", result);
    if (argc > 3)
        write(argv[3], contactSheet(road, trials));
    return 0;
} catch (const std::exception& fault) {
    std::cerr << "make_levels: " << fault.what() << "\n";
    return 1;
}
