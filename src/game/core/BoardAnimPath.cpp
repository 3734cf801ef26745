// What the player sees of the path that he draws: pressed berries, the stream that joins them, and what the match would
// do to the cells around it.
#include "configs/Config.h"
#include "configs/FontConstants.h"
#include "game/core/BoardAnim.h"

using B = BoardConstants;

namespace {

// Shows the path while it is drawn: streams between the cells, pressed and faded blocks, and a
// preview of what the match would do to counters and neighbours. The streams come from a pool of
// sprites that are hidden and used again. The rest works on the blocks and reads the match lists
// of the board logic, so those have to be up to date before a highlight or counter method is
// called. Previews leave mCounterVal alone, which is why they can be taken back at any time.
constexpr double STREAM_FPS = 10, LIGHT_FPS = 15;
constexpr double LIGHT_SCALE = 0.5;

} // namespace

void BoardAnim::addConnection(int from, int to)
{
    // An invisible sprite is a free one. A new one is built when all are in use, so the pool grows
    // to the largest number of streams shown at once.
    auto free = std::ranges::find_if(mConnections, [](const Connection& each) { return !each.sprite->visible; });
    if (free == mConnections.end()) {
        // insert may move the vector's storage, so the iterator is taken anew from its result.
        free = mConnections.insert(free, {mConnectionParent->addChild(create<Container>())});
        Container& sprite = *free->sprite;
        const auto addClip = [&](const KSFrameClip::Frames& frames, double fps) {
            const auto clip =
                sprite.addChild(create<GameSprite>(frames, fps, Listener(), KSFrameClip::ANIM_STATE_LOOP));
            mJuggler->add(clip);
            return clip;
        };
        const auto stream = addClip(CONNECTION_TEXTURES, STREAM_FPS);
        if (!Config::NO_PARTICLES) {
            const auto light = addClip(CONNECTION_PARTICLE_TEXTURES, LIGHT_FPS);
            light->setScale(LIGHT_SCALE);
            // The light is centred along the stream and the stream across the height of both.
            // Without particles the stream is alone and needs no shift.
            light->x = (sprite.width() - light->width()) / 2;
            stream->y = (sprite.height() - stream->height()) / 2;
        }
        // Only the vertical pivot is moved, so the sprite turns about the middle of its left end,
        // which is placed on the centre of the first cell.
        sprite.pivotY = sprite.height() / 2;
    }
    free->from = from;
    free->to = to;
    const Point start = centreOf(from), way = centreOf(to) - start;
    free->sprite->visible = true;
    // A way of 50, 0 gives angle 0; a way of 0, 50 gives a quarter turn, which points down the
    // board.
    free->sprite->rotation = std::atan2(way.y, way.x);
    free->sprite->setPosition(start.x, start.y);
}

void BoardAnim::hideConnection(Connection& connection)
{
    connection.sprite->visible = false;
    connection.from = connection.to = -1;
}

void BoardAnim::removeConnections(int from, int to)
{
    // The direction matters: a stream from 3 to 4 is not found as 4 to 3.
    for (Connection& each : mConnections)
        if (each.from == from && each.to == to)
            return hideConnection(each);
}

void BoardAnim::removeConnectionAny(int position)
{
    // The order is that of the pool, not of the path. A cell in the middle of the path touches two
    // streams, and one call hides one of them.
    for (Connection& each : mConnections)
        if (each.from == position || each.to == position)
            return hideConnection(each);
}

void BoardAnim::removeAllConnections()
{
    for (Connection& each : mConnections)
        hideConnection(each);
}

void BoardAnim::animateSelected(Block& block)
{
    // A fade or another tween may still be running. It is dropped, and scale, alpha and place are
    // set outright, since the block would otherwise stay where the tween left it.
    mJuggler->removeTweens(&block);
    block.setScale(1);
    block.alpha = 1;
    cells().setBlockPosition(block);
    setBlockState(block, Block::STATE_PRESS, block.mColor);
    if (block.mScoreMult)
        showBonusText(block);
    if (block.mHexBomb) {
        // Asks for the surroundings of this one bomb, so other bombs on the path keep the
        // highlights they have.
        CellList bombs{block.mPos}, around;
        game().mBoardLogic.getHexBombSurroundingBlocks(bombs, around, game().mBoardLogic.mMatches);
        for (const int position : around)
            this->block(position).showHexBombHighlight();
    }
}

void BoardAnim::releaseBlock(Block& block)
{
    // Scale is put right here but alpha is not; a faded block is brought back by
    // unfadeNonValidBlocks.
    mJuggler->removeTweens(&block);
    block.setScale(1);
    setBlockState(block, Block::STATE_RELEASE, block.mColor);
}

