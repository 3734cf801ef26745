// Tells the analytics service what happens in the game. Each theme has a table in a file of its own: an action, and the
// events that it becomes. Nothing ends here: every action goes on to the handlers behind.
#pragma once

#include "framework/services/SwrveService.h"
#include "framework/shell/ActionTable.h"
#include "framework/shell/IActionHandler.h"

class ActionHandlerSwrve : public Object, public IActionHandler {
public:
    bool handleAction(std::string_view action, const Value& data) override;

private:
    static const ActionTable SESSION; // SessionEvents.cpp
    static const ActionTable LEVEL;   // LevelEvents.cpp
    static const ActionTable ECONOMY; // EconomyEvents.cpp
    static const ActionTable SOCIAL;  // SocialEvents.cpp
};

// What the tables have in common.
namespace SwrveEvents {

using Record = Value::Record;

inline SwrveService& service() { return SwrveService::getInstance(); }

inline void event(const std::string& name) { service().event(name); }
inline void event(const std::string& name, Record payload)
{
    service().event(name, [payload = std::move(payload)] { return Value(payload); });
}
// So much of something has been used up.
void consume(const std::string& name, const std::string& currency, int amount, Record payload);
void give(const std::string& name, int amount, const std::string& currency, int balance, Record payload = {});

std::string highestLevelId();

} // namespace SwrveEvents
