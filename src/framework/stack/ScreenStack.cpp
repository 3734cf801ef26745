/*
 * Turns the list of requested screens into steps for the show. Requests and reports only change
 * the list; next() compares the topmost screen that has an object, current(), with the one that is
 * wanted, front(), and gives one step at a time towards it. A screen passes from Asked through
 * Loading and Coming to Open, then through Going to Away, from where it can come back. pass() has
 * to be called regularly, since the seconds it adds are what ends a load or transition whose
 * report never comes.
 */
#include "framework/stack/ScreenStack.h"

#include <algorithm>
#include <limits>

namespace {

bool isOrdinary(const StackedScreen& screen) { return !screen.isLeaving && !screen.isError; }

constexpr double FOREVER = std::numeric_limits<double>::infinity();

// Asked, Open and Away have no limit, so next() never finds them overdue and isOver() refuses to
// end them.
double longest(StackedScreen::Stage stage)
{
    using enum StackedScreen::Stage;
    const bool moves = stage == Coming || stage == Going;
    return stage == Loading ? ScreenStack::LONGEST_LOAD : moves ? ScreenStack::LONGEST_TRANSITION : FOREVER;
}

} // namespace

// Requests.

int ScreenStack::open(std::shared_ptr<KSScreenDef> definition, bool isError)
{
    if (!isError) {
        // Only the topmost ordinary screen can be replaced, and not if it has mDisableTransition;
        // mRemoveAll spares nothing but errors.
        const auto current = std::ranges::find_if(mScreens.rbegin(), mScreens.rend(), isOrdinary);
        for (StackedScreen& screen : mScreens) {
            const bool isReplaced = definition->mRemoveCurrent && current != mScreens.rend() && &screen == &*current
                && !screen.definition->mDisableTransition;
            screen.isLeaving |= !screen.isError && (definition->mRemoveAll || isReplaced);
        }
    }
    forgetUnseen();
    // Ordinary screens go in below the first error: with A and the error E listed, opening B gives
    // A, B, E.
    const auto place = isError ? mScreens.end() : std::ranges::find_if(mScreens, &StackedScreen::isError);
    mScreens.insert(place, {.number = ++mLastNumber, .definition = std::move(definition), .isError = isError});
    return mLastNumber;
}

std::shared_ptr<KSScreenDef> ScreenStack::close(std::string_view id)
{
    const auto isMeant = [id](const StackedScreen& screen) {
        return isOrdinary(screen) && (id.empty() || screen.definition->mId == id);
    };
    const auto closing = std::ranges::find_if(mScreens.rbegin(), mScreens.rend(), isMeant);
    if (!handlesActions() || closing == mScreens.rend() || closing->definition->mDisableTransition)
        return nullptr;
    const std::shared_ptr<KSScreenDef> definition = closing->definition;
    const bool isLast = std::ranges::count_if(mScreens, isOrdinary) == 1;
    // The last ordinary screen stays, and the caller gets null, unless its definition has
    // mSkipPrevScreenTransitionOff.
    closing->isLeaving = !isLast || definition->mSkipPrevScreenTransitionOff;
    // Read before forgetUnseen(), which may erase the screen and make the iterator invalid.
    const bool hasClosed = closing->isLeaving;
    forgetUnseen();
    return hasClosed ? definition : nullptr;
}

void ScreenStack::forgetUnseen()
{
    // A screen without an object has nothing to take out of sight, so it needs no step of its own.
    std::erase_if(mScreens, [](const StackedScreen& screen) { return screen.isLeaving && !screen.exists(); });
}

void ScreenStack::comeOutOfErrorState()
{
    for (StackedScreen& screen : mScreens)
        screen.isError = false;
}

// Steps.

