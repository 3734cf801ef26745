// One level as the player sees and touches it: shows the board game, turns touches into paths, and asks the game for
// the next step when the one before has been shown.
//
//     mBoard = mLayerGame->addChild(create<Board>(*this, level, mScreenJuggler));
//     mBoard->initHud(hudView, hud);
//     mBoard->startGame();
//
// From then on it wants update() once a frame, behind the clock of the screen, and every touch of the player.
#pragma once

#include "framework/graphics/GameTextHandler.h"
#include "game/rules/DrawnPath.h"
#include "game/rules/GameChance.h"
#include "game/view/BlitzLogic.h"
#include "game/view/BoardHud.h"
#include "game/view/Hint.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "scene/TouchEvent.h"

#include <variant>

class BlitzShow;
class BoardAnim;

// The screen that plays the level, as far as the board needs it. What it leaves out does nothing.
class BoardOwner {
public:
    virtual ~BoardOwner() = default;

    // The level. It tells the board when it is decided: doLevelObjectivesCompleted() or doLevelLose().
    virtual bool isFirstAttempt() const { return false; } // and never before
    virtual void onGameEnded(int /*endType*/) {} // no turns are left, or no move is possible; told until it is decided
    virtual void startLevelRemoveLife() {}       // the first match has been made
    virtual void onLevelWon() {}                 // it has come to rest; the bonus run may follow
    virtual void onLevelComplete() {}            // the board has shown its end, won or lost
    virtual void openPauseMenu() {}

    // Banners that slide over the board and call back when they are gone.
    virtual void showObjectiveBanner(Callback<> onComplete) { onComplete(); }
    virtual void showBlitzBanner(const std::string& /*title*/, const std::string& /*subtitle*/, Callback<> onComplete)
    {
        onComplete();
    }

    // The pet that the player has chosen.
    virtual bool arePetsActive() const { return false; } // he has got so far
    // Lets him choose one, and then calls resetPet() and startPlaying(). False: there is no choice.
    virtual bool choosePet() { return false; }
    virtual int getCurrentPetPower() const { return PowerController::TYPE_NONE; }
    virtual int getCurrentPetBlocksToActivate() const { return 0; } // 0: there is no pet
    virtual std::string getCurrentPetBoltColor() const { return {}; }
    virtual void petPowerAvailable() {}
    virtual void petPowerActivate() {}

    // Tutorials.
    virtual void calloutEvent(std::string_view /*event*/) {}
    virtual bool isCalloutOnScreen() const { return false; }
    struct Struggle { // no more than this share of the turns, and still this share of the goal
        double turnsLeft = 0.5, goalLeft = 0.5;
    };
    virtual Struggle struggleBegins() const { return {}; } // from then on the player is reminded of the goal
};

class Board : public Container {
public:
    enum State { // what it waits for
        STATE_LOADING,
        STATE_LEVEL_START, // the berries have fallen in, and the banner has gone
        STATE_CHOOSE_PET,
        STATE_PLAYING,        // the player's path; also while its match resolves
        STATE_POWER_ACTIVATE, // the pet jumps before its match
        STATE_BLITZ,
        STATE_BLITZ_COUNT_UP,
        STATE_FINISHED
    };

    static BoardGame::Level levelOf(const ObjectivesDef& record); // for the rules

    // The clock moves all that the board shows. Whoever wants a certain game seeds KSUtils::SEEDED_RAND before.
    Board(BoardOwner& owner, Ref<ObjectivesDef> level, Ref<Juggler> screenJuggler);
    ~Board() override;
    void init() override;
    void initHud(const Ref<DisplayObject>& view, BoardHud& hud); // a board without one plays as well
    void fitWindow();                                            // after the HUD
    void startGame();
    void startObjective(const ObjectivesDef& objective); // another one than the level's, on the board as it is

    void update(double seconds);
    void handleTouch(TouchEvent& event);
    void touchCell(TouchPhase phase, int position); // as a finger would
    void loseFinger();                              // something comes over the board, and nobody hears it go

