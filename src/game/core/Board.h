// One level as the player sees and touches it: shows the board game, turns touches into paths, and takes each step of a
// turn when the animations before it have ended.
//
//     mBoard = mLayerGame->addChild(create<Board>(*this, level, mScreenJuggler));
//     mBoard->initHud(hudView, hud);
//     mBoard->startGame();
//
// From then on it wants update() once a frame, behind the clock of the screen, and every touch of the player.
#pragma once

#include "framework/graphics/GameTextHandler.h"
#include "game/core/AutoTest.h"
#include "game/core/BlitzLogic.h"
#include "game/core/Hint.h"
#include "game/core/HudLogic.h"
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
    virtual bool isLevelCompleted() const { return false; } // it has been won
    virtual bool isFirstAttempt() const { return false; }   // and never before
    virtual void onGameEnded(bool /*noMoreTime*/, bool /*noMoreTurns*/) {}
    virtual void onNoMovePossible() {}     // in no colours: it is lost, and more turns wouldn't help
    virtual void startLevelRemoveLife() {} // the first match has been made
    virtual void onLevelComplete() {}      // the board has shown its end, won or lost
    virtual void openPauseMenu() {}

    // Banners that slide over the board and call back when they are gone.
    virtual void showObjectiveBanner(Callback<> onComplete) { onComplete(); }
    virtual void showBlitzBanner(const std::string& /*title*/, const std::string& /*subtitle*/, Callback<> onComplete)
    {
        onComplete();
    }

    // The pet that the player has chosen.
    virtual bool arePetsActive() const { return false; } // he has got so far
    // Lets him choose one, and then calls resetPet() and setState(STATE_PET_SELECTED). False: there is no choice.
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

class Board : public Container, public TouchedBoard {
public:
    enum State { // what it waits for
        STATE_LEVEL_START_BLOCKS_FALL,
        STATE_LEVEL_START_BAD_BLOCKS,
        STATE_PLAYING, // the player's path; also while its match resolves
        STATE_RESOLVE_LAST_MATCH,
        STATE_BLITZ,
        STATE_BLITZ_RESOLVE_LAST_MATCH,
        STATE_SPREAD_POLLUTION = 7,
        STATE_WAIT_FOR_BANNER_TO_FINISH,
        STATE_PET_SELECTED,
        STATE_CHOOSE_PET,
        STATE_LEVEL_START_BLOCKS_FALL_FINISHED,
        STATE_NO_MOVES,
        STATE_POWER_ACTIVATE = 14,
        STATE_POWER_ACTIVATE_FINISHED,
        STATE_BLITZ_COUNT_UP = 18
    };

    // The clock moves all that the board shows. Whoever wants a certain game seeds KSUtils::SEEDED_RAND before.
    Board(BoardOwner& owner, Ref<ObjectivesDef> level, Ref<Juggler> screenJuggler);
    ~Board() override;
    void init() override;
    void initHud(const Ref<DisplayObject>& view, BoardHud& hud); // a board without one plays as well
    void fitWindow();                                            // after the HUD
    void startGame();

    void update(double seconds);
    void handleTouch(TouchEvent& event);

    // The game's course.
    void setState(int state);
    int getState() const { return mState; }
    bool isIdle() const; // nothing falls or pops
    bool canAcceptMatches() const override;
    bool canPause() const;
    bool isBlitzMode() const { return mGame->mIsBlitzMode; }
    void doLevelObjectivesCompleted(); // the bonus run comes, then the end
    void doLevelLose();
    void finishGame(); // at once
    void doMoreTurns(int numExtraTurns);
    void updateTurnsRemaining() { mGame->updateTurnsRemaining(); }
    void pauseButtonPress();

    // The pet's power.
    void resetPet(); // takes the one that the player has chosen
    void doPowerReady();
    void doPowerReadyAllowTouches();
    void doEventPetReadyInHud(); // it has come in
    void activatePower();        // the next match sets it off
    void deActivatePower();
    void forceChargePower();
    bool canActivatePet() const;

