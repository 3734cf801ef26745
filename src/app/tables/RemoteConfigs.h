// All documents of the remote configuration, loaded together when the game starts.
#pragma once

#include "framework/shell/KSTimer.h"

class RemoteConfigs : public Object {
public:
    // Which settings and managers documents can name.
    static void registerAll();

    // Applies what the device has kept, then asks the servers. The callback hears once that all has come, or that it
    // takes too long; what comes later still counts.
    void load(Callback<> onComplete = {});

private:
    void loadDocuments();
    void checkLoaded();
    void onTimeout();
    void finish();

    Callback<> mOnComplete;
    Ref<KSTimerObject> mTimeout;
};
