// Where the sharing of what the player has reached can be tied in. So far nothing is shared.
#pragma once

#include "base/Value.h"

class ExternMetadataService : public Object {
public:
    static ExternMetadataService& getInstance(bool wipe = false)
    {
        static Ref<ExternMetadataService> sInstance;
        if (wipe || !sInstance)
            sInstance = create<ExternMetadataService>();
        return *sInstance;
    }

    virtual void doLevelUp(int /*newLevel*/) {}
    virtual void sharePerkUnlock(const Value& /*data*/) {}
    virtual void shareMatchComplete(const Value& /*data*/) {}
    virtual void shareMinigameUnlock(const std::string& /*minigame*/) {}
};