    // How the level stands; BoardGame has the counts of all that lies on the board.
    double getScore() const { return mGame->mScoreLogic.getScore(); }
    double getPreBlitzScore() const { return mGame->mScoreLogic.getPreBlitzScore(); }
    double getTargetRemaining() const { return mGame->getTargetRemaining(); }
    int getResourceRemaining() const; // turns; -1 without a limit
    int getNumInvalidMatches() const { return mNumInvalidMatches; }
    BoardGame& game() const { return *mGame; }

    // The automatic player. While it runs, everything goes a hundred times faster.
    void initAutoTest(bool enable = true);
    bool autoTesting() const { return mAutoTest != nullptr; }
    void touchBoard(TouchPhase phase, Point where) override; // on the board's cells, as a finger would

    // What a tutorial points at: an object, an area of the canvas, or nothing.
    using CalloutTarget = std::variant<std::monostate, Ref<DisplayObject>, Rectangle>;
    CalloutTarget getCalloutTarget(std::string_view target, int cell);

    void toggleEditorMode();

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
    static BoardGame::Level levelOf(const ObjectivesDef& def);
    void initBackground();
    void fitBackground();
    void decideLevel();
    void endLevel();

    // The path.
    void handleTouchMatching(TouchPhase phase, Point where, Point previous);
    void checkSwipe(Point from, Point to);
    void takeNearestOnTheWay(Point where, double reachSquared);
    void checkTouch(Point where);
    double distanceSquared(int position, Point where) const;
    bool canTake(int position) const; // as the path's next
    void take(int position);
    void cutPathBack(int length);
    void addBlockToMatch(int position);
    void removeBlockFromMatch(int position);
    void playBlockSelectSound() const;
    bool checkForValidMatch() const;
    void releasePath();
    void doInvalidMatch();
    void dropPath(); // as if it had never been begun
    void touchPet();

    // The match.
    void doMatch(CellList& matches, bool decrementTurns);
    void doBlocksFinishedRemoveAnimations();
    void doBlockFinishedFalling(int position);
    void animateFallsOrSettle(bool falls);
    void doPostFallingActions();
    bool chargeFlies() const; // into the pet, spark by spark; else it is there at once
    void goOn(BoardGame::Next next);
    void onFinishedPollution();
    void doNoMoves();
    void doBlockFinishedNoMoves(int position);
    void checkAllBadBlocksFinishedStartAnimation();
    void onObjectiveBannerComplete();
    void takePet();
    void doPetPowerActivationAnim();
    void finishPowerActivation();
    void playPowerSound(int sound) const;
    void checkForCrapPlayerCallout() const;

    BoardOwner& mOwner;
    const Ref<ObjectivesDef> mLevel;
    const Ref<Juggler> mJuggler;
    std::unique_ptr<BoardGame> mGame;
    Ref<BoardAnim> mBoardAnim;
    Ref<BlitzShow> mBlitzShow;
    Ref<BlitzLogic> mBlitzLogic;
    Ref<Hint> mHint;
    std::unique_ptr<AutoTest> mAutoTest;
    BoardHud* mHud = nullptr;
    std::unique_ptr<HudLogic> mHudLogic;
    Ref<Image> mImgBg; // takes all touches on the board

    int mState = STATE_LEVEL_START_BAD_BLOCKS;
    bool mGameOver = false;
    bool mObjectiveBannerComplete = false;
    bool mLifeTaken = false;
    bool mPetComing = false; // and the level's first move is to show its power
    int mNumInvalidMatches = 0;
    double mObjectiveInitialTargetRemaining = 0;
    double mBlockFallAudioTimer = 0; // seconds until the next landing can be heard
    std::optional<int> mFinger;      // that draws
    CellList mNoMovesBlocks;         // that still change their colour
};
