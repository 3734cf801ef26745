// Whoever wants something done sends an action, a text with at most one value. It is offered to every handler in turn
// until one takes it. Handlers may send further actions from inside their own work; those are done at once.
#pragma once

#include "base/Singleton.h"
#include "framework/shell/IActionHandler.h"
#include "platform/Clock.h"

#include <span>

class ActionsManager : public Object, public Singleton<ActionsManager> {
public:
    explicit ActionsManager(const Clock& clock) : mClock(clock) {}

    void addActionHandler(Ref<IActionHandler> handler); // at the end of the chain

    // Forced actions are handled even while the others are not, and so is the end of the busy overlay.
    void handleAction(std::string_view action, const Value& data = {}, bool force = false);
    void handleActions(std::span<const std::string> actions, const Value& data = {}, bool force = false);
    void allowHandleActions(bool value) { mHandleActions = value; }
    // At once, or when an error's pop-up has gone. For answers from outside: they also come while it is open, and the
    // player would never hear of them.
    void whenHandled(const Callback<>& function);
    void tellWaiting(); // that it has gone

    // For the report of an error.
    std::string mLastAction;                      // the latest one that reached the handlers
    std::string mLastActions;                     // the latest list, without its first action
    std::optional<std::int64_t> mLastActionsTime; // in milliseconds since the program's start

private:
    void fireConfigurableSwrveEvents(std::string_view action);

    const Clock& mClock;
    std::vector<Ref<IActionHandler>> mActionManagers;
    std::vector<Callback<>> mWaiting;
    bool mHandleActions = true;
};

inline void sendAction(std::string_view action, const Value& data = {}, bool force = false)
{
    ActionsManager::getInstance().handleAction(action, data, force);
}
