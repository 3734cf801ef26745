#pragma once

#include "framework/stack/KSScreenDef.h"

class MapScreenDefinition : public KSScreenDef {
public:
    static constexpr std::string_view BTN_ID_MAP_OPTIONS = "BTN_ID_MAP_OPTIONS";
    static constexpr std::string_view BTN_ID_MAP_MESSAGES = "BTN_ID_MAP_MESSAGES";
    static constexpr std::string_view BTN_ID_MAP_BACK = "BTN_ID_BACK"; // only the phone's key
    static constexpr std::string_view BTN_ID_MAP_ACHIEVEMENTS = "BTN_ID_MAP_ACHIEVEMENTS";
    static constexpr std::string_view BTN_ID_MAP_INVITE = "BTN_ID_MAP_INVITE";
    static constexpr std::string_view BTN_ID_MAP_OFFER = "BTN_ID_MAP_OFFER";

    // Ids of a level or gate; empty for none.
    std::string mAutoStartLevelOrGate; // the player walks there, and it opens
    std::string mGateUnlockedId;       // breaks open; by itself the map finds the one that is due
    bool mShowLivesShop = false;       // opens once the map is there

    HAS_FIELDS(MapScreenDefinition)
};
