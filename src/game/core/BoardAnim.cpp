// The states of the blocks: what a change sets off, and what follows when its clip has ended.
#include "game/core/BoardAnim.h"

#include "configs/AudioConstants.h"
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/audio/AudioManager.h"
#include "framework/utils/KSUtils.h"
#include "game/core/BoardAnimConstants.h"

using B = BoardConstants;

namespace {

// Carries blocks from one animation state to the next and tells the board when the removals it
// waits for are over. A request enters through setBlockState; if the block accepts it without
// delay and gets a clip, startState adds the sounds, particles and score of the new state. The
// clip's end comes back to blockFinishedAnimating, which picks the state that follows. Delayed
// requests rest in the block until updateBlockDelays, run from update, starts them. The shared
// list is mRemoveAnimatingBlocks: cells leave it through doBlockFinishedRemoveAnimation, and the
// last one to go triggers the report. init has to come before update, which uses the particles
// made there.
constexpr double APPEAR_SECONDS = 0.15;

// Also when the rules have removed it already.
bool isClawOrBlocker(const Block& block)
{
    return block.mColor == B::COLOR_POLLUTION || block.mColor == B::COLOR_DESTROYABLE;
}

} // namespace

void BoardAnim::init()
{
    mBoardParticles = create<BoardParticles>(mBoard.mLayerEffects, mJuggler);
    // The particles decide when a charge is due; chargePet then asks the game whether it still
    // counts.
    mBoardParticles->onCharge = Callback<>(this, &BoardAnim::chargePet);
    const auto frames = [](std::string_view prefix) {
        return AssetManager::getTexturesFromAtlas(prefix, Ids::ATLAS_CORE_ID);
    };
    CONNECTION_TEXTURES = frames("connect_stream");
    CONNECTION_PARTICLE_TEXTURES = frames("connect_light");
    OVERLAY_EXPLOSION_TEXTURES = frames("bomb_power");
    OIL_SPLASH_TEXTURES = frames("oil_splash");
    COLOR_SWAP_TEXTURES = frames("pet4_power");
    ALPHA_PULSE_TEXTURES = frames("hex_bomb_overlay");
    OIL_REMOVE_TEXTURES = frames("oil_pop");
    // These frames are separate textures, picked by id in the order of the list. They are
    // appended, not assigned like the sets above, so init is meant to run once.
    for (const int image : BoardAnimConstants::EGG_CRACK_IDS)
        EGG_CRACK_TEXTURES.push_back(AssetManager::getTextureByID(image));
    setBoltTextures({});
}

BoardScreen BoardAnim::screen()
{
    // The two callbacks are the way back from the cells: one for a block whose clip has ended, one
    // for a trap that is done.
    return {&mPictures, mJuggler, mBoard.autoTesting(), Callback<Block*>(this, &BoardAnim::blockFinishedAnimating),
            Callback<int>(this, &BoardAnim::finishTrap)};
}

void BoardAnim::initCells()
{
    mConnectionParent = create<Container>();
    mConnectionParent->touchable = false;
    // Taking over the child index of block 0 pushes that block and what follows it one place up,
    // so the streams are drawn beneath them.
    cells().addChildAt(mConnectionParent, cells().childIndex(&block(0)));
    addPortalMasks();
    mBoardDarken = addVeil(0x000000);
    mImgSkyOverlay = addVeil(0xFFFFFF);
}

void BoardAnim::chargePet()
{
    if (game().canDoMatchParticle())
        game().incPetProgress(1);
}

void BoardAnim::play(int sound, double volume) { AudioManager::getInstance().playSound(sound, 0, 0, volume); }

void BoardAnim::update(double seconds)
{
    // Delayed states start before the idle twitches are dealt out, so a block that begins to pop
    // in this frame is no longer static when updateIdle looks at it.
    updateBlockDelays(seconds);
    updateIdle(seconds);
    updateShake(seconds);
    mBoardParticles->update(seconds);
    updateCounterGlint(seconds);
    updateGlowPortals();
}

