// One hint that the game gives its player: what it says and points at, what brings it up and what takes it away. The
// table of callouts owns them all; documents may change their fields.
#pragma once

#include "base/Field.h"

class CalloutDefinition : public Object {
public:
    static constexpr std::string_view NO_TARGET = "NO TARGET";
    static constexpr std::string_view NO_EVENT = "NONE";
    static constexpr std::string_view MAIN_SPRITE = "TARGET_VIEW_MAIN_SPRITE";              // a target in every dialog
    static constexpr std::string_view SCREEN_HAS_COME = "EVENT_SCREEN_TRANSITION_COMPLETE"; // an event of every screen

    // Where the callout comes from, and whether it stands above its target or below. Auto: where there is more room.
    static constexpr int ALIGN_LEFT = 0, ALIGN_RIGHT = 1, ALIGN_AUTO = 2;
    static constexpr int VALIGN_TOP = 0, VALIGN_BOT = 1, VALIGN_AUTO = 3;

    explicit CalloutDefinition(std::string id = {}, std::string type = {}, int textId = -1)
        : mId(std::move(id)), mType(std::move(type)), mTextID(textId)
    {
    }

    std::string mId;
    std::string mType; // names the view that shows it
    int mTextID;
    int mImageId = -1; // of the character that speaks
    int mAlign = ALIGN_AUTO;
    int mVAlign = VALIGN_BOT;

    std::string mTargetID{NO_TARGET}; // the screen's view knows what it means
    int mTargetBlockPos = -1;         // the cell of a target on the board
    int mAlphaHolePadding = 30;       // around the target, where the rest of the screen is darkened

    // When it comes. Any level will do unless one is given, by its place among the levels.
    std::string mEvent{NO_EVENT};
    double mDelayStartSecs = 0;
    int mShowAfterLevelIndex = 0;
    int mAppearOnLevelIndex = -1;
    bool mAllowBeQueued = true; // else never
    bool mAlwaysShow = false;   // else once in the player's life

    // When it goes.
    std::string mRemoveOnEvent{NO_EVENT};
    bool mClickToContinue = false; // a tap will do
    double mInputDelay = 0;        // milliseconds before it takes one

    // What becomes of the screen meanwhile.
    bool mPauseScreen = true;
    bool mBlockHoleInput = true;    // the target can't be touched
    bool mSetTouchableAtEnd = true; // else the screen does so itself

    std::vector<std::string> mOnViewActions; // done when it comes, each with this data
    Value mOnViewActionData;

    HAS_FIELDS(CalloutDefinition)
};
