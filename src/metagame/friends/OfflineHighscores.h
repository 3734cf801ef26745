// Sends friends the best scores that were made without a connection. The player's save keeps them until the server has
// them.
#pragma once

#include "base/Singleton.h"
#include "base/Value.h"

#include <string>
#include <vector>

class OfflineHighscores : public Object, public Singleton<OfflineHighscores> {
public:
    void post();

private:
    void postAll(); // those of an older save, which hadn't noted which
    void postQueued();

    bool mIsPostingAll = false;
    bool mIsPostingQueued = false;
};
