// What a screen is made of, and what becomes of the screens that are there when it opens.
#pragma once

#include "base/ClassOf.h"
#include "base/Field.h"

class Container;
class Juggler;
class KSScreen;
class KSView;
class Transition;

class KSScreenDef : public Object {
public:
    static constexpr std::string_view ID_UNDEFINED = "UNDEFINED";
    static constexpr std::string_view BUTTONS_LAYOUT_VERTICAL = "BUTTONS_LAYOUT_VERTICAL";
    static constexpr std::string_view BUTTONS_LAYOUT_HORIZONTAL = "BUTTONS_LAYOUT_HORIZONTAL";
    static constexpr double BG_ALPHA_DEFAULT_ALWAYS_ON = 0.3; // of a screen that opens over another
    static inline double BG_ALPHA_DEFAULT = 0;

    KSScreenDef();

    std::string mId{ID_UNDEFINED}; // going back opens the table's screen of this id
    ClassOf<KSScreen> mClass;      // none: nothing opens
    ClassOf<KSView, KSScreen&> mViewClass;
    ClassOf<Transition, Container&, const Ref<Juggler>&, const Ref<Container>&> mTransitionManagerClass;
    Value mData; // whatever the screen wants; copies share it

    // The screens that are there already.
    bool mRemoveCurrent = false; // removes the current screen; without it that only goes off and waits
    bool mRemoveAll = false;
    bool mSkipPrevScreenTransitionOff = false; // opens at once over the current screen and leaves it as it is
    bool mDisableTransition = false;           // while set, the screen stays where it is when another one opens
    bool mAddToScreenStack = true;             // the player can come back to it

    // The assets that are loaded already: all of them go, or all that this screen doesn't use.
    bool mClearAssetManagerFull = false;
    bool mClearAssetManager = false;

    // What the standard views show.
    std::string mCloseBtnId{ID_UNDEFINED};
    std::string mBackButtonId{ID_UNDEFINED};             // the button that the phone's back key stands for
    std::string mButtonsLayout{BUTTONS_LAYOUT_VERTICAL}; // anything else is horizontal
    double mAlphaBg = BG_ALPHA_DEFAULT;                  // of the black backdrop
    bool mTopBarTouchable = false;
    std::vector<std::string> mCallouts; // ids of those that the screen may show

    // Analytics.
    std::string mSwrveEvent; // sent when the screen opens, but not when the player comes back to it; or empty
    std::function<Value()> mSwrvePayloadFunc;
    bool mDoSwrveBtnEvents = false;

    // Documents may set these; nothing reads them.
    bool mShowCoinWidget = false;
    bool mRemoveCoinWidgetOnScreenChange = true;
    bool mShowAchievementWidget = true;

    HAS_FIELDS(KSScreenDef)
};
