// Words over the board, and the fireworks that go with them.
#include "configs/AudioConstants.h"
#include "configs/Config.h"
#include "configs/FontConstants.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/graphics/KSUtilsDisplay.h"
#include "framework/utils/KSString.h"
#include "game/view/BoardAnim.h"

#include <numbers>

using B = BoardConstants;

namespace {

constexpr Point CANVAS_CENTRE = {320, 480};
constexpr Point ABOVE_BOARD = {240, 165}; // where neither points nor the pet stand
constexpr std::size_t MOST_PULSES = 20;
constexpr double BETWEEN_FIREWORKS = 100; // pixels
constexpr double OVERSHOOT = 1.1;         // of words that grow by "easeOutBack"

// How large a word grows: as far as the canvas has room.
double largeScale(const GameText& text, double largest = 2.5)
{
    // The width is divided by the overshoot too, so that the word fits even at its widest moment.
    // On a canvas 640 wide, a text of 400 gets 640 / 1.1 / 400, about 1.45, while one of 200 would
    // get 2.9 and is held at 2.5.
    return std::min(largest, Config::GAME_WIDTH / OVERSHOOT / text.textBounds().width);
}

// Its middle comes to stand there, or as near as the canvas has room for it once it has grown; gives that place.
Point placeMiddle(GameText& text, Point middle, double scale)
{
    // For the check the text's position stands for its middle, and what comes back is read as a
    // middle again. Only then is it turned into the corner, with the size the text has before it
    // grows: a middle of (240, 165) and a size of 100 by 40 give (190, 145).
    text.setPosition(middle.x, middle.y);
    text.ensureOnScreenWithScale(OVERSHOOT * scale, OVERSHOOT * scale, true);
    middle = {text.x, text.y};
    text.setPosition(middle.x - text.width() / 2, middle.y - text.height() / 2);
    return middle;
}

} // namespace

// The place and the size are cut to whole numbers. Callers that pass an empty centre move the text
// afterwards with placeMiddle, because its scale depends on a width that is known only once the
// text exists.
Ref<GameText> BoardAnim::addText(const std::string& text, Point centre, int font, double size, std::uint32_t color,
                                 bool onTop)
{
    return mBoard.mGameTextHandler->addText(text, static_cast<int>(centre.x), static_cast<int>(centre.y),
                                            AssetManager::getFontName(font), static_cast<int>(size), color,
                                            HAlign::Center, VAlign::Center, true, onTop);
}

void BoardAnim::showBonusText(int position)
{
    const double multiplier = game().mBoardLogic.getScoreMultiplier(mPath);
    // The words show the multiplier without its fraction, while the scale below uses all of it.
    const auto text =
        addText(KSString::format(AssetManager::getTextFromId(TextIds::MB_SCORE_BONUS), static_cast<int>(multiplier)),
                {}, FontConstants::FONT_SCORE_ID, B::SCORE_FONT_SIZE);
    // A multiplier of 2 asks for a scale of 2.7; a long text gets less.
    const double scale = largeScale(*text, 2 + 0.35 * multiplier);
    // One cell height above the cell, so that the words don't cover it.
    placeMiddle(*text, centreOf(position) - Point{0, double(B::HEX_H)}, scale);
    const double unit = B::BLOCK_SCORE_TIME_UNIT;
    text->animateBasic(Animator::ANIMATE_SCALE_CENTERED, unit, -1, -1, scale, 0, "easeOutBack");
    // Stands for two units and fades for three, so it is gone after five.
    text->animateBasic(Animator::ANIMATE_FADE, 3 * unit, -1, -1, 0, 2 * unit, "easeOut");
}

// showScore calls this for each number it shows. Only a place that is itself listed in the buckets
// earns a word; those in between pass without one.
void BoardAnim::checkForCongratsText(int scoreIndex)
{
    const auto& buckets = B::CONGRATS_BERRY_BUCKETS;
    const auto found = std::ranges::find(buckets, scoreIndex);
    const auto bucket = static_cast<std::size_t>(found - buckets.begin());
    // Each bucket needs both a text and a number of fireworks, so the shorter table sets the
    // limit.
    if (!Config::DO_CONGRATS_TEXT || bucket >= std::min(B::CONGRATS_BERRY_TEXT_IDS.size(), B::CONGRATS_FIREWORKS.size())
        || found == buckets.end())
        return;

    // A long match earns one word after the other. Only the first one turns: the next takes its place.
    const Ref<GameText> before = std::exchange(mPraise, nullptr);
    if (before) {
        // This takes away the fade's callback as well. If it still ran, it would clear mPraise
        // after the next word had been stored there.
        before->mJuggler->removeTweens(before.get());
        before->Kill();
    }
    const auto text = addText(AssetManager::getTextFromId(B::CONGRATS_BERRY_TEXT_IDS[bucket]), {},
                              FontConstants::FONT_SCORE_STROKE_ID, 40, 0xFFFFFF, true);
    // Later buckets give larger words: 1.75 for the first, 2.05 for the fourth, and 2.25 from the
    // sixth on.
    const double scale = largeScale(*text, std::min(1.75 + 0.1 * static_cast<double>(bucket), 2.25));
    const Point centre = placeMiddle(*text, ABOVE_BOARD, scale);
    text->animateBasic(Animator::ANIMATE_ROTATE_CENTERED, 0.375, -1, -1, before ? 0 : 360);
    text->animateBasic(Animator::ANIMATE_SCALE, 0.75, -1, -1, scale, 0, "easeOutBack"); // about the centre as well
    // Fully seen for 1.5 seconds, gone after 3. From then on there is no word left to replace, so
    // the next one turns again.
    text->animateBasic(Animator::ANIMATE_FADE, 1.5, -1, -1, 0, 1.5, "easeOut",
                       Callback<>(this, [this] { mPraise = nullptr; }));
    mPraise = text;
    setBoardShake();

    // Without particles the flash of the sky is left out here too, but the word and the shake
    // remain.
    if (Config::NO_PARTICLES)
        return;
    for (int i = 0; i < B::CONGRATS_FIREWORKS[bucket]; ++i) {
        const double angle = KSUtils::randNumber(2 * std::numbers::pi);
        // The first firework bursts on the word itself, the others in random directions at a fixed
        // distance around it.
        const Point point = i == 0 ? centre : centre + Point{std::cos(angle), std::sin(angle)} * BETWEEN_FIREWORKS;
        doSmallExplosion(point, -1);
    }
    doSkyFlash(0.25, 0.5);
}

