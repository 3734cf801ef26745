// All stores of the player, each under its name.
#pragma once

#include "platform/LocalStore.h"
#include "platform/Worker.h"

#include <map>

class LocalStorage {
public:
    // Without a folder the stores last as long as this does.
    explicit LocalStorage(std::filesystem::path folder = {}) : mFolder(std::move(folder)) {}
    ~LocalStorage();

    // The same store for the same name, whatever characters it has.
    LocalStore& open(std::string_view name);

    // Begins to write what is to be flushed soon; once a frame.
    void update();
    // Returns when the disk has all that was to be flushed soon: before the game is suspended or ends.
    [[nodiscard]] bool flush();
    // Hears the name of a store that update() could not write.
    Callback<const std::string&> onFailure;

private:
    std::filesystem::path mFolder;
    std::map<std::string, LocalStore, std::less<>> mStores;

    std::mutex mMutex;
    std::vector<std::string> mFailures;
    Worker mWorker;
};
