// The dialog of the options: all buttons are equally wide, whatever they say, and the way to Facebook is blue.
#pragma once

#include "screens/dialogs/MBScreenView.h"

class OptionsMenuView : public MBScreenView {
public:
    using MBScreenView::MBScreenView;
    double getButtonWidth(const std::string&) const override { return 488; }

protected:
    Ref<DisplayObject> makeButton(const std::string& buttonId, const std::string& text) const override;
};
