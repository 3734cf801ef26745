/*
 * Plays one animation at a time and turns its pose into a matrix for each part, which the display
 * draws. gotoAndPlay chooses the animation; advanceTime moves the time and tells the events on the
 * way, then showPose fills mPose and mMatrices, which Display::render reads. So an advance has to
 * come between a start and the next drawing. Listeners run in the middle of an advance and may
 * stop, restart or dispose the armature; the result of tell lets the methods that called it leave
 * in time.
 */
#include "scene/skeleton/Armature.h"

#include <algorithm>
#include <cmath>

namespace {

using Channel = SkeletonData::Channel;
using SlotPose = SkeletonData::SlotPose;

// Scales and turns about the joint, and puts the joint at a place.
Matrix aboutJoint(Point place, const SlotPose& pose, Point joint)
{
    const double cosine = std::cos(pose[Channel::ROTATION]), sine = std::sin(pose[Channel::ROTATION]);
    const double scaleX = pose[Channel::SCALE_X], scaleY = pose[Channel::SCALE_Y];
    // Only turns and scales; the shift follows from where this takes the joint. For the joint (10,
    // 0), a quarter turn and the place (50, 50), the joint goes to (0, 10), so the shift is (50,
    // 40) and the joint lands on its place.
    const Matrix m{cosine * scaleX, sine * scaleX, -sine * scaleY, cosine * scaleY, 0, 0};
    const Point moved = m.apply(joint);
    return {m.a, m.b, m.c, m.d, place.x - moved.x, place.y - moved.y};
}

} // namespace

// Draws the parts; as large as the figure at rest, so that it doesn't jolt what is laid out by its size.
class Armature::Display : public DisplayObject {
public:
    // Weak, because the armature owns its display: a strong reference back would keep both alive
    // for good.
    explicit Display(const Ref<Armature>& armature) : mArmature(armature) {}

    Rectangle area(const Matrix& matrix) const override
    {
        const Ref<Armature> armature = mArmature.lock();
        std::optional<Rectangle> all;
        if (armature && armature->mAnimation) {
            const SkeletonData::Rig& rig = armature->mData->rig(*armature->mAnimation);
            // At rest nothing is shifted, turned or scaled, so the contents are united as they
            // are. The rig is that of the present animation, and another one may have another
            // size.
            for (std::size_t i = 0; i < rig.parts.size(); ++i)
                if (const Texture* texture = armature->textureOf(i); texture && isShown(rig.parts[i], rig.rest))
                    all = all ? all->united(texture->content()) : texture->content();
        }
        return matrix.apply(all.value_or(Rectangle()));
    }

protected:
    void render(Painter& painter) override
    {
        const Ref<Armature> armature = mArmature.lock();
        if (!armature || !armature->mAnimation)
            return;
        const SkeletonData::Rig& rig = armature->mData->rig(*armature->mAnimation);
        const Painter::State outer = painter.state();
        for (std::size_t i = 0; i < rig.parts.size(); ++i) {
            const Texture* texture = armature->textureOf(i);
            if (!texture || !isShown(rig.parts[i], armature->mPose))
                continue;
            painter.state().matrix = outer.matrix * armature->mMatrices[i];
            painter.state().alpha = outer.alpha * std::min(poseOf(rig.parts[i], armature->mPose)[Channel::ALPHA], 1.0);
            painter.drawRectangle(texture->content(), texture->picture(), texture->uv(), 0xFFFFFF);
        }
        painter.state() = outer;
    }

private:
    static const SlotPose& poseOf(const SkeletonData::Part& part, const SkeletonData::Pose& pose)
    {
        return pose[static_cast<std::size_t>(part.slot)];
    }
    static bool isShown(const SkeletonData::Part& part, const SkeletonData::Pose& pose)
    {
        const SlotPose& slot = poseOf(part, pose);
        return slot[Channel::ALPHA] > 0 && slot[Channel::PICTURE] == part.picture;
    }

    WeakRef<Armature> mArmature;
};

