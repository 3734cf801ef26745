/*
 * Posts stored best scores in batches once there is a connection. An older save's flag leads to a
 * batch of all levels, the noted levels to one of their own, and both may be under way together.
 * Each has its own guard against being sent twice at once, and the save is only cleared when the
 * server has taken the batch.
 */
#include "metagame/friends/OfflineHighscores.h"

#include "framework/services/GameServer.h"
#include "framework/settings/Connection.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/friends/LeaderboardData.h"
#include "metagame/profile/ProfileMossbud.h"

namespace {

Value::List rowsFor(const std::vector<std::string>& levels)
{
    Value::List rows;
    // Levels without a score above 0 are left out, so a batch may have fewer rows than levels.
    for (const std::string& level : levels)
        if (const int score = profile().getHighscore(level); score > 0)
            rows.push_back(
                LeaderboardData(level, profile().mUid, score, profile().getHighscorePetId(level), profile().mVersion)
                    .toObj());
    return rows;
}

bool isTaken(const Value& answer) { return !answer.isNull() && !answer.has("error_message"); }

} // namespace

void OfflineHighscores::post()
{
    if (!KSUtils::hasConnection())
        return;
    if (profile().haveOfflineHighscore() && !mIsPostingAll)
        postAll();
    if (!profile().getOfflineHighscores().empty() && !mIsPostingQueued)
        postQueued();
}

void OfflineHighscores::postAll()
{
    mIsPostingAll = true;
    const auto onAnswer = [this](const Value& answer) {
        // Lowered after a failure too, so that the next post can try again.
        mIsPostingAll = false;
        if (isTaken(answer))
            profile().setHaveOfflineHighscore(false);
    };
    GameServer::getInstance().postBatchToLeaderboard(rowsFor(ObjectivesConfig::SEQUENCE_LEVELS), {this, onAnswer});
}

void OfflineHighscores::postQueued()
{
    mIsPostingQueued = true;
    const std::vector<std::string> levels = profile().getOfflineHighscores();
    // The answer clears just the levels that were in this batch; one that joins the queue
    // meanwhile waits for the next.
    const auto onAnswer = [this, levels](const Value& answer) {
        mIsPostingQueued = false;
        if (isTaken(answer))
            profile().removeOfflineHighscores(levels);
    };
    GameServer::getInstance().postBatchToLeaderboard(rowsFor(levels), {this, onAnswer});
}
