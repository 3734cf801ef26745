#include "metagame/rewards/RateGameController.h"

#include "metagame/profile/ProfileMossbud.h"

void RateGameController::setRateGameShown(bool accepted)
{
    ProfileMossbud& profile = ProfileMossbud::getInstance();
    profile.setRateGameStatus(accepted ? RATE_STATUS_RATED : RATE_STATUS_DISMISSED);
    profile.setRateGameShownLevelIndex(profile.getHighestLevelIndex());
    profile.setRateGameShownSessionCount(profile.getNumSessions());
    profile.setRateGameShownTimestamp(profile.now());
    profile.writeClientData(false);
}

bool RateGameController::haveRatedGame() const
{
    return ProfileMossbud::getInstance().getRateGameStatus() == RATE_STATUS_RATED;
}
