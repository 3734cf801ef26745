// How the cells of a match go, one after the other, what each of them leaves (points, a sound, a spark of charge), and
// how others change.
#include "configs/AudioConstants.h"
#include "configs/Config.h"
#include "configs/FontConstants.h"
#include "framework/utils/KSUtils.h"
#include "game/view/BoardAnim.h"
#include "game/view/BoardAnimConstants.h"

using B = BoardConstants;

namespace {

// playChanges holds the first recoloured cell back this long, so that the words of showNoMoves can
// be read first.
constexpr double NO_MOVES_SECONDS = 2; // until its words are gone
constexpr double SPIDER_FPS = 15;

} // namespace

// Sets out the whole timetable at once: each pop gets its moment here, and pop, called at that
// moment, chooses how the cell goes. A bonus run is the exception, as there each bolt calls for
// the next.
void BoardAnim::playPops(const Step& step)
{
    if (step.pops.empty())
        return;
    // A copy, because the delayed calls carry only an index into mPops. The list must keep its
    // order and length until the last of them has run.
    mPops = step.pops;
    mScoreMultiplier = step.scoreMultiplier;
    for (const Pop& pop : mPops) {
        begin(pop.position);
        // Counts the sparks before one of them flies. score sends off pop.charge of them for the
        // cell, under the same condition.
        mSparks += chargeFlies() ? pop.charge : 0;
    }
    // The first pop speaks for the whole step: if its cause is Bonus, the causes of the others
    // aren't looked at.
    if (mPops.front().cause == Cause::Bonus)
        return strikeNext(0);
    int byPower = 0;
    for (std::size_t place = 0; place < mPops.size(); ++place) {
        // Pops by power wait longer and longer, so that their bolts come apart from each other.
        // With two plain pops followed by two by power, the starts are 0, 1, 2 and 3 pop delays,
        // and the last has one power delay on top.
        const int bolts = mPops[place].cause == Cause::Power ? byPower++ : 0;
        later(static_cast<double>(place) * B::BLOCK_POP_DELAY + bolts * B::BLOCK_POP_POWER_DELAY,
              [this, place] { pop(place); });
    }
}

// The order of the tests matters. A counter block goes by popTrapped whatever the cause, and a
// destroyable block takes its own way only if neither power, bomb nor egg has claimed it.
// Whichever way is taken, it leads to score, which reads the pop again by its place.
void BoardAnim::pop(std::size_t place)
{
    const Pop& pop = mPops[place];
    Block& block = this->block(pop.position);
    if (block.mCell.isCounterBlock())
        popTrapped(place);
    else if (pop.cause == Cause::Power)
        later(addLightningBoltFromPet(pop.position), [this, place] { popWithABang(place); });
    else if (pop.cause == Cause::Bomb)
        popWithABang(place);
    else if (pop.cause == Cause::Egg)
        popEgg(place);
    else if (block.mCell.isDestroyableBlock())
        block.setAnimState(Block::STATE_POP, Callback<>(this, &BoardAnim::popBadBlock, place));
    else
        scoreAt(block.setAnimState(Block::STATE_POP), B::BLOCK_TRIGGER_SCORE_PERC, place);
}

// Its chain bursts on when the points are there already.
void BoardAnim::popTrapped(std::size_t place)
{
    const int position = mPops[place].position;
    Block& block = this->block(position);
    // GoesOn keeps score from ending the cell, since the chain is still bursting. The callback of
    // the next line does that, so finishPop runs once for the cell.
    scoreAt(block.setAnimState(Block::STATE_POP_TRAPPED), B::BLOCK_TRAPPED_TRIGGER_SCORE_PERC, place, Then::GoesOn);
    block.addCounterPopAnim(Callback<>(this, &BoardAnim::finishPop, position));
}

// Here the points wait for the end of the pop state instead of a share of its clip, and they come
// together with the shell.
void BoardAnim::popEgg(std::size_t place)
{
    const int position = mPops[place].position;
    Block& block = this->block(position);
    play(AudioConstants::CORE_BAD_REMOVE);
    block.addEggCrackAnim();
    block.setAnimState(Block::STATE_POP, Callback<>(this, [this, place, position] {
                           mBoardParticles->addEggShell(centreOf(position));
                           score(place, Then::Finishes);
                       }));
}

// The second half of a bad block's end: pop calls it when STATE_POP is over. The block then enters
// a further state, and the points hang on the clip of that one.
void BoardAnim::popBadBlock(std::size_t place)
{
    const Pop& pop = mPops[place];
    Block& block = this->block(pop.position);
    block.unhide();
    play(AudioConstants::CORE_BAD_REMOVE);
    if (pop.color == B::COLOR_POLLUTION)
        mBoardParticles->addPopBadParticle(centreOf(pop.position));
    else
        mBoardParticles->addPopDestructableParticle(centreOf(pop.position));
    scoreAt(block.setAnimState(Block::STATE_POST_POP_BAD_BLOCK), B::BAD_BLOCK_TRIGGER_SCORE_ANIM_PERC, place);
}

