// The stack of open screens. Actions open screens, replace them and lead back; each change waits until the one before
// has come to rest, so what stands on the stage is always the stack.
#pragma once

#include "base/Singleton.h"
#include "framework/shell/IActionHandler.h"
#include "framework/stack/KSScreen.h"
#include "framework/stack/PreviousScreensData.h"
#include "framework/stack/ScreenData.h"
#include "framework/stack/ScreenStack.h"

#include <deque>

// Definitions of pop-ups that ask the player something.
class IConfirmDefinition {
public:
    virtual ~IConfirmDefinition() = default;
    virtual void setYesActions(const std::vector<std::string>& actions) = 0;
    virtual void setYesText(int textId) = 0;
};

class AppStateManager : public Object, public IActionHandler, public Singleton<AppStateManager> {
public:
    void init() override;

    // Puts the stack on the stage and opens the first screen.
    void start();

    // Takes the actions of the stack, and the id of every screen in the table; the screen gets the action's data.
    bool handleAction(std::string_view action, const Value& data) override;

    void gotoNewScreen(const Ref<KSScreenDef>& definition);
    // Makes the screen before anew in place of the current one.
    void gotoPrevious();
    // Goes back to what lies beneath. Whoever closes late, after a server's answer, gives an id: that screen alone
    // closes, wherever it is, and nothing else when it has gone already.
    void popScreen(std::string_view id = {});
    void updateScreenFocus(); // goes to the topmost screen
    bool isInErrorState() const { return mStack.isInErrorState(); }
    void setCanHandleErrors() { mStack.mCanHandleErrors = true; }

    // The topmost screen, or the topmost whose view is of this class; none when there is none.
    Ref<KSScreen> getCurrentScreen() const { return getScreenType<KSView>(); }
    template <class View>
    Ref<KSScreen> getScreenType() const
    {
        for (auto screen = mScreens.rbegin(); screen != mScreens.rend(); ++screen)
            if (dynamic_cast<const View*>((*screen)->mView.get()))
                return *screen;
        return nullptr;
    }
    template <class View>
    bool isScreenViewOnStack() const
    {
        return getScreenType<View>() != nullptr;
    }
    const std::vector<Ref<KSScreen>>& screens() const { return mScreens; } // from the bottom
    const Ref<Container>& getMainSprite() const { return mMainSprite; }    // their containers in the same order
    // At once, with all changes that wait and the way back.
    void removeAllScreens();

    // For whoever changes what screens show. Documents and the connection tell by themselves.
    void tellNews();

    // To open a pop-up that asks something: what its yes button does, with which data, and what stands on it. None for
    // an id that isn't one of those.
    static Ref<KSScreenDef> getConfirmDefinition(std::string_view confirmScreenID,
                                                 const std::vector<std::string>& yesActions, const Value& yesData = {},
                                                 int yesTextId = -1);
    // To open one that only tells something: its button says "Continue" and closes it.
    static Ref<KSScreenDef> getNotice(std::string_view popupId);

    void doFlashOverlay(double seconds); // white over everything, fading
    void comeOutOfErrorState();
    void endError(std::string_view screenId); // takes its pop-up away: the cause is gone

    const std::string& screenTrace() const { return mScreenTrace; } // every screen since the start
    const Ref<PreviousScreensData>& getPreviousScreenData() const { return mPreviousScreenData; }

protected:
    void onDispose() override;

private:
    void onFrame();
    void checkConnection();
    void hearScreens(); // what they have finished since the last frame
    void giveUp(const StackedScreen& screen);
    void take(const ScreenStack::Step& step);
    void fitWindow(); // comes after the scene manager, which knows the new measures
    void addScreen(int number);
    void loadingFinished(const Ref<KSScreenDef>& definition);
    void removeLeft();
    void removeScreen(const Ref<KSScreen>& screen);
    Ref<KSScreen> find(int number) const;
    void setPreviousScreenData();
    void onSuspend();
    void onResume();

    Ref<Container> mMainSprite; // flashes stand over the screens
    ScreenStack mStack{[] { return ScreenData::getDef(ScreenData::ID_PRELOADER); }};
    std::vector<Ref<KSScreen>> mScreens; // those of the stack that exist, in its order
    std::int64_t mLastFrameTime = 0;
    bool mHadConnection = false;
    std::vector<Ref<KSScreen>>
        mRemovedScreens;                  // kept to the frame's end: they may be closing from inside their own work
    std::vector<std::string> mStateStack; // ids that the player can go back to

    std::string mScreenTrace;
    std::deque<std::string> mLastScreens; // three at most
    Ref<PreviousScreensData> mPreviousScreenData = create<PreviousScreensData>();
};
