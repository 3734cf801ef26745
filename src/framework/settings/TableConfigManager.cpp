/*
 * Lays the loaded document over the game's own table, item by item and field by field, and hands
 * the merged table to readItems() whenever either of the two arrives.
 */
#include "framework/settings/TableConfigManager.h"

void TableConfigManager::setOwnTable(const Value& table)
{
    mOwnTable = table;
    update();
}

void TableConfigManager::onConfigLoaded(const Value& document)
{
    mDocument = document;
    update();
}

void TableConfigManager::update()
{
    Value table = Value::Record();
    // The document comes second, so its fields win over the game's.
    for (const Value* source : {&mOwnTable, &mDocument})
        if (source->record())
            for (const auto& [id, entry] : *source->record()) {
                if (!entry.record()) // what the document says of itself
                    continue;
                Value item = table[id].record() ? table[id] : Value::Record();
                for (const auto& [name, value] : *entry.record())
                    item.set(name, value);
                table.set(id, item);
            }
    readItems(table);
}
