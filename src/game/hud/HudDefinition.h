// What a HUD consists of: its components in their order, each with the classes that run and show it.
#pragma once

#include "base/Object.h"

#include <functional>
#include <string>
#include <vector>

class HudCompController;
class HudCompView;

struct HudCompDefinition {
    std::string mId;
    std::function<Ref<HudCompController>(const HudCompDefinition&)> createController;
    std::function<Ref<HudCompView>(HudCompController&)> createView; // the controller does it

    template <class Controller, class View>
    static HudCompDefinition of(std::string id)
    {
        return {std::move(id), [](const HudCompDefinition& definition) { return create<Controller>(definition); },
                [](HudCompController& controller) { return create<View>(static_cast<Controller&>(controller)); }};
    }
};

struct HudDefinition {
    std::vector<HudCompDefinition> sComponentDefs;
};
