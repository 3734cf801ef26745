/*
 * Turns game actions into analytics events: the first theme that knows an action ends the search,
 * but the handlers behind still get it.
 */
#include "app/actions/ActionHandlerSwrve.h"

#include "metagame/profile/ProfileMossbud.h"

bool ActionHandlerSwrve::handleAction(std::string_view action, const Value& data)
{
    for (const ActionTable* theme : {&SESSION, &LEVEL, &ECONOMY, &SOCIAL})
        if (theme->handleAction(action, data))
            break;
    return false;
}

// The amount goes in as quantity at a cost of 1 each: 5 used up are 5 at 1.
void SwrveEvents::consume(const std::string& name, const std::string& currency, int amount, Record payload)
{
    service().purchaseEvent(name, {.item = name, .cost = 1, .currency = currency, .quantity = amount},
                            [payload = std::move(payload)] { return Value(payload); });
}

void SwrveEvents::give(const std::string& name, int amount, const std::string& currency, int balance, Record payload)
{
    // Without a payload the function stays empty, instead of yielding an empty record.
    SwrveService::Payload attached;
    if (!payload.empty())
        attached = [payload = std::move(payload)] { return Value(payload); };
    service().currencyGivenEvent(name, amount, currency, balance, attached);
}

std::string SwrveEvents::highestLevelId() { return profile().getHighestLevelId(); }
