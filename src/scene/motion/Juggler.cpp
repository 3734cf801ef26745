/*
 * Moves a list of animatables on by the same time and drops those that have finished or failed.
 * Removing only empties an entry, so that indices stay valid while a step runs; the empty ones are
 * erased when the next outermost step begins. What is added during a step goes to the end, beyond
 * the reach of the loop already running.
 */
#include "scene/motion/Juggler.h"

#include "base/UncaughtErrors.h"

#include <algorithm>

namespace {

class DelayedCall : public IAnimatable {
public:
    DelayedCall(Callback<> function, double seconds) : mFunction(std::move(function)), mLeft(seconds) {}

    void advanceTime(double seconds) override
    {
        constexpr double ROUNDING = 1e-9; // many small steps add up to a little less than their sum
        // A delay of 0 therefore still waits for a step that takes some time.
        if (seconds <= 0 || !mFunction)
            return;
        mLeft -= seconds;
        // Emptied before it is called, so that the call already counts as finished and can't run
        // again if the function advances the juggler.
        if (mLeft < ROUNDING)
            std::exchange(mFunction, nullptr)();
    }
    bool isFinished() const override { return !mFunction; }

private:
    Callback<> mFunction;
    double mLeft;
};

} // namespace

void Juggler::add(const Ref<IAnimatable>& what)
{
    // An entry listed twice would move twice in each step, so a second add() does nothing.
    if (what && !contains(what.get()))
        mEntries.push_back({what, dynamic_cast<const Object*>(what.get())});
}

void Juggler::remove(const IAnimatable* what)
{
    const auto found = std::ranges::find(mEntries, what, [](const Entry& each) { return each.what.get(); });
    // The check for null matters because emptied entries hold null and would match.
    if (what && found != mEntries.end())
        *found = {};
}

bool Juggler::contains(const IAnimatable* what) const
{
    return what && std::ranges::any_of(mEntries, [&](const Entry& each) { return each.what.get() == what; });
}

void Juggler::removeTweens(const Object* target)
{
    for (Entry& each : mEntries)
        if (const auto* tween = dynamic_cast<const Tween*>(each.what.get());
            tween && target && tween->target().get() == target)
            each = {};
}

Ref<IAnimatable> Juggler::delayCall(Callback<> function, double seconds)
{
    const auto call = std::make_shared<DelayedCall>(std::move(function), seconds);
    add(call);
    return call;
}

Ref<Tween> Juggler::tween(TweenTarget target, double seconds, std::initializer_list<To> properties,
                          std::string_view curve)
{
    const auto tween = create<Tween>(std::move(target), seconds, curve);
    for (const To& each : properties)
        tween->animate(each.property, each.end);
    add(tween);
    return tween;
}

void Juggler::purge() { std::ranges::fill(mEntries, Entry()); }

void Juggler::advanceTime(double seconds)
{
    // Counts the steps that are running, one inside another, and counts down again even when an
    // exception leaves the function.
    struct Step {
        int& steps;
        explicit Step(int& running) : steps(running) { ++steps; }
        ~Step() { --steps; }
    };
    // Keeps the juggler alive to the end of the step, even if a callback drops the last other
    // reference to it.
    const Ref<Object> self = weak_from_this().lock();
    // Erasing shifts the entries, so a nested step mustn't do it while an outer loop still counts
    // through them.
    if (mSteps == 0)
        std::erase_if(mEntries, [](const Entry& each) { return !each.what; });

    const Step step(mSteps);
    const std::size_t count = mEntries.size();
    for (std::size_t i = 0; i < count; ++i) {
        const Entry entry = mEntries[i]; // alive until it has moved, whoever removes it
        if (!entry.what)
            continue;
        // An entry for which guard() gives false is dropped like a finished one, so it isn't tried
        // again in the next step.
        const bool isBroken = !entry.isOver() && !UncaughtErrors::guard([&] { entry.what->advanceTime(seconds); });
        if ((isBroken || entry.isOver()) && mEntries[i].what == entry.what)
            mEntries[i] = {};
    }
}