bool BoardAnim::canChangeAnimState(const Block& block, int state)
{
    // Just two states are choosy, the score multiplier and the hex bomb; from the others a block
    // may go anywhere. A marked block accepts the pops, the power, the blitz pops and the end of
    // moves, but refuses for example STATE_PRESS or STATE_DROP and keeps its clip.
    if (block.mState != Block::STATE_SCORE_MULT && block.mState != Block::STATE_HEX_BOMB)
        return true;
    switch (state) {
    case Block::STATE_POP:
    case Block::STATE_POP_BOMB:
    case Block::STATE_POP_TRAPPED:
    case Block::STATE_NO_MOVES:
    case Block::STATE_POWER_ACTIVATE:
    case Block::STATE_POWER_ACTIVATE_SWAP:
    case Block::STATE_POP_BLITZ:
    case Block::STATE_POP_BLITZ_LIGHTNING:
        return true;
    // A hex bomb may be recoloured by the blitz, a score multiplier may not.
    case Block::STATE_BLITZ_COLOR_SWAP:
        return block.mState == Block::STATE_HEX_BOMB;
    default:
        return false;
    }
}

void BoardAnim::setBlockState(Block& block, int state, int color, double delay, bool matchParticle)
{
    // Kept before setAnimState changes mState, since the glow of a pressed block is taken away at
    // the end.
    const int before = block.mState;
    if (!canChangeAnimState(block, state))
        return doBlockFinishedRemoveAnimation(block.mPos); // nobody shall wait for it
    const auto clip = block.setAnimState(state, BoardAnimConstants::FPS, delay * timeUnit(), color);
    // With a delay nothing has begun yet, so neither effects nor removal are due.
    // updateBlockDelays calls here again with delay 0 when the time is up. matchParticle is not
    // carried along; it is worked out afresh then, and for STATE_POP alone.
    if (delay > 0)
        return;
    // Without a clip no end would ever be announced, so the cell leaves the waiting list at once.
    // Otherwise the board would wait for it forever.
    if (clip)
        startState(block, clip, matchParticle);
    else
        doBlockFinishedRemoveAnimation(block.mPos);
    if (before == Block::STATE_PRESS)
        block.hideGlow();
}

// Ties the score to a point within the clip, so that it appears while the block is still popping
// and not after the end.
void BoardAnim::scoreAt(const Ref<GameSprite>& clip, double share, Block& block, bool matchParticle)
{
    clip->addCallback(share, Callback<>(this, &BoardAnim::animateScoresForBlock, &block, matchParticle));
}

