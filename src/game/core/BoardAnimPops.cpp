// How the cells of a match go, one after the other, and what each of them leaves: points, a sound, a spark of charge.
#include "configs/AudioConstants.h"
#include "configs/Config.h"
#include "configs/FontConstants.h"
#include "game/core/BoardAnim.h"

using B = BoardConstants;

void BoardAnim::doPopAnimations(const CellList& matches, const CellList& counterBlocksToRemove, bool matchParticle)
{
    // The position of a cell in matches sets its delay, so the order of that list is the order of
    // the pops. A cell that stands in several of the removal lists takes the first branch that
    // fits: trapped before power, power before bomb.
    const BoardLogic& logic = game().mBoardLogic;
    int firstOfPower = -1;
    for (int i = 0; i < matches.size(); ++i) {
        const int position = matches[i];
        Block& block = this->block(position);
        const double delay = i * B::BLOCK_POP_DELAY;
        if (counterBlocksToRemove.contains(position)) {
            setBlockState(block, Block::STATE_POP_TRAPPED, block.mColor, delay, matchParticle);
        } else if (logic.mMatchesPowerRemove.contains(position)) {
            // Power cells wait longer the further they stand behind the first of them. If the
            // first is at index 3, the cell at index 5 waits 5 steps of BLOCK_POP_DELAY and 2 of
            // BLOCK_POP_POWER_DELAY.
            if (firstOfPower < 0)
                firstOfPower = i;
            setBlockState(block, Block::STATE_POWER_ACTIVATE, block.mColor,
                          delay + (i - firstOfPower) * B::BLOCK_POP_POWER_DELAY, matchParticle);
        } else if (logic.mMatchesBombRemove.contains(position)) {
            setBlockState(block, Block::STATE_POP_BOMB, block.mColor, delay);
        } else {
            setBlockState(block, Block::STATE_POP, block.mColor, delay, matchParticle);
        }
    }
}

// A negative from means that no cell sends the bolt: it then starts from the middle of the moves
// display, or from (320, 0) without a HUD, and shakes the board. In both cases the hit block gets
// the seconds that strike() returns as its delay.
void BoardAnim::doPopLightningBlitz(int from, int to)
{
    double seconds = 0;
    if (from < 0) {
        const Rectangle moves = mBoard.mHud ? mBoard.mHud->getMovesBounds() : Rectangle{320, 0, 0, 0};
        seconds = strike({moves.x + moves.width / 2, moves.y + moves.height / 2}, to, BOLT_TEXTURES);
        setBoardShake(seconds);
    } else {
        seconds = strike(centreOf(from), to, BOLT_TEXTURES, 1, 0.05);
    }
    setBlockState(block(to), Block::STATE_POP_BLITZ_LIGHTNING, block(to).mColor, seconds);
}

// The colour handed on is the new one, where the other pop methods here pass the block's own.
void BoardAnim::doSwapColorAnimations(const CellList& positions, int color, double delay)
{
    for (int i = 0; i < positions.size(); ++i)
        setBlockState(block(positions[i]), Block::STATE_POWER_ACTIVATE_SWAP, color, delay + i * B::BLOCK_POP_DELAY);
}

void BoardAnim::doScoreMultAnimations(const CellList& positions)
{
    // No step by index here: the delay of each block is what its own bolt returns.
    for (const int position : positions)
        setBlockState(block(position), Block::STATE_SCORE_MULT, block(position).mColor,
                      addLightningBoltFromPet(position));
}

void BoardAnim::doHexBombAnimations(const CellList& positions)
{
    for (int i = 0; i < positions.size(); ++i)
        setBlockState(block(positions[i]), Block::STATE_HEX_BOMB, block(positions[i]).mColor, i * B::BLOCK_POP_DELAY);
}

