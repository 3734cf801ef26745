// What the player sees of the path that he draws: pressed berries, the stream that joins them, and what the match would
// do to the cells around it.
#include "configs/AudioConstants.h"
#include "configs/Config.h"
#include "game/view/BoardAnim.h"

using B = BoardConstants;

namespace {

constexpr double STREAM_FPS = 10, LIGHT_FPS = 15;
constexpr double LIGHT_SCALE = 0.5;

} // namespace

// What both have in common stays.
void BoardAnim::showPath(const CellList& path)
{
    if (path == mPath)
        return;
    // The pitch follows the length and stays at the last sound for longer paths: with 8 sounds, a
    // length of 10 plays the eighth. The length must be at least 1, which is why the loop below
    // asks for a path that isn't empty.
    const auto soundOf = [](int length) {
        const auto& sounds = AudioConstants::CORE_SELECTED;
        return sounds[std::min(static_cast<std::size_t>(length), sounds.size()) - 1];
    };
    // Length of the shared beginning. From 5, 6, 7 to 5, 6, 9 it is 2: cell 7 is released, then 9
    // is pressed and joined to 6.
    const auto common = static_cast<int>(std::ranges::mismatch(mPath, path).in1 - mPath.begin());
    const bool isDropped = path.empty(), begins = mPath.empty();
    while (mPath.size() > common) {
        release(mPath.takeLast());
        if (!isDropped && !mPath.empty())
            play(soundOf(mPath.size()));
    }
    for (int i = common; i < path.size(); ++i) {
        mPath.add(path[i]);
        select(path[i]);
        if (i > 0)
            addConnection(path[i - 1], path[i]);
        play(soundOf(i + 1));
    }
    // The colour comes from the first cell, so longer or shorter paths need no new fading.
    if (Config::CORE_FADE_BLOCKS && (begins || isDropped))
        fadeNonValidBlocks();
    showWhatPathTakes();
}

// Unlike showPath() with an empty list, this releases no block and hides no stream; it just
// forgets the path.
void BoardAnim::leavePath()
{
    mPath.clear();
    if (Config::CORE_FADE_BLOCKS)
        fadeNonValidBlocks();
}

void BoardAnim::showWhatPathTakes()
{
    // Every block is visited, so marks of the former path go away too. An empty path is also asked
    // for, which clears them all.
    const Match match = game().getMatch(mPath);
    for (const Ref<Block>& block : cells().mBlocks) {
        const int position = block->mPos;
        const bool isIn = match.cells.contains(position);
        if (isIn && match.cause(position) == Cause::Bomb)
            block->showHexBombHighlight();
        else
            block->hideHexBombHighlight();
        if (isIn && match.cause(position) == Cause::Power)
            block->showPowerOverlay();
        else
            block->hidePowerOverlay();
        // A counter that the match would hit shows what would be left, at least 0; the others show
        // their own value.
        if (block->mCell.isCounterBlock())
            block->setCounterPotentialVal(
                isIn ? std::max(game().getCounterLeft(position, match), 0) : block->mCell.mCounterVal, isIn);
    }
}

void BoardAnim::select(int position)
{
    Block& block = this->block(position);
    mJuggler->removeTweens(&block); // a hint may pulse
    block.setScale(1);
    block.alpha = 1;
    cells().setBlockPosition(block);
    block.setAnimState(Block::STATE_PRESS);
    if (block.mCell.mMark == Mark::ScoreMult)
        showBonusText(position);
}

void BoardAnim::release(int position)
{
    // Hides the streams on both sides of the cell, whichever end it is.
    hideConnections(position);
    block(position).setAnimState(Block::STATE_RELEASE);
}

void BoardAnim::addConnection(int from, int to)
{
    // Hidden streams are used again, so there are only as many as the longest path so far has
    // needed.
    auto free = std::ranges::find_if(mConnections, [](const Connection& each) { return !each.sprite->visible; });
    if (free == mConnections.end()) {
        free = mConnections.insert(free, {mConnectionParent->addChild(create<Container>())});
        Container& sprite = *free->sprite;
        const auto stream = cells().mScreen.addClip(sprite, CONNECTION_TEXTURES, STREAM_FPS);
        if (!Config::NO_PARTICLES) {
            const auto light = cells().mScreen.addClip(sprite, CONNECTION_PARTICLE_TEXTURES, LIGHT_FPS);
            light->setScale(LIGHT_SCALE);
            light->x = (sprite.width() - light->width()) / 2;
            // Set after the light has been added, since the container's height, in which the
            // stream is centred, may come from the light.
            stream->y = (sprite.height() - stream->height()) / 2;
        }
        // Puts the turning point at half the height of the left edge, which then lies on the
        // centre of the first cell while the stream points to the second.
        sprite.pivotY = sprite.height() / 2;
    }
    free->from = from;
    free->to = to;
    const Point start = centreOf(from), way = centreOf(to) - start;
    free->sprite->visible = true;
    free->sprite->rotation = std::atan2(way.y, way.x);
    free->sprite->setPosition(start.x, start.y);
}

// Assigning just the sprite also resets both ends to their defaults, so a free stream matches no
// cell by its old ones.
void BoardAnim::hideConnections(int position)
{
    for (Connection& each : mConnections)
        if (each.from == position || each.to == position)
            each = {each.sprite}, each.sprite->visible = false;
}

// Those of other colours than the path; without a path all come back.
void BoardAnim::fadeNonValidBlocks()
{
    const int color = mPath.empty() ? -1 : block(mPath[0]).mCell.mColor;
    for (const Ref<Block>& block : cells().mBlocks) {
        const double alpha = color < 0 || block->mCell.mColor == color ? 1 : 0.5;
        // An older fade goes first, even where the alpha is already right and no new one starts.
        mJuggler->removeTweens(block.get());
        if (block->alpha != alpha)
            mJuggler->tween(block, color < 0 ? 0.3 : 0.5, {{"alpha", alpha}}, color < 0 ? "easeIn" : "easeOut");
    }
}