void BoardAnim::showBonusText(const Block& block)
{
    const double multiplier = game().mBoardLogic.getScoreMultiplier(game().mBoardLogic.mMatches);
    // The text grows with the bonus: a multiplier of 3 gives a scale of 3.05. The number shown is
    // cut to a whole one, so 2.5 reads as X2.
    const double scale = 2 + 0.35 * multiplier;
    const auto text = addText("BONUS X" + std::to_string(static_cast<int>(multiplier)),
                              centreOf(block.mPos) - Point{0, static_cast<double>(B::HEX_H)},
                              FontConstants::FONT_SCORE_ID, B::SCORE_FONT_SIZE);
    // Its place is settled for the final size, before it begins to grow.
    text->ensureOnScreenWithScale(scale, scale);
    const double unit = B::BLOCK_SCORE_TIME_UNIT;
    text->animateBasic(Animator::ANIMATE_SCALE_CENTERED, unit, -1, -1, scale, 0, "easeOutBack");
    text->animateBasic(Animator::ANIMATE_FADE, 3 * unit, -1, -1, 0, 2 * unit, "easeOut");
}

void BoardAnim::recheckAllHexBombHighlights(const CellList& positions)
{
    for (const Ref<Block>& block : cells().mBlocks)
        if (positions.contains(block->mPos))
            block->showHexBombHighlight();
        else
            block->hideHexBombHighlight();
}

void BoardAnim::fadeNonValidBlocks(const Block& block)
{
    // unfadeNonValidBlocks asks the same switch, so what is faded here is also brought back there.
    if (!Config::CORE_FADE_BLOCKS)
        return;
    for (const Ref<Block>& other : cells().mBlocks)
        if (other->mColor != block.mColor)
            mJuggler->tween(other, 0.5, {{"alpha", 0.5}}, "easeOut");
}

void BoardAnim::resetFadedBlocks()
{
    // Takes the path from mMatches, so it has to run before that list is cleared.
    for (const int position : game().mBoardLogic.mMatches) {
        cells().setBlockPosition(block(position));
        releaseBlock(block(position));
    }
    unfadeNonValidBlocks();
}

void BoardAnim::unfadeNonValidBlocks()
{
    if (!Config::CORE_FADE_BLOCKS)
        return;
    for (const Ref<Block>& block : cells().mBlocks) {
        // Stops a fade that is still under way, which would otherwise work against the way back.
        // Any other tween of the block goes too, a fall included, so the blocks should be at rest.
        // A fade stopped at 0.7 rises from there to 1.
        mJuggler->removeTweens(block.get());
        if (block->alpha != 1)
            mJuggler->tween(block, 0.3, {{"alpha", 1}}, "easeIn");
    }
}

void BoardAnim::highlightBlocksForPower()
{
    // Clears the last preview first, so cells that the power no longer reaches lose their overlay,
    // and all of them do when no power is chosen.
    removeHighlightBlocksForPower();
    const Power* power = game().mPowerController.currentPower();
    if (!power)
        return;
    const BoardLogic& logic = game().mBoardLogic;
    CellList byPower;
    power->getBlocksForPower(byPower, logic.mMatches, true);
    for (const int position : byPower)
        block(position).showPowerOverlay();
    // A copy, because the preview must not add cells to the real matches.
    CellList all = logic.mMatches;
    all.add(byPower);
    animateCounterMatchedBlocks(all, byPower, logic.mMatchesBombRemove, true);
}

void BoardAnim::removeHighlightBlocksForPower()
{
    for (const Ref<Block>& block : cells().mBlocks) {
        block->hidePowerOverlay();
        // Counters off the path go back to their true value. Those on it keep their preview, which
        // still holds without the power.
        if (BoardLogic::isCounterBlock(*block) && !game().mBoardLogic.mMatches.contains(block->mPos))
            animateCounterVal(*block, block->mCounterVal, false);
    }
}

// The path takes its length off each counter, a power or a bomb only one.
void BoardAnim::animateCounterMatchedBlocks(const CellList& matches, const CellList& byPower, const CellList& byBombs,
                                            bool increaseSize)
{
    const CellList& path = game().mBoardLogic.mMatchesStandard;
    for (const int position : matches) {
        Block& block = this->block(position);
        if (!BoardLogic::isCounterBlock(block))
            continue;
        // With a path of 4 a counter of 9 shows 5, and 8 if just a bomb or the power hits it. A
        // cell on the path loses the full length even when it is hit as well. A counter of 3 and a
        // path of 5 would give -2, which is raised to 0.
        const bool isOnlyHit = !path.contains(position) && (byPower.contains(position) || byBombs.contains(position));
        animateCounterVal(block, std::max(block.mCounterVal - (isOnlyHit ? 1 : path.size()), 0), increaseSize);
    }
}

void BoardAnim::animateCounterVal(Block& block, int value, bool increaseSize)
{
    // The text is enlarged only where the match would change the number.
    block.setCounterPotentialVal(value, increaseSize && value != block.mCounterVal);
}

void BoardAnim::resetCountersOnBlocks()
{
    for (const Ref<Block>& block : cells().mBlocks)
        if (BoardLogic::isCounterBlock(*block)) {
            // Writes the true value back over whatever preview is showing.
            block->setCounterVal(block->mCounterVal);
            block->animateCounterTextField(false);
        }
}

void BoardAnim::removeRemainingCounterBlocksFromMatchAnims(const CellList& positions)
{
    for (const int position : positions) {
        Block& block = this->block(position);
        // Takes the cell out of the drawn path before the block is let go; it stays on the board,
        // so nothing of the preview may remain on it.
        removeConnectionAny(position);
        block.hidePowerOverlay();
        block.hideHexBombHighlight();
        releaseBlock(block);
    }
}
