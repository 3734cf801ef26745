/*
 * Builds the button with the id for no through createButtonNegative(), and leaves all others to
 * the base class.
 */
#include "screens/dialogs/PopupView.h"

#include "screens/dialogs/PopupDefinition.h"

void PopupView::createButton(const std::string& buttonId, Container& parent)
{
    if (buttonId == PopupDefinition::BTN_ID_POPUP_NO)
        createButtonNegative(buttonId, parent);
    else
        MBScreenView::createButton(buttonId, parent);
}
