// Its buttons work also while all other actions are stopped.
#pragma once

#include "framework/shell/SceneManager.h"
#include "screens/dialogs/PopupScreen.h"

class ErrorPopup : public PopupScreen {
public:
    void onLoadingComplete() override
    {
        SceneManager::getInstance().cleanStage(); // a start that failed has left the splash over everything
        PopupScreen::onLoadingComplete();
    }
    void handleViewInput(const std::string& buttonId) override { runActions(buttonId, true); }
};
