/*
 * Runs two separate aids on matches found by the rules: blocks that pulse, kept in mHintBlocks,
 * and a hand that moves along a path, kept in mCursorBlocksPositions and mTimeline. update counts
 * down to the pulse and ends the hand once no callout is shown. The remaining methods turn cells
 * into rectangles for callouts, mostly through groupBounds, which gives none for an empty list.
 */
#include "game/view/Hint.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/graphics/Animator.h"

using B = BoardConstants;

namespace {

constexpr double PAD = 10; // around a single cell; five times as much around the hand's match
constexpr double HAND_OFFSET_X = -100;
constexpr double HAND_START_SCALE = 1.25;

// The longest path through a group; the group itself when one path takes it whole. Large groups are searched for a
// while only.
class LongestPath {
public:
    // Each cell is tried as a start, since a path from the middle can miss the longest one: in a
    // row A-B-C, B reaches two cells but A reaches three. The best path and the count of steps are
    // shared by all starts.
    explicit LongestPath(const CellList& group) : mGroup(group)
    {
        for (const int start : group) {
            CellList path{start};
            walk(path);
        }
    }
    // The reference points into the group or into this object, so the caller must copy the list
    // before either is gone. An empty group comes back empty, as both sizes are 0.
    const CellList& cells() const { return mLongest.size() == mGroup.size() ? mGroup : mLongest; }

private:
    // Goes depth first: it adds a neighbour, walks on from there and takes it off again, so the
    // path leaves each call as it came in.
    void walk(CellList& path)
    {
        if (path.size() > mLongest.size())
            mLongest = path;
        for (const int next : BoardLogic::getNeighbours(path.back())) {
            // Once a path covers the group or the steps run out, all open calls end here, and the
            // best path so far stands.
            if (mLongest.size() == mGroup.size() || mSteps == MAX_STEPS)
                return;
            if (!mGroup.contains(next) || !path.add(next))
                continue;
            ++mSteps;
            walk(path);
            path.takeLast();
        }
    }

    static constexpr int MAX_STEPS = 20000;
    const CellList& mGroup;
    CellList mLongest;
    int mSteps = 0;
};

// Grows the area on all four sides about the same centre: by 10, a width of 100 becomes 120 and x
// moves 10 to the left.
Rectangle padded(const Rectangle& area, double by)
{
    return {area.x - by, area.y - by, area.width + 2 * by, area.height + 2 * by};
}

} // namespace

void Hint::update(double seconds, bool boardWaits, bool isCalloutOnScreen)
{
    if (!isCalloutOnScreen) // whoever has tapped the text away may play as he likes
        finishCursor();
    if (!boardWaits)
        return;
    // Time counts only while the board waits. If it runs out under a callout, the hint comes with
    // the first waiting update after the callout has gone.
    mHintCountdown -= seconds;
    if (mHintCountdown <= 0 && mHintBlocks.empty() && !isCalloutOnScreen)
        setNewHintBlocksStandard(0, B::MIN_MATCH_SIZE);
}

void Hint::setNewHintBlocksStandard(int start, int size)
{
    // Has to come before the list is replaced, or the old blocks would go on pulsing. It also
    // restarts the countdown, so when no match is found the next search waits for the full time
    // again.
    resetHintBlocks();
    mHintBlocks = mLogic.findMatch(start, size);
    for (const int position : mHintBlocks) {
        const Ref<Block>& block = mCells.mBlocks[static_cast<std::size_t>(position)];
        const auto pulse = Animator::animate(Animator::ANIMATE_SCALE_CENTERED, block, -1, -1, 1.2, {}, {}, "easeOut",
                                             0.3, 0, mCells.mScreen.juggler);
        pulse->repeatCount = 0;
        pulse->repeatDelay = 0.5;
        pulse->reverse = true;
    }
}

void Hint::resetHintBlocks()
{
    for (const int position : mHintBlocks) {
        // Needs a block at each hinted position, so hints must be reset before their blocks are
        // taken away.
        Block& block = mCells.block(position);
        mCells.mScreen.juggler->removeTweens(&block);
        // The tween may be cut off at any size, so scale and place are put back by hand.
        block.setScale(1);
        mCells.setBlockPosition(block);
    }
    mHintBlocks.clear();
    resetHintCountdown();
}

std::optional<Rectangle> Hint::showCursorMatch(int start)
{
    finishCursor();
    const CellList match = mLogic.findMatch(start, B::MIN_MATCH_SIZE);
    // The list is copied while the temporary LongestPath still exists.
    mCursorBlocksPositions = LongestPath(match).cells();
    if (mCursorBlocksPositions.empty())
        return std::nullopt;
    animateCursor();
    // The list isn't empty here, so groupBounds has a value. The margin is 50 on each side.
    return padded(*groupBounds(mCursorBlocksPositions), 5 * PAD);
}

