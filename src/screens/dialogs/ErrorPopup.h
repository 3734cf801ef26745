// Its buttons work also while all other actions are stopped.
#pragma once

#include "screens/dialogs/PopupScreen.h"

class ErrorPopup : public PopupScreen {
public:
    void handleViewInput(const std::string& buttonId) override { runActions(buttonId, true); }
};
