// Lightning: jagged lines that light up piece by piece from their start to their target, and throw sparks. Several may
// strike at a time.
#pragma once

#include "scene/Container.h"
#include "scene/Image.h"
#include "scene/motion/IAnimatable.h"

class BoltSeg : public Container {
public:
    using Textures = std::array<Ref<Texture>, 3>; // left end, middle, right end

    void init() override;
    void reset(Point start, Point end, const Textures& textures, double delay);
    // Gives its middle at the moment when it flashes.
    std::optional<Point> update(double seconds);
    bool isOver() const { return !visible; }

private:
    Ref<Image> mImgL, mImgM, mImgR;
    Point mStart, mEnd;
    double mTime = 0; // since it flashed; below 0 before that
    bool mHasFlashed = false;
};

class Bolt : public Container, public IAnimatable {
public:
    static constexpr double TIME_UNIT = 0.02; // seconds between two neighbouring pieces

    explicit Bolt(Callback<Point> onFlash) : mOnFlash(std::move(onFlash)) {}
    void init() override { touchable = false; }

    // Gives the seconds until it reaches its end. Each division makes twice as many pieces.
    double strike(Point start, Point end, const BoltSeg::Textures& textures, int minDivisions = 3,
                  double timeUnit = TIME_UNIT);

    void advanceTime(double seconds) override;

private:
    Callback<Point> mOnFlash;
    std::vector<Ref<BoltSeg>> mSegs; // all that were ever made; those that are over are taken again
};
