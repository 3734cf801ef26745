/*
 * Shows a callout as a strip of text that slides in from the left or right, with an optional image
 * at its inner end and an optional dark layer around the target. The constructor settles whether a
 * touch continues, and init() builds the parts and works out their resting places, kept in mStripX
 * and mImgY. doTransitionOn() brings them there from outside, after which a timer reveals the
 * prompt and makes it blink. doTransitionOff() sends them out again, and onDispose() ends the
 * timer.
 */
#include "screens/callouts/HorizStripCallout.h"

#include "configs/FontConstants.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/graphics/KSUtilsDisplay.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/AppManager.h"
#include "screens/components/AlphaHole.h"

namespace {

constexpr double PADDING_SIDE = 20, PADDING_TOP_BOT = 20; // around the text
constexpr double PADDING_OFF_SCREEN = 100;                // so far the strip reaches beyond the widest background
constexpr double DIS_FROM_STRIP_TO_TARGET = 40;
constexpr double TEXT_MAX_WIDTH_SCREEN_FRACTION = 0.75, TEXT_MAX_HEIGHT_SCREEN_FRACTION = 0.5;
constexpr double PROMPT_HEIGHT = 50;
constexpr std::uint32_t PROMPT_COLOR = 0xFFCB3F;
constexpr std::uint32_t PLAIN_COLOR = 0x6666FF;
constexpr double ALPHA = 0.55; // of what is dark
constexpr double SECONDS_ON = 0.3, SECONDS_OFF = 0.2, SECONDS_DARKEN = 0.4;
constexpr double BLINK = 600; // milliseconds

double textColumn() { return GameSettings::GAME_WIDTH * TEXT_MAX_WIDTH_SCREEN_FRACTION; }

Juggler& juggler() { return AppManager::getInstance().getJuggler(); }

} // namespace

// mClickToContinue must be final before init(), which uses it for the veil, the image's
// touchability and the room for the prompt.
HorizStripCallout::HorizStripCallout(CalloutManager& manager, const Ref<CalloutDefinition>& definition,
                                     const Target& target, bool addAlphaHole)
    : KSCallout(manager, definition, target), mAddAlphaHole(addAlphaHole)
{
    // Nothing else could be touched: the player would be stuck.
    mClickToContinue |= mAddAlphaHole && (!mTargetRect || mCalloutDef->mBlockHoleInput);
}

void HorizStripCallout::init()
{
    KSCallout::init();
    mOnLeft = horizontalSide() == Side::Left;
    if (mAddAlphaHole) {
        mAlphaHole = addChild(create<AlphaHole>(mTargetRect.value_or(Rectangle()), ALPHA, mCalloutDef->mBlockHoleInput,
                                                mCalloutDef->mAlphaHolePadding));
        mAlphaHole->alpha = 0;
    } else if (mClickToContinue) {
        addChild(KSUtils::createVeil(0))->alpha = 0; // a touch anywhere continues
    }
    // The image is made before the strip, whose layout depends on its size, but added after it.
    createImg();
    createHorizStrip();
    if (mImg)
        addChild(mImg); // in front of the strip
    mTransitioning = true;
}

void HorizStripCallout::createImg()
{
    // Without an image mImg stays null, which the layout and both transitions check for.
    if (mCalloutDef->mImageId == -1)
        return;
    mImg = AssetManager::getImageByID(mCalloutDef->mImageId);
    mImg->touchable = mClickToContinue; // else it would keep the player from what it covers
}

Ref<TextField> HorizStripCallout::createText(const std::string& text, double width, double height,
                                             std::uint32_t color) const
{
    const auto field = create<TextField>(width, height, text, AssetManager::getFontName(FontConstants::FONT_BODY_ID),
                                         FontConstants::FONT_BODY_SIZE, color);
    field->setHAlign(HAlign::Left);
    KSUtils::textFieldAutoScaleToContents(field.get());
    return field;
}

