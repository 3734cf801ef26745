// Decides when the map offers, by itself, to send lives to friends.
#pragma once

#include "base/Field.h"
#include "base/Singleton.h"

class SendLivesController : public Object, public Singleton<SendLivesController> {
public:
    static inline int MIN_LEVEL_INDEX = 6;                      // the player has come further than this level
    static inline double MIN_TIME_DELAY = 3 * 60 * 60 * 1000.0; // milliseconds from one offer to the next
    static inline int MAX_FB_REQUESTS = 50;                     // friends in one request

    bool canShowPopup() const;
    void showPopup();
    void onSuspend() { mShownThisSession = false; }

    HAS_FIELDS(SendLivesController)

private:
    bool mShownThisSession = false;
    std::optional<double> mLastShown;
};
