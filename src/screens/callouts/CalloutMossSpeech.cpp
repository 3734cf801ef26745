/*
 * Builds and moves a speech callout: a veil, a character at the right edge and a bubble with title
 * and text to its left. init() creates the parts and sizes the bubble around its texts.
 * doTransitionOn() then puts everything at its starting place and staggers the tweens, and
 * doTransitionOff() stops those and sends the parts out again. In both directions the tween that
 * ends last reports completion.
 */
#include "screens/callouts/CalloutMossSpeech.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "framework/graphics/KSUtilsDisplay.h"
#include "framework/settings/GameSettings.h"
#include "framework/shell/AppManager.h"
#include "screens/components/ControlLabelFactory.h"

namespace {

constexpr double PADDING = 30; // between the bubble's edge and its texts
constexpr double TICK_OVERLAP_X = 7;
constexpr double SPEECH_BUBBLE_MONSTER_OFFSET_X = 50; // so far the bubble reaches over the character
constexpr double SPEECH_BUBBLE_OFFSET_Y = 70;         // above the screen's edge
constexpr double MARGIN = 8;                          // from the screen's left edge, at least
constexpr double TUTORIAL_POPUP_TEXT_MAX_WIDTH = 400;
constexpr double ALPHA_UNDERLAY_VALUE = 0.4;
constexpr double MONSTER_SHARE = 0.95; // of its height that is seen

// The visible area begins at minus the stage offset. With a width of 1000 and an offset of 100 it
// reaches from -100 to 900.
double rightEdge() { return GameSettings::sGameWidthScreen - GameSettings::sStageOffsetX; }
double bottomEdge() { return GameSettings::sGameHeightScreen - GameSettings::sStageOffsetY; }

// Returns the tween so that the caller can hang onComplete on it.
Ref<Tween> move(const Ref<DisplayObject>& object, std::string_view property, double end, double seconds, double delay,
                std::string_view curve)
{
    const Ref<Tween> tween = AppManager::getInstance().getJuggler().tween(object, seconds, {{property, end}}, curve);
    tween->delay = delay;
    return tween;
}

} // namespace

void CalloutMossSpeech::init()
{
    KSCallout::init();
    // Children added later lie in front: the veil is at the back, then the character, then the
    // bubble that overlaps him.
    mAlphaQuad = addChild(KSUtils::createVeil(0));
    mMonsterImg = addChild(AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_TUTORIAL_CHAR_ID));
    mMonsterImg->pivotX = mMonsterImg->width() / 2;
    mMonsterImg->pivotY = mMonsterImg->height() / 2;
    createSpeechBubble();
    mTransitioning = true;
}

void CalloutMossSpeech::createSpeechBubble()
{
    mMainSprite = addChild(create<Container>());
    const Ref<NineSliceImage> background =
        mMainSprite->addChild(AssetManager::getScale9Images(Ids::IMG_ALWAYS_LOADED_MENU_BG_ID));
    mTitleLabel = mMainSprite->addChild(
        ControlLabelFactory::createHeaderLabel(AssetManager::getTextFromId(TextIds::MB_CALLOUT_SPEECH_TITLE)));
    // The label has to be laid out before its size is read below.
    mTitleLabel->validate();
    mContentLabel = mMainSprite->addChild(
        ControlLabelFactory::createPaperLabel(mText, HAlign::Center, TUTORIAL_POPUP_TEXT_MAX_WIDTH));
    mContentLabel->validate();

    // The wider text decides. A title of 200 and a content of 400 give 460, with the title at 130
    // and the content at 30.
    const double width = std::max(mTitleLabel->width(), mContentLabel->width()) + 2 * PADDING;
    mTitleLabel->setPosition((width - mTitleLabel->width()) / 2, PADDING);
    mContentLabel->setPosition((width - mContentLabel->width()) / 2, PADDING + mTitleLabel->height() + PADDING / 2);
    // The background is sized last because its height follows from where the content ends. It was
    // added first, so it stays behind the texts.
    background->setWidth(width);
    background->setHeight(mContentLabel->y + mContentLabel->height() + PADDING);

    const Ref<Image> tick = AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_BUBBLEPOINTER_ID);
    tick->setPosition(width - TICK_OVERLAP_X, background->height() / 2);
    mMainSprite->addChild(tick);
}

double CalloutMossSpeech::monsterX(bool onScreen) const
{
    // The pivot is the middle, so half a width to either side of the edge is just inside or just
    // outside. For an edge at 900 and a width of 200 that is 800 or 1000.
    return rightEdge() + (onScreen ? -1 : 1) * mMonsterImg->width() / 2;
}

void CalloutMossSpeech::doTransitionOn()
{
    mTransitioning = true;
    mAlphaQuad->alpha = mTitleLabel->alpha = mContentLabel->alpha = 0;
    // With the pivot in the middle, 0.5 - 0.95 puts the centre 0.45 of the height above the bottom
    // edge, so the lowest 0.05 is cut off.
    mMonsterImg->setPosition(monsterX(false), bottomEdge() + (0.5 - MONSTER_SHARE) * mMonsterImg->height());
    mMainSprite->setPosition(rightEdge(), bottomEdge() - mMainSprite->height() - SPEECH_BUBBLE_OFFSET_Y);

    // The bubble's width includes the tick. With an edge at 900, a character of 200 and a bubble
    // of 460 this gives 290: the bubble ends at 750, 50 past the character's left side at 700.
    const double besideMonster =
        rightEdge() - mMonsterImg->width() + SPEECH_BUBBLE_MONSTER_OFFSET_X - mMainSprite->width();
    const double bubbleX = std::max(besideMonster, MARGIN - GameSettings::sStageOffsetX); // narrow windows
    move(mAlphaQuad, "alpha", ALPHA_UNDERLAY_VALUE, 0.3, 0, "easeIn");
    move(mMonsterImg, "x", std::trunc(monsterX(true)), 0.4, 0, "easeOutBack");
    move(mMainSprite, "x", std::trunc(bubbleX), 0.4, 0.2, "easeOutBack");
    move(mTitleLabel, "alpha", 1, 0.4, 0.4, "easeIn");
    // This tween ends last, after 0.8 seconds, against 0.6 for the bubble, so completion is
    // reported when the texts can be read.
    move(mContentLabel, "alpha", 1, 0.4, 0.4, "easeIn")->onComplete =
        Callback<>(this, &CalloutMossSpeech::onTransitionOnComplete);
}

void CalloutMossSpeech::doTransitionOff()
{
    mTransitioning = true;
    // Removing the content label's tween also drops its onComplete, which would otherwise report
    // arrival while the callout is leaving.
    for (const DisplayObject* each : std::initializer_list<const DisplayObject*>{
             mMonsterImg.get(), mMainSprite.get(), mAlphaQuad.get(), mTitleLabel.get(), mContentLabel.get()})
        AppManager::getInstance().getJuggler().removeTweens(each); // it may still be coming
    move(mMonsterImg, "x", monsterX(false), 0.4, 0, "easeInBack");
    // Ends after 0.55 seconds, later than the character and the veil at 0.4. The texts need no
    // tween, as they leave with the bubble.
    move(mMainSprite, "x", rightEdge(), 0.4, 0.15, "easeInBack")->onComplete =
        Callback<>(this, &CalloutMossSpeech::onTransitionOffComplete);
    move(mAlphaQuad, "alpha", 0, 0.2, 0.2, "easeOut");
}