// Expects the block to be in its new state already and the clip to exist; setBlockState sees to
// both. It adds what goes with the state but does not choose the state that follows.
void BoardAnim::startState(Block& block, const Ref<GameSprite>& clip, bool matchParticle)
{
    const int position = block.mPos;
    const Point centre = centreOf(position);
    const bool isBlitz = mBoard.isBlitzMode();
    switch (block.mState) {
    case Block::STATE_PRESS:
        block.showGlow();
        break;
    case Block::STATE_RELEASE:
        if (BoardLogic::isCounterBlock(block))
            block.animateCounterTextField(false);
        break;
    case Block::STATE_POP:
        block.hideOilOverlayImg();
        // An egg and a bad block get no score here. The egg scores in blockFinishedAnimating when
        // its clip has ended, the bad block during the second clip, STATE_POST_POP_BAD_BLOCK.
        // Scoring them here too would count them twice.
        if (block.mColor == B::COLOR_EGG) {
            block.addEggCrackAnim(EGG_CRACK_TEXTURES);
            play(AudioConstants::CORE_BAD_REMOVE);
        } else if (!isClawOrBlocker(block)) {
            scoreAt(clip, B::BLOCK_TRIGGER_SCORE_PERC, block, matchParticle);
            if (isBlitz)
                mBoardParticles->addPopParticle(block.mColor, centre, true);
        }
        break;
    case Block::STATE_POP_BOMB:
        block.hideOilOverlayImg();
        addOverlay(position);
        scoreAt(clip, B::BLOCK_TRIGGER_SCORE_PERC, block, matchParticle);
        setBoardShake();
        if (!isBlitz)
            mBoardParticles->addPopParticle(block.mColor, centre, false);
        break;
    case Block::STATE_POST_POP_BAD_BLOCK:
        scoreAt(clip, B::BAD_BLOCK_TRIGGER_SCORE_ANIM_PERC, block, matchParticle);
        play(AudioConstants::CORE_BAD_REMOVE);
        if (block.mColor == B::COLOR_POLLUTION)
            mBoardParticles->addPopBadParticle(centre);
        else
            mBoardParticles->addPopDestructableParticle(centre);
        break;
    case Block::STATE_LEVEL_START_BAD_BLOCK:
        // animateLevelStartBadBlocks has hidden the block, so it is shown again, but fully
        // transparent, and the tween brings it in.
        block.unhide();
        block.alpha = 0;
        mJuggler->tween(&block, APPEAR_SECONDS * timeUnit(), {{"alpha", 1}}, "easeIn");
        mBoardParticles->addPuffParticle(centre);
        play(AudioConstants::CORE_BAD_BLOCK_APPEAR);
        break;
    case Block::STATE_POP_TRAPPED:
        block.addCounterPopAnim();
        block.hideOilOverlayImg();
        if (!isClawOrBlocker(block)) {
            scoreAt(clip, B::BLOCK_TRAPPED_TRIGGER_SCORE_PERC, block, matchParticle);
            if (isBlitz)
                mBoardParticles->addPopParticle(block.mColor, centre, true);
        }
        break;
    case Block::STATE_SWAP_COLOR:
        block.hidePowerOverlay();
        block.addColorSwapAnim(block.mColor, COLOR_SWAP_TEXTURES);
        break;
    case Block::STATE_NO_MOVES:
        block.addColorSwapAnim(block.mColor, COLOR_SWAP_TEXTURES);
        // The board is told as the state begins, not when the clip ends.
        mBoard.doBlockFinishedNoMoves(position);
        break;
    case Block::STATE_POWER_ACTIVATE:
    case Block::STATE_POWER_ACTIVATE_SWAP: // the rest comes when the bolt arrives
        // The flight time of the bolt becomes the delay of the real state. If it needs 0.4
        // seconds, the pop or the colour swap is queued now and updateBlockDelays starts it about
        // 0.4 seconds later, through setBlockState and so with all its effects.
        block.setAnimState(block.mState == Block::STATE_POWER_ACTIVATE ? Block::STATE_POP_BOMB
                                                                       : Block::STATE_SWAP_COLOR,
                           BoardAnimConstants::FPS, addLightningBoltFromPet(position) * timeUnit(), block.mColor);
        break;
    case Block::STATE_SCORE_MULT:
        // The flag outlasts the state: animateSelected reads it later to show the bonus text.
        block.mScoreMult = true;
        break;
    case Block::STATE_HEX_BOMB:
        // The time until the strike is not used here; the clip of the bomb runs from the start,
        // beside the bolt.
        addLightningBoltFromPet(position);
        block.mHexBomb = true;
        break;
    case Block::STATE_BLITZ_COLOR_SWAP:
        block.addColorSwapAnim(block.mColor, COLOR_SWAP_TEXTURES);
        break;
    case Block::STATE_BLITZ_HIGHLIGHT:
        block.showPowerOverlay(false, B::BLITZ_OVERLAY_FPS);
        break;
    case Block::STATE_POP_BLITZ:
        addOverlay(position);
        scoreAt(clip, B::BLOCK_TRIGGER_SCORE_PERC, block, matchParticle);
        mBoardParticles->addPopParticle(block.mColor, centre, true);
        break;
    case Block::STATE_POP_BLITZ_LIGHTNING: {
        block.hideOilOverlayImg();
        block.hideCounter();
        scoreAt(clip, B::BLOCK_TRIGGER_SCORE_PERC, block, matchParticle);
        addOverlay(position);
        // The bolt jumps along the list in its order. With 12, 7, 30 in the list, cell 7 has index
        // 1, so next is 2 and the bolt goes to 30. For 30 next is 3, the size, and the chain ends.
        // A cell that is not listed gives 0 and no bolt.
        const int next = mRemoveAnimatingBlocks.indexOf(position) + 1;
        if (next > 0 && next < mRemoveAnimatingBlocks.size())
            doPopLightningBlitz(position, mRemoveAnimatingBlocks[next]);
        break;
    }
    default:
        break;
    }
}

