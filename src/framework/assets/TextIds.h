// The numbers of all texts: ALL_ of any game's screens, MB_ of this game alone. Read them with
// AssetManager::getTextFromId(); the table may change while the game runs.
#pragma once

#include "base/Field.h"

#include <array>

class TextIds : public Object {
public:
#define TEXT(id, constant, text) static constexpr int constant = id;
#include "framework/assets/TextTable.inc"
#undef TEXT

    static constexpr int COUNT = 0
#define TEXT(id, constant, text) +1
#include "framework/assets/TextTable.inc"
#undef TEXT
        ;
    static std::array<Value, COUNT> TEXT_IDS_TO_STRINGS;

    HAS_FIELDS(TextIds) // each text is a field under its constant's name, so settings can replace it
};
