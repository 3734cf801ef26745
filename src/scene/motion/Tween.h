// Moves numbers of an object, or of a record, from what they are to what they shall be.
#pragma once

#include "base/Field.h"
#include "scene/motion/Curves.h"
#include "scene/motion/IAnimatable.h"

// Whose numbers a tween moves: an object with a list of fields, or a record. The tween doesn't keep the object alive.
class TweenTarget {
public:
    TweenTarget(Object* object) : mObject(object->weak_from_this()), mIsRecord(false) {}
    template <std::derived_from<Object> T>
    TweenTarget(const Ref<T>& object) : mObject(object), mIsRecord(false)
    {
    }
    TweenTarget(Value record) : mRecord(std::move(record)), mIsRecord(true) {}

    Ref<Object> object() const { return mObject.lock(); }
    Value& record() { return mRecord; }
    bool isThere() const
    {
        const Ref<Object> object = this->object();
        return mIsRecord || (object && !object->isDisposed());
    }

private:
    WeakRef<Object> mObject;
    Value mRecord;
    bool mIsRecord;
};

// Several tweens may move one object. What is left of a step after one run goes into the next.
class Tween : public Object, public IAnimatable {
public:
    Tween(TweenTarget target, double seconds, std::string_view curve = "linear");

    // Where a number goes; it starts from what it is when the delay is over. "color" goes channel by channel.
    void animate(std::string_view property, double end);
    void moveTo(double x, double y);
    void scaleTo(double scale);
    void fadeTo(double alpha) { animate("alpha", alpha); }

    double delay = 0;       // before the first run
    int repeatCount = 1;    // runs in all; 0: without end
    double repeatDelay = 0; // between two runs
    bool reverse = false;   // every second run goes back

    Callback<> onStart;  // once, when the delay is over
    Callback<> onUpdate; // after every step
    Callback<> onRepeat; // before each further run
    Callback<> onComplete;

    // As new, without properties and callbacks. Both may be called from the tween's own callbacks.
    void reset(TweenTarget target, double seconds, std::string_view curve = "linear");
    void restart(); // the same once more, from what the numbers are then

    double totalTime() const;                     // with all delays and runs; infinite without end
    double progress() const { return mProgress; } // the share of the way that is shown now

    Ref<Object> target() const { return mTarget.object(); } // none for a record
    // The target's release ends nothing but its movement: whoever waits for the end still hears of it.
    void advanceTime(double seconds) override;
    bool isFinished() const override { return mFinished; }

private:
    struct Property {
        std::string name;
        const Field* field; // none in a record
        bool isColor;
        double start, end;
    };

    double read(const Property& property);
    void write(const Property& property, double value);
    void readStarts();
    void show(double share);
    bool call(const Callback<>& callback); // false when it has reset or released the tween

    TweenTarget mTarget;
    double mSeconds;
    Curve mCurve;
    std::vector<Property> mProperties;
    double mTime = 0; // in the present run; below 0 before it
    double mProgress = 0;
    int mRun = 0;
    bool mWaiting = true, mStarted = false, mFinished = false;
    unsigned mResets = 0;
};
