// What one play of a level came to; while it runs, how it stands. The game screen fills it, and everybody who asks
// about the play holds the same record.
#pragma once

#include "base/Object.h"

#include <limits>
#include <string>
#include <vector>

class ObjectivesDef;

struct EndGameData : Object {
    static constexpr int END_TYPE_IGNORE = -1; // keeps the type that is there
    static constexpr int END_TYPE_FAIL = 0;
    static constexpr int END_TYPE_OUT_OF_TIME = 1;
    static constexpr int END_TYPE_COMPLETED = 2;
    static constexpr int END_TYPE_OUT_OF_TURNS = 3;
    static constexpr int END_TYPE_UNCOMPLETED = 4; // paused

    double mScore = 0;         // with the bonus run
    double mPreBlitzScore = 0; // without it; -1 when there was none
    double mFPS = 0;           // nobody measures this one and the next
    double mLowest5SecsFPS = std::numeric_limits<double>::max();
    int mLevelEndType = END_TYPE_FAIL;
    std::string mLevelId;
    Ref<ObjectivesDef> mObjective; // with the goals that count by now; none: the level's own
    int mResourceRemaining = 0;    // turns or seconds; -1 without a limit
    double mTargetRemaining = -1;  // what is missing to the goal
    int mNumMatchesMade = 0;

    // Stars earned for the first time, and what each of them paid.
    int mStarsEarned = 0;
    std::vector<std::string> mStarsRewardType{3, "REWARD_TYPE_NONE"};
    std::vector<int> mStarsRewardAmount{0, 0, 0};

    // The win is in the save already, and what was the highscore before.
    bool mIsWinSaved = false;
    int mHighscoreBefore = 0;

    bool success() const { return mLevelEndType == END_TYPE_COMPLETED; }
};
