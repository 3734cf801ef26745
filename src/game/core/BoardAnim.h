// All that moves, shines and sounds on the board. Board tells it what happens; it tells the board when the animations
// that the game waits for have ended. See the files BoardAnim*.cpp, one for each group below.
#pragma once

#include "game/core/AssetPictures.h"
#include "game/core/Board.h"
#include "game/effects/BoardParticles.h"
#include "game/effects/Bolt.h"

class BoardAnim : public Object {
public:
    explicit BoardAnim(Board& board) : mBoard(board), mJuggler(board.mJuggler) {}
    void init() override;
    BoardScreen screen(); // for the cells; the rest works once they are there
    void initCells();
    void cachePetPos();

    void update(double seconds);

    // Blocks. A block may refuse a state: marks go on shining while it is pressed or falls.
    void setBlockState(Block& block, int state, int color, double delay = 0, bool matchParticle = false);
    void applyPendingStates();       // before the cells' contents move
    CellList mRemoveAnimatingBlocks; // that still pop, the first first; when the last has gone, the board hears of it
    void addRemoveAnimatingBlocks(const CellList& cells) { mRemoveAnimatingBlocks.add(cells); }
    bool mHoldsReports = false; // the list is still being made

    // The path.
    void addConnection(int from, int to);
    void removeConnections(int from, int to);
    void removeConnectionAny(int position); // the first that touches the cell
    void removeAllConnections();
    void animateSelected(Block& block);
    void releaseBlock(Block& block);
    void recheckAllHexBombHighlights(const CellList& cells); // these have one, the others don't
    void fadeNonValidBlocks(const Block& block);             // those of other colours
    void unfadeNonValidBlocks();
    void resetFadedBlocks(); // and releases the path
    void highlightBlocksForPower();
    void removeHighlightBlocksForPower();
    void animateCounterMatchedBlocks(const CellList& matches, const CellList& byPower, const CellList& byBombs,
                                     bool increaseSize);
    void animateCounterVal(Block& block, int value, bool increaseSize);
    void resetCountersOnBlocks();
    void removeRemainingCounterBlocksFromMatchAnims(const CellList& cells);

    // Pops.
    void doPopAnimations(const CellList& matches, const CellList& counterBlocksToRemove, bool matchParticle);
    void doPopLightningBlitz(int from, int to); // from -1: from the turns left
    void doSwapColorAnimations(const CellList& cells, int color, double delay);
    void doScoreMultAnimations(const CellList& cells);
    void doHexBombAnimations(const CellList& cells);

    // Falls.
    void animateFallingBlocks();
    void animateFallingBlock(Block& block); // the next leg
    int animateLevelStartBadBlocks();       // so many
    void animateLevelStartFallingBlocks();

    // Effects.
    void setBoltTextures(const std::string& color);
    double addLightningBoltFromPet(int position); // seconds until it strikes
    void setBoardShake(double delay = 0);
    void doSkyFlash(double seconds, double startAlpha);
    void doBoardDarken(double seconds, double startAlpha, double endAlpha, Callback<> onComplete = {});
    void doBoardUnDarken();
    void doPowerGridAnimations(bool play);
    void animateOilSplash(int position);
    void highlightOils();
    void showSpider(int from, int to);
    enum class Glow { Off, Rises, Fades };
    void fadePortals();

    // Texts.
    void showNoMoves(double timeUnit);
    void doMovesRemainingText(int turnsRemaining);
    void showLevelLose(Callback<> onComplete);
    void doBlitzShakeAndFlash(int fireworks, int explosions);
    void doSmallExplosion(Point where, int numParticles = 40);
    Ref<GameText> addText(const std::string& text, Point centre, int font, double size, std::uint32_t color = 0xFFFFFF,
                          bool onTop = false);

    Ref<BoardParticles> mBoardParticles;

protected:
    void onDispose() override;

private:
    struct Connection {
        Ref<Container> sprite; // hidden while it is free
        int from = -1, to = -1;
    };
    struct PortalLook {
        Portal* portal;
        Ref<GameSprite> glow, mask;
        Ref<ParticleSystem> particles;
        Glow state = Glow::Off;
    };

    BoardGame& game() const { return *mBoard.mGame; }
    BoardCells& cells() const { return *game().mCells; }
    Block& block(int position) const { return cells().block(position); }
    Point centreOf(int position) const { return cells().getBlockInitCenterPosition(position); }
    double timeUnit() const { return mBoard.autoTesting() ? BoardConstants::AUTO_TEST_TIME_MOD : 1; }
    static void play(int sound, double volume = 1);

    static bool canChangeAnimState(const Block& block, int state);
    void startState(Block& block, const Ref<GameSprite>& clip, bool matchParticle);
    void scoreAt(const Ref<GameSprite>& clip, double share, Block& block, bool matchParticle);
    void animateScoresForBlock(Block* block, bool matchParticle);
    void showScore(const Block& block, double multiplier);
    void reduceOil(int position);
    void chargePet();
    void blockFinishedAnimating(Block* block);
    void finishTrap(int position);
    void doBlockFinishedRemoveAnimation(int position);
    void updateBlockDelays(double seconds);
    void updateIdle(double seconds);
    void updateCounterGlint(double seconds);

    void hideConnection(Connection& connection);
    void showBonusText(const Block& block);

    double getFallTime(int from, int to, bool fromAbove) const;
    double getFallDelay(const Block& block) const;
    void startFall(Block& block, bool isFirstLeg);
    Point standingPlace(const Block& block, int position) const;

    double strike(Point from, int to, const BoltSeg::Textures& textures, int minDivisions = 3,
                  double timeUnit = Bolt::TIME_UNIT);
    void updateShake(double seconds);
    Ref<Quad> addVeil(std::uint32_t color);
    void addOverlay(int position);
    void addPortalMasks();
    void glowPortal(int position);
    void updateGlowPortals();
    void animateOilRemove(int position);
    void finishSpider(int target);
    void checkForCongratsText(int scoreIndex, Point where);
    void fadeMovesRemainingText(GameText* text);
    void animateAlphaPulse(Point where, int childIndex);
    Ref<GameSprite> showClip(std::vector<Ref<GameSprite>>& pool, std::size_t most, const KSFrameClip::Frames& frames,
                             double fps, Container& parent, int childIndex);

    Board& mBoard;
    const Ref<Juggler> mJuggler;
    const AssetPictures mPictures;

    KSFrameClip::Frames CONNECTION_TEXTURES, CONNECTION_PARTICLE_TEXTURES, OVERLAY_EXPLOSION_TEXTURES,
        OIL_SPLASH_TEXTURES, COLOR_SWAP_TEXTURES, ALPHA_PULSE_TEXTURES, OIL_REMOVE_TEXTURES, EGG_CRACK_TEXTURES;
    BoltSeg::Textures BOLT_TEXTURES, BOLT_TEXTURES_PET;

    Ref<Container> mConnectionParent; // behind the blocks
    std::vector<Connection> mConnections;
    std::vector<Ref<GameSprite>> mOverlayAnims, mOilSplashes, mOilRemoveAnims, mAlphaPulseAnims;
    std::vector<PortalLook> mPortalLooks;
    Ref<Bolt> mBolt;
    Ref<GameSprite> mSpiderOverlay;
    Ref<Quad> mBoardDarken, mImgSkyOverlay;
    double mShakeCountdown = 0, mShakeDelay = 0; // seconds
    double mCounterGlintTimer = 1, mEggIdleTimer = 2;
};
