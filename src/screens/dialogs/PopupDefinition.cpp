/*
 * Sets up a pop-up's classes and look first, then lists its buttons and gives them actions and
 * texts. Yes has no actions until setYesActions() is called. Actions and texts for no are there
 * even when the button is not listed.
 */
#include "screens/dialogs/PopupDefinition.h"

#include "framework/assets/TextIds.h"
#include "framework/shell/Actions.h"
#include "framework/stack/VertSlideTransition.h"
#include "screens/dialogs/PopupScreen.h"
#include "screens/dialogs/PopupView.h"

FIELDS(PopupDefinition, KSScreenDef, FIELD_EACH(mButtonIds, mButtonActions, mButtonTextIds, mTitleTextData, mTextData))

PopupDefinition::PopupDefinition(std::string id, int titleTextId, int textId, bool showYesNo, bool hasCloseBtn,
                                 bool noButtons)
    : mTitleTextData(titleTextId), mTextData(textId)
{
    mId = std::move(id);
    mClass = CLASS(PopupScreen);
    mViewClass = CLASS(PopupView);
    mTransitionManagerClass = CLASS(VertSlideTransition);
    mAlphaBg = BG_ALPHA_DEFAULT_ALWAYS_ON;
    // Back shares the close button's id, and that id gets its actions below even if no close
    // button is shown.
    mBackButtonId = mCloseBtnId = BTN_ID_POPUP_CLOSE;
    mButtonsLayout = BUTTONS_LAYOUT_HORIZONTAL;

    if (!noButtons)
        mButtonIds.emplace_back(BTN_ID_POPUP_YES);
    if (!noButtons && showYesNo)
        mButtonIds.emplace_back(BTN_ID_POPUP_NO);
    if (hasCloseBtn)
        mButtonIds.emplace_back(BTN_ID_POPUP_CLOSE);
    setNoActions({std::string(Actions::GOTO_PREVIOUS_POP_CURRENT)});
    // Has to follow setNoActions(), whose list it takes over. Being a copy, it stays as it is when
    // the no button later gets other actions.
    mButtonActions.set(BTN_ID_POPUP_CLOSE, mButtonActions[BTN_ID_POPUP_NO].copy());
    setYesText(TextIds::ALL_YES);
    setNoText(TextIds::ALL_NO);
}
