/*
 * Draws the texts of the bonus run through a GameTextHandler. Passing ones are added, animated and
 * let go, while mTextTop and mTextBtm hold the present title and the climbing score between calls.
 * A title scales into place and then reports through mOnStrike what should go off with it. The
 * score text is made by the first showScore and changed in place from then on.
 */
#include "game/view/BlitzTexts.h"

#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "framework/graphics/KSUtilsDisplay.h"
#include "framework/utils/KSString.h"
#include "framework/utils/KSUtils.h"

using B = BoardConstants;

namespace {

struct TitleLook {
    int text, fireworks, explosions;
};
// Indexed by the title's value, so the rows must keep the enum's order: TOTAL_SCORE is 3 and gives
// 8 fireworks and 4 explosions.
const TitleLook TITLES[] = {
    // by BlitzScreen::Title
    {TextIds::MB_BLITZ_LEVEL_SCORE, 0, 4},
    {TextIds::MB_BLITZ_BLITZ_SCORE, 0, 4},
    {TextIds::MB_BLITZ_EXTRA_TURNS, 0, 0},
    {TextIds::MB_BLITZ_TOTAL_SCORE, 8, 4},
};

const std::string STROKED_FONT = AssetManager::getFontName(Ids::FONT_MOSSROUNDSTROKE144_ID);
const std::string INTRO_FONT = AssetManager::getFontName(Ids::FONT_MOSSROUND144_ID);

// The height that title and score share: the title is centred on it, the score a font baseline
// further down. A game height of 1000 puts it at 350.
double titleY() { return 0.35 * Config::GAME_HEIGHT; }

} // namespace

void BlitzTexts::showBlitzText(double timeUnit, Callback<> onComplete)
{
    const auto text = mTexts->addText(AssetManager::getTextFromId(TextIds::MB_BLITZ_TIME), Config::CENTER_X,
                                      static_cast<int>(Config::GAME_HEIGHT / 2), STROKED_FONT, 35);
    text->animateBasic(Animator::ANIMATE_SCALE_CENTERED, timeUnit, -1, -1, 2.5, 0, "easeOutElastic");
    // The callback hangs on the fade, the later of the two animations, so the run goes on when the
    // words are gone.
    text->animateBasic(Animator::ANIMATE_FADE, timeUnit / 2, -1, -1, 0, timeUnit, "easeOut", std::move(onComplete));
}

void BlitzTexts::showTurnsLeft(int turns, Point where)
{
    const auto text = mTexts->addText(std::to_string(turns), static_cast<int>(where.x), static_cast<int>(where.y),
                                      INTRO_FONT, 25, 0xFFFFFF, HAlign::Center, VAlign::Center, false);
    text->animateBasic(Animator::ANIMATE_SCALE_CENTERED, 1, -1, -1, 7.5, 0, "easeOut");
    text->animateBasic(Animator::ANIMATE_FADE, 1, -1, -1, 0, 0.25, "easeOut");
}

