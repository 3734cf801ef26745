#include "metagame/profile/OnlineStart.h"

#include "framework/services/GameServer.h"
#include "framework/services/SwrveHelper.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "metagame/profile/ProfileMossbud.h"

namespace {

constexpr std::string_view ANSWERS[] = {Events::GAME_INFO_RETURN, Events::GAME_INFO_RETURN_OFFLINE};

} // namespace

void OnlineStart::begin(double seconds, Callback<> onReturn)
{
    const auto start = create<OnlineStart>(std::move(onReturn));
    AppManager& app = AppManager::getInstance();
    const auto onTimeout = [start] {
        reportTimeout("kestrune");
        start->finish();
    };
    start->mTimeout = app.getTimer().setTimeout(onTimeout, seconds * 1000);
    for (const std::string_view answer : ANSWERS)
        app.addEventListener(answer, Listener(start.get(), &OnlineStart::finish));
    GameServer::getInstance().goOnline();
}

void OnlineStart::reportTimeout(const std::string& ofWhom) { SwrveHelper::doLoginTimeoutEvent("timeout." + ofWhom); }

void OnlineStart::finish()
{
    const Ref<Object> self = shared_from_this();
    dispose();
    ActionsManager::getInstance().whenHandled(std::exchange(mOnReturn, {}));
}

void OnlineStart::onDispose()
{
    AppManager& app = AppManager::getInstance();
    for (const std::string_view answer : ANSWERS)
        app.removeEventListener(answer, Listener(this, &OnlineStart::finish));
    if (const auto timeout = mTimeout.lock())
        app.getTimer().clearTimerObject(timeout);
}
