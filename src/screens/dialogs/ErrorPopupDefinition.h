// A pop-up that tells of an error. It opens at once, whatever the current screen is doing, and leaves that as it is.
#pragma once

#include "screens/dialogs/PopupDefinition.h"

class ErrorPopupDefinition : public PopupDefinition {
public:
    // The no button is there only when it does something.
    explicit ErrorPopupDefinition(std::string id = std::string(ID_UNDEFINED), int titleTextId = -1, int textId = -1,
                                  const ActionList& yesActions = {}, int yesTextId = -1,
                                  const ActionList& noActions = {}, int noTextId = -1, bool hasCloseBtn = false,
                                  bool noButtons = false);

    HAS_FIELDS(ErrorPopupDefinition)
};