    // The game's course.
    State getState() const { return mState; }
    bool isIdle() const; // nothing falls or pops
    bool canAcceptMatches() const;
    void doLevelObjectivesCompleted() { mEnd = End::Won; } // at rest the bonus run comes, then the end
    void doLevelLose(int endType);                         // one of EndGameData's
    void finishGame();                                     // at once
    void doMoreTurns(int numExtraTurns);
    void pauseButtonPress();
    void setHurried(bool isHurried); // everything goes a hundred times faster, and nobody is asked
    bool isHurried() const { return mCells->mScreen.timeUnit < 1; }
    void setEdited(bool isEdited); // by hand: nothing but matches moves meanwhile, and then the game goes on from there
    bool isEdited() const { return mIsEdited; }

    // The pet's power.
    void resetPet();     // takes the one that the player has chosen
    void startPlaying(); // he has chosen
    void doPowerReady(); // shows it
    void doPowerReadyAllowTouches();
    void doEventPetReadyInHud(); // it has come in
    void activatePower();        // the next match sets it off
    void deActivatePower();
    void forceChargePower();
    bool canActivatePet() const;

    void clearFirstOil(); // a cheat

    // How the level stands.
    BoardGame& game() const { return *mGame; }
    const CellList& path() const { return mPath->cells(); } // that is being drawn
    int getNumInvalidMatches() const { return mNumInvalidMatches; }

    // What a tutorial points at: an object, an area of the canvas, or nothing.
    using CalloutTarget = std::variant<std::monostate, Ref<DisplayObject>, Rectangle>;
    CalloutTarget getCalloutTarget(std::string_view target, int cell);

    // While the board stands still in sight, points that are on their way still rise and fade, by this clock.
    void letTextsFade(Juggler& clock);
    void holdTexts(Juggler& clock); // they move with the board again

    Ref<BoardCells> mCells;
    Ref<Container> mLayerGame, mLayerHUD, mLayerOverlay; // from the bottom
    Ref<Container> mLayerEffects;                        // sparks and bolts, behind the texts that float over the board
    Ref<GameTextHandler> mGameTextHandler;

    HAS_FIELDS(Board)

protected:
    void onDispose() override;

private:
    friend BlitzShow;
    friend BoardAnim;

    static Value parseLevel(const ObjectivesDef& level);
    void initBackground();
    void fitBackground();
    void updateHud(double seconds);
    void showGoalOf(const ObjectivesDef& objective);
    int getGoalLeft() const; // or the score to reach

    // The game goes on whenever all that it has told is shown.
    void goOn();
    bool isWaiting() const; // for something else than the board
    void play(const Step& step);
    void comeToRest();
    void tellStandstill();
    void letPlay();
    void endLevel();
    void onObjectiveBannerComplete() { mObjectiveBannerComplete = true; }

    // The path.
    void skipCountUp(TouchPhase phase);
    void handleTouchMatching(TouchPhase phase, Point where, Point previous);
    void releasePath();
    void playPath();
    void dropPath(); // as if it had never been begun
    void checkForCrapPlayerCallout() const;

    void touchPet();
    void takePet();
    void doPetPowerActivationAnim();
    void finishPowerActivation();
    void playPowerSound(int sound) const;

    BoardOwner& mOwner;
    const Ref<ObjectivesDef> mLevel;
    const Ref<Juggler> mJuggler;
    Ref<Juggler> mTextMoves; // of the texts over the board
    GameChance mChance;
    std::unique_ptr<BoardGame> mGame;
    std::optional<DrawnPath> mPath;
    Step mStep;

    Ref<BoardAnim> mBoardAnim;
    Ref<BlitzShow> mBlitzShow;
    Ref<BlitzLogic> mBlitzLogic;
    Ref<Hint> mHint;
    BoardHud* mHud = nullptr;
    Ref<Image> mImgBg; // takes all touches on the board

    State mState = STATE_LOADING;
    enum class End { None, Won, Lost };
    End mEnd = End::None; // has been decided; the board comes to rest first
    int mLossWords = 0;   // one of TextIds
    bool mObjectiveBannerComplete = false;
    bool mLifeTaken = false;
    bool mIsEdited = false;
    bool mIsReady = false;       // for the player, and all know it
    bool mIsResolving = false;   // his match
    bool mUsesPower = false;     // in it
    bool mIsPowerToShow = false; // it is on, but the last of its charge still flies
    bool mPetComing = false;     // and the level's first move is to show its power
    int mNumInvalidMatches = 0;
    std::optional<Goal> mShownGoal; // around the board; none: matches
    int mMatchesGoal = 0;
    double mObjectiveInitialTargetRemaining = 0;
    std::optional<int> mFinger; // that draws
};
