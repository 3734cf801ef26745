/*
 * Builds particles, sprites, tweens and veils, and does the sums for text boxes, colours and
 * places. The text functions measure with getTextFieldRect and write the result back through
 * setBox. Nothing is kept here between calls: the stage offsets and the default juggler are read
 * anew each time. What is built is handed to the caller, and particles are also put into their
 * parent and onto a juggler.
 */
#include "framework/graphics/KSUtilsDisplay.h"

#include "framework/settings/GameSettings.h"
#include "scene/motion/KSJuggler.h"

#include <cmath>

namespace {

constexpr const char* CHANNELS[] = {"red", "green", "blue"};

void setBox(TextField& field, const Rectangle& box)
{
    // The box is in the field's own units, the width in scaled ones: at a scaleX of 0.5 a box 100
    // wide gives 50. A mirrored field has a negative scale, but its size must stay positive.
    field.setWidth(box.width * std::fabs(field.scaleX));
    field.setHeight(box.height * std::fabs(field.scaleY));
}

} // namespace

Ref<ParticleSystem> KSUtils::createParticles(Container& parent, int x, int y, const ParticleDef& definition,
                                             const Ref<Texture>& texture, double rateFactor, double seconds,
                                             const Ref<Juggler>& juggler, int childIndex)
{
    const auto particles = create<ParticleSystem>(definition, texture);
    particles->setPosition(x, y);
    particles->def.emissionRate *= rateFactor;
    particles->start(seconds);
    parent.addChildAt(particles, childIndex >= 0 ? childIndex : parent.numChildren());
    // If no juggler is given and there is no current one either, the particles are still shown,
    // but the caller has to advance them.
    if (const Ref<Juggler> runner = juggler ? juggler : Ref<Juggler>(KSJuggler::getCurrent()))
        runner->add(particles);
    return particles;
}

Ref<GameSprite> KSUtils::gameSpriteFromPrefix(std::string_view prefix, const TextureAtlas& atlas, double fps,
                                              Listener onComplete, GameSprite::AnimState state, bool reverse)
{
    const auto frames = atlas.textures(prefix);
    // Callers have to test for null, as the animated overlay button does.
    return frames.empty() ? nullptr : create<GameSprite>(frames, fps, std::move(onComplete), state, reverse);
}

Rectangle KSUtils::getTextFieldRect(const TextField* field)
{
    if (!field)
        return {};
    const Rectangle text = field->textBounds();
    return {text.x, text.y, text.width + GameSettings::GAMETEXT_PADDING, text.height + GameSettings::GAMETEXT_PADDING};
}

void KSUtils::textFieldAutoSizeToContents(TextField* field)
{
    if (!field)
        return;
    // The order matters. While the field sizes itself, the text isn't held by the old box and can
    // be measured in full; the automatic sizing has to be off again before setBox gives the field
    // a fixed size.
    field->setAutoSize(AutoSize::Both);
    const Rectangle box = getTextFieldRect(field);
    field->setAutoSize(AutoSize::None);
    setBox(*field, box);
}

void KSUtils::textFieldAutoScaleToContents(TextField* field)
{
    if (!field)
        return;
    field->setAutoScale(true);
    setBox(*field, getTextFieldRect(field));
}

int KSUtils::getFontCenteredOffsetY(const BitmapFont& font, double height)
{
    // The cast cuts towards zero: a height of 40 and a baseline of 25 give 7, not 7.5. The offset
    // is negative when the baseline is greater than the height by 2 or more.
    return static_cast<int>((height - font.baseline()) / 2);
}