void BoardAnim::blockFinishedAnimating(Block* finished)
{
    Block& block = *finished;
    // Read before the follow-up state is set, because setBlockState overwrites mState and the
    // switch below must judge the state whose clip has just ended.
    const int state = block.mState, follows = Block::getStateGoto(state);
    if (follows == Block::GOTO_STATE_INVISIBLE)
        block.hide();
    else if (follows != Block::GOTO_STATE_NONE)
        setBlockState(block, follows, block.mColor);

    switch (state) {
    case Block::STATE_POP:
        if (isClawOrBlocker(block)) {
            // A bad block needs a second clip, which brings its score, sound and particles. unhide
            // has to come after the follow-up above, which may just have hidden the block.
            setBlockState(block, Block::STATE_POST_POP_BAD_BLOCK, block.mColor, 0, game().canDoMatchParticle());
            block.unhide();
            block.mRemove = true;
        } else if (block.mColor == B::COLOR_EGG) {
            mBoardParticles->addEggShell(centreOf(block.mPos));
            animateScoresForBlock(&block, true);
        }
        break;
    case Block::STATE_LEVEL_START_BAD_BLOCK:
        mBoard.checkAllBadBlocksFinishedStartAnimation();
        break;
    case Block::STATE_SWAP_COLOR:
        // A recoloured block has no score callback that could end the wait, so the end of its clip
        // does.
        doBlockFinishedRemoveAnimation(block.mPos);
        break;
    default:
        break;
    }
}

void BoardAnim::finishTrap(int position)
{
    // If the block has gone on to another state in the meantime, the call is out of date and must
    // not take the cell off the list.
    if (block(position).mState == Block::STATE_POP_TRAPPED)
        doBlockFinishedRemoveAnimation(position);
}

void BoardAnim::doBlockFinishedRemoveAnimation(int position)
{
    // Several routes lead here for the same cell: a refused state, a missing clip, a trap, a
    // colour swap. The first one counts; later ones find the cell gone, so its oil is not reduced
    // twice and the board gets no second report.
    if (!mRemoveAnimatingBlocks.contains(position))
        return;
    reduceOil(position);
    mRemoveAnimatingBlocks.remove(position);
    // While the list is being filled it may run empty too early: if the first cell has no clip, it
    // leaves before the second has been added. mHoldsReports keeps the board from going on at that
    // moment.
    if (mRemoveAnimatingBlocks.empty() && !mHoldsReports)
        mBoard.doBlocksFinishedRemoveAnimations();
}

void BoardAnim::updateBlockDelays(double seconds)
{
    const bool matchParticle = game().canDoMatchParticle();
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position) {
        Block& block = this->block(position);
        if (block.mNextState != Block::GOTO_STATE_NONE && (block.mNextStateDelay -= seconds) <= 0) {
            // Cleared before the state is set, not after. Starting STATE_POWER_ACTIVATE queues the
            // next state in the same field, and clearing it later would lose the pop.
            const int state = std::exchange(block.mNextState, Block::GOTO_STATE_NONE);
            setBlockState(block, state, block.mNextStateColor, 0, matchParticle && state == Block::STATE_POP);
        }
        Oil& oil = cells().oil(position);
        // The countdown runs for active oil with time left. At zero the first test on the delay
        // fails from then on, so the highlight comes once.
        if (oil.isActive() && oil.mHighlightDelay > 0 && (oil.mHighlightDelay -= seconds) <= 0) {
            oil.mHighlightDelay = 0;
            oil.highlight();
        }
    }
}

