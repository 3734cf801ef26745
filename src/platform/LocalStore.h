// Values under their names, kept when the program ends. Open one with LocalStorage.
#pragma once

#include "platform/StoreFile.h"

class LocalStore {
public:
    // Without a file it lasts as long as the program, as it does with one that can't be read, which stays as it is.
    explicit LocalStore(Ref<StoreFile> file = nullptr);
    LocalStore(const LocalStore&) = delete;
    LocalStore& operator=(const LocalStore&) = delete;

    // Lists and records are the stored ones themselves: what changes in them is written with the next flush.
    const Value& get(std::string_view key) const { return mValues[key]; }
    bool has(std::string_view key) const { return mValues.has(key); }
    const Value& all() const { return mValues; } // a record
    bool isReadable() const { return mIsReadable; }
    bool isEmpty() const { return mValues.record()->empty(); }
    // Takes whatever a JSON document can hold, and dates.
    void put(std::string_view key, Value value) { mValues.set(key, std::move(value)); }
    void remove(std::string_view key);
    void clear() { mValues.record()->clear(); }

    // Returns when the disk has everything. False when it takes nothing: the old content stays there, and the new one
    // waits for the next try. What has no file has nothing to lose.
    [[nodiscard]] bool flush();
    // Joins what changes within a frame, and doesn't keep the game waiting for the disk.
    void flushSoon() { mWaits = true; }

private:
    friend class LocalStorage;
    static std::string document(const Value& values); // on any thread
    void forget();                                    // it ends with the program

    Ref<StoreFile> mFile;
    Value mValues = Value::Record();
    bool mIsReadable = true;
    bool mIsForgotten = false; // there is a disk, but nothing of this reaches it
    bool mWaits = false;
};
