/*
 * Animates a bar through one number, mValueCurrent: tweens change it, and showValue() passes it on
 * to the fill and moves the wave to the fill's edge. A new target replaces the running tween and
 * starts from what is shown at that moment. Once the pet is maxed, the bar may fill wholly and the
 * wave fades.
 */
#include "screens/components/PetLevelBar.h"

#include "configs/FontConstants.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"

namespace {

constexpr double BAR_OFFSET = 5;                   // of the fill in its frame
constexpr int MIN_EMPTY_W = 30, FULL_GRACE_W = 20; // an empty bar shows a stub, and a full one is never quite full
constexpr double WAVE_FPS = 12;
constexpr double FILL_SECONDS = 0.5;
constexpr double LEVEL_SIZE = 50;

std::string toUpperCase(std::string_view text)
{
    std::string upper(text);
    // Just the letters a to z change; other bytes, such as those of accented letters in UTF-8,
    // stay as they are.
    for (char& letter : upper)
        if (letter >= 'a' && letter <= 'z')
            letter = static_cast<char>(letter - 'a' + 'A');
    return upper;
}

} // namespace

PetLevelBar::PetLevelBar(const Ref<Juggler>& juggler)
    : ProgressBarWithImages(AssetManager::getTextureByID(Ids::IMG_CORE_EMPTY_BAR_ID),
                            AssetManager::getTexturesFromAtlas("bar_", Ids::ATLAS_CORE_ID), BAR_OFFSET, BAR_OFFSET, -1,
                            -1, juggler),
      mJuggler(juggler)
{
}

void PetLevelBar::init()
{
    ProgressBarWithImages::init();
    setMinEmptyWidth(MIN_EMPTY_W);
    setFullGraceWidth(FULL_GRACE_W);
    playAnim(WAVE_FPS);

    mProgressEndAnim = addChild(create<GameSprite>(AssetManager::getTexturesFromAtlas("endwave", Ids::ATLAS_CORE_ID),
                                                   WAVE_FPS, Listener(), GameSprite::ANIM_STATE_LOOP));
    mProgressEndAnim->setHeight(getForegroundH());
    mProgressEndAnim->y = BAR_OFFSET;
    mJuggler->add(mProgressEndAnim);

    mLevelLabel = addChild(create<Label>(
        "", TextFormat{.font = AssetManager::getFontName(FontConstants::FONT_SCORE_STROKE_ID), .size = LEVEL_SIZE}));
    // Places the wave for the starting value 0, before any tween has run.
    showValue();
}

void PetLevelBar::setFillTarget(int progress, int goal, bool fillbarFirst, bool maxed)
{
    // 3 of 12 gives 0.25, for which the cast is needed, as whole numbers would give 0. A goal of
    // zero or less counts as empty instead of being divided by, and maxed overrides both.
    setFillTargetAmount(maxed ? 1 : goal > 0 ? static_cast<double>(progress) / goal : 0, fillbarFirst, maxed);
}

void PetLevelBar::setFillTargetAmount(double amount, bool fillbarFirst, bool maxed)
{
    if (maxed) {
        setFullGraceWidth(0);
        mJuggler->tween(mProgressEndAnim, FILL_SECONDS, {{"alpha", 0}}, "easeOut");
    }
    // Two tweens would fight over the same value. The old one's follow-up goes with it, so a
    // target given halfway through a level-up isn't overwritten later.
    if (mFillTween)
        mJuggler->remove(mFillTween);
    // With fillbarFirst there are two runs of half a second. From 0.75 with a target of 0.25 the
    // bar goes to 1 and then back to 0.25.
    mFillTween = mJuggler->tween(mValueCurrent, FILL_SECONDS, {{"value", fillbarFirst ? 1 : amount}}, "easeOut");
    mFillTween->onUpdate = Callback<>(this, &PetLevelBar::showValue);
    // The second call leaves fillbarFirst at false, so the chain ends there.
    if (fillbarFirst)
        mFillTween->onComplete = Callback<>(this, [this, amount] { setFillTargetAmount(amount); });
}

void PetLevelBar::showValue()
{
    setValue(mValueCurrent["value"].number());
    // The fill has to be set first, as the wave is centred on its new right edge.
    mProgressEndAnim->x = getFillRect().right() - mProgressEndAnim->width() / 2;
}

void PetLevelBar::updateLevel(std::string_view text)
{
    mLevelLabel->setText(toUpperCase(text));
    // Centring needs the size of the new text, not of the one before.
    mLevelLabel->validate();
    mLevelLabel->setPosition((mBackground->width() - mLevelLabel->width()) / 2,
                             (mBackground->height() - mLevelLabel->height()) / 2);
}
