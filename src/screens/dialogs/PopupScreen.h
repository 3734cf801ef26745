// Shows the texts and buttons of a pop-up's definition, and runs what the buttons do.
#pragma once

#include "screens/dialogs/MBScreen.h"

class PopupDefinition;

class PopupScreen : public MBScreen {
public:
    std::string getTitleText() const override;
    std::string getBodyText() const override;
    std::string getButtonText(const std::string& buttonId) const override;
    std::vector<std::string> getButtonIds() const override;
    void setDefinition(const Ref<KSScreenDef>& definition) override;
    void handleViewInput(const std::string& buttonId) override;

protected:
    void runActions(const std::string& buttonId, bool force);

    Ref<PopupDefinition> mDefinitionPopup;
};
