/*
 * Opens each store once, keeps it in a map and gets changed ones onto the disk. update() hands
 * copies of waiting stores to the worker, which puts the names of failed writes into a list under
 * the mutex. The next frames collect that list, report each name once and keep trying, while
 * flush() writes on the calling thread.
 */
#include "platform/LocalStorage.h"

#include "base/UncaughtErrors.h"
#include "platform/Digest.h"

#include <algorithm>

namespace {

// Names may come from outside: none leads out of the folder, and no two share a file.
std::string fileName(std::string_view name)
{
    std::string safe;
    for (const char letter : name) {
        // A leading dot is encoded, so ".." becomes "%2e." and can't name the parent folder; "A"
        // becomes "%41".
        const bool plain = (letter >= 'a' && letter <= 'z') || (letter >= '0' && letter <= '9') || letter == '-'
            || letter == '_' || (letter == '.' && !safe.empty());
        // Capitals too: some file systems take them for small letters.
        if (plain)
            safe += letter;
        else
            safe.append(1, '%')
                .append(1, "0123456789abcdef"[(letter >> 4) & 15])
                .append(1, "0123456789abcdef"[letter & 15]);
    }
    // The first 80 characters keep a long name recognisable, and the hash of the whole name tells
    // apart those that begin alike.
    if (safe.size() > 150)
        safe = safe.substr(0, 80) + '%' + sha256(name);
    return (safe.empty() ? "%" : safe) + ".json";
}

} // namespace

LocalStorage::~LocalStorage() { std::ignore = flush(); }

LocalStore& LocalStorage::open(std::string_view name)
{
    auto found = mStores.find(name);
    if (found == mStores.end()) {
        found = mStores
                    .try_emplace(std::string(name),
                                 mFolder.empty() ? nullptr : std::make_shared<StoreFile>(mFolder / fileName(name)))
                    .first;
        // Only now, after the constructor has read the file: the values are there, but later
        // changes never reach the disk.
        if (mOnlyReads)
            found->second.forget();
    }
    return found->second;
}

void LocalStorage::update()
{
    // The worker gets a copy, since the game may change the values meanwhile. The version is drawn
    // here, so that versions follow the order of the frames.
    for (auto& [name, store] : mStores)
        if (std::exchange(store.mWaits, false) && store.mFile)
            mWorker.run([this, &name = name, file = store.mFile, values = store.mValues.copy(),
                         version = store.mFile->newVersion()] {
                if (!file->write(LocalStore::document(values), version)) {
                    const std::lock_guard lock(mMutex);
                    mFailures.push_back(name);
                }
            });

    std::vector<std::string> failures;
    {
        const std::lock_guard lock(mMutex);
        failures.swap(mFailures);
    }
    // A name already in the set has been reported; it is heard again only after a recovery has
    // emptied the set.
    for (const std::string& name : failures)
        if (mUnwritten.insert(name).second)
            UncaughtErrors::guard([&] { onFailure(name); });
    if (!mUnwritten.empty())
        retry();
}

void LocalStorage::retry()
{
    constexpr int FRAMES_BETWEEN_TRIES = 120;
    if (std::ranges::all_of(mUnwritten, [this](const auto& name) { return open(name).mFile->hasNewest(); })) {
        mUnwritten.clear();
        UncaughtErrors::guard(onRecovery);
    } else if (++mFramesSinceTry >= FRAMES_BETWEEN_TRIES) {
        mFramesSinceTry = 0;
        for (const std::string& name : mUnwritten)
            open(name).flushSoon();
    }
}

bool LocalStorage::flush()
{
    bool done = true;
    for (auto& [name, store] : mStores)
        if (store.mFile && (store.mWaits || !store.mFile->hasNewest()))
            done = store.flush() && done;
    return done;
}
