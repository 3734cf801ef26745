// Moves on everything that was added to it. What is finished leaves by itself, and so does what was disposed.
#pragma once

#include "scene/motion/Tween.h"

#include <initializer_list>

class Juggler : public Object, public IAnimatable {
public:
    // What is added while the juggler steps moves from the next step on. Twice the same counts once.
    void add(const Ref<IAnimatable>& what);
    void remove(const IAnimatable* what);
    void remove(const Ref<IAnimatable>& what) { remove(what.get()); }
    bool contains(const IAnimatable* what) const;

    // Drops every tween of this object; none of them completes.
    void removeTweens(const Object* target);

    // Calls the function once that many seconds have passed, but never at once. Remove the handle to cancel it.
    Ref<IAnimatable> delayCall(Callback<> function, double seconds);

    // A tween, made and added. Its other settings can still be given:
    //     juggler->tween(mBox, 0.4, {{"alpha", 0}}, "easeOut")->onComplete = Callback<>(this, &Box::close);
    struct To {
        std::string_view property;
        double end;
    };
    Ref<Tween> tween(TweenTarget target, double seconds, std::initializer_list<To> properties,
                     std::string_view curve = "linear");

    // Drops everything; nothing completes.
    void purge();

    void advanceTime(double seconds) override;

protected:
    void onDispose() override { purge(); }

private:
    struct Entry {
        Ref<IAnimatable> what;          // none: left during a step
        const Object* object = nullptr; // the same one

        bool isOver() const { return (object && object->isDisposed()) || what->isFinished(); }
    };

    std::vector<Entry> mEntries;
    int mSteps = 0; // running now, one inside the other
};
