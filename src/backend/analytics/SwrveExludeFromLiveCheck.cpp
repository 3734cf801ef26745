/*
 * Looks up the player's ids in the config's lists and asks whether Facebook knows him as a test
 * user; one match is enough.
 */
#include "backend/analytics/SwrveExludeFromLiveCheck.h"

#include "configs/Config.h"
#include "framework/services/FacebookUsers.h"
#include "metagame/profile/ProfileMossbud.h"

#include <algorithm>

bool SwrveExludeFromLiveCheck()
{
    const auto holds = [](const std::vector<std::string>& ids, const std::string& id) {
        // An empty id never matches, even if a list has an empty entry.
        return !id.empty() && std::ranges::find(ids, id) != ids.end();
    };
    const FacebookUsers& users = FacebookUsers::getInstance();
    const auto me = users.me();
    return holds(Config::NO_SWRVE_UIDS, profile().mUid) || users.isTestUser()
        || (me && (holds(Config::NO_SWRVE, me->id) || holds(Config::KESTRUNE, me->id)));
}
