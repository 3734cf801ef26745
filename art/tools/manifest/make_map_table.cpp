// make_map_table LAYOUT TABLE: turns the places of the map's buttons into rows that the game is built with:
//     BUTTON("ID_LEVEL_1", 381.667, 768.667, 0)    id, x and y from the corner of its tile, number of the tile

#include <nlohmann/json.hpp>

#include <fstream>
#include <iostream>

int main(int count, char** arguments)
try {
    if (count != 3)
        throw std::runtime_error("usage: make_map_table LAYOUT TABLE");
    std::ifstream file(arguments[1]);
    const auto layout = nlohmann::ordered_json::parse(file);
    std::ofstream table(arguments[2]);
    for (const auto& [id, place] : layout.items())
        table << "BUTTON(\"" << id << "\", " << place.at("x") << ", " << place.at("y") << ", " << place.at("bgIndex")
              << ")\n";
    if (!table.flush())
        throw std::runtime_error(std::string("cannot write ") + arguments[2]);
    return 0;
} catch (const std::exception& fault) {
    std::cerr << "make_map_table: " << fault.what() << '\n';
    return 1;
}
