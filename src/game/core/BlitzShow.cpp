/*
 * Turns the steps of the bonus run into banner, texts, sounds and effects on the Board. Callbacks
 * from BlitzLogic are handed to the banner and to the fading text, so the run goes on when these
 * are done. During the count-up two texts stay on the canvas: mTextTop, replaced at each stage,
 * and mTextBtm, made at the first score and then only rewritten and enlarged.
 */
#include "game/core/BlitzShow.h"

#include "configs/AudioConstants.h"
#include "configs/Config.h"
#include "configs/FontConstants.h"
#include "framework/assetSystem/AssetManager.h"
#include "framework/assetSystem/TextIds.h"
#include "framework/audio/AudioManager.h"
#include "framework/utils/KSUtils.h"
#include "game/core/BoardAnim.h"

using B = BoardConstants;

namespace {

// The title is a text id. The two numbers are handed to doBlitzShakeAndFlash() when the title
// lands.
struct Stage {
    int title;
    int fireworks, explosions;
};
// The title's number is the index, so the rows must keep the order of the enum: TOTAL_SCORE is 3
// and gets 8 fireworks and 4 explosions.
constexpr Stage STAGES[] = {
    // by BlitzScreen::Title
    {TextIds::MB_BLITZ_LEVEL_SCORE, 0, 4},
    {TextIds::MB_BLITZ_BLITZ_SCORE, 0, 4},
    {TextIds::MB_BLITZ_EXTRA_TURNS, 0, 0},
    {TextIds::MB_BLITZ_TOTAL_SCORE, 8, 4},
};

Point titlePlace() { return {Config::GAME_WIDTH / 2, 0.35 * Config::GAME_HEIGHT}; }

void play(int sound) { AudioManager::getInstance().playSound(sound); }

} // namespace

void BlitzShow::showBlitzBanner(Callback<> onComplete)
{
    std::string level = AssetManager::getTextFromId(TextIds::MB_LEVEL_COMPLETE);
    // Only the first placeholder is filled with the level's name; a text without one is shown as
    // it is.
    if (const auto hole = level.find("%s"); hole != std::string::npos)
        level.replace(hole, 2, mBoard.mLevel->getNameText());
    // No turn has been spent yet, so a single one left already means that the coming match is the
    // last. showBlitzMatch() compares with 0 instead, because its turn has been taken off by then.
    mBoard.setState(mBoard.mGame->mTurnsRemaining > 1 ? Board::STATE_BLITZ : Board::STATE_BLITZ_RESOLVE_LAST_MATCH);
    mBoard.mOwner.showBlitzBanner(AssetManager::getTextFromId(TextIds::MB_CONGRATULATIONS), level,
                                  std::move(onComplete));
}

void BlitzShow::showBlitzText(Callback<> onComplete)
{
    AudioManager& audio = AudioManager::getInstance();
    if (audio.isPlaying(AudioConstants::CORE_MUSIC_ID))
        audio.stopSound(AudioConstants::CORE_MUSIC_ID);
    if (!audio.isPlaying(AudioConstants::CORE_MUSIC_BLITZ_ID))
        audio.playSound(AudioConstants::CORE_MUSIC_BLITZ_ID, 0, AudioManager::ENDLESS);

    mBoard.mBoardAnim->doSkyFlash(1, 1);
    const auto text = mBoard.mBoardAnim->addText(AssetManager::getTextFromId(TextIds::MB_BLITZ_TIME),
                                                 {Config::GAME_WIDTH / 2, Config::GAME_HEIGHT / 2},
                                                 FontConstants::FONT_SCORE_STROKE_ID, 35);
    const double unit = mBoard.autoTesting() ? B::AUTO_TEST_TIME_MOD : 1;
    text->animateBasic(Animator::ANIMATE_SCALE_CENTERED, unit, -1, -1, 2.5, 0, "easeOutElastic");
    // The callback hangs on the fade and not on the growth, so the first match waits until the
    // words have gone.
    text->animateBasic(Animator::ANIMATE_FADE, unit / 2, -1, -1, 0, unit, "easeOut", std::move(onComplete));
    if (mBoard.mHud)
        mBoard.mHud->setGameOver(true);
}

void BlitzShow::showBlitzMatch(CellList& cells)
{
    showTurnsLeft();
    mBoard.setState(mBoard.mGame->mTurnsRemaining > 0 ? Board::STATE_BLITZ : Board::STATE_BLITZ_RESOLVE_LAST_MATCH);
    mBoard.doMatch(cells, false);
}

// A large number that leaves the display and fades.
void BlitzShow::showTurnsLeft()
{
    // Without a display there is no place for the number to start from, and the match goes on
    // without it.
    if (!mBoard.mHud)
        return;
    const Rectangle moves = mBoard.mHud->getMovesBounds();
    const auto text = mBoard.mGameTextHandler->addText(
        std::to_string(mBoard.mGame->mTurnsRemaining), static_cast<int>(moves.x + moves.width / 2),
        static_cast<int>(moves.y + moves.height / 2), AssetManager::getFontName(FontConstants::FONT_INTRO_ID), 25,
        0xFFFFFF, HAlign::Center, VAlign::Center, false);
    text->animateBasic(Animator::ANIMATE_SCALE_CENTERED, 1, -1, -1, 7.5, 0, "easeOut");
    text->animateBasic(Animator::ANIMATE_FADE, 1, -1, -1, 0, 0.25, "easeOut");
}

