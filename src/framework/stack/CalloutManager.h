// The callouts of one screen. It hears what happens there, and shows those that fit, one at a time. The screen can't be
// touched while one comes or goes; once it stands, it lets through what it wants.
#pragma once

#include "base/EventDispatcher.h"
#include "framework/stack/KSCallout.h"
#include "scene/motion/Juggler.h"

#include <deque>
#include <span>

class KSScreen;

class CalloutManager : public EventDispatcher {
public:
    static constexpr std::string_view CALLOUT_EVENT = "CALLOUT_EVENT"; // one has closed; its data is the id
    static constexpr std::string_view ID_NONE = "NONE";

    // What only the rest of the game knows. Without it there are no callouts.
    struct Game {
        std::function<Ref<CalloutDefinition>(std::string_view id)> getDef; // none for an unknown id
        std::function<Ref<KSCallout>(CalloutManager&, const Ref<CalloutDefinition>&, const KSCallout::Target&)>
            createView; // none for an unknown type
        std::function<int()> getHighestLevelIndex;
        std::function<bool(std::string_view id)> calloutShown; // ever to this player
        std::function<void(std::string_view id)> setCalloutShown;
    };
    static void setGame(Game game) { sGame = std::move(game); }

    explicit CalloutManager(KSScreen& screen) : mSceneScreen(screen) {}

    // Adds those that may come up, behind the earlier ones. Each does so once; what still waits isn't added again.
    void setCalloutQueue(std::span<const std::string> calloutIds);
    // With an area the callout points at that, not at the target of its definition.
    void calloutEvent(std::string_view eventId, const KSCallout::Target& target = {});

    bool calloutOnScreen() const { return mCurrentCallout != nullptr; } // from its choice to its end
    bool holdsTouches() const { return mCurrentCallout && mIgnoresInput; }
    std::string getCurrentCalloutID() const;
    void removeCallout(); // whatever is up goes

    // For the callout that is up.
    void setIgnoreScreenInput(bool ignoreInput);
    void onTransitionOnComplete();
    void onTransitionOffComplete();

protected:
    void onDispose() override;

private:
    bool isQueued(const Ref<CalloutDefinition>& definition) const;
    static bool isWanted(const CalloutDefinition& definition, std::string_view eventId);
    void showNextCalloutInQueue();
    KSCallout::Target findTarget(const CalloutDefinition& definition) const;
    void addToStage();
    void endCurrentCallout();

    static inline Game sGame;

    KSScreen& mSceneScreen;
    std::vector<Ref<CalloutDefinition>> mCalloutDefQueue; // their event hasn't come yet
    struct Waiting {
        Ref<CalloutDefinition> definition;
        KSCallout::Target target; // that of its event, if it had one
    };
    std::deque<Waiting> mToShowQueue; // it has, and they wait their turn
    Ref<KSCallout> mCurrentCallout;
    Ref<IAnimatable> mDelayedCall; // until the current one comes on the stage
    bool mLeaving = false;         // the current one
    bool mIgnoresInput = false;
};
