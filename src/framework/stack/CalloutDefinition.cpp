/*
 * Describes a callout's fields for the documents that may change them: two are fixed, most numbers
 * have a range, and the image must pass isAlwaysLoaded. The fields in FIELD_EACH carry no limit
 * here.
 */
#include "framework/stack/CalloutDefinition.h"

#include "framework/assets/Ids.h"

namespace {

// The character speaks on every screen.
bool isAlwaysLoaded(const Value& image)
{
    // -1, the field's default, passes without an entry; any other id that the table lacks is
    // refused.
    const auto place = Ids::ATLAS_TEXTURE_DATA.find(image.integer());
    return image.integer() == -1
        || (place != Ids::ATLAS_TEXTURE_DATA.end() && place->second.mAtlasId == Ids::ATLAS_ALWAYS_LOADED_ID);
}

} // namespace

FIELDS(CalloutDefinition, Object, FIELD(mId, Fixed{}),
       FIELD(mSetTouchableAtEnd, Fixed{}), // or nobody would touch the screen again
       FIELD(mTextID, Within{-1, 100'000}), FIELD(mImageId, Check{isAlwaysLoaded}), FIELD(mAlign, Within{0, 2}),
       FIELD(mVAlign, Within{0, 3}), FIELD(mTargetBlockPos, Within{-1, 80}), FIELD(mAlphaHolePadding, Within{0, 200}),
       FIELD(mDelayStartSecs, Within{0, 10}), FIELD(mInputDelay, Within{0, 10'000}),
       FIELD(mShowAfterLevelIndex, Within{0, 1000}), FIELD(mAppearOnLevelIndex, Within{-1, 1000}),
       FIELD_EACH(mType, mTargetID, mEvent, mAllowBeQueued, mAlwaysShow, mRemoveOnEvent, mClickToContinue, mPauseScreen,
                  mBlockHoleInput, mOnViewActions, mOnViewActionData))
