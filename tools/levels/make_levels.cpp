// Makes the table of levels from the drawings and the road beside this file:
//
//     make_levels SOURCES DATA [SHEET.svg]   writes levels.json and the report on it into the folder DATA, and a
//                                            picture of all boards if asked to
//     make_levels SOURCES <ROWS              only tells how levels would play that are written like those of the road
#include "Output.h"
#include "Processes.h"
#include "metagame/catalogue/ObjectivesConfig.h"

#include <fstream>
#include <iostream>

namespace {

struct Levels {
    std::vector<LevelPlan> plans;
    std::vector<PetPower> pets;
    std::vector<Trial> trials;

    Levels(std::istream& rows, const std::string& sources) : plans(readRows(rows, Drawings(sources + "/drawings.txt")))
    {
        const std::vector<PetPower> road = petsOnTheRoad();
        for (const LevelPlan& plan : plans) {
            if (plan.number < 1 || plan.number > static_cast<int>(road.size()))
                throw std::runtime_error("level " + std::to_string(plan.number) + " has no place on the map");
            pets.push_back(road[static_cast<std::size_t>(plan.number - 1)]);
        }
        trials = runInProcesses<Trial>(plans.size(), [&](std::size_t i) { return tryOut(plans[i], pets[i]); });
    }
};

void write(const std::string& file, const std::string& text)
{
    if (!(std::ofstream(file, std::ios::binary) << text).flush())
        throw std::runtime_error("cannot write " + file);
}

void tryRows(const std::string& sources)
{
    const Levels levels(std::cin, sources);
    std::cout << reportHeading();
    for (std::size_t i = 0; i < levels.plans.size(); ++i)
        std::cout << reportLine(levels.plans[i], levels.pets[i], levels.trials[i], 1 / levels.trials[i].winRate());
}

void makeTable(const std::string& sources, const std::string& data, const char* sheet)
{
    std::ifstream rows(sources + "/road.txt");
    const Levels levels(rows, sources);
    for (std::size_t i = 0; i < ObjectivesConfig::SEQUENCE_LEVELS.size(); ++i)
        if (i >= levels.plans.size() || levels.plans[i].number != static_cast<int>(i) + 1)
            throw std::runtime_error("level " + std::to_string(i + 1) + " is missing");

    const Walk walk = walkTheRoad(levels.trials);
    std::string text = reportHeading();
    for (std::size_t i = 0; i < levels.plans.size(); ++i)
        text += reportLine(levels.plans[i], levels.pets[i], levels.trials[i], walk.tries[i]);
    text += report(walk);
    std::cout << text;
    write(data + "/levels_report.txt", text);
    write(data + "/levels.json", levelTable(levels.plans, levels.trials));
    if (sheet)
        write(sheet, contactSheet(levels.plans, levels.trials));
}

} // namespace

int main(int argc, char** argv)
try {
    if (argc == 2)
        tryRows(argv[1]);
    else if (argc > 2)
        makeTable(argv[1], argv[2], argc > 3 ? argv[3] : nullptr);
    else
        std::cerr << "make_levels SOURCES DATA [SHEET.svg]\nmake_levels SOURCES <ROWS\n";
    return argc > 1 ? 0 : 2;
} catch (const std::exception& fault) {
    std::cerr << "make_levels: " << fault.what() << "\n";
    return 1;
}
