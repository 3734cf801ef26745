// What documents or tests have written over the game's own values. Before the next ones write it is taken back, so that
// nothing stays of what they no longer name.
#pragma once

#include "base/Field.h"

class Overrides {
public:
    // One field of an object; without an object a setting of the whole class.
    Write set(const Ref<Object>& object, const Field& field, const Value& value, Convert convert = Convert::Lenient);
    void takeBack();

private:
    struct Change {
        Ref<Object> object;
        std::function<void()> undo;
    };
    std::vector<Change> mChanges;
};
