/*
 * Posts a perk or a finished match to Facebook once the write permission is granted; these actions
 * go on to the handlers behind, while SHARE_REWARD ends here without a post.
 */
#include "app/actions/ActionHandlerFacebook.h"

#include "backend/gameserver/ExternMetadataService.h"
#include "framework/services/IFBInteraction.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/Actions.h"

namespace {

// The answer may come later, so data is copied. If the player refuses, nothing is posted.
void share(void (ExternMetadataService::*post)(const Value&), const Value& data)
{
    IFBInteraction::getInstance().checkPermissions(ConfigFramework::FACEBOOK_WRITE_PERMS, [post, data](bool granted) {
        if (granted)
            (ExternMetadataService::getInstance().*post)(data);
    });
}

} // namespace

bool ActionHandlerFacebook::handleAction(std::string_view action, const Value& data)
{
    if (action == Actions::SHARE_PERK_UNLOCK)
        share(&ExternMetadataService::sharePerkUnlock, data);
    else if (action == Actions::SHARE_MATCH_COMPLETE)
        share(&ExternMetadataService::shareMatchComplete, data);
    return action == Actions::SHARE_REWARD;
}