// Bombs come here straight from pop, cells hit by the pet's power only once their bolt has
// arrived.
void BoardAnim::popWithABang(std::size_t place)
{
    const Pop& pop = mPops[place];
    addOverlay(pop.position);
    setBoardShake();
    mBoardParticles->addPopParticle(pop.color, centreOf(pop.position), false);
    scoreAt(block(pop.position).setAnimState(Block::STATE_POP_BOMB), B::BLOCK_TRIGGER_SCORE_PERC, place);
}

// In the bonus run lightning jumps from cell to cell. It comes from the turns that are left.
void BoardAnim::strikeNext(std::size_t place)
{
    // Ends the chain, as each strike calls for the place after its own.
    if (place == mPops.size())
        return;
    const int to = mPops[place].position;
    double seconds = 0;
    if (place == 0) {
        // Without a display the bolt starts at the top of the canvas, halfway across. The
        // rectangle has no width, so taking its middle below leaves that point as it is.
        const Rectangle moves =
            mBoard.mHud ? mBoard.mHud->getMovesBounds() : Rectangle{Config::GAME_WIDTH / 2.0, 0, 0, 0};
        seconds = strike({moves.x + moves.width / 2, moves.y + moves.height / 2}, to, BOLT_TEXTURES);
        // Only the first bolt shakes the board for as long as it flies; the later ones jump on
        // from the cell hit before.
        setBoardShake(seconds);
    } else {
        seconds = strike(centreOf(mPops[place - 1].position), to, BOLT_TEXTURES, 1, 0.05);
    }
    // The next bolt leaves as soon as this one has landed, without waiting for the points, so
    // several cells can be popping at once.
    later(seconds, [this, place, to] {
        block(to).hideCounter();
        addOverlay(to);
        scoreAt(block(to).setAnimState(Block::STATE_POP_BOMB), B::BLOCK_TRIGGER_SCORE_PERC, place);
        strikeNext(place + 1);
    });
}

// Ties the points to the clip of a cell, at a share of its length. A share of 0 becomes 0.01 and
// one of 1.5 becomes 1. If there is no clip, score runs at once; otherwise the cell would never be
// finished and its points never shown.
void BoardAnim::scoreAt(const Ref<GameSprite>& clip, double share, std::size_t place, Then then)
{
    constexpr double SOONEST = 0.01; // whatever a document says, it comes
    if (clip)
        clip->addCallback(KSUtils::clamp(share, SOONEST, 1), Callback<>(this, &BoardAnim::score, place, then));
    else
        score(place, then);
}

void BoardAnim::score(std::size_t place, Then then)
{
    // Taken by value, so it stays whole to the last line even if mPops is replaced by something
    // that is called on the way.
    const Pop pop = mPops[place];
    const Point centre = centreOf(pop.position);
    Block& block = this->block(pop.position);
    showScore(pop, static_cast<int>(place));
    // The sound climbs with the place in the match and stays at the eighth from there on: place 3
    // plays entry 3, place 12 plays entry 7. Colours beyond the standard ones make no sound here.
    if (pop.color < B::NUM_STANDARD_COLORS)
        play(AudioConstants::CORE_POPS[std::min<std::size_t>(place, 7)], 0.3);
    // The sparks of one cell leave in a row: a charge of 3 starts them after 0, 1 and 2 delays.
    for (int i = 0; i < pop.charge && chargeFlies(); ++i)
        mBoardParticles->addMatchParticle(centre, i * B::PARTICLE_EGG_DELAY);
    if (mScoreMultiplier > 1)
        mBoardParticles->addPopParticle(pop.color, centre, true);
    hideConnections(pop.position);
    block.hidePowerOverlay();
    block.hideHexBombHighlight();
    if (pop.takesOil)
        reduceOil(pop.position);
    // A trapped cell gets its particles here and is finished later by the callback from
    // popTrapped.
    if (then == Then::Finishes)
        finishPop(pop.position);
    else
        mBoardParticles->addPopTrappedParticle(centre);
}

// What is still seen of it ends by itself.
void BoardAnim::finishPop(int position)
{
    // Emptied before finish is told, so that whatever finish sets going finds the cell empty.
    block(position).mCell = EMPTY;
    finish(position);
}

void BoardAnim::showScore(const Pop& pop, int place)
{
    const bool isBlitz = pop.cause != Cause::Egg && game().isBlitzMode();
    // Only whole steps count. If a step took 100 points, 250 points would make the number two
    // increments larger, just as 200 would.
    const double steps = std::trunc(pop.points / B::BLOCK_SCORE_SCALE_INC_PER_SCORE);
    // The increment for blitz is added after the limit, so in that mode a number may grow past
    // BLOCK_SCORE_SCALE_MAX.
    const double scale = std::min(B::BLOCK_SCORE_SCALE + steps * B::BLOCK_SCORE_SCALE_INC, B::BLOCK_SCORE_SCALE_MAX)
        + (isBlitz ? B::BLOCK_SCORE_SCALE_INC : 0);
    const Point centre = centreOf(pop.position);
    const auto text = addText(std::to_string(pop.points), centre, FontConstants::FONT_SCORE_ID, B::SCORE_FONT_SIZE,
                              isBlitz ? B::blockColorVal(pop.color) : 0xFFFFFF);
    const double unit = B::BLOCK_SCORE_TIME_UNIT;
    text->animateBasic(Animator::ANIMATE_SCALE_CENTERED, unit, -1, -1, scale, 0, "easeOutBack");
    // Fading starts after two units and takes two more, so the number is gone after four.
    text->animateBasic(Animator::ANIMATE_FADE, 2 * unit, -1, -1, 0, 2 * unit, "easeOut");
    checkForCongratsText(place);
}

