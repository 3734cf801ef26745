// What makers want of one start of the game, without an edit of its sources:
//
//     --set CONFIG.CHEAT=true    any setting, by section and name as documents have them. Neither they nor A/B tests
//                                change it afterwards. Values are JSON; a text needs no quotes
//     --as android               or ios: the game takes the machine for such a phone,
//                                whose services ScriptedPhone.h plays
//     --server http://...        the game's servers are there: see tools/server/run
//     --level 40                 opens this level at once
//     --seed 7                   and always with the same board
//     --press BTN_ID_...         as soon as this button can be pressed, it is; several are pressed in their order
#pragma once

#include "base/Value.h"
#include "platform/HostDevice.h"

#include <deque>
#include <span>

struct Switches {
    struct Setting {
        std::string place; // "CONFIG.CHEAT"
        Value value;
    };
    std::vector<Setting> settings;
    std::string platform; // none: the machine's own
    int level = 0;        // none: the game starts as for everybody
    std::optional<int> seed;
    std::deque<std::string> presses; // ids of buttons

    // These answer with what is wrong; empty: nothing.
    std::string read(std::span<const char* const> arguments); // all of them, and tries the settings
    std::string read(std::string_view name, const std::string& value);
    std::string apply() const; // writes the settings, and holds them so until the game ends

    DeviceInfo disguise(DeviceInfo machine) const;
};

// Splits "NAME=JSON". None without a value.
std::optional<Switches::Setting> readSetting(const std::string& text);
