// All documents of the remote configuration, loaded together when the game starts. What comes late still counts.
#pragma once

#include "base/Singleton.h"
#include "framework/shell/KSTimer.h"

class RemoteConfigs : public Object, public Singleton<RemoteConfigs> {
public:
    // Which settings and managers documents can name.
    static void registerAll();
    // What the device has kept, for the time until the servers have answered.
    static void applySaved();

    // First the index, then everything that it names. The index comes from where the game itself or a maker says: a
    // document can't lead away from those that would correct it.
    void load();
    // All has come, or it takes too long: nobody waits any longer.
    bool isFinished() const { return mConfigStatus >= CONFIGS_STATUS_COMPLETE; }

private:
    enum ConfigStatus {
        CONFIGS_STATUS_NONE,
        CONFIGS_STATUS_GET_URLS,
        CONFIGS_STATUS_LOADING,
        CONFIGS_STATUS_COMPLETE,
        CONFIGS_STATUS_TIMEOUT
    };
    void loadDocuments();
    void checkLoaded();
    void onTimeout();
    void finish(ConfigStatus status);

    ConfigStatus mConfigStatus = CONFIGS_STATUS_NONE;
    Ref<KSTimerObject> mTimeout;
};
