#include "metagame/rewards/RateGameController.h"

#include "configs/Config.h"
#include "framework/shell/ActionsManager.h"
#include "framework/stack/ScreenData.h"
#include "framework/utils/KSUtils.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/profile/ProfileMossbud.h"

FIELDS(RateGameController, Object, FIELD(RATE_GAME_LEVEL_INDEX_CHECK_START, Within{0, 1000}),
       FIELD(RATE_GAME_LEVEL_INDEX_CHECK_INC, Within{0, 1000}),
       FIELD(RATE_GAME_SESSIONS_NUM_FREQ_CHECK, Within{0, 10'000}),
       FIELD(RATE_GAME_SESSION_TIME_MIN_CHECK, Within{0, 3.2e10}))

bool RateGameController::checkForceRateGameScreen() const
{
    if (Config::APP_STORE_URL.empty() || haveRatedGame() || !isLevelReached())
        return false;
    const double sessions = profile().getNumSessions() - profile().getRateGameShownSessionCount();
    return profile().getRateGameStatus() == RATE_STATUS_NONE
        || (sessions >= RATE_GAME_SESSIONS_NUM_FREQ_CHECK
            && KSUtils::hasPassed(RATE_GAME_SESSION_TIME_MIN_CHECK, profile().getRateGameShownTimestamp(),
                                  profile().now()));
}

bool RateGameController::isLevelReached() const
{
    const int level = profile().getHighestLevelIndex();
    const int levelOfAnswer = profile().getRateGameShownLevelIndex();
    if (levelOfAnswer == 0)
        return level >= RATE_GAME_LEVEL_INDEX_CHECK_START;
    return level - levelOfAnswer >= RATE_GAME_LEVEL_INDEX_CHECK_INC
        || level == static_cast<int>(ObjectivesConfig::SEQUENCE_LEVELS.size()) - 1;
}

void RateGameController::gotoRateGameScreen() const { sendAction(ScreenData::ID_RATE_GAME); }

void RateGameController::setRateGameShown(bool accepted)
{
    profile().setRateGameStatus(accepted ? RATE_STATUS_RATED : RATE_STATUS_DISMISSED);
    profile().setRateGameShownLevelIndex(profile().getHighestLevelIndex());
    profile().setRateGameShownSessionCount(profile().getNumSessions());
    profile().setRateGameShownTimestamp(profile().now());
    profile().writeClientData(false);
}

bool RateGameController::haveRatedGame() const { return profile().getRateGameStatus() == RATE_STATUS_RATED; }
