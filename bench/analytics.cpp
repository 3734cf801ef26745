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

template <class Work>
double milliseconds(int times, Work work)
{
    const double start = cpuTime();
    for (int i = 0; i < times; ++i)
        work();
    return (cpuTime() - start) / times;
}

// Takes every request and never answers.
class MuteHttpClient : public HttpClient {
public:
    Call send(HttpRequest, Answered) override { return 1; }
    void cancel(Call) override {}
    void update() override {}
};

} // namespace

int main()
{
    const auto folder = std::filesystem::temp_directory_path() / ("bench-analytics-" + std::to_string(getpid()));
    const SystemClock clock;
    {
        LocalStorage storage(folder);
        MuteHttpClient http;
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
        atMost("a tick with 1,000 waiting events", milliseconds(1, tick), "ms", 1);
        milliseconds(1000, tell);
        atMost("a tick with 1,000 more, while those are on their way", milliseconds(1, tick), "ms", 1);
        client->dispose();
        Singletons::clear();
    }
    std::filesystem::remove_all(folder);
}
