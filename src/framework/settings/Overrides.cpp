#include "framework/settings/Overrides.h"

Write Overrides::set(const Ref<Object>& object, const Field& field, const Value& value, Convert convert)
{
    auto undo = field.keep(object.get());
    const Write result = field.set(object.get(), value, convert);
    if (result == Write::Done)
        mChanges.push_back({object, std::move(undo)});
    return result;
}

// The latest first: one field may have been written twice.
void Overrides::takeBack()
{
    for (; !mChanges.empty(); mChanges.pop_back())
        mChanges.back().undo();
}
