// Makes of an honest document one that nobody meant to write. The same seed spoils it the same way.
#pragma once

#include "base/Field.h"
#include "platform/Random.h"

class Spoiler {
public:
    explicit Spoiler(std::uint64_t seed) : mRandom(seed) {}

    int below(int count) { return mRandom.below(count); }
    bool chance(double probability) { return mRandom.chance(probability); }

    // A copy in which some values are others, gone, or there twice.
    Value spoil(const Value& document, int changes);
    // Values for some of a class's fields: each a little beside the present one, or far from it.
    Value fields(const ClassInfo& info, const Object* object, int count);
    Value anything(int depth = 0);

private:
    void change(Value& value);
    Value nearby(const Value& value);

    Random mRandom;
};