Armature::Armature(Ref<SkeletonData> data, const Ref<TextureAtlas>& atlas) : mData(std::move(data))
{
    for (const SkeletonData::Rig& rig : mData->rigs()) {
        std::vector<Ref<Texture>>& textures = mTextures.emplace_back();
        for (const SkeletonData::Part& part : rig.parts)
            textures.push_back(atlas ? atlas->texture(part.region) : nullptr);
    }
}

// shared_from_this works only once a shared pointer owns the object, so the constructor can't make
// the display.
void Armature::init() { mDisplay = create<Display>(std::static_pointer_cast<Armature>(shared_from_this())); }

const Texture* Armature::textureOf(std::size_t part) const
{
    return mTextures[static_cast<std::size_t>(mAnimation->rig)][part].get();
}

bool Armature::gotoAndPlay(std::string_view animation, double fadeIn, double loops)
{
    const SkeletonData::Animation* next = mData->find(animation);
    if (!next)
        return false;
    // Only a pose of the same rig is faded from; another rig shows at once. The present pose may
    // itself be half blended, so a start during a fade goes on from what is seen.
    const bool canBlend = mAnimation && mAnimation->rig == next->rig && !mPose.empty();
    mFade = mFadeLeft = canBlend ? std::max(0.0, fadeIn) : 0;
    if (canBlend)
        mOldPose = mPose;
    if (std::isnan(loops))
        loops = mData->track(*next).loops ? 0 : 1;
    // Zero or less means without end. A part of a loop is played as a whole one: 2.5 counts down
    // to 1.5, 0.5 and -0.5, and ends after the third.
    mLoopsLeft = loops > 0 ? loops : std::numeric_limits<double>::infinity();
    mAnimation = next;
    mTime = 0;
    mPlaying = true;
    ++mStarts;
    return true;
}

std::vector<std::string> Armature::animationNames() const
{
    std::vector<std::string> names;
    for (const SkeletonData::Animation& animation : mData->animations())
        names.push_back(animation.name);
    return names;
}

std::string_view Armature::currentAnimation() const { return mAnimation ? mAnimation->name : std::string_view(); }
double Armature::totalTime() const { return mAnimation ? mData->track(*mAnimation).length : 0; }
void Armature::setCurrentTime(double seconds) { mTime = std::clamp(seconds, 0.0, totalTime()); }

std::optional<Point> Armature::placeOf(std::string_view part) const
{
    if (!mAnimation)
        return std::nullopt;
    const SkeletonData::Rig& rig = mData->rig(*mAnimation);
    const auto found = std::ranges::find(rig.parts, rig.name + "/" + std::string(part), &SkeletonData::Part::region);
    // showPose sizes mMatrices to the rig, so an unknown part, whose index is then the number of
    // parts, fails the same test as a call before the first pose.
    const auto i = static_cast<std::size_t>(found - rig.parts.begin());
    return i < mMatrices.size() ? std::optional(mMatrices[i].apply(found->joint)) : std::nullopt;
}

void Armature::advanceTime(double seconds)
{
    if (!mAnimation || isDisposed())
        return;
    // A listener may let go of the last reference; this one keeps the armature alive until the
    // method ends.
    const Ref<Object> self = shared_from_this();
    seconds *= timeScale;
    if (mPlaying && seconds > 0) {
        mFadeLeft = std::max(0.0, mFadeLeft - seconds);
        advance(seconds);
    }
    if (!isDisposed())
        showPose();
}

void Armature::advance(double seconds)
{
    const double length = totalTime();
    // With length 2, time 1.5 and 3 seconds to go, 0.5 ends this loop, 2 fill the next, and the
    // one after stands at 0.5. The length must be above 0, which SkeletonReader sees to; otherwise
    // an endless animation would never leave here.
    while (mTime + seconds >= length) {
        const double from = std::exchange(mTime, length);
        seconds -= length - from;
        if (!tellEvents(from, std::numeric_limits<double>::infinity()))
            return;
        if (--mLoopsLeft <= 0) {
            // Comes before the telling: a listener that starts another animation makes it true
            // again, and that has to last.
            mPlaying = false;
            tell(COMPLETE);
            return;
        }
        mTime = 0;
        if (!tell(LOOP_COMPLETE))
            return;
    }
    const double from = mTime;
    mTime += seconds;
    tellEvents(from, mTime);
}