void BlitzShow::showScoreTitle(Title title)
{
    const double seconds = B::BLITZ_TEXT_ALPHA_TIME;
    // The old title removes itself at the end of its fade. The callback is bound to that text
    // before mTextTop moves on to the new one, so the two overlap for a while.
    if (mTextTop)
        mTextTop->animateBasic(Animator::ANIMATE_FADE, 2 * seconds, -1, -1, 0, 0, "easeOut",
                               Callback<>(mTextTop.get(), &GameText::Kill));
    mTextTop = mBoard.mBoardAnim->addText(AssetManager::getTextFromId(STAGES[title].title), titlePlace(),
                                          FontConstants::FONT_SCORE_STROKE_ID, B::BLITZ_TOP_TEXT_SIZE);
    // Without this the title could run out of its lifetime while its stage still lasts; the next
    // title's fade is what ends it.
    mTextTop->mLifeSecs = GameText::LIFE_SECS_LIVE_FOREVER;
    // It falls onto the canvas from near the player's eye.
    const double width = mTextTop->width(), height = mTextTop->height();
    mTextTop->alpha = 0.5;
    // With the pivot in the middle the title shrinks towards titlePlace() from all sides. The size
    // is read before setScale(), while the text still has its plain measure.
    mTextTop->pivotX = width / 2;
    mTextTop->pivotY = height / 2;
    mTextTop->setPosition(titlePlace().x, titlePlace().y);
    mTextTop->setScale(B::BLITZ_TEXT_SCALE_START);
    const auto fall = mBoard.mJuggler->tween(mTextTop, seconds, {{"alpha", 1}, {"scaleX", 1}, {"scaleY", 1}}, "easeIn");
    // The shake and flash belong to the moment of landing, and the title travels with the callback
    // because the stage may have changed by then.
    fall->onComplete = Callback<>(this, &BlitzShow::stampTitle, title);

    if (title == LEVEL_SCORE)
        mBoard.mBoardAnim->doBoardDarken(0.5, 0, 0.5);
    if (title != TOTAL_SCORE)
        return;
    play(AudioConstants::PET_LEVEL_UP);
    if (mTextBtm) {
        // A skip before the first stage creates the score text just before this title, still with
        // alpha 0, so it has to be made visible here.
        mTextBtm->alpha = 1;
        mBoard.mJuggler
            ->tween(mTextBtm, 0.75, {{"scaleX", 1.25 * mTextBtm->scaleX}, {"scaleY", 1.25 * mTextBtm->scaleY}},
                    "easeOutElastic")
            ->delay = 0.25;
    }
}

void BlitzShow::stampTitle(Title title)
{
    mBoard.mBoardAnim->doBlitzShakeAndFlash(STAGES[title].fireworks, STAGES[title].explosions, titlePlace());
}

void BlitzShow::showScore(int score)
{
    if (!mTextBtm) {
        mTextBtm =
            mBoard.mBoardAnim->addText("0", titlePlace(), FontConstants::FONT_SCORE_STROKE_ID, B::BLITZ_BTM_TEXT_SIZE);
        mTextBtm->mLifeSecs = GameText::LIFE_SECS_LIVE_FOREVER;
        mTextBtm->setWidth(Config::GAME_WIDTH); // whatever the number, it stays in the middle
        mTextBtm->pivotX = Config::GAME_WIDTH / 2;
        mTextBtm->setPosition(titlePlace().x, titlePlace().y + mTextBtm->height() / 2);
        mTextBtm->setScale(B::BLITZ_TEXT_SCALE_MIN);
        mTextBtm->alpha = 0;
        // The delay equals the time the title takes to fall, so the number appears once the title
        // has landed.
        mBoard.mJuggler->tween(mTextBtm, 0.3, {{"alpha", 1}}, "easeIn")->delay = B::BLITZ_TEXT_ALPHA_TIME;
    }
    mTextBtm->setText(std::to_string(score));
    // Each call enlarges the number a little, so it grows as it counts. The limit is tested before
    // the step, and the last one may pass it by less than one BLITZ_TEXT_SCALE_UPDATE.
    if (mTextBtm->scaleX < B::BLITZ_TEXT_SCALE_MAX)
        mTextBtm->setScale(mTextBtm->scaleX + B::BLITZ_TEXT_SCALE_UPDATE);
}

void BlitzShow::showTurnScore(int turn)
{
    const Point where{KSUtils::randRangeNumber(0.15, 0.85) * Config::GAME_WIDTH,
                      KSUtils::randRangeNumber(0.1, 0.25) * Config::GAME_HEIGHT};
    mBoard.mBoardAnim->doTurnRemainScoreText(B::BLITZ_SCORE_PER_TURN, where);
    // The sounds climb with the turns: turn 1 takes entry 0, turn 8 entry 7, and later turns stay
    // at 7. Turns must count from 1, as 0 would give a negative index.
    play(AudioConstants::CORE_SELECTED[static_cast<std::size_t>(std::min(turn - 1, 7))]);
}

void BlitzShow::finishGame()
{
    mBoard.mBoardAnim->mBoardParticles->mDoFireworksTimed = false;
    // Not counting up means that there was no bonus run and so no congratulations yet. After a run
    // the state is still STATE_SCORE_COMPLETE, which counts as counting up, and the game ends
    // without a second banner.
    if (mBoard.mLevel->mTutorialCongrats && !mBoard.mBlitzLogic->isCountingUp())
        mBoard.mOwner.showBlitzBanner(AssetManager::getTextFromId(TextIds::MB_WELL_DONE), {},
                                      Callback<>(&mBoard, &Board::finishGame));
    else
        mBoard.finishGame();
}
