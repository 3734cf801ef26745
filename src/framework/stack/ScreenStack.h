// Which screens are open, and what has to happen next so that the player sees the right one.
//
// A request changes the list at once and never waits. The show follows it: once a frame the owner of the screens takes
// one step after another, carries it out, and reports what is over. Only the list says what is still to do, so it
// doesn't matter in which order requests, loads and transitions come.
#pragma once

#include "framework/stack/KSScreenDef.h"

#include <memory>
#include <optional>
#include <vector>

struct StackedScreen {
    enum class Stage {
        Asked, // there is no object yet
        Loading,
        Coming,
        Open,
        Going,
        Away, // built and out of sight
    };

    int number; // never used again
    std::shared_ptr<KSScreenDef> definition;
    Stage stage = Stage::Asked;
    double seconds = 0;     // in this stage
    bool isLeaving = false; // closed or replaced: it goes out of sight, then it is removed
    bool isError = false;   // holds the game: only its own buttons end it

    bool exists() const { return stage != Stage::Asked; }
    bool isInSight() const { return stage == Stage::Coming || stage == Stage::Open; }
};

class ScreenStack {
public:
    using Stage = StackedScreen::Stage;

    // Nobody waits longer than this, whatever a screen does wrong. Transitions take up to two seconds. Loads of files
    // take less than ten, and the game's start, with all its time-outs, less than thirty.
    static constexpr double LONGEST_TRANSITION = 4, LONGEST_LOAD = 30;

    // With nothing left to show, the game begins again with its first screen.
    using First = std::shared_ptr<KSScreenDef> (*)();
    explicit ScreenStack(First first) : mFirst(first) {}

    // Requests. Whatever is no longer on the list has no object: the owner removes it with the next step.
    int open(std::shared_ptr<KSScreenDef> definition, bool isError = false); // gives its number
    // The current screen, or the topmost of this id, unless it is the last, stays where it is, or is an error. Gives
    // what has closed.
    std::shared_ptr<KSScreenDef> close(std::string_view id = {});
    void removeAllScreens() { mScreens.clear(); }
    void comeOutOfErrorState();    // errors are screens like others now, and can be closed
    bool mCanHandleErrors = false; // the start is over: until then errors wait, unless it takes too long

    struct Step {
        enum class Kind {
            Load,   // make the screen and put it on the stage; it comes in by itself
            ComeIn, // again
            GoOut,  // also from the middle of its coming
            Settle, // its transition should be over by now: put it where that would have left it
            GiveUp, // its load should be over by now: tell the player
        } kind;
        int screen;
    };
    std::optional<Step> next(); // none: the rest takes time, or nothing is left to do

    // Reports. They may come late, twice or never.
    void isOver(int screen, Stage stage);
    void hasFailed(int screen); // it can't be shown: whoever reports it tells the player
    void pass(double seconds);

    // The screen that has the focus: the topmost on the stage. It can be used when nothing is on its way.
    const StackedScreen* current() const;
    bool isInUse(int screen) const;
    bool isInErrorState() const;                                              // further errors aren't told
    bool handlesActions() const { return !current() || !current()->isError; } // but those of an error's buttons

    const std::vector<StackedScreen>& screens() const { return mScreens; } // from the bottom; errors lie on top

private:
    const StackedScreen* front() const; // comes next, or is there: an error, who was asked for first, the topmost
    Step begin(const StackedScreen& screen, Stage stage, Step::Kind kind);
    Step endOverdue(int screen, Stage stage);
    void forgetUnseen();

    First mFirst;
    std::vector<StackedScreen> mScreens;
    int mLastNumber = 0;
};
