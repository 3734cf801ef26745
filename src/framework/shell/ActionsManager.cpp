/*
 * Offers an action to the handlers in the order they were added, until one reports that it has
 * taken it. Before that, the action passes the checks for switched-off handling and for cheats,
 * and sets off the analytics events configured for it, which come back through handleAction() as
 * actions of their own. Callbacks that must not run while handling is off wait here for
 * tellWaiting().
 */
#include "framework/shell/ActionsManager.h"

#include "base/Log.h"
#include "base/UncaughtErrors.h"
#include "framework/services/SwrveEventDefinition.h"
#include "framework/settings/GameSettings.h"
#include "framework/settings/Settings.h"
#include "framework/shell/Actions.h"

void ActionsManager::addActionHandler(Ref<IActionHandler> handler) { mActionManagers.push_back(std::move(handler)); }

void ActionsManager::handleAction(std::string_view action, const Value& data, bool force)
{
    if (GameSettings::TRACE_SCREEN_STACK)
        trace("handleAction:", mHandleActions, action);
    // Noted before the checks, so an action that is then dropped counts, too.
    mLastActionsTime = mClock.milliseconds();
    if (!mHandleActions && !force && action != Actions::REMOVE_LOADING_ANIM) // nobody takes the overlay away twice
        return;
    if (!Settings::MAKERS && action.starts_with("CHEAT_")) // documents can send actions, too
        return trace("ActionsManager: not in this build:", action);
    // The sender may change its text or let go of this while a handler works.
    const std::string name(action);
    const Value held = data;
    const Ref<Object> self = weak_from_this().lock();

    fireConfigurableSwrveEvents(name);
    // Set only now, because the configured events have passed through here themselves and left
    // their own name.
    mLastAction = name;
    for (std::size_t i = 0; i < mActionManagers.size(); ++i) // handlers may add others
        if (const Ref<IActionHandler> handler = mActionManagers[i]; handler->handleAction(name, held))
            return;
}

void ActionsManager::handleActions(std::span<const std::string> actions, const Value& data, bool force)
{
    const std::vector<std::string> all(actions.begin(), actions.end());
    mLastActions.clear();
    // For the actions A, B and C this leaves "B, C".
    for (std::size_t i = 1; i < all.size(); ++i)
        mLastActions.append(i > 1 ? ", " : "").append(all[i]);
    for (const std::string& action : all)
        handleAction(action, data, force);
}

void ActionsManager::whenHandled(const Callback<>& function)
{
    if (mHandleActions)
        function();
    else
        mWaiting.push_back(function);
}

void ActionsManager::tellWaiting()
{
    // The list is emptied first, so a callback registered from inside one of these calls can't
    // change the list being walked.
    for (const Callback<>& function : std::exchange(mWaiting, {}))
        UncaughtErrors::guard(function);
}

void ActionsManager::fireConfigurableSwrveEvents(std::string_view action)
{
    // An entry that waits for the very action sent here would fire for ever.
    const Value dictionary = SwrveEventsConfig::SWRVE_EVENT_DICT;
    if (!dictionary.record() || action == Actions::SWRVE_CONFIG_EVENT)
        return;
    const Value::Record entries = *dictionary.record(); // a handler may change them
    for (const auto& [key, entry] : entries) {
        if (!entry.record() || entry["mAction"].text() != action)
            continue;
        const auto definition = create<SwrveEventDefinition>();
        definition->fromObj(entry);
        handleAction(Actions::SWRVE_CONFIG_EVENT, definition);
    }
}