std::optional<ScreenStack::Step> ScreenStack::next()
{
    // endOverdue() may erase from the list, so the loop is left at once; other overdue screens get
    // their turn in later calls.
    for (StackedScreen& screen : mScreens)
        if (screen.seconds > longest(screen.stage))
            return endOverdue(screen.number, screen.stage);
    if (!front())
        open(mFirst());
    const StackedScreen& front = *this->front();

    // The current screen makes room, unless it may stay.
    if (const StackedScreen* current = this->current(); current != &front && current && current->isInSight()) {
        const bool stays = current->definition->mDisableTransition || front.definition->mSkipPrevScreenTransitionOff;
        if (current->isLeaving || !stays)
            return begin(*current, Stage::Going, Step::Kind::GoOut);
    }

    // Those who leave are gone together, when nothing moves in front of them. An error waits for none of this.
    const auto isAny = [this](Stage stage) { return std::ranges::count(mScreens, stage, &StackedScreen::stage) > 0; };
    if (!front.isError && isAny(Stage::Going))
        return {};
    // Erasing makes the reference to the front invalid, so everything is looked up afresh. The
    // second pass finds nobody leaving, which ends the recursion.
    if (!front.isError && std::erase_if(mScreens, [](const StackedScreen& screen) { return screen.isLeaving; }))
        return next();

    // Then the front comes. Only one screen loads at a time.
    if (front.stage == Stage::Asked && !isAny(Stage::Loading))
        return begin(front, Stage::Loading, Step::Kind::Load);
    // Its object was kept while it was out of sight, so it comes back without a load.
    if (front.stage == Stage::Away)
        return begin(front, Stage::Coming, Step::Kind::ComeIn);
    return {};
}

ScreenStack::Step ScreenStack::begin(const StackedScreen& screen, Stage stage, Step::Kind kind)
{
    // The index is worked out from the address, so the screen must be an element of mScreens, not
    // a copy.
    StackedScreen& own = mScreens[static_cast<std::size_t>(&screen - mScreens.data())];
    own.stage = stage;
    own.seconds = 0;
    return {kind, own.number};
}

ScreenStack::Step ScreenStack::endOverdue(int number, Stage stage)
{
    const bool loads = stage == Stage::Loading;
    // An overdue load takes its screen off the list, an overdue transition jumps to the stage it
    // leads to. The step needs only the number, as the screen may be gone.
    loads ? hasFailed(number) : isOver(number, stage);
    return {loads ? Step::Kind::GiveUp : Step::Kind::Settle, number};
}

// Reports.

void ScreenStack::isOver(int number, Stage stage)
{
    const auto screen = std::ranges::find(mScreens, number, &StackedScreen::number);
    // A report counts only for the stage the screen is in: word that Coming is over changes
    // nothing once the screen is Going.
    if (screen == mScreens.end() || screen->stage != stage || longest(stage) == FOREVER)
        return;
    screen->stage = stage == Stage::Loading ? Stage::Coming : stage == Stage::Coming ? Stage::Open : Stage::Away;
    screen->seconds = 0;
}

void ScreenStack::hasFailed(int number)
{
    const auto screen = std::ranges::find(mScreens, number, &StackedScreen::number);
    if (screen == mScreens.end())
        return;
    if (screen->isError) // behind it nothing is sure to work
        return removeAllScreens();
    mScreens.erase(screen);
}

void ScreenStack::pass(double seconds)
{
    constexpr double LONGEST_FRAME = 0.1; // a device that was busy is no screen that hangs
    // A frame of 5 seconds counts as 0.1, so it takes some 40 such frames before a transition is
    // overdue.
    for (StackedScreen& screen : mScreens)
        screen.seconds += std::min(seconds, LONGEST_FRAME);
}

// What is.

const StackedScreen* ScreenStack::front() const
{
    const auto last = std::ranges::find_if(mScreens.rbegin(), mScreens.rend(), isOrdinary);
    const auto error = std::ranges::find_if(mScreens.rbegin(), mScreens.rend(), &StackedScreen::isError);
    // An error without an object waits for mCanHandleErrors, but not beyond 30 counted seconds,
    // nor when there is no ordinary screen to show instead.
    if (error != mScreens.rend()
        && (error->exists() || mCanHandleErrors || error->seconds > LONGEST_LOAD || last == mScreens.rend()))
        return &*error;
    const auto isAsked = [](const StackedScreen& each) { return isOrdinary(each) && each.stage == Stage::Asked; };
    if (const auto asked = std::ranges::find_if(mScreens, isAsked); asked != mScreens.end())
        return &*asked;
    return last == mScreens.rend() ? nullptr : &*last;
}

const StackedScreen* ScreenStack::current() const
{
    const auto found = std::ranges::find_if(mScreens.rbegin(), mScreens.rend(), &StackedScreen::exists);
    return found == mScreens.rend() ? nullptr : &*found;
}

bool ScreenStack::isInUse(int number) const
{
    const StackedScreen* screen = current();
    // Once front() is another screen, the open one is out of use, even before it starts to go.
    return screen && screen->number == number && screen->stage == Stage::Open && screen == front();
}

bool ScreenStack::isInErrorState() const { return std::ranges::any_of(mScreens, &StackedScreen::isError); }
