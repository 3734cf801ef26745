// How levels go: begun, won, lost, left, begun again, and what the pet did in them.
#include "app/actions/ActionHandlerSwrve.h"
#include "configs/Config.h"
#include "framework/shell/Actions.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/profile/SessionData.h"
#include "metagame/progression/EndGameData.h"
#include "metagame/progression/LevelController.h"
#include "metagame/progression/PetController.h"

using namespace SwrveEvents;

namespace {

// Each of the first levels has events of its own.
bool isEarly(const std::string& levelId)
{
    // The limit itself is outside: with a limit of 10, index 9 is still early and index 10 isn't.
    return ObjectivesConfig::getLevelIndex(levelId) < Config::SWRVE_FUNNEL_LEVEL_SPECIFIC_EVENTS;
}

// With the present pet.
Record withPet(Record payload)
{
    // The pet's two fields go in front of the others. The payload comes by value, so the caller's
    // own record doesn't change.
    payload.insert(payload.begin(),
                   {{"petId", pets().getSelectedPetFamilyId()}, {"petLevel", pets().getPetSelectedLevelId()}});
    return payload;
}

int attempts(const std::string& levelId) { return profile().getNumAttempts(levelId); }
int attemptsInSession(const std::string& levelId) { return SessionData::getInstance().getNumLevelAttempts(levelId); }

// Stars for the score of this one play. starsKept asks for those of the highscore, so the two may
// differ after a weaker play.
int starsEarned(const EndGameData& end) { return LevelController::getNumLevelStars(end.mLevelId, end.mScore); }
int starsKept(const std::string& levelId) { return LevelController::getInstance().getNumLevelStarsHighscore(levelId); }

template <class T>
Value listOf(const std::vector<T>& values)
{
    return Value::List(values.begin(), values.end());
}

// Rounds down to steps of 100 below 10'000 and of 500 from there on: 9'876 becomes 9'800, 10'499
// becomes 10'000 and 12'750 becomes 12'500. A negative score moves towards zero, as % keeps its
// sign: -150 becomes -100.
int getBucketedScore(double score)
{
    const int whole = Value(score).integer();
    const int bucket = whole < 10'000 ? 100 : 500;
    return whole - whole % bucket;
}

// The same event for every end, which its type tells apart.
void doMissionEndEventFlurry(const EndGameData& end, const std::string& type)
{
    // The name ends in .pass for lost plays too, so only endType tells the result: a lost play
    // that is begun again has MISSION_RETRY_FAIL. Early and later levels both send it.
    event("flurry.core." + end.mLevelId + ".pass",
          withPet({{"endType", type + (end.success() ? "_COMPLETED" : "_FAIL")},
                   {"score", getBucketedScore(end.mScore)},
                   {"preBlitzScore", end.mPreBlitzScore},
                   {"numAttemptsTotal", attempts(end.mLevelId)},
                   {"resourceRemaining", end.mResourceRemaining},
                   {"levelStarsEarned", starsEarned(end)},
                   {"targetRemaining", end.mTargetRemaining}}));
}

// Reads its fields straight from the action's value, so it stands in the table without ofPlay.
void doMissionStartEvent(const Value& start)
{
    const std::string id = start["levelId"].text();
    event("core.start", {{"levelId", id}});
    if (isEarly(id))
        event("core." + id + ".start", withPet({{"levelStars", starsKept(id)}}));
    // Here the count comes with the action, while the pass and fail events ask the profile. The
    // event doesn't depend on isEarly.
    if (start["numAttempts"].integer() == 1)
        event("core.level_first_attempt_flurry", {{"levelId", id}});
}

void doMissionRetryEvent(const EndGameData& end)
{
    const std::string& id = end.mLevelId;
    event("core.retry", {{"levelId", id}});
    if (isEarly(id))
        event("core." + id + ".retry",
              withPet({{"levelStars", starsKept(id)},
                       {"score", end.mScore},
                       {"numAttemptsTotal", attempts(id)},
                       {"numAttemptsSession", attemptsInSession(id)},
                       {"resourceRemaining", end.mResourceRemaining},
                       {"targetRemaining", end.mTargetRemaining}}));
    // The play that is given up gets its end event too, after the events of the retry.
    doMissionEndEventFlurry(end, "MISSION_RETRY");
}

void doMissionPassEvent(const EndGameData& end)
{
    const std::string& id = end.mLevelId;
    event("core.pass", {{"levelId", id}});
    if (isEarly(id)) {
        // Built once, because the first win sends the same payload under a second name.
        const Record payload = withPet({{"score", end.mScore},
                                        {"preBlitzScore", end.mPreBlitzScore},
                                        {"numAttemptsTotal", attempts(id)},
                                        {"numAttemptsSession", attemptsInSession(id)},
                                        {"resourceRemaining", end.mResourceRemaining},
                                        {"levelStarsEarned", starsEarned(end)},
                                        {"rewardType", listOf(end.mStarsRewardType)},
                                        {"rewardAmount", listOf(end.mStarsRewardAmount)},
                                        {"numSessions", profile().getNumSessions()}});
        event("core." + id + ".pass", payload);
        // Needs the win to be in the profile already: with a count of 0 or 2 no first_pass goes
        // out.
        if (profile().getNumTimeCompleted(id) == 1)
            event("core." + id + ".first_pass", payload);
    }
    // In the same way the present attempt must have been counted before this runs. It holds for
    // later levels as well.
    if (attempts(id) == 1)
        event("core.level_first_attempt_passed", {{"levelId", id}});
}

void doMissionFailEvent(const EndGameData& end)
{
    const std::string& id = end.mLevelId;
    event("core.fail", {{"levelId", id}});
    // Stars and resourceRemaining aren't in this payload; the end event that doMissionEndEvent
    // sends next has them.
    if (isEarly(id))
        event("core." + id + ".fail",
              withPet({{"score", end.mScore},
                       {"numAttemptsTotal", attempts(id)},
                       {"numAttemptsSession", attemptsInSession(id)},
                       {"targetRemaining", end.mTargetRemaining}}));
    if (attempts(id) == 1)
        event("core.level_first_attempt_failed", {{"levelId", id}});
}

void doMissionEndEvent(const EndGameData& end)
{
    // One of the two runs, then the common end event. An early level won at the first attempt
    // sends core.pass, its own .pass and .first_pass, core.level_first_attempt_passed and last the
    // flurry event.
    if (end.success())
        doMissionPassEvent(end);
    else
        doMissionFailEvent(end);
    doMissionEndEventFlurry(end, "MISSION_END");
}

// Leaving from the pause menu sends neither core.pass nor core.fail, just its own event and the
// end event.
void doPauseGameQuitEvent(const EndGameData& end)
{
    event("core.pause_quit", {{"levelId", end.mLevelId}});
    doMissionEndEventFlurry(end, "PAUSE_GAME_QUIT");
}

// The level's id goes into the keys and not into the event's name: for ID_LEVEL_3 the pet stands
// under ID_LEVEL_3_petId.
void petPower(const std::string& name, const EndGameData& end)
{
    const std::string& id = end.mLevelId;
    event(name,
          {{"levelId", id},
           {id + "_petId", pets().getSelectedPetFamilyId()},
           {id + "_petLevel", pets().getPetSelectedLevelId()},
           {id + "_resourceRemaining", end.mResourceRemaining}});
}

void doPetPowerAvailable(const EndGameData& end) { petPower("core.pet_power_available", end); }
void doPetPowerActivate(const EndGameData& end) { petPower("core.pet_power_activate", end); }

// For actions that bring the record of a play.
template <void (*tell)(const EndGameData&)>
void ofPlay(const Value& data)
{
    // A value without an EndGameData gives an empty pointer, and then nothing is sent. As the
    // handler is a template argument, each use is a plain function that fits the table.
    if (const auto end = data.object<EndGameData>())
        tell(*end);
}

} // namespace

const ActionTable ActionHandlerSwrve::LEVEL = {
    {Actions::SWRVE_MISSION_START_EVENT, doMissionStartEvent},
    {Actions::SWRVE_MISSION_RETRY_EVENT, ofPlay<doMissionRetryEvent>},
    {Actions::SWRVE_MISSION_END_EVENT, ofPlay<doMissionEndEvent>},
    {Actions::SWRVE_PAUSE_GAME_QUIT, ofPlay<doPauseGameQuitEvent>},
    {Actions::SWRVE_PET_POWER_AVAILABLE, ofPlay<doPetPowerAvailable>},
    {Actions::SWRVE_PET_POWER_ACTIVATE, ofPlay<doPetPowerActivate>},
};
