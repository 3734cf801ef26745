/*
 * Gives a new definition KSView and Transition as its default classes, and lists the fields that
 * are known by name.
 */
#include "framework/stack/KSScreenDef.h"

#include "framework/stack/KSView.h"

KSScreenDef::KSScreenDef() : mViewClass(CLASS(KSView)), mTransitionManagerClass(CLASS(Transition)) {}

// mAlphaBg is an opacity, so it has to lie between 0 and 1.
FIELDS(KSScreenDef, Object,
       FIELD_EACH(mId, mClass, mViewClass, mTransitionManagerClass, mRemoveCurrent, mRemoveAll,
                  mSkipPrevScreenTransitionOff, mDisableTransition, mAddToScreenStack, mClearAssetManagerFull,
                  mClearAssetManager, mCloseBtnId, mBackButtonId, mButtonsLayout, mTopBarTouchable, mCallouts,
                  mSwrveEvent, mSwrvePayloadFunc, mDoSwrveBtnEvents, mShowCoinWidget, mRemoveCoinWidgetOnScreenChange,
                  mShowAchievementWidget),
       FIELD(mData, Shared{}), FIELD(mAlphaBg, Within{0, 1}))
