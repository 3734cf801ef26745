// Writes settings by name. There are the game's own values, over them those of documents, over these those of the
// analytics service's tests, and over all of them what a maker holds. What they may change, and how far, stands with
// each setting in its class's list of fields.
#pragma once

#include "base/Field.h"
#include "framework/settings/BuildSettings.h"

#include <functional>

namespace Settings {

// Writes all that documents or tests want now, the last set last, in place of all that they wanted before. A set is a
// record of sections (those of CONFIG_CLASSES), each a record of settings.
enum class Author { Document, Test };
void apply(Author author, std::vector<Value> sets);
inline std::function<void()> onApplied; // whoever is made of settings is made anew

// Writes one setting, "CONFIG.CHEAT", and holds it there: nothing else may write it. This is for the makers' own
// switches, so secrets can be written, too.
Write hold(std::string_view place, const Value& value);
// Everything is as the game itself has it, and nothing is held.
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
