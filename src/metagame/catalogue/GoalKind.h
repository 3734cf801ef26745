// The kinds of goals, a row for each: what it is called, what it shows, and what on the board it counts.
#pragma once

#include "configs/Goal.h"

#include <optional>
#include <span>
#include <string_view>

struct GoalKind {
    std::string_view requirement; // its name in records
    std::optional<Goal> goal;     // none: the board doesn't know it
    std::string_view name;        // for the makers of levels
    std::string_view callout;     // that comes with its first level, unless levels name their own
    int icon;                     // -1: none, as with all that follows
    int mapButton;                // of its levels
    int description;              // before the level
    int hud;                      // with a hole for the number that is left
    int oneLeft, severalLeft;     // when the level was lost

    // Nothing of it may be left on the board, whatever number the level names.
    bool clears() const { return goal && *goal != Goal::Score; }

    // The weightiest first: it gives its type to a level that asks for several.
    static std::span<const GoalKind> all();
    static const GoalKind& of(std::string_view requirement); // a row without a name for what isn't there
    static const GoalKind& of(Goal goal);
};
