// What saving costs a player who has reached the end of the road.
#include "Figure.h"
#include "framework/services/GameServer.h"
#include "framework/shell/ActionsManager.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/profile/ProfileMossbud.h"

#include <chrono>
#include <unistd.h>

namespace {

// Measures by the wall clock and not by processor time, so that waiting for the disk counts too.
// The result is the mean of all the runs.
template <class Work>
double milliseconds(int times, Work work)
{
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < times; ++i)
        work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count() / times;
}

// Takes every copy of the save at once.
struct Server : GameServer {
    void pushUserInfoToServer(Content content, bool, Answer answer) override
    {
        // The content is a function, so the copy is built here, inside the time that the caller
        // measures.
        copy = content()["PROFILE"];
        answer(Value::Record());
    }
    Value copy;
};

} // namespace

int main()
{
    // The process id keeps runs that go on side by side out of each other's folder.
    const auto folder = std::filesystem::temp_directory_path() / ("bench-profile-" + std::to_string(getpid()));
    const SystemClock clock;
    {
        LocalStorage storage(folder);
        ActionsManager::use(std::make_shared<ActionsManager>(clock));
        ProfileMossbud::use(std::make_shared<ProfileMossbud>(storage, clock));
        ProfileMossbud& profile = ProfileMossbud::getInstance();
        for (const std::string& level : ObjectivesConfig::SEQUENCE_LEVELS) {
            profile.unlockLevel(level);
            // Every level gets a score, so the save has an entry for each of them.
            profile.change([&](GameSave& save) { save.mLevelsSaveData[level].mHighScore = 123456; });
        }
        atMost("one change of the save", milliseconds(500, [&] { profile.setGold(1, true); }), "ms", 0.5);
        atMost("the frame's part of a write", milliseconds(1, [&] { storage.update(); }), "ms", 2);
        atMost("a write that waits for the disk", milliseconds(20, [&] { profile.saveNow(); }), "ms", 50);
        atMost("reading it at the start", milliseconds(20, [&] { profile.init(); }), "ms", 10);
        const auto server = create<Server>();
        GameServer::use(server);
        const auto push = [&] {
            // Each push follows a fresh change, whose cost is part of the figure.
            profile.setGold(1, true);
            profile.writeClientData();
        };
        atMost("a copy for the server", milliseconds(50, push), "ms", 5);
        // Needs the pushes above to have run: they leave the copy that is compared here.
        const auto compare = [&] { profile.readPrivateServerData(server->copy); };
        atMost("comparing the server's copy", milliseconds(50, compare), "ms", 10);
        // Lets go of the profile before the block's end destroys the storage it was given. The
        // file is measured and the folder removed only after that.
        Singletons::clear();
    }
    noGoal("its size", static_cast<double>(std::filesystem::file_size(folder / "com.kestrune.mossbud.json")) / 1024,
           "KiB");
    std::filesystem::remove_all(folder);
}