void HorizStripCallout::createHorizStrip()
{
    // The image is centred on the strip's inner end, so half of it lies over the strip and the
    // text column gives up that much.
    const double halfImg = mImg ? std::trunc(mImg->width()) / 2 : 0;
    const double column = textColumn();
    const double width = column + PADDING_OFF_SCREEN + 2 * PADDING_SIDE + GameSettings::BG_OFFSET_X;
    const double highest = TEXT_MAX_HEIGHT_SCREEN_FRACTION * GameSettings::sGameHeightScreen - 2 * PADDING_TOP_BOT;

    const Ref<TextField> text =
        createText(mText, std::trunc(column - halfImg), highest, FontConstants::FONT_BODY_COLOR);
    mClickAnywhereToContinue = createText(AssetManager::getTextFromId(TextIds::MB_CLICK_ANYWHERE_TO_CONTINUE_TOUCH),
                                          column - halfImg, PROMPT_HEIGHT, PROMPT_COLOR);
    // Hidden at first, but its height is counted below when a touch continues, so the strip
    // needn't grow once it appears.
    mClickAnywhereToContinue->visible = false;
    const double textHeight = std::trunc(text->height() + (mClickToContinue ? mClickAnywhereToContinue->height() : 0));

    mHorizStripSprite = addChild(create<Container>());
    mHorizStripSprite->addChild(createHorizStripBg(width, textHeight + 2 * PADDING_TOP_BOT));
    // Measured, not computed, because the background may add height of its own. A text of 100 asks
    // for 140 and gets 160 here, so the text starts at 30.
    const double height = mHorizStripSprite->height();
    // Beside the character, which stands on the inner end.
    const double textX = mOnLeft ? width - column - PADDING_SIDE : PADDING_SIDE + halfImg;
    mHorizStripSprite->addChild(text)->setPosition(textX, std::trunc((height - textHeight) / 2));
    if (mClickToContinue)
        mHorizStripSprite->addChild(mClickAnywhereToContinue)
            ->setPosition(textX + (column - halfImg - mClickAnywhereToContinue->width()) / 2, text->y + text->height());

    // On the left this cancels the extra width, so the text begins PADDING_SIDE from the game's
    // left edge: with BG_OFFSET_X at 50 the strip is at -150 and the text at 170 within it.
    mStripX = mOnLeft ? -PADDING_OFF_SCREEN - GameSettings::BG_OFFSET_X
                      : GameSettings::BG_WIDTH - width + PADDING_OFF_SCREEN - GameSettings::BG_OFFSET_X;
    mHorizStripSprite->setPosition(mStripX, findStripY());
    if (mImg) {
        // At the screen's edge he is whole as well, even if he steps on the target's frame.
        const double lowest = GameSettings::sGameHeightScreen - GameSettings::sStageOffsetY - mImg->height();
        // Kept for doTransitionOn(), which moves the image up from below the screen to this
        // height.
        mImgY = std::min(std::trunc(mHorizStripSprite->y + (height - mImg->height()) / 2), lowest);
        mImg->setPosition(mStripX + (mOnLeft ? width : 0) - mImg->width() / 2, mImgY);
    }
}

Ref<DisplayObject> HorizStripCallout::createHorizStripBg(double width, double textHeight) const
{
    return create<Quad>(width, textHeight + PADDING_SIDE, PLAIN_COLOR);
}

