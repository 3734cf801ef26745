/*
 * Expands TextTable.inc twice, into the array of texts and into fields that point at its elements,
 * so writing to a field changes what later lookups give.
 */
#include "framework/assets/TextIds.h"

// Filled in the order of the list but indexed by id, so the ids must run from 0 in that order.
std::array<Value, TextIds::COUNT> TextIds::TEXT_IDS_TO_STRINGS = {
#define TEXT(id, constant, text) text,
#include "framework/assets/TextTable.inc"
#undef TEXT
};

const ClassInfo& TextIds::info()
{
    static const ClassInfo info = describe<TextIds>("TEXT_IDS", Object::info(),
                                                    {
#define TEXT(id, constant, text) Field(#constant, &TEXT_IDS_TO_STRINGS[id]),
#include "framework/assets/TextTable.inc"
#undef TEXT
                                                    });
    return info;
}