Ref<Tween> KSUtils::getColourTween(std::uint32_t from, std::uint32_t to, double seconds, std::string_view easing,
                                   Callback<std::uint32_t> onColor, Ref<Tween> tween)
{
    Value channels = Value::Record();
    if (tween)
        tween->reset(channels, seconds, easing);
    else
        tween = create<Tween>(channels, seconds, easing);
    // Each channel moves on its own, as a tween of the packed number would carry from one colour
    // into the next. 0xFF8000 is split into 255, 128 and 0.
    for (int i = 0, shift = 16; i < 3; ++i, shift -= 8) {
        channels.set(CHANNELS[i], from >> shift & 0xFF);
        tween->animate(CHANNELS[i], to >> shift & 0xFF);
    }
    tween->onUpdate = Callback<>([channels, onColor = std::move(onColor)] {
        std::uint32_t color = 0;
        // An easing may overshoot its ends. Without the clamp, a channel beyond 255 would spill
        // into its neighbour.
        for (const char* channel : CHANNELS)
            color = color << 8 | static_cast<std::uint32_t>(std::clamp(channels[channel].integer(), 0, 255));
        onColor(color);
    });
    return tween;
}

Ref<Tween> KSUtils::doPulse(const Ref<DisplayObject>& object, Juggler& juggler, bool center, double seconds,
                            int repeatCount, double scale)
{
    if (center) {
        object->pivotX = object->width() / 2;
        object->pivotY = object->height() / 2;
        // Moving the pivot alone would shift the object. At scale 1, one that is 100 wide at x =
        // 20 gets a pivot of 50 and x = 70, so its left edge stays at 20.
        object->x += object->pivotX;
        object->y += object->pivotY;
    }
    const auto tween = juggler.tween(object, seconds, {{"scaleX", scale}, {"scaleY", scale}}, "easeIn");
    tween->repeatCount = repeatCount;
    tween->reverse = true;
    return tween;
}

Point KSUtils::getDisplayObjectGlobalCenter(const DisplayObject& object, bool onCanvas)
{
    const Point center = object.localToGlobal({object.width() / 2, object.height() / 2});
    return onCanvas ? center - Point{GameSettings::sStageOffsetX, GameSettings::sStageOffsetY} : center;
}

Ref<Quad> KSUtils::createVeil(std::uint32_t color)
{
    const auto veil = create<Quad>(GameSettings::BG_WIDTH, GameSettings::BG_HEIGHT, color);
    // Fits a parent whose origin is that of the canvas, since the background begins this far to
    // the left and above.
    veil->setPosition(-GameSettings::BG_OFFSET_X, -GameSettings::BG_OFFSET_Y);
    return veil;
}

// The greater one is the nearer to the canvas: with a background offset of 50, a stage offset of
// 30 gives -30, and one of 80 gives -50.
double KSUtils::getLeftDrawOffsetX() { return std::max(-GameSettings::sStageOffsetX, -GameSettings::BG_OFFSET_X); }
double KSUtils::getTopDrawOffsetY() { return std::max(-GameSettings::sStageOffsetY, -GameSettings::BG_OFFSET_Y); }

Point KSUtils::getRotatedPoint(double angle, Point point, Point pivot)
{
    // The angle is in radians. About the origin, a quarter turn takes (1, 0) to (0, 1).
    const Point from = point - pivot;
    const double cosine = std::cos(angle), sine = std::sin(angle);
    return pivot + Point{from.x * cosine - from.y * sine, from.x * sine + from.y * cosine};
}

int KSUtils::calcDistanceSquared(Point a, Point b)
{
    const Point way = b - a;
    // Rounds to the nearest whole number: a way of (1.5, 1.5) gives 4.5 and so 5. Compare it with
    // a squared distance.
    return static_cast<int>(std::floor(way.x * way.x + way.y * way.y + 0.5));
}

void KSUtils::cleanUpDisplayObject(DisplayObject* object)
{
    if (object)
        object->removeFromParent(true);
}

void KSUtils::ReplaceListener(EventDispatcher& dispatcher, std::string_view type, const Listener& old,
                              const Listener& fresh)
{
    // Removing comes first, so that a listener given as both old and fresh is still registered
    // afterwards.
    dispatcher.removeEventListener(type, old);
    dispatcher.addEventListener(type, fresh);
}