void BoardAnim::reduceOil(int position)
{
    // Counts down from what the view shows, not from the logic: 2 layers become 1, 1 becomes 0 and
    // is then animated away. It never falls below 0.
    const int layers = std::max(cells().oil(position).getTurns() - 1, 0);
    cells().showOil(position, layers);
    if (layers == 0)
        animateOilRemove(position);
}

// -- Changes --

void BoardAnim::playChanges(const Step& step)
{
    // Looks at the first change only, so the words come once however many cells are recoloured.
    if (!step.changes.empty() && step.changes.front().reason == Change::Recoloured)
        showNoMoves();
    // Numbers the changes that wait for their turn. Hits and spreads are shown at once and don't
    // use up a place.
    int place = 0;
    for (const Change& change : step.changes) {
        const int position = change.position;
        switch (change.reason) {
        case Change::Hit:
            // No begin for a hit, and showHit calls no finish either; the two have to stay paired.
            showHit(change);
            break;
        case Change::Spread:
            begin(position);
            showSpider(change);
            break;
        case Change::Recoloured:
            begin(position);
            // The change is captured by value, since the step belongs to the caller and may be
            // gone when the time comes.
            later(NO_MOVES_SECONDS + place++ * B::BLOCK_POP_POWER_DELAY, [this, change] {
                block(change.position).show(change.now);
                block(change.position).addColorSwapAnim();
                finish(change.position);
            });
            break;
        case Change::Painted: // when the path has popped
            // After 5 pops the first painted cell takes place 5 and the next 6. The maximum lifts
            // the number only once, as it has grown past the pops from then on.
            place = std::max(place, static_cast<int>(step.pops.size()));
            [[fallthrough]];
        case Change::Marked:
            begin(position);
            // Two waits, one inside the other: first for the cell's turn, then for the flight of
            // the bolt, which sets out only when the turn has come.
            later(place++ * B::BLOCK_POP_DELAY, [this, change] {
                later(addLightningBoltFromPet(change.position), [this, change] { showMagic(change); });
            });
        }
    }
}

// The block survives a hit: it is let go from the match and shows its new counter.
void BoardAnim::showHit(const Change& change)
{
    Block& block = this->block(change.position);
    hideConnections(change.position);
    block.hidePowerOverlay();
    block.hideHexBombHighlight();
    block.setAnimState(Block::STATE_RELEASE);
    block.setCounterVal(change.now.mCounterVal);
}

void BoardAnim::showMagic(const Change& change)
{
    Block& block = this->block(change.position);
    block.show(change.now);
    // A marked cell is done as soon as it shows its new content. Otherwise finish waits for the
    // colour swap to end.
    if (change.reason == Change::Marked)
        return finish(change.position);
    block.addColorSwapAnim();
    block.setAnimState(Block::STATE_SWAP_COLOR, Callback<>(this, &BoardAnim::finish, int(change.position)));
}

void BoardAnim::showSpider(const Change& change)
{
    // Made for the first spread and then kept hidden between uses.
    if (!mSpiderOverlay)
        mSpiderOverlay =
            cells().mScreen.addClip(cells(), BoardScreen::frames(BoardAnimConstants::SPIDER_POLLUTE_IDS), SPIDER_FPS);
    const Block& claw = block(change.from);
    // Both ends are measured with the claw's own size, so the overlay keeps the same offset to the
    // cell at the start and at the end.
    const Point start = cells().standingPlace(claw, change.from) + BoardAnimConstants::SPIDER_POLLUTE_OFFSET_START;
    const Point end = cells().standingPlace(claw, change.position) + BoardAnimConstants::SPIDER_POLLUTE_OFFSET_END;
    play(AudioConstants::CORE_POLLUTE_SPREAD);
    mSpiderOverlay->stop();
    mSpiderOverlay->play();
    mSpiderOverlay->visible = true;
    mSpiderOverlay->setPosition(start.x, start.y);
    // The new content appears only when the overlay arrives, and the cell counts as busy until
    // then.
    mJuggler->tween(mSpiderOverlay, B::CLAW_SPREAD_TIME * timeUnit(), {{"x", end.x}, {"y", end.y}}, "easeInOut")
        ->onComplete = Callback<>(this, [this, change] {
        mSpiderOverlay->stop();
        mSpiderOverlay->visible = false;
        block(change.position).show(change.now);
        finish(change.position);
    });
}