void BlitzTexts::showScoreTitle(BlitzScreen::Title title)
{
    // The old title fades out by itself while mTextTop moves on to the new one.
    if (mTextTop)
        mTextTop->animateBasic(Animator::ANIMATE_FADE, 2 * B::BLITZ_TEXT_ALPHA_TIME, -1, -1, 0, 0, "easeOut");
    mTextTop =
        mTexts->addText(AssetManager::getTextFromId(TITLES[title].text), 0, 0, STROKED_FONT,
                        static_cast<int>(B::BLITZ_TOP_TEXT_SIZE), 0xFFFFFF, HAlign::Center, VAlign::Center, false);
    mTextTop->alpha = 0.5;
    mTextTop->setScale(B::BLITZ_TEXT_SCALE_START);
    // Scale and text are set before this, since the placing works from the present size.
    centre(*mTextTop);
    mTextTop->y = titleY() - mTextTop->height() / 2;
    mTextTop->animateBasic(Animator::ANIMATE_FADE, B::BLITZ_TEXT_ALPHA_TIME, -1, -1, 1, 0, "easeIn");
    // The end value is the inverse of the starting scale set above, so the two must change
    // together. The strike waits for the end of this animation.
    mTextTop->animateBasic(Animator::ANIMATE_SCALE_CENTERED, B::BLITZ_TEXT_ALPHA_TIME, -1, -1,
                           1 / B::BLITZ_TEXT_SCALE_START, 0, "easeIn",
                           Callback<>(this, &BlitzTexts::strike, static_cast<int>(title)));
    mTextTop->mLifeSecs = GameText::LIFE_SECS_LIVE_FOREVER;

    // A skip can come while the score is still fading in, so it is made opaque at once. Without an
    // earlier showScore there is nothing to enlarge.
    if (title == BlitzScreen::TOTAL_SCORE && mTextBtm) {
        mTextBtm->alpha = 1;
        mTextBtm->animateBasic(Animator::ANIMATE_SCALE_CENTERED, 0.75, -1, -1, 1.25, 0.25, "easeOutElastic");
        mTextBtm->mLifeSecs = GameText::LIFE_SECS_LIVE_FOREVER;
    }
}

void BlitzTexts::strike(int title) { mOnStrike(TITLES[title].fireworks, TITLES[title].explosions); }

void BlitzTexts::showScore(int score)
{
    if (!mTextBtm) {
        mTextBtm = mTexts->addText("0", 0, 0, STROKED_FONT, static_cast<int>(B::BLITZ_BTM_TEXT_SIZE), 0xFFFFFF,
                                   HAlign::Center, VAlign::Center, false);
        mTextBtm->setScale(B::BLITZ_TEXT_SCALE_MIN);
        const Ref<BitmapFont> font = mTextBtm->font();
        mTextBtm->y = titleY() + (font ? font->baseline() : 0) - mTextBtm->height() / 2;
        // A full count begins at 0, which stays unseen for as long as the title takes to come in.
        if (score == 0) { // else the player has skipped to the end
            mTextBtm->alpha = 0;
            mTextBtm->animateBasic(Animator::ANIMATE_FADE, 0.3, -1, -1, 1, B::BLITZ_TEXT_ALPHA_TIME, "easeIn");
        }
        mTextBtm->mLifeSecs = GameText::LIFE_SECS_LIVE_FOREVER;
    } else if (mTextBtm->scaleX < B::BLITZ_TEXT_SCALE_MAX) {
        mTextBtm->setScale(mTextBtm->scaleX + B::BLITZ_TEXT_SCALE_UPDATE);
    }
    mTextBtm->setText(KSString::format("%n", score));
    KSUtils::textFieldAutoSizeToContents(mTextBtm.get());
    centre(*mTextBtm);
}

void BlitzTexts::centre(GameText& text) const { text.x = Config::CENTER_X - text.width() / 2; }

Point BlitzTexts::showTurnScore()
{
    const auto somewhere = [](double length, double from, double to) {
        return static_cast<int>(KSUtils::randRangeNumber(length * from, length * to));
    };
    // On a screen 1000 wide, x falls between 150 and 850. The whole-numbered point serves the text
    // and is also returned, so an explosion can go off at the same place.
    const int x = somewhere(Config::sGameWidthScreen, 0.15, 0.85), y = somewhere(Config::sGameHeightScreen, 0.1, 0.25);
    const auto text = mTexts->addText(std::to_string(B::BLITZ_SCORE_PER_TURN), x, y, STROKED_FONT, B::SCORE_FONT_SIZE,
                                      0xFFFFFF, HAlign::Center, VAlign::Center, true, true);
    text->animateBasic(Animator::ANIMATE_SCALE_CENTERED, 0.5, -1, -1, 2.5, 0, "easeOutBack");
    text->animateBasic(Animator::ANIMATE_FADE, 1, -1, -1, 0, 0.5, "easeOut");
    return {static_cast<double>(x), static_cast<double>(y)};
}
