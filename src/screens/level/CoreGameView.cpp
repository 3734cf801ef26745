/*
 * Builds the visible part of a level and moves it on with each frame. initPreLoading queues the
 * level's assets; initPostLoading then makes the board first, because the editor, the automatic
 * player and the HUD all take it or its game. Until then the pointers are empty. The screen
 * decides what happens, and this class passes its wishes to the board, the HUD and the banners.
 */
#include "screens/level/CoreGameView.h"

#include "configs/LoadGroups.h"
#include "game/hud/BlitzBanner.h"
#include "screens/level/CoreGameScreen.h"

CoreGameView::CoreGameView(KSScreen& screen) : KSView(screen), mGame(static_cast<CoreGameScreen&>(screen)) {}

void CoreGameView::initPreLoading(AssetLoaderBulk& loader)
{
    mGame.mUseLoadingBar = false; // what it needs is mostly there already
    LoadGroups::loadMossBoard(loader, mGame.level()->mImgBg);
    loader.addDataFileToUrlLoader(mGame.level()->mLevelDataId);
}

void CoreGameView::initPostLoading()
{
    mBoard = mLayerGame->addChild(create<Board>(mGame, mGame.level(), mGame.mScreenJuggler));
    mEditor = std::make_unique<Editor>(mBoard->game(), mBoard->mCells);
    if (mGame.definition().mAutoTest)
        initAutoTest();
    // The HUD has to be joined to the board before either starts.
    initHud();
    mBoard->startGame();
    mHud->startGame();
}

void CoreGameView::initHud()
{
    mHud = create<MossbudHudController>(MossbudHudDefinition());
    // Most events of the HUD go to the board, but the end of the time goes to the screen, with its
    // end type already bound.
    mHud->initLevel(*mGame.level(),
                    {.onPause = {mBoard.get(), &Board::pauseButtonPress},
                     .onPetCharged = {mBoard.get(), &Board::doPowerReady},
                     .onPetEntered = {mBoard.get(), &Board::doEventPetReadyInHud},
                     .onOutOfTime = {&mGame, &CoreGameScreen::onGameEnded, EndGameData::END_TYPE_OUT_OF_TIME}});
    mBoard->initHud(mHud->getView(), *mHud);
}

void CoreGameView::startNextObjective()
{
    // Both read the goals that the manager holds now, so it must have taken the new ones before.
    mBoard->startObjective(*mGame.level());
    mHud->showObjective(*mGame.level());
}

void CoreGameView::initAutoTest(bool enable)
{
    // Switching off destroys the player and gives the board its normal pace back.
    mAutoTest = enable ? std::make_unique<AutoTest>(mBoard->game()) : nullptr;
    mBoard->setHurried(enable);
}

void CoreGameView::update()
{
    // After a failed loading there may be no board to update.
    if (mGame.mFailed)
        return;
    // Plays before the board's own update, so that its move is seen in the same frame.
    if (mAutoTest)
        mAutoTest->update(*mBoard);
    mBoard->update(mGame.mElapsedTime);
}

void CoreGameView::fitWindow()
{
    if (!mHud) // still loading
        return;
    mHud->getView()->positionHudComponents();
    mBoard->fitWindow();
}

KSView::CalloutTarget CoreGameView::getCalloutTarget(std::string_view targetId, int cell)
{
    return mBoard->getCalloutTarget(targetId, cell);
}

// A factor for the banners' times, asked anew for each banner, so that they keep pace with a
// hurried board.
double CoreGameView::bannerTimes() const { return mBoard->isHurried() ? BoardConstants::AUTO_TEST_TIME_MOD : 1; }

void CoreGameView::showObjectiveBanner(const Callback<>& onComplete)
{
    const ObjectivesDef& level = *mGame.level();
    mLayerOverlay->addChild(create<ObjectiveBanner>(level.getDescrptionText(true), level.getGoalIconId(), onComplete,
                                                    mGame.mScreenJuggler, bannerTimes()));
}

void CoreGameView::showBlitzBanner(const std::string& title, const std::string& subtitle, const Callback<>& onComplete)
{
    mLayerOverlay->addChild(create<BlitzBanner>(title, subtitle, onComplete, mGame.mScreenJuggler, bannerTimes()));
}

void CoreGameView::onDispose()
{
    // Either may be null if the screen closes while loading.
    for (Object* part : std::initializer_list<Object*>{mBoard.get(), mHud.get()})
        if (part)
            part->dispose();
    KSView::onDispose();
}
