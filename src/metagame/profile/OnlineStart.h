// Brings the player online: the game's server tells who he is, or that he is on his own. It may also stay silent.
#pragma once

#include "framework/shell/KSTimer.h"

class OnlineStart : public Object {
public:
    // The callback hears once that the server has answered, or that it takes longer than this.
    static void begin(double seconds, Callback<> onReturn);

    // Analytics hear of somebody who didn't answer, and where.
    static void reportTimeout(const std::string& ofWhom);

    explicit OnlineStart(Callback<> onReturn) : mOnReturn(std::move(onReturn)) {}

protected:
    void onDispose() override;

private:
    void finish();

    Callback<> mOnReturn;
    std::weak_ptr<KSTimerObject> mTimeout; // keeps this alive meanwhile
};
