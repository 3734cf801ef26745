// Opens a level as soon as the game has its pictures, for makers who want to look at just that one.
#pragma once

#include "framework/shell/IActionHandler.h"

#include <optional>

class LevelAtStart : public Object, public IActionHandler {
public:
    LevelAtStart(int level, std::optional<int> seed) : mLevel(level), mSeed(seed) {}
    bool handleAction(std::string_view action, const Value& data) override; // leaves every action to the others

private:
    void open();

    int mLevel; // 0 once it is open
    std::optional<int> mSeed;
};
