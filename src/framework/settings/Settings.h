// Writes settings by name, as the remote configuration and the analytics service's tests ask for it. What they may
// change, and how far, stands with each setting in its class's list of fields.
#pragma once

#include "base/Field.h"
#include "framework/settings/BuildSettings.h"

namespace Settings {

// Writes one setting and logs what became of it. Secrets are never written from outside, and never logged.
Write set(const ClassInfo& settings, std::string_view name, const Value& value, Convert convert = Convert::Lenient);

// Writes every setting of a set: a record of sections (those of CONFIG_CLASSES), each a record of settings.
void apply(const Value& overrides);

// Writes one setting, "CONFIG.CHEAT", and holds it there: until release() nothing else may write it. This is for the
// makers' own switches, so secrets can be written, too.
Write hold(std::string_view place, const Value& value);
void release();

// A rule for fields that hold the address of a server: a document can't put anything else there.
bool isAddress(const Value& value);
constexpr Check ADDRESS{isAddress};

// A rule for what the makers' switches write and no document.
bool isForSwitches(const Value&);
constexpr Check SWITCH{isForSwitches};

// Whether this build is for the game's makers. Where it isn't, nothing outside the code can turn a cheat on.
inline bool MAKERS = BUILD.MAKERS;
bool allowsCheat(const Value& value);
constexpr Check CHEAT{allowsCheat};

} // namespace Settings
