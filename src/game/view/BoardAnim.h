// All that moves, shines and sounds on the board. It plays the steps of the game, and the board asks for the next one
// when it is idle. See the files BoardAnim*.cpp, one for each group below.
#pragma once

#include "game/effects/BoardParticles.h"
#include "game/effects/Bolt.h"
#include "game/rules/Step.h"
#include "game/view/Board.h"
#include "game/view/BoardCells.h"

class BoardAnim : public Object {
public:
    explicit BoardAnim(Board& board) : mBoard(board), mJuggler(board.mJuggler) {}
    void init() override;
    void fitWindow();

    void update(double seconds);
    void play(const Step& step);
    // Whatever the next step has to wait for stands here by its cell, and nowhere else. Sparks and words don't.
    bool isIdle() const { return mBusyCells.empty(); }

    // The path: pressed berries, the stream that joins them, and what the match would do to the cells around it.
    void showPath(const CellList& path);
    void showWhatPathTakes(); // also when a power has come or gone meanwhile
    void leavePath();         // it is played now: what it shows stays until its cells go

    // Falls.
    void startLevel(Callback<> onFall); // claws and blockers appear, then the rest falls in

    // The pet's charge flies to it spark by spark.
    double getPetProgress() const; // what has arrived
    bool isChargeFlying() const { return mSparks > 0; }
    void finishCharge() { mSparks = 0; } // the player is quicker: what still flies has arrived

    // Effects.
    void setBoltTextures(const std::string& color);
    void setBoardShake(double delay = 0);
    void doSkyFlash(double seconds, double startAlpha);
    void doBoardDarken(double seconds, double startAlpha, double endAlpha, Callback<> onComplete = {});
    void doBoardUnDarken();
    void doPowerGridAnimations(bool play);
    void highlightOils();
    void animateOilRemove(int position);

    // Texts.
    void doMovesRemainingText(int turnsRemaining);
    void showLevelLose(int words, Callback<> onComplete);
    void doBlitzShakeAndFlash(int fireworks, int explosions);
    void doSmallExplosion(Point where, int numParticles = 40);

    Ref<BoardParticles> mBoardParticles;

protected:
    void onDispose() override;

private:
    struct Connection {
        Ref<Container> sprite; // hidden while it is free
        int from = -1, to = -1;
    };
    struct Leg { // of a fall
        Point from, to;
        double seconds;
    };

    BoardGame& game() const { return *mBoard.mGame; }
    BoardCells& cells() const { return *mBoard.mCells; }
    Block& block(int position) const { return cells().block(position); }
    Point centreOf(int position) const { return cells().getBlockInitCenterPosition(position); }
    double timeUnit() const { return cells().mScreen.timeUnit; }
    static void play(int sound, double volume = 1);

    // Waits for the cell until it is done.
    void begin(int position) { mBusyCells.add(position); }
    void finish(int position) { mBusyCells.remove(position); }
    template <class Function>
    void later(double seconds, Function function)
    {
        if (seconds > 0)
            mJuggler->delayCall(Callback<>(this, function), seconds * timeUnit());
        else
            function();
    }
    void updateIdle(double seconds);
    void updateCounterGlint(double seconds);

    void select(int position);
    void release(int position);
    void addConnection(int from, int to);
    void hideConnections(int position); // that touch the cell
    void fadeNonValidBlocks();

    // Pops, by their place in the match, and changes.
    enum class Then { Finishes, GoesOn }; // a trap's chain bursts on
    void playPops(const Step& step);
    void pop(std::size_t place);
    void popTrapped(std::size_t place);
    void popEgg(std::size_t place);
    void popBadBlock(std::size_t place);
    void popWithABang(std::size_t place);
    void strikeNext(std::size_t place);
    void scoreAt(const Ref<GameSprite>& clip, double share, std::size_t place, Then then = Then::Finishes);
    void score(std::size_t place, Then then);
    void finishPop(int position);
    void showScore(const Pop& pop, int place);
    void reduceOil(int position);
    void playChanges(const Step& step);
    void showHit(const Change& change);
    void showMagic(const Change& change);
    void showSpider(const Change& change);
    bool chargeFlies() const;
    void chargePet();

    void playFalls(const std::vector<Fall>& falls);
    void startFall(const Fall& fall, int place);
    void playLeg(const Fall& fall, const Leg& leg, double delay, Callback<> onComplete);
    void leavePortal(Fall fall);
    void land(int position);
    double fallTimeUnit() const;
    static double fallSeconds(int rows, int cols);
    void showBadBlock(Block& block);
    void animateLevelStartFallingBlocks();

    double strike(Point from, int to, const BoltSeg::Textures& textures, int minDivisions = 3,
                  double timeUnit = Bolt::TIME_UNIT);
    double addLightningBoltFromPet(int position); // seconds until it strikes
    void updateShake(double seconds);
    Ref<Quad> addVeil(std::uint32_t color);
    void addOverlay(int position);
    void glowPortal(int position);
    void fadePortals();
    void animateOilSplash(int position);

    void showNoMoves();
    Ref<GameText> addText(const std::string& text, Point centre, int font, double size, std::uint32_t color = 0xFFFFFF,
                          bool onTop = false);
    void showBonusText(int position);
    void checkForCongratsText(int scoreIndex);
    void fadeMovesRemainingText(GameText* text);
    void animateAlphaPulse(Point where, int childIndex);
    Ref<GameSprite> showClip(std::vector<Ref<GameSprite>>& pool, std::size_t most, std::string_view prefix, double fps,
                             Container& parent, int childIndex);

    Board& mBoard;
    const Ref<Juggler> mJuggler;

    CellList mBusyCells;
    CellList mPath;         // that is shown
    std::vector<Pop> mPops; // of the match that goes
    double mScoreMultiplier = 1;
    int mSparks = 0;     // on their way to the pet
    double mArrived = 0; // of its charge, with those that are there

    KSFrameClip::Frames CONNECTION_TEXTURES, CONNECTION_PARTICLE_TEXTURES;
    BoltSeg::Textures BOLT_TEXTURES, BOLT_TEXTURES_PET;

    Ref<Container> mConnectionParent; // behind the blocks
    std::vector<Connection> mConnections;
    std::vector<Ref<GameSprite>> mOverlayAnims, mOilSplashes, mOilRemoveAnims, mAlphaPulseAnims;
    Ref<Bolt> mBolt;
    Ref<GameSprite> mSpiderOverlay;
    Ref<GameText> mPraise; // that is shown now
    Ref<Quad> mBoardDarken, mImgSkyOverlay;
    double mShakeCountdown = 0, mShakeDelay = 0; // seconds
    double mBlockFallAudioTimer = 0;             // until the next landing can be heard
    double mCounterGlintTimer = 1, mEggIdleTimer = 2;
};
