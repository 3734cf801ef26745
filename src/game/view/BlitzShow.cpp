/*
 * Turns the steps of the bonus run into sounds, board effects and words for one Board. Its words
 * go through the BlitzTexts made in init, so init has to run before anything that shows text.
 * Completion callbacks are handed on to the banner or the text, and their call is what moves
 * BlitzLogic forward.
 */
#include "game/view/BlitzShow.h"

#include "configs/AudioConstants.h"
#include "configs/CalloutConstants.h"
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/audio/AudioManager.h"
#include "framework/utils/KSString.h"
#include "game/view/BoardAnim.h"

void BlitzShow::init()
{
    mTexts = create<BlitzTexts>(mBoard.mGameTextHandler,
                                BlitzTexts::Strike(mBoard.mBoardAnim.get(), &BoardAnim::doBlitzShakeAndFlash));
}

void BlitzShow::showBlitzBanner(Callback<> onComplete)
{
    const std::string level =
        KSString::format(AssetManager::getTextFromId(TextIds::MB_LEVEL_COMPLETE), mBoard.mLevel->getNameText());
    mBoard.mOwner.calloutEvent(CalloutConstants::EVENT_CORE_BLITZ);
    mBoard.mOwner.showBlitzBanner(AssetManager::getTextFromId(TextIds::MB_CONGRATULATIONS), level,
                                  std::move(onComplete));
}

void BlitzShow::showBlitzText(Callback<> onComplete)
{
    AudioManager& audio = AudioManager::getInstance();
    if (audio.isPlaying(AudioConstants::CORE_MUSIC_ID))
        audio.stopSound(AudioConstants::CORE_MUSIC_ID);
    // An endless sound that already runs is left alone, so a second call doesn't lay the music
    // over itself.
    if (!audio.isPlaying(AudioConstants::CORE_MUSIC_BLITZ_ID))
        audio.playSound(AudioConstants::CORE_MUSIC_BLITZ_ID, 0, AudioManager::ENDLESS);
    mBoard.mBoardAnim->doSkyFlash(1, 1);
    mTexts->showBlitzText(mBoard.mCells->mScreen.timeUnit, std::move(onComplete));
    if (mBoard.mHud)
        mBoard.mHud->setGameOver(true);
}

void BlitzShow::showTurnsLeft(int turns)
{
    if (!mBoard.mHud)
        return;
    const Rectangle moves = mBoard.mHud->getMovesBounds();
    mTexts->showTurnsLeft(turns, {moves.x + moves.width / 2, moves.y + moves.height / 2});
}

void BlitzShow::showScoreTitle(Title title)
{
    mTexts->showScoreTitle(title);
    if (title == LEVEL_SCORE)
        mBoard.mBoardAnim->doBoardDarken(0.5, 0, 0.5);
    if (title == TOTAL_SCORE)
        AudioManager::getInstance().playSound(AudioConstants::PET_LEVEL_UP);
}

void BlitzShow::showTurnScore(int turn)
{
    if (Config::DO_TURN_REMAIN_SCORE_TEXT)
        mBoard.mBoardAnim->doSmallExplosion(mTexts->showTurnScore());
    const auto& sounds = AudioConstants::CORE_SELECTED;
    // Turns count from 1; a 0 would wrap round to a huge index. With five sounds, turn 1 takes
    // index 0 and turn 7 is held at index 4, the last.
    AudioManager::getInstance().playSound(sounds[std::min(static_cast<std::size_t>(turn), sounds.size()) - 1]);
}

void BlitzShow::finishGame()
{
    // The end comes either straight from startBlitz, without turns left, or after the count-up.
    // The second way began with a banner of its own, so the tutorial's words are kept for the
    // first.
    if (mBoard.mLevel->mTutorialCongrats && !mBoard.mBlitzLogic->isCountingUp())
        mBoard.mOwner.showBlitzBanner(AssetManager::getTextFromId(TextIds::MB_WELL_DONE), {},
                                      Callback<>(&mBoard, &Board::finishGame));
    else
        mBoard.finishGame();
}
