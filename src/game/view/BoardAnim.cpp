// What the board shows by itself, and the steps of the game that it plays.
#include "game/view/BoardAnim.h"

#include "configs/Config.h"
#include "framework/audio/AudioManager.h"
#include "framework/utils/KSUtils.h"
#include "game/view/BoardAnimConstants.h"

using B = BoardConstants;

void BoardAnim::init()
{
    mBoardParticles = create<BoardParticles>(mBoard.mLayerEffects, mJuggler);
    // Closes the loop of the charge: the particles report back, and chargePet() counts the spark
    // as arrived.
    mBoardParticles->onCharge = Callback<>(this, &BoardAnim::chargePet);
    CONNECTION_TEXTURES = BoardScreen::frames("connect_stream");
    CONNECTION_PARTICLE_TEXTURES = BoardScreen::frames("connect_light");
    setBoltTextures({});

    mConnectionParent = create<Container>();
    mConnectionParent->touchable = false;
    // Inserted at the index of block 0, which moves that block and those after it up, so the
    // stream is drawn behind them.
    cells().addChildAt(mConnectionParent, cells().childIndex(&block(0)));
    mBoardDarken = addVeil(0x000000);
    mImgSkyOverlay = addVeil(0xFFFFFF);
    fitWindow();
}

void BoardAnim::play(int sound, double volume) { AudioManager::getInstance().playSound(sound, 0, 0, volume); }

void BoardAnim::update(double seconds)
{
    mBlockFallAudioTimer = std::max(0.0, mBlockFallAudioTimer - seconds);
    updateShake(seconds);
    mBoardParticles->update(seconds);
    // Without sparks on their way, mArrived follows the rules, so the next sparks add to the right
    // value. At 0.5 with 20 blocks to fill, 4 sparks raise it by 0.05 each to 0.7.
    if (!isChargeFlying())
        mArrived = getPetProgress();
    for (const Ref<Portal>& portal : cells().mPortals)
        portal->update();
    if (!mBoard.canAcceptMatches() || mBoard.isEdited())
        return;
    if (mPath.empty())
        updateIdle(seconds);
    updateCounterGlint(seconds);
}

// Whatever has to finish before the next step must be in mBusyCells when this returns; otherwise
// Board::goOn() finds the board idle and plays the next step on top.
void BoardAnim::play(const Step& step)
{
    playChanges(step);
    playPops(step);
    playFalls(step.falls);
}

// Now and then a berry twitches, and an egg.
void BoardAnim::updateIdle(double seconds)
{
    // One chance in 100 per frame, so the pace depends on the frame rate: at 60 frames a second a
    // cell is picked about every 1.7 seconds, and it twitches only if it holds a resting standard
    // berry.
    if (KSUtils::randInt(100) == 0)
        if (Block& block = this->block(KSUtils::randInt(BoardLogic::NUM_BLOCKS));
            block.mCell.isStandardBlock() && block.getState() == Block::STATE_STATIC)
            block.setAnimState(Block::STATE_IDLE);

    if ((mEggIdleTimer -= seconds) > 0)
        return;
    std::vector<Block*> eggs;
    for (const Ref<Block>& block : cells().mBlocks)
        if (block->mCell.mColor == B::COLOR_EGG && block->getState() == Block::STATE_STATIC)
            eggs.push_back(block.get());
    if (!eggs.empty())
        eggs[static_cast<std::size_t>(KSUtils::randInt(static_cast<int>(eggs.size())))]->setAnimState(
            Block::STATE_IDLE);
    // Restarted even when no egg was found, so the cells aren't searched again on each frame.
    mEggIdleTimer = KSUtils::randRangeNumber(BoardAnimConstants::EGG_MIN_SECS, BoardAnimConstants::EGG_MAX_SECS);
}

void BoardAnim::updateCounterGlint(double seconds)
{
    if ((mCounterGlintTimer -= seconds) > 0)
        return;
    std::vector<Ref<GameSprite>> glints;
    for (const Ref<Block>& block : cells().mBlocks)
        if (block->mCell.isCounterBlock() && block->counterAnim() && !block->counterAnim()->isPlaying())
            glints.push_back(block->counterAnim());
    // Unlike the egg timer, this one stays expired, and a counter that becomes free glints on the
    // next frame.
    if (glints.empty())
        return;
    const auto& glint = glints[static_cast<std::size_t>(KSUtils::randInt(static_cast<int>(glints.size())))];
    glint->stop();
    glint->play();
    mCounterGlintTimer =
        KSUtils::randRangeNumber(BoardAnimConstants::COUNTER_MIN_SECS, BoardAnimConstants::COUNTER_MAX_SECS);
}

// When this is false no spark has to be waited for, and getPetProgress() gives the rules' value
// directly.
bool BoardAnim::chargeFlies() const { return mBoard.mHud && timeUnit() == 1 && !Config::NO_PARTICLES; }

void BoardAnim::chargePet()
{
    // finishCharge() may have set the count to 0 while sparks were still in the air; their late
    // arrival must not make it negative. The divisor is at least 1, as without a pet the number of
    // blocks can be 0.
    mSparks = std::max(mSparks - 1, 0);
    mArrived += 1.0 / std::max(game().mPowerController.mBlocksToActivatePet, 1);
}

// More sparks may fly than the pet still needs: it fills up with the first ones.
double BoardAnim::getPetProgress() const
{
    const double progress = game().mPowerController.getPetProgress();
    // The cap matters with surplus sparks: from 0.95, three sparks of 0.05 would reach 1.1, but a
    // full pet stays at 1.
    return isChargeFlying() ? std::min(mArrived, progress) : progress;
}

void BoardAnim::onDispose()
{
    if (mBoardParticles)
        mBoardParticles->dispose();
    mBusyCells.clear();
}