void Hint::animateCursor()
{
    // The picture is made once and reused; finishCursor only hides it. Without its texture no hand
    // appears, but the match still counts and its rectangle is still returned.
    if (!mCursorImg)
        if (const Ref<Texture> texture = AssetManager::getTextureByID(Ids::IMG_CORE_CURSOR_HAND_ID)) {
            mCursorImg = mCells.addChild(create<Image>(texture));
            mCursorImg->touchable = false;
        }
    if (!mCursorImg)
        return;
    std::vector<Point> points;
    for (const int position : mCursorBlocksPositions)
        points.push_back(mCells.getBlockInitCenterPosition(position) + Point{HAND_OFFSET_X, 0});
    const Path way(points);

    // One round fades in, rests, moves for 0.25 seconds per cell, fades out and rests again: for
    // three cells 0.15 + 0.3 + 0.75 + 0.75 + 0.5 = 2.45 seconds.
    mTimeline = create<Timeline>();
    const auto appear = mTimeline->add(create<Tween>(mCursorImg, 0.15, "easeInQuad"));
    appear->fadeTo(1);
    appear->scaleTo(1);
    mTimeline->pause(0.3);
    mTimeline->add(tweenAlong(mCursorImg, way, mCursorBlocksPositions.size() * 0.25));
    mTimeline->add(create<Tween>(mCursorImg, 0.75))->fadeTo(0);
    // The hand goes back to its start when this pause begins, while it is faded out, so the jump
    // isn't seen.
    mTimeline->pause(0.5)->onStart = Callback<>(this, &Hint::placeHand, points.front());
    mTimeline->repeats = true;
    // The first round has no pause before it, so the hand is placed here.
    placeHand(points.front());
    mCursorImg->visible = true;
    mCells.mScreen.juggler->add(mTimeline);
}

void Hint::placeHand(Point start)
{
    mCursorImg->setPosition(start.x, start.y);
    mCursorImg->setScale(HAND_START_SCALE);
    mCursorImg->alpha = 0;
}

// May be called at any time and repeatedly, as update does in each call without a callout.
void Hint::finishCursor()
{
    if (mTimeline)
        mTimeline->stop();
    mTimeline = nullptr;
    if (mCursorImg)
        mCursorImg->visible = false;
    mCursorBlocksPositions.clear();
}

// Order and further cells don't matter. With no hand shown the list is empty and any path passes.
bool Hint::checkMatchedCursorBlocks(const CellList& path) const
{
    return std::ranges::all_of(mCursorBlocksPositions, [&](int position) { return path.contains(position); });
}

std::optional<Rectangle> Hint::getCalloutHintRect()
{
    setNewHintBlocksStandard(0, B::MIN_MATCH_SIZE);
    return groupBounds(mHintBlocks);
}

std::optional<Rectangle> Hint::getClawRect(int index) const { return blockRect(B::COLOR_POLLUTION, index); }
std::optional<Rectangle> Hint::getEggRect(int index) const { return blockRect(B::COLOR_EGG, index); }

// The index goes down only on cells of the right colour. With 1 the first such cell lowers it to 0
// and the second is taken; 0 and -1 both take the first. An index beyond the last gives none.
std::optional<Rectangle> Hint::blockRect(int color, int index) const
{
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
        if (mLogic.cell(position).mColor == color && index-- <= 0)
            return getSinlgeBlockRect(position);
    return std::nullopt;
}

std::optional<Rectangle> Hint::getDestroyableRect() const
{
    CellList cells;
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
        if (mLogic.cell(position).mColor == B::COLOR_DESTROYABLE)
            cells.add(position);
    return groupBounds(cells);
}

std::optional<Rectangle> Hint::getOilRect() const
{
    CellList cells;
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
        if (mLogic.mOils[static_cast<std::size_t>(position)] > 0)
            cells.add(position);
    return groupBounds(cells);
}

Rectangle Hint::getSinlgeBlockRect(int position) const
{
    // This point is the middle of the lower side, hence half the width and the full height are
    // taken off.
    const Point foot = mCells.getBlockInitPosition(position, true);
    const Rectangle still = mCells.block(position).getStaticBounds();
    return padded({foot.x - still.width / 2, foot.y - still.height, still.width, still.height}, PAD);
}

std::optional<Rectangle> Hint::groupBounds(const CellList& cells) const
{
    // Starts as none rather than as an empty rectangle, which would draw the origin into the
    // union.
    std::optional<Rectangle> all;
    for (const int position : cells) {
        const Point corner = mCells.getBlockInitPosition(position);
        const Rectangle cell{corner.x, corner.y, double(B::HEX_W), double(B::HEX_H)};
        all = all ? all->united(cell) : cell;
    }
    return all;
}

// The blocks keep their state here; only the list is dropped. The timeline has to stop because it
// calls back into this object.
void Hint::onDispose()
{
    finishCursor();
    mHintBlocks.clear();
}