bool Armature::tellEvents(double from, double to)
{
    for (const SkeletonData::Event& event : mData->track(*mAnimation).events)
        if (event.time >= from && event.time < to && !tell(FRAME_EVENT, event.name))
            return false;
    return true;
}

bool Armature::tell(const char* type, const std::string& data)
{
    const unsigned starts = mStarts;
    dispatchEventWith(type, false, data.empty() ? Value() : Value(data));
    // The count catches a listener that has started something anew, where mPlaying is true again.
    return starts == mStarts && mPlaying && !isDisposed();
}

void Armature::showPose()
{
    mData->pose(*mAnimation, mTime, mPose);
    if (mFadeLeft > 0)
        blend();

    const SkeletonData::Rig& rig = mData->rig(*mAnimation);
    mPlaced.resize(rig.parts.size());
    mMatrices.resize(rig.parts.size());
    const SlotPose& root = mPose.front();
    const Matrix whole = aboutJoint({root[Channel::X], root[Channel::Y]}, root, {});
    for (const int index : rig.order) {
        const auto i = static_cast<std::size_t>(index);
        const SkeletonData::Part& part = rig.parts[i];
        SlotPose pose = mPose[static_cast<std::size_t>(part.slot)];
        const Point shifted = part.joint + Point{pose[Channel::X], pose[Channel::Y]};

        // The joint rides on the parent, and the part turns with it; it doesn't stretch with it.
        const Placed parent = part.parent < 0 ? Placed() : mPlaced[static_cast<std::size_t>(part.parent)];
        // A parent at 30 degrees and a slot turned by 10 give 40. The pose is a copy, so other
        // parts of the slot don't inherit this sum.
        pose[Channel::ROTATION] += parent.rotation;
        mPlaced[i] = {aboutJoint(parent.matrix.apply(shifted), pose, part.joint), pose[Channel::ROTATION]};

        switch (part.layer) {
        case SkeletonData::Layer::Figure:
            mMatrices[i] = whole * mPlaced[i].matrix;
            break;
        case SkeletonData::Layer::Air:
            mMatrices[i] = aboutJoint(shifted + Point{root[Channel::X], root[Channel::Y]}, pose, part.joint);
            break;
        case SkeletonData::Layer::Ground: {
            constexpr double HEIGHT = 260, LEAST = 0.5; // at which a shadow would vanish, and what is left of it
            const bool isShadow = part.slot == mData->shadowSlot();
            // Up is negative: a root at -65 gives 0.75, and from -130 upwards it stays at 0.5.
            const double near = isShadow ? std::max(LEAST, 1 + root[Channel::Y] / HEIGHT) : 1;
            pose[Channel::SCALE_X] *= near;
            pose[Channel::SCALE_Y] *= near;
            // The joint's x shrinks along: 40 becomes 30 at 0.75. The root's height is left out,
            // so the part stays down when the figure jumps.
            mMatrices[i] =
                aboutJoint({shifted.x + part.joint.x * (near - 1) + root[Channel::X], shifted.y}, pose, part.joint);
            break;
        }
        }
    }
}

void Armature::blend()
{
    // With a fade of 0.12 and 0.03 left, three quarters are new. PICTURE is left out, since a
    // number between two pictures would show neither; so the channels that blend must stand before
    // it in the enum.
    const double share = 1 - mFadeLeft / mFade;
    for (std::size_t slot = 0; slot < mPose.size(); ++slot)
        for (std::size_t channel = 0; channel < Channel::PICTURE; ++channel)
            mPose[slot][channel] = std::lerp(mOldPose[slot][channel], mPose[slot][channel], share);
}

void Armature::onDispose()
{
    mDisplay->dispose();
    mPlaying = false;
    EventDispatcher::onDispose();
}
