// A document that changes a table which the game ships with: items come by their ids, and of an item that the game has
// those fields change that the document names.
#pragma once

#include "framework/settings/KSConfigManager.h"

class TableConfigManager : public KSConfigManager {
public:
    using KSConfigManager::KSConfigManager;
    void setOwnTable(const Value& table); // the game's; it may come after the document
    void onConfigLoaded(const Value& document);

protected:
    virtual void readItems(const Value& table) = 0; // all that there are now: records by their ids
    void onGetConfigComplete(const Value& document, bool) override { onConfigLoaded(document); }

private:
    void update();

    Value mOwnTable, mDocument;
};
