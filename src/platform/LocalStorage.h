// All stores of the player, each under its name.
#pragma once

#include "platform/LocalStore.h"
#include "platform/Worker.h"

#include <map>
#include <set>

class LocalStorage {
public:
    // Without a folder the stores last as long as this does, and so do changes when it only reads.
    explicit LocalStorage(std::filesystem::path folder = {}, bool onlyReads = false)
        : mFolder(std::move(folder)), mOnlyReads(onlyReads)
    {
    }
    ~LocalStorage();

    // The same store for the same name, whatever characters it has.
    LocalStore& open(std::string_view name);

    // Begins to write what is to be flushed soon; once a frame.
    void update();
    // Returns when the disk has all that was to be flushed soon: before the game is suspended or ends. Stores that the
    // disk never takes don't count: whoever opened them knows.
    [[nodiscard]] bool flush();
    // Hears the name of a store that update() could not write. It is tried again every few seconds,
    Callback<const std::string&> onFailure;
    // until the disk has all of them.
    Callback<> onRecovery;

private:
    void retry();

    std::filesystem::path mFolder;
    bool mOnlyReads;
    std::map<std::string, LocalStore, std::less<>> mStores;
    std::set<std::string> mUnwritten;
    int mFramesSinceTry = 0;

    std::mutex mMutex;
    std::vector<std::string> mFailures;
    Worker mWorker;
};