void BoardAnim::applyPendingStates()
{
    // Whatever is left of the delays is dropped and the waiting states begin now, without match
    // particles. The field is emptied first for the same reason as in updateBlockDelays.
    for (const Ref<Block>& block : cells().mBlocks)
        if (const int state = std::exchange(block->mNextState, Block::GOTO_STATE_NONE); state != Block::GOTO_STATE_NONE)
            setBlockState(*block, state, block->mNextStateColor);
}

// Now and then a berry twitches, and an egg.
void BoardAnim::updateIdle(double seconds)
{
    if (!mBoard.canAcceptMatches() || game().mEditor.isEditorMode() || !game().mBoardLogic.mMatches.empty())
        return;
    // The chance is one in a hundred per call, not per second. One cell is drawn, and if its block
    // is not a resting standard one, nothing happens until the next lucky call.
    if (KSUtils::randInt(100) == 0)
        if (Block& block = this->block(KSUtils::randInt(BoardLogic::NUM_BLOCKS));
            BoardLogic::isStandardBlock(block) && !block.mRemove && block.mState == Block::STATE_STATIC)
            setBlockState(block, Block::STATE_IDLE, block.mColor);

    // The timer counts only after an egg has been generated and while the board accepts matches
    // with no path begun; otherwise it stands still.
    if (game().mBoardLogic.mEggsGenerated == 0 || (mEggIdleTimer -= seconds) > 0)
        return;
    std::vector<Block*> eggs;
    for (const Ref<Block>& block : cells().mBlocks)
        if (block->mColor == B::COLOR_EGG && !block->mRemove && block->mState == Block::STATE_STATIC)
            eggs.push_back(block.get());
    if (!eggs.empty())
        setBlockState(*eggs[static_cast<std::size_t>(KSUtils::randInt(static_cast<int>(eggs.size())))],
                      Block::STATE_IDLE, B::COLOR_EGG);
    // Set anew even if no egg was at rest, so the next look comes after a full pause.
    mEggIdleTimer = KSUtils::randRangeNumber(BoardAnimConstants::EGG_MIN_SECS, BoardAnimConstants::EGG_MAX_SECS);
}

void BoardAnim::updateCounterGlint(double seconds)
{
    if (!mBoard.canAcceptMatches() || game().mEditor.isEditorMode() || (mCounterGlintTimer -= seconds) > 0)
        return;
    std::vector<Ref<GameSprite>> glints;
    for (const Ref<Block>& block : cells().mBlocks)
        if (BoardLogic::isCounterBlock(*block) && block->counterAnim() && !block->counterAnim()->isPlaying())
            glints.push_back(block->counterAnim());
    // Here the timer stays expired, unlike that of the eggs, so the search is repeated on the next
    // call until a counter can glint.
    if (glints.empty())
        return;
    const auto& glint = glints[static_cast<std::size_t>(KSUtils::randInt(static_cast<int>(glints.size())))];
    glint->stop();
    glint->play();
    mCounterGlintTimer =
        KSUtils::randRangeNumber(BoardAnimConstants::COUNTER_MIN_SECS, BoardAnimConstants::COUNTER_MAX_SECS);
}

void BoardAnim::onDispose()
{
    mBoardParticles->dispose();
    // Emptied directly and not cell by cell, so no report goes to the board, and a clip that ends
    // late finds its cell gone.
    mRemoveAnimatingBlocks.clear();
}
