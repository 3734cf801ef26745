/*
 * Supplies the callout framework with the game's side of its work, as a set of functions: looking
 * up a definition, making the view for its type, and reading or recording the player's progress.
 * connect() hands them over together, and the framework calls them when it needs them.
 */
#include "screens/callouts/CalloutViews.h"

#include "framework/stack/CalloutManager.h"
#include "metagame/profile/ProfileMossbud.h"
#include "screens/callouts/CalloutConfig.h"
#include "screens/callouts/CalloutMossSpeech.h"
#include "screens/callouts/MBHorizStripCallout.h"

namespace {

Ref<KSCallout> createView(CalloutManager& manager, const Ref<CalloutDefinition>& callout,
                          const KSCallout::Target& target)
{
    if (callout->mType == CalloutConfig::TYPE_HORIZ_STRIP)
        return create<MBHorizStripCallout>(manager, callout, target, false);
    if (callout->mType == CalloutConfig::TYPE_HORIZ_STRIP_WITH_ALPHA_BLOCK)
        return create<MBHorizStripCallout>(manager, callout, target);
    if (callout->mType == CalloutConfig::TYPE_HORIZ_STRIP_WITH_ALPHA_BLOCK_BASIC)
        return create<HorizStripCallout>(manager, callout, target);
    if (callout->mType == CalloutConfig::TYPE_CHARACTER_SPEECH)
        return create<CalloutMossSpeech>(manager, callout, target);
    // A type that matches none of the above gives no view.
    return nullptr;
}

} // namespace

void CalloutViews::connect()
{
    // The lambdas ask for profile() at the time of each call and keep no reference to it.
    CalloutManager::setGame({
        .getDef = CalloutConfig::getDef,
        .createView = createView,
        .getHighestLevelIndex = [] { return profile().getHighestLevelIndex(); },
        .calloutShown = [](std::string_view id) { return profile().calloutShown(id); },
        .setCalloutShown = [](std::string_view id) { profile().setCalloutShown(id); },
    });
}
