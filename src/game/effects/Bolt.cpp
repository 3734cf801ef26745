#include "game/effects/Bolt.h"

#include "framework/utils/KSUtils.h"
#include "scene/motion/Curves.h"

namespace {

constexpr int MAX_DIVISIONS = 5;
constexpr double LENGTH_OF_DIVISION = 100;
constexpr double MIN_DISPLACEMENT = 30;
constexpr double FADE_OUT_SECONDS = 0.5;

// Each piece is broken in its middle, by less each time.
std::vector<Point> jaggedLine(Point start, Point end, int minDivisions)
{
    const double length = (end - start).length();
    double displacement = length * KSUtils::randRangeNumber(0.05, 0.1);
    const int divisions = std::clamp(static_cast<int>(length / LENGTH_OF_DIVISION), minDivisions, MAX_DIVISIONS);
    std::vector<Point> points = {start, end};
    for (int i = 0; i < divisions; ++i) {
        std::vector<Point> broken = {start};
        for (std::size_t next = 1; next < points.size(); ++next) {
            const Point half = (points[next] - points[next - 1]) * 0.5;
            const double side = (KSUtils::randInt(2) == 0 ? 1 : -1) * displacement / std::max(half.length(), 1.0);
            broken.push_back(points[next - 1] + half + Point{-half.y, half.x} * side);
            broken.push_back(points[next]);
        }
        points = std::move(broken);
        displacement *= KSUtils::randRangeNumber(0.5, 0.75);
        if (displacement <= MIN_DISPLACEMENT)
            break;
    }
    return points;
}

} // namespace

void BoltSeg::init()
{
    for (Ref<Image>* image : {&mImgL, &mImgM, &mImgR})
        *image = addChild(create<Image>(nullptr));
    visible = false;
}

void BoltSeg::reset(Point start, Point end, const Textures& textures, double delay)
{
    mStart = start;
    mEnd = end;
    const Ref<Image>* images[] = {&mImgL, &mImgM, &mImgR};
    for (std::size_t i = 0; i < textures.size(); ++i) {
        (*images[i])->setTexture(textures[i]);
        (*images[i])->setScale(1);
        (*images[i])->readjustSize();
    }
    const Point way = end - start;
    mImgM->setWidth(way.length());
    mImgM->setPosition(0, -mImgM->height() / 2);
    mImgL->setPosition(-mImgL->width(), mImgM->y);
    mImgR->setPosition(way.length(), mImgM->y);
    rotation = std::atan2(way.y, way.x);
    setPosition(start.x, start.y);
    mTime = -delay;
    mHasFlashed = false;
    alpha = 0;
    visible = true;
}

std::optional<Point> BoltSeg::update(double seconds)
{
    mTime += seconds;
    if (mTime < 0)
        return std::nullopt;
    static const Curve easeIn = curveNamed("easeIn");
    alpha = 1 - easeIn(std::min(mTime / FADE_OUT_SECONDS, 1.0));
    visible = mTime < FADE_OUT_SECONDS;
    return std::exchange(mHasFlashed, true) ? std::nullopt : std::optional((mStart + mEnd) * 0.5);
}

double Bolt::strike(Point start, Point end, const BoltSeg::Textures& textures, int minDivisions, double timeUnit)
{
    const std::vector<Point> points = jaggedLine(start, end, minDivisions);
    auto free = mSegs.begin();
    for (std::size_t i = 1; i < points.size(); ++i) {
        free = std::find_if(free, mSegs.end(), [](const Ref<BoltSeg>& seg) { return seg->isOver(); });
        if (free == mSegs.end())
            free = mSegs.insert(free, addChild(create<BoltSeg>()));
        (*free)->reset(points[i - 1], points[i], textures, static_cast<double>(i - 1) * timeUnit);
    }
    return static_cast<double>(points.size() - 1) * timeUnit;
}

void Bolt::advanceTime(double seconds)
{
    for (std::size_t i = 0; i < mSegs.size(); ++i) // sparks may start what strikes again
        if (!mSegs[i]->isOver())
            if (const std::optional<Point> middle = mSegs[i]->update(seconds))
                mOnFlash(*middle);
}
