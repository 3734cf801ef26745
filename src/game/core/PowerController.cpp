#include "game/core/PowerController.h"

#include "base/Log.h"
#include "game/core/BoardGame.h"

PowerController::PowerController(BoardGame& board) : mBoard(board)
{
    for (int type = 0; type < NUM_TYPES; ++type)
        POWERS.emplace_back(type, board);
}

void PowerController::setCurrentPower(int type)
{
    if (type != TYPE_NONE)
        mCurrentPower = &POWERS.at(static_cast<std::size_t>(type));
}

void PowerController::activatePower()
{
    mIsActive = true;
    if (mCurrentPower)
        mCurrentPower->reset();
}

void PowerController::autoActivatePower()
{
    if (!mCurrentPower)
        return;
    mBoard.setPetProgress(0);
    mCurrentPower->autoActivate();
    updateUses();
}

void PowerController::updateUses()
{
    mCurrentPower->usePower();
    if (mCurrentPower->mUsesRemaining <= 0) {
        mBoard.mPowerMatch = true;
        mIsActive = false;
    }
}

void PowerController::cheatChangePower()
{
    if (!mCurrentPower)
        return;
    setCurrentPower((mCurrentPower->mType + 1) % NUM_TYPES);
    trace("new power:", mCurrentPower->mType);
}
