/*
 * Lets PopupDefinition set its defaults, then replaces the screen class and the actions and texts
 * of yes and no.
 */
#include "screens/dialogs/ErrorPopupDefinition.h"

#include "screens/dialogs/ErrorPopup.h"

FIELDS(ErrorPopupDefinition, PopupDefinition)

ErrorPopupDefinition::ErrorPopupDefinition(std::string id, int titleTextId, int textId, const ActionList& yesActions,
                                           int yesTextId, const ActionList& noActions, int noTextId, bool hasCloseBtn,
                                           bool noButtons)
    : PopupDefinition(std::move(id), titleTextId, textId, !noActions.empty(), hasCloseBtn, noButtons)
{
    mClass = CLASS(ErrorPopup);
    mSkipPrevScreenTransitionOff = true;
    setYesActions(yesActions);
    // The base constructor has already copied its own no actions to the close button, so that one
    // still goes back, whatever is set here.
    setNoActions(noActions);
    setYesText(yesTextId);
    setNoText(noTextId);
}