void BoardAnim::animateAlphaPulse(Point where, int childIndex)
{
    const auto pulse = showClip(mAlphaPulseAnims, MOST_PULSES, "hex_bomb_overlay", B::ALPHA_PULSE_FPS,
                                *mBoard.mLayerEffects, childIndex);
    // There may be no clip to be had; the explosion then goes without its pulse.
    if (!pulse)
        return;
    mBoard.mLayerEffects->setChildIndex(pulse.get(), childIndex);
    pulse->setScale(1.25);
    pulse->alpha = 0.5;
    pulse->setPosition(where.x - pulse->width() / 2, where.y - pulse->height() / 2);
}

void BoardAnim::showNoMoves()
{
    const auto text = addText(AssetManager::getTextFromId(TextIds::MB_NO_MORE_MATCHES), CANVAS_CENTRE,
                              FontConstants::FONT_SCORE_ID, 30);
    text->animateBasic(Animator::ANIMATE_SCALE_CENTERED, timeUnit(), -1, -1, largeScale(*text), 0, "easeOutElastic");
    // With a time unit of 1 the words are gone after 1.5 seconds, before playChanges recolours the
    // first cell at 2.
    text->animateBasic(Animator::ANIMATE_FADE, timeUnit() / 2, -1, -1, 0, timeUnit(), "easeOut");
}

void BoardAnim::doMovesRemainingText(int turnsRemaining)
{
    // Exactly one turn has words of its own; every other number, 0 included, goes into the general
    // text.
    const int words = turnsRemaining == 1 ? TextIds::MB_CORE_LAST_MOVE : TextIds::MB_CORE_MOVES_LEFT;
    const auto text = addText(KSString::format(AssetManager::getTextFromId(words), turnsRemaining), CANVAS_CENTRE,
                              FontConstants::FONT_SCORE_STROKE_ID, 30);
    // The callback carries a bare pointer, which doesn't keep the text alive by itself.
    text->animateBasic(Animator::ANIMATE_SCALE_CENTERED, 0.35, -1, -1, largeScale(*text), 0, "easeOutBack",
                       Callback<>(this, &BoardAnim::fadeMovesRemainingText, text.get()));
}

// Called when the text has finished growing. It rises 100 pixels from where it stands at that
// moment and fades over the same 1.5 seconds.
void BoardAnim::fadeMovesRemainingText(GameText* text)
{
    text->animateBasic(Animator::ANIMATE_FADE, 1.5, -1, -1, 0, 0.1, "easeOut");
    text->animateBasic(Animator::ANIMATE_MOVE_Y_ONLY, 1.5, -1, text->y - 100, -1, 0.1, "easeOut");
}

void BoardAnim::showLevelLose(int words, Callback<> onComplete)
{
    const auto text = addText(AssetManager::getTextFromId(words), CANVAS_CENTRE, FontConstants::FONT_SCORE_ID, 35);
    const double unit = timeUnit();
    text->animateBasic(Animator::ANIMATE_SCALE_CENTERED, unit, -1, -1, largeScale(*text), 0, "easeOutElastic");
    // onComplete hangs on the fade, the last of the two to end, and so comes after one and a half
    // units.
    text->animateBasic(Animator::ANIMATE_FADE, unit / 2, -1, -1, 0, unit, "easeOut", std::move(onComplete));
}

void BoardAnim::doSmallExplosion(Point where, int numParticles)
{
    if (Config::NO_PARTICLES)
        return;
    Container& layer = *mBoard.mLayerEffects;
    // The pulse goes to the depth of its burst in the layer, and without a burst there is none.
    if (const auto burst = mBoardParticles->mFireworkController->addSmallExplosion(where, layer, -1, numParticles))
        animateAlphaPulse(where, layer.childIndex(burst.get()));
}

// The flash, the shake and the sound come even when particles are switched off.
void BoardAnim::doBlitzShakeAndFlash(int fireworks, int explosions)
{
    doSkyFlash(0.5, 1);
    setBoardShake();
    play(AudioConstants::CORE_STAMP);
    if (Config::NO_PARTICLES)
        return;
    // If no large explosion is free, only this burst is missing; the explosions and fireworks
    // below still go off.
    if (const auto burst = mBoardParticles->mFireworkController->getFreeExplosionLarge(*mBoard.mLayerEffects, 0)) {
        burst->def.gravityY = 200;
        burst->setPosition(Config::GAME_WIDTH / 2, 0.35 * Config::GAME_HEIGHT); // behind the title
        burst->start(0.05);
    }
    mBoardParticles->doExplosisons(explosions, B::BLITZ_DELAY_EXPLOSIONS);
    mBoardParticles->doFireWorks(fireworks);
}
