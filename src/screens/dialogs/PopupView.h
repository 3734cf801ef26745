// A pop-up's dialog: the button that declines stands out from the one that agrees.
#pragma once

#include "screens/dialogs/MBScreenView.h"

class PopupView : public MBScreenView {
public:
    using MBScreenView::MBScreenView;
    void createButton(const std::string& buttonId, Container& parent) override;
};
