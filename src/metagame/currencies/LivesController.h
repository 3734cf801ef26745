// The player's lives. A level takes one with its first match and gives it back when it is won; a lost one comes back in
// time, by the device's clock.
#pragma once

#include "base/Field.h"
#include "base/Singleton.h"
#include "framework/shell/KSRealTimeObjMgr.h"

class LivesController : public Object, public Singleton<LivesController> {
public:
    static inline int MAX_LIFE_SLOTS = 6;
    static inline double TIME_PER_LIFE = 30 * 60 * 1000;         // milliseconds
    static inline std::string LIVES_ACTIVE_LEVEL = "ID_LEVEL_4"; // before it, levels cost nothing

    static constexpr std::string_view LIFE_TIMER_OBJ_ID = "BTN_ID_LIVES_CONTROLLER_LIFE_TIMER_OBJ_ID";
    static constexpr std::string_view ADD_LIVES_BTN_ID = "BTN_ID_LIVES_CONTROLLER_ADD_LIVES";

    LivesController(); // with the application's timers
    explicit LivesController(KSRealTimeObjMgr& timers) : mTimers(timers) {}
    // Also after every resume and leap of the clock: gives the lives of the time away.
    void init() override;

    bool canPlay() const { return getLivesRemaining() > 0; }
    bool livesActive() const;
    int getLivesRemaining() const;
    int getMaxLives() const;
    bool livesFull() const { return getLivesRemaining() == getMaxLives(); }
    bool haveMaxLifeSlots() const { return getMaxLives() >= MAX_LIFE_SLOTS; } // more: the limit was lowered
    bool haveLifeAtIndex(int index) const { return index < getLivesRemaining(); }
    double getLivesTimestamp() const; // when the present period began
    void setLivesTimestamp(double time);

    // A level's life.
    void startLevelRemoveLife();
    void levelFail(); // tells analytics; the life is gone already

    // Stays between none and the slots, and leaves the timer alone.
    void incLivesRemaining(int value, bool sendSwrveEvent = true);
    void buyLives(int amount, bool sendSwrveEvent = true);
    void incMaxLives(int amount);
    void buyLifeSlot(bool sendSwrveEvent = true); // and fills them all
    void addLife();                               // begins a new period
    void clearNewLiveTimer();

    std::string getLivesText() const;            // the time until the next life: "29:59"
    double getLivesTimeRemainingSeconds() const; // 0 without a timer
    double getFullLivesDelay() const;            // milliseconds until all slots are full
    bool isLivesTutorialLevel(std::string_view levelId) const { return levelId == LIVES_ACTIVE_LEVEL; }
    bool playerHasPassedLivesIntroLevel() const;

    void onAddLivesPressed();
    void askForLives(); // friends send them

    HAS_FIELDS(LivesController)

private:
    static void tellChange(int previous, int next); // to analytics
    void checkStartNewLifeTimer(double startTime);
    void onAskedForLives(const Value& reply);
    double now() const;

    KSRealTimeObjMgr& mTimers;
    Ref<KSRealTimeObj> mLifeTimerObj;
};

inline LivesController& lives() { return LivesController::getInstance(); }
