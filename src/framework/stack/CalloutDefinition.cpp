#include "framework/stack/CalloutDefinition.h"

FIELDS(CalloutDefinition, Object, FIELD(mId, Fixed{}),
       FIELD_EACH(mType, mTextID, mImageId, mAlign, mVAlign, mTargetID, mTargetBlockPos, mAlphaHolePadding, mEvent,
                  mDelayStartSecs, mShowAfterLevelIndex, mAppearOnLevelIndex, mAllowBeQueued, mAlwaysShow,
                  mRemoveOnEvent, mClickToContinue, mInputDelay, mPauseScreen, mBlockHoleInput, mSetTouchableAtEnd,
                  mOnViewActions, mOnViewActionData))