void BoardAnim::animateScoresForBlock(Block* popped, bool matchParticle)
{
    Block& block = *popped;
    const int position = block.mPos;
    const Point centre = centreOf(position);
    const bool isEgg = block.mColor == B::COLOR_EGG;
    // The multiplier comes from the whole match list of the logic, not from this block, so that
    // list must still be filled when a block pops.
    const double multiplier = game().mBoardLogic.getScoreMultiplier(game().mBoardLogic.mMatches);

    showScore(block, multiplier);
    // Pops past the eighth of a match repeat the last sound: an index of 12 is clamped to 7.
    if (BoardLogic::isStandardBlock(block))
        play(AudioConstants::CORE_POPS[static_cast<std::size_t>(std::clamp(block.mScoreIndex, 0, 7))], 0.3);
    // Only eggs add to the score here. The other cells were handed to the score logic as one match
    // in BoardGame::doMatch().
    if (isEgg)
        game().mScoreLogic.incScore(game().getEggScore());
    // The else belongs to the outer if. An egg whose charge does not fly is credited at once with
    // the same NUM_EGG_PARTICLES that would have flown; an ordinary block gets no charge on that
    // path.
    if (matchParticle && mBoard.chargeFlies())
        for (int i = 0; i < (isEgg ? B::NUM_EGG_PARTICLES : 1); ++i)
            mBoardParticles->addMatchParticle(centre, i * B::PARTICLE_EGG_DELAY);
    else if (isEgg && game().canDoMatchParticle())
        game().incPetProgress(B::NUM_EGG_PARTICLES);

    removeConnectionAny(position);
    block.hidePowerOverlay();
    block.hideHexBombHighlight();
    reduceOil(position);
    if (multiplier > B::SCORE_MULTIPLIER)
        mBoardParticles->addPopParticle(block.mColor, centre, true);
    if (block.mState == Block::STATE_POP_TRAPPED)
        mBoardParticles->addPopTrappedParticle(centre); // its chain bursts on
    else
        doBlockFinishedRemoveAnimation(position);
}

void BoardAnim::showScore(const Block& block, double multiplier)
{
    const bool isBlitz = mBoard.isBlitzMode();
    // Outside the bonus run, later blocks show more: index 2 gives 3 times SCORE_PER_BLOCK before
    // the multiplier. This is only the number drawn; the score is not changed here.
    const double points = block.mColor == B::COLOR_EGG ? B::SCORE_PER_EGG
        : isBlitz                                      ? B::BLITZ_SCORE_PER_BLOCK
                                                       : (block.mScoreIndex + 1) * static_cast<int>(B::SCORE_PER_BLOCK);
    const int score = static_cast<int>(points * multiplier);
    // The text grows by whole steps of score up to a maximum. The extra step of the bonus run is
    // added after that limit and may exceed it.
    const double steps = std::trunc(score / B::BLOCK_SCORE_SCALE_INC_PER_SCORE);
    const double scale = std::min(B::BLOCK_SCORE_SCALE + steps * B::BLOCK_SCORE_SCALE_INC, B::BLOCK_SCORE_SCALE_MAX)
        + (isBlitz ? B::BLOCK_SCORE_SCALE_INC : 0);
    const Point centre = centreOf(block.mPos);
    const auto text = addText(std::to_string(score), centre, FontConstants::FONT_SCORE_ID, B::SCORE_FONT_SIZE,
                              isBlitz ? B::blockColorVal(block.mColor) : 0xFFFFFF);
    const double height = text->height(), unit = B::BLOCK_SCORE_TIME_UNIT;
    // Were a cell 100 wide and the text 170, room would be 0.5, and a larger scale would be cut to
    // that.
    const double room = 0.85 * B::HEX_W / text->textBounds().width; // beside the neighbours' points
    text->animateBasic(Animator::ANIMATE_SCALE_CENTERED, unit, -1, -1, std::min(scale, room), 0, "easeOutBack");
    text->animateBasic(Animator::ANIMATE_FADE, 2 * unit, -1, -1, 0, 2 * unit, "easeOut");
    checkForCongratsText(block.mScoreIndex, {centre.x, centre.y - height * scale - 20});
}

void BoardAnim::reduceOil(int position)
{
    // The call must stand first, since it sets the state that the second test reads. Oil that
    // still has a layer left is reduced without the removal animation.
    if (game().reduceOil(position) && cells().oil(position).mState == Oil::STATE_REMOVED)
        animateOilRemove(position);
}