// Above or below the target, as far as there is room on the screen. What the strip would cover, the player could
// neither see nor touch: then it goes to the other side.
double HorizStripCallout::findStripY() const
{
    const double height = mHorizStripSprite->height();
    const double top = -GameSettings::sStageOffsetY;
    const double lowest = GameSettings::sGameHeightScreen - GameSettings::sStageOffsetY - height;
    // Without a target, a point at the right edge at half height stands in for it.
    const Rectangle target =
        mTargetRect.value_or(Rectangle{GameSettings::GAME_WIDTH, GameSettings::GAME_HEIGHT / 2, 0, 0});
    // The character looks over the strip's edges, but doesn't step on the target's frame.
    const double frame = mAlphaHole ? mCalloutDef->mAlphaHolePadding + AlphaHole::FRAME_WIDTH : 0;
    // An image taller than the strip juts out equally at both ends. At 300 against 160, with a
    // frame of 20, the distance is 70 + 20 = 90 instead of 40.
    const double distance = std::max(DIS_FROM_STRIP_TO_TARGET, mImg ? (mImg->height() - height) / 2 + frame : 0);
    const double above = std::trunc(target.y - height - distance);
    const double below = std::trunc(target.bottom() + distance);
    const bool fitsAbove = above >= top, fitsBelow = below <= lowest;
    // The preferred side is left only if the strip fits on the other side alone. With limits 0 and
    // 640, above at 250 and below at 690, it goes above even if below was preferred. If neither
    // fits, the preferred side stays and the next line pushes the strip back onto the screen.
    const bool goesAbove = standsAboveTarget() ? fitsAbove || !fitsBelow : fitsAbove && !fitsBelow;
    return std::min(std::max(goesAbove ? above : below, top), lowest);
}

void HorizStripCallout::doTransitionOn()
{
    mTransitioning = true;
    if (mAlphaHole)
        juggler().tween(mAlphaHole, SECONDS_DARKEN, {{"alpha", 1}}, "easeIn");
    // Only x changes; y stays as init() set it.
    mHorizStripSprite->x = mOnLeft ? -mHorizStripSprite->width() : GameSettings::BG_WIDTH;
    Ref<Tween> last = juggler().tween(mHorizStripSprite, SECONDS_ON, {{"x", mStripX}}, "easeIn");
    if (mImg) {
        mImg->y = GameSettings::sGameHeightScreen;
        last = juggler().tween(mImg, SECONDS_ON, {{"y", mImgY}}, "easeIn");
    }
    // Both tweens take equally long, and just one of them may report completion: the image's if
    // there is one, else the strip's.
    last->onComplete = Callback<>(this, &HorizStripCallout::onTransitionOnComplete);
}

void HorizStripCallout::onTransitionOnComplete()
{
    KSCallout::onTransitionOnComplete();
    // Counted from the arrival. An input delay of 0 still gives 600 milliseconds, one of 2000
    // gives 2000.
    if (mClickToContinue)
        mPromptTimer = AppManager::getInstance().getTimer().setTimeout(Callback<>(this, &HorizStripCallout::showPrompt),
                                                                       std::max(mCalloutDef->mInputDelay, BLINK));
}

void HorizStripCallout::showPrompt()
{
    mClickAnywhereToContinue->visible = true;
    // The first timeout has fired by now, so its place in mPromptTimer is free for the repeating
    // one.
    mPromptTimer = AppManager::getInstance().getTimer().setTimeout(Callback<>(this, &HorizStripCallout::blinkPrompt),
                                                                   BLINK, KSTimerObject::REPEAT_INFINITE);
}

void HorizStripCallout::doTransitionOff()
{
    mTransitioning = true;
    // This also drops an arrival callback that is still pending, so it can't run during the way
    // out.
    for (const Ref<DisplayObject>& each : children())
        juggler().removeTweens(each.get()); // it may still be coming
    if (mAlphaHole)
        juggler().tween(mAlphaHole, SECONDS_OFF, {{"alpha", 0}});
    if (mImg)
        juggler().tween(mImg, SECONDS_OFF, {{"y", GameSettings::sGameHeightScreen}}, "easeOut");
    const double end = mOnLeft ? -mHorizStripSprite->width() : GameSettings::BG_WIDTH;
    // The strip reports completion because it exists in every case, unlike the hole and the image.
    juggler().tween(mHorizStripSprite, SECONDS_OFF, {{"x", end}}, "easeOut")->onComplete =
        Callback<>(this, &HorizStripCallout::onTransitionOffComplete);
}

void HorizStripCallout::onDispose()
{
    // The blinking repeats without end, so it has to be stopped here or it would go on calling a
    // disposed callout.
    AppManager::getInstance().getTimer().clearTimerObject(mPromptTimer);
    KSCallout::onDispose();
}
