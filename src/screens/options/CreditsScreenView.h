// The credits: only the text scrolls, the dialog around it stays.
#pragma once

#include "screens/dialogs/MBScreenView.h"

class CreditsScreenView : public MBScreenView {
public:
    explicit CreditsScreenView(KSScreen& screen) : MBScreenView(screen) { mBoxWidth = 560; }

    void createBody() override;
    void createButton(const std::string& buttonId, Container& parent) override;
    void setCloseBtnPos() override;
    void addOtherButton(); // faint, in the window's corner, for a second

private:
    Ref<KSButton> makeHiddenButton(std::string_view id, double alpha) const;
    void removeOtherButton();

    Ref<KSButton> mOtherButton;
};
