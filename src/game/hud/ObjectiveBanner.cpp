/*
 * Builds a band, fills it and moves it through its stages, each of which books the next one on the
 * juggler: slideOn(), stay(), slideOff() and finish(). The banner therefore gets on only while
 * that juggler is advanced. At a factor of 1 the whole run takes 0.7 + 1.5 + 0.5 = 2.7 seconds, at
 * 0.5 half of that.
 */
#include "game/hud/ObjectiveBanner.h"

#include "configs/Config.h"
#include "configs/FontConstants.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/graphics/GoalIcon.h"

namespace {

constexpr double BANNER_HEIGHT = 150;
constexpr double BANNER_VERT_PADDING = 31; // over and under what stands on it: the frame
constexpr double BANNER_TEXT_OFFSET_X = 10;
constexpr double ICON_OFFSET_X = 30; // from the canvas's left edge

} // namespace

ObjectiveBanner::ObjectiveBanner(std::string text, int iconImgId, Callback<> onComplete, Ref<Juggler> juggler,
                                 double timeFactor)
    : mText(std::move(text)), mIconImgId(iconImgId), mOnComplete(std::move(onComplete)), mJuggler(std::move(juggler)),
      mTimeFactor(timeFactor)
{
}

void ObjectiveBanner::init()
{
    // Touches pass through to what lies under the banner.
    touchable = false;
    mBand = addChild(create<Container>());
    mBand->setPosition(-Config::BG_OFFSET_X, (Config::GAME_HEIGHT - BANNER_HEIGHT) / 2);
    mBg = mBand->addChild(AssetManager::getScale9Images(Ids::IMG_ALWAYS_LOADED_BANNER_ID));
    mBg->setWidth(Config::BG_WIDTH);
    mBg->setHeight(BANNER_HEIGHT);
    // Called from here and not from the constructor, so that a subclass's own fill() is the one
    // that runs.
    fill();
    slideOn();
}

void ObjectiveBanner::fill()
{
    const double side = BANNER_HEIGHT - 2 * BANNER_VERT_PADDING;
    // The band begins BG_OFFSET_X left of the canvas, so adding that offset leads back to the
    // canvas's edge.
    double left = Config::BG_OFFSET_X + ICON_OFFSET_X;
    if (mIconImgId >= 0) {
        const auto tile = GoalIcon::createIcon(*mBand, mIconImgId, static_cast<int>(side));
        tile->setPosition(left, BANNER_VERT_PADDING);
        // The icon is 150 - 2 * 31 = 88 high and wide, so the text begins 98 further right and is
        // that much narrower.
        left += side + BANNER_TEXT_OFFSET_X;
    }
    const double right = Config::BG_OFFSET_X + Config::GAME_WIDTH - ICON_OFFSET_X;
    const auto text = addText(mText, FontConstants::FONT_BANNER_SIZE, right - left, side);
    text->setHAlign(HAlign::Left);
    text->setAutoScale(true);
    text->setPosition(left, BANNER_VERT_PADDING);
}

Ref<TextField> ObjectiveBanner::addText(const std::string& text, double size, double width, double height)
{
    return mBand->addChild(create<TextField>(width, height, text,
                                             AssetManager::getFontName(FontConstants::FONT_BANNER_ID), size,
                                             FontConstants::FONT_BANNER_COLOR));
}

void ObjectiveBanner::slideOn()
{
    // The place init() gave the band is where it comes to rest, so it has to be set before this
    // reads it.
    const double end = mBand->y;
    mBand->y = Config::sStageOffsetY + Config::sGameHeightScreen; // below the screen
    mJuggler->tween(mBand, DEFAULT_TRANSITION_ON_DURATION * mTimeFactor, {{"y", end}}, "easeOutBack")->onComplete =
        Callback<>(this, &ObjectiveBanner::stay);
}

void ObjectiveBanner::stay()
{
    mJuggler->delayCall(Callback<>(this, &ObjectiveBanner::slideOff), DETAULT_TRANSITION_STAY_DURATION * mTimeFactor);
}

void ObjectiveBanner::slideOff()
{
    const double end = Config::sGameHeightScreen - Config::sStageOffsetY;
    mJuggler->tween(mBand, DEFAULT_TRANSITION_OFF_DURATION * mTimeFactor, {{"y", end}}, "easeInBack")->onComplete =
        Callback<>(this, &ObjectiveBanner::finish);
}

void ObjectiveBanner::finish()
{
    // The banner leaves the scene before the callback runs, so whatever that shows next doesn't
    // meet it there.
    removeFromParent(true);
    mOnComplete();
}
