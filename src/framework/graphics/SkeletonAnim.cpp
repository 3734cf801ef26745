/*
 * Plays the animations of an armature one after another. init builds the armature, which the other
 * methods need. queueAnim puts an entry into the queue and startFirst plays it; when the armature
 * tells an end, onComplete removes the entry, calls its callback and starts the next.
 */
#include "framework/graphics/SkeletonAnim.h"

#include "framework/assets/AssetManager.h"

#include <algorithm>

void SkeletonAnim::init()
{
    const AnimDataAtlasPair* files = AnimAtlasConfig::getAnimDataAtlasById(mAnimId);
    const auto data = files ? AssetManager::getDataFromID(files->mAnimData).object<SkeletonData>() : nullptr;
    const auto atlas = files ? AssetManager::getAtlas(files->mAnimAtlas) : nullptr;
    // Shared by the figures without data, so that mArmature is set even then.
    static const auto NO_DATA = create<SkeletonData>();
    mArmature = create<Armature>(data ? data : NO_DATA, atlas);
    mArmature->addEventListener(Armature::COMPLETE, Listener(this, &SkeletonAnim::onComplete));
    mArmature->addEventListener(Armature::LOOP_COMPLETE, Listener(this, &SkeletonAnim::onComplete));
    addChild(mArmature->display());
}

void SkeletonAnim::setSkeletonClock(SkeletonClock* clock)
{
    // Leaves the old clock first, or two clocks would move the figure.
    if (mSkeletonClock)
        mSkeletonClock->remove(mArmature);
    mSkeletonClock = clock ? std::static_pointer_cast<SkeletonClock>(clock->shared_from_this()) : nullptr;
    if (clock)
        clock->add(mArmature);
}

void SkeletonAnim::playAnim(std::string_view animName, Callback<> onComplete)
{
    queueAnim(animName, std::move(onComplete), true);
}

void SkeletonAnim::queueAnim(std::string_view animName, Callback<> onComplete, bool forceStart, double loops)
{
    if (forceStart)
        mQueue.clear();
    mQueue.push_back({std::string(animName), std::move(onComplete), loops});
    if (forceStart || (mQueue.size() == 1 && !mArmature->isPlaying()))
        startFirst();
}

// Callbacks may queue and play what they like, so nothing is taken for granted after one.
void SkeletonAnim::startFirst()
{
    // A callback may drop the last reference to the figure while this loop still runs.
    const Ref<Object> self = shared_from_this();
    while (!isDisposed() && !mQueue.empty() && !mQueue.front().isStarted) {
        // Set before playing, as it marks the entry that the next end event belongs to.
        mQueue.front().isStarted = true;
        if (mArmature->gotoAndPlay(mQueue.front().name, Armature::DEFAULT_FADE, mQueue.front().loops)) {
            mArmature->advanceTime(0);
            return;
        }
        // Taken out of the queue before the call, because the callback may clear or refill it.
        const Callback<> onComplete = std::move(mQueue.front().onComplete);
        mQueue.pop_front();
        onComplete();
    }
}

void SkeletonAnim::onComplete()
{
    // A looping animation tells an end after each loop. Its entry is gone after the first, so the
    // callback isn't called twice.
    if (!mQueue.empty() && mQueue.front().isStarted) {
        const Callback<> onComplete = std::move(mQueue.front().onComplete);
        mQueue.pop_front();
        onComplete();
    }
    startFirst();
}

void SkeletonAnim::gotoFrameAtPercent(std::string_view animName, double percent, bool pauseFlag)
{
    // Callbacks still waiting are dropped without a call.
    mQueue.clear();
    if (!mArmature->gotoAndPlay(animName, 0))
        return;
    mArmature->setCurrentTime(mArmature->totalTime() * percent);
    mArmature->advanceTime(0);
    if (pauseFlag)
        pause();
}

bool SkeletonAnim::hasAnim(std::string_view animName, std::string_view suffix) const
{
    return std::ranges::any_of(mArmature->animationNames(), [&](const std::string& name) {
        // An empty suffix is found in every name. The two parts may stand in either order.
        return name.find(animName) != name.npos && name.find(suffix) != name.npos;
    });
}

void SkeletonAnim::onDispose()
{
    // Has to come while mArmature still exists, since the clock is asked to remove it.
    setSkeletonClock(nullptr);
    mArmature->dispose();
    mQueue.clear();
    Container::onDispose();
}
