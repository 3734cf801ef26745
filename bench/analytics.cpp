// What telling the analytics service costs a frame.
#include "CpuTime.h"
#include "Figure.h"
#include "backend/analytics/SwrveClient.h"
#include "framework/services/SwrveHelper.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/shell/ActionsManager.h"
#include "metagame/profile/ProfileMossbud.h"
#include "platform/SilentHttpClient.h"

#include <unistd.h>

namespace {

// Measures with cpuTime what it costs to tell an event, to send a batch and to take in its answer.
// A real SwrveClient runs against an HTTP client whose answers are given by hand, so no server has
// a part in the figures. One lambda each stands for telling, ticking and answering; main calls
// them in turn, since an answer needs a request before it. The template returns the mean of its
// calls.
template <class Work>
double milliseconds(int times, Work work)
{
    const double start = cpuTime();
    for (int i = 0; i < times; ++i)
        work();
    return (cpuTime() - start) / times;
}

} // namespace

int main()
{
    // The process number keeps two runs at the same time out of each other's folder. The inner
    // block ends before the folder is removed, so the storage is already destroyed by then.
    const auto folder = std::filesystem::temp_directory_path() / ("bench-analytics-" + std::to_string(getpid()));
    const SystemClock clock;
    {
        LocalStorage storage(folder);
        SilentHttpClient http;
        ActionsManager::use(std::make_shared<ActionsManager>(clock));
        ProfileMossbud::use(std::make_shared<ProfileMossbud>(storage, clock));
        ConfigFramework::SWRVE_ENABLED = true;
        const auto timer = create<KSTimer>(clock);
        const auto client = create<SwrveClient>(http, storage, clock, *timer, SwrveClient::Account{"game", "key"});
        client->sessionStart({});
        const auto tell = [&] {
            client->event("core.ID_LEVEL_1.pass", [] {
                return Value::Record{{"petId", "pet_family_1"}, {"score", 12345}, {"numAttemptsTotal", 3}};
            });
        };
        atMost("an event", milliseconds(1000, tell), "ms", 0.02);
        const auto tick = [&] {
            client->batchSend();
            storage.update();
        };
        const auto answer = [&] {
            http.answerNext({.result = HttpResult::Complete, .status = 200});
            http.update();
            storage.update();
        };
        // Measured by itself, so that signing does not raise the averages below.
        noGoal("the first tick, which signs the session", milliseconds(1, tick), "ms");
        answer();
        constexpr int NUM_TICKS = 20;
        double ticks = 0, answers = 0;
        // The time for telling is dropped; only ticks and answers are added up, and each tick gets
        // its answer before the next one.
        for (int i = 0; i < NUM_TICKS; ++i) {
            milliseconds(1000, tell);
            ticks += milliseconds(1, tick);
            milliseconds(1000, tell);
            answers += milliseconds(1, answer);
        }
        atMost("a tick with 1,000 waiting events", ticks / NUM_TICKS, "ms", 1);
        atMost("its answer, with 1,000 more events waiting", answers / NUM_TICKS, "ms", 1);
        // The client is disposed while the singletons, the storage and the HTTP client it was
        // built with still exist.
        client->dispose();
        Singletons::clear();
    }
    std::filesystem::remove_all(folder);
}
