/*
 * Loads a store's values from its file and writes them back as JSON. JSON has no dates, so they
 * are marked on the way out and restored on the way in, at any depth. A store that has been
 * forgotten keeps its values in memory but has no file left to write to.
 */
#include "platform/LocalStore.h"

#include "base/Json.h"
#include "platform/Date.h"

namespace {

constexpr const char* DATE = "$date";

// A date is written as a record with this one member.
Value withMarkedDates(const Value& value)
{
    // Builds new lists and records instead of marking in place, because the game still holds the
    // stored ones. A date whose time() is 5000 becomes {"$date": 5000}.
    if (const auto date = value.object<Date>())
        return Value::Record{{DATE, date->time()}};
    if (!value.list() && !value.record())
        return value;
    if (const Value::List* from = value.list()) {
        Value::List to;
        for (const Value& each : *from)
            to.push_back(withMarkedDates(each));
        return to;
    }
    Value::Record to;
    for (const auto& [key, each] : *value.record())
        to.emplace_back(key, withMarkedDates(each));
    return to;
}

void restoreDates(Value& value)
{
    if (Value::List* list = value.list())
        for (Value& each : *list)
            restoreDates(each);
    else if (Value::Record* record = value.record()) {
        if (record->size() == 1 && record->front().first == DATE)
            value = create<Date>(static_cast<std::int64_t>(record->front().second.number()));
        else
            for (auto& [key, each] : *record)
                restoreDates(each);
    }
}

} // namespace

LocalStore::LocalStore(Ref<StoreFile> file) : mFile(std::move(file))
{
    if (!mFile)
        return;
    Value stored;
    mIsReadable = mFile->read(stored) != StoreFile::Found::Unreadable;
    // Letting go of the file here keeps a later flush from overwriting content that could not be
    // read.
    if (!mIsReadable)
        forget();
    if (!stored.record())
        return;
    // Member by member, not the whole record: a store whose only key is "$date" would otherwise
    // turn into a date itself.
    for (auto& [key, value] : *stored.record())
        restoreDates(value);
    mValues = stored;
}

void LocalStore::remove(std::string_view key)
{
    std::erase_if(*mValues.record(), [&](const auto& member) { return member.first == key; });
}

void LocalStore::forget()
{
    mFile = nullptr;
    mIsForgotten = true;
}

bool LocalStore::flush()
{
    if (mIsForgotten)
        return false;
    // Without a file nothing waits and this succeeds; after a failed write mWaits stays set, so
    // the next update() tries again.
    mWaits = mFile && !mFile->write(document(mValues), mFile->newVersion());
    return !mWaits;
}

std::string LocalStore::document(const Value& values) { return writeJson(withMarkedDates(values), 1); }
