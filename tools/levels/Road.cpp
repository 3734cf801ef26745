/*
 * Reads the rows of the road into level plans. readRows skips empty lines and those that begin
 * with #, and readLevel takes number, goal, mood and colours in this fixed order. The words after
 * them come in any number: those with an equals sign are settings, the others name drawings that
 * are laid on the board one after another. Whatever is thrown on the way gets the row added to its
 * message.
 */
#include "Road.h"

#include "metagame/catalogue/GoalKind.h"

#include <sstream>

namespace {

// The share of games that the automatic player shall win. tryOut derives the turns and points from
// it where a row leaves them open.
constexpr struct {
    std::string_view name;
    double winRate;
} MOODS[] = {{"first", 0.96}, {"rest", 0.76}, {"easy", 0.7}, {"even", 0.58}, {"hard", 0.45}, {"peak", 0.33}};

// Serves goals and moods alike, as it asks of a row only that it has a name. An unknown name
// throws.
template <class Rows>
const auto& find(const Rows& rows, std::string_view name)
{
    for (const auto& row : rows)
        if (row.name == name)
            return row;
    throw std::runtime_error("what is " + std::string(name) + "?");
}

// "100,200,300" gives three numbers, an empty text an empty list. A piece that doesn't begin with
// a number makes stoi throw.
std::vector<int> numbers(const std::string& text)
{
    std::vector<int> list;
    std::istringstream stream(text);
    for (std::string number; std::getline(stream, number, ',');)
        list.push_back(std::stoi(number));
    return list;
}

void readSetting(LevelPlan& level, const std::string& word, std::size_t equals)
{
    const std::string key = word.substr(0, equals), value = word.substr(equals + 1);
    if (key == "turns")
        level.turns = value == "none" ? BoardGame::NO_LIMIT : std::stoi(value);
    else if (key == "points")
        level.points = std::stoi(value);
    else if (key == "tiers")
        level.tiers = numbers(value);
    else if (key == "seed")
        level.seed = std::stoi(value);
    else if (key == "eggs") {
        // stoi stops at the slash, so "12/3" means 12 eggs, 3 at once. Without a slash find
        // returns npos, and npos + 1 wraps to 0, so "4" means 4 eggs, 4 at once.
        level.numEggs = std::stoi(value);
        level.eggsAtOnce = std::stoi(value.substr(value.find('/') + 1));
    } else
        throw std::runtime_error("what is " + key + "?");
}

LevelPlan readLevel(const std::string& line, const Drawings& drawings)
{
    LevelPlan level;
    std::istringstream stream(line);
    std::string goal, mood;
    stream >> level.number >> goal >> mood >> level.numColors;
    // A goal may carry its turns: "/25" behind it sets 25. A turns setting later in the row
    // replaces them.
    if (const auto slash = goal.find('/'); slash != std::string::npos) {
        level.turns = std::stoi(goal.substr(slash + 1));
        goal.resize(slash);
    }
    level.goal = find(GoalKind::all(), goal).goal.value();
    level.winRate = find(MOODS, mood).winRate;
    for (std::string word; stream >> word;)
        if (const auto equals = word.find('='); equals != std::string::npos) {
            readSetting(level, word, equals);
        } else {
            // The order of the words matters, since each drawing goes over what is already on the
            // board.
            level.name += (level.name.empty() ? "" : " ") + word;
            level.board.draw(drawings.get(word));
        }
    return level;
}

} // namespace

int LevelPlan::eggsTotal() const
{
    // With 5 that fall in later and 2 drawn on the board it is 7.
    return numEggs + static_cast<int>(std::ranges::count(board.mCells, 'e', &BoardPlan::Cell::block));
}

std::vector<LevelPlan> readRows(std::istream& rows, const Drawings& drawings)
{
    std::vector<LevelPlan> levels;
    for (std::string line; std::getline(rows, line);) {
        if (line.empty() || line[0] == '#')
            continue;
        try {
            levels.push_back(readLevel(line, drawings));
        } catch (const std::exception& fault) {
            throw std::runtime_error(std::string(fault.what()) + " in: " + line);
        }
    }
    return levels;
}
